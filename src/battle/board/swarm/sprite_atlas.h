#pragma once

#include <QColor>
#include <QFont>
#include <QImage>
#include <QPointF>
#include <QRectF>
#include <future>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Zedoza::Game {

// A picture in the atlas, without its transparent margins: every pixel drawn costs time.
struct Sprite {
    QRectF area;     // pixels of the atlas
    QRectF visible;  // what of the picture they are, in shares of its size
    QSizeF size;     // of the whole picture, in board units
};

// A character in white with a dark edge.
struct Glyph {
    Sprite sprite;
    QPointF offset;  // from the pen on the base line to the sprite's upper left corner, in board units
    double advance = 0;
};

// Every picture of the board's swarm in one image, drawn from the art as sharp as the screen shows it. A
// picture joins when it is first asked for.
class SpriteAtlas {
public:
    static constexpr double ArtScale = 0.75;  // board units for one unit of a picture

    void SetTextLooks(const QString& family, const QColor& edge);
    // Pixels of the screen for a board unit. Another resolution draws everything anew.
    void SetResolution(double resolution);
    double Resolution() const { return resolution_; }

    // Has another thread draw these meanwhile, so that no frame waits for them. Other pictures go.
    void Prepare(std::vector<std::string> paths);

    // "Art/Enemies/Grubling" has the frames Grubling_0, Grubling_1 and so on, or is one still picture. Empty,
    // with an error line, when there is none.
    const std::vector<Sprite>& Frames(std::string_view path);
    // Seen from behind: Grubling_Back_0 and so on, or else the frames above.
    const std::vector<Sprite>& BackFrames(const std::string& path);
    const Sprite& Still(std::string_view path);  // its first frame; a missing one leaves nothing to see
    const Glyph& Character(char32_t character);

    const QImage& Image() const { return image_; }
    int Revision() const { return revision_; }  // rises with each change of the image

private:
    void FinishPreparing();
    Sprite Add(const QImage& picture, QSizeF size);
    QRect Place(const QImage& picture, QRect visible);  // where that part of it now is
    std::vector<Sprite> Load(const std::string& path);
    Glyph Draw(char32_t character);

    QFont font_;
    QColor textEdge_;
    double resolution_ = 1;
    QImage image_;
    int revision_ = 0;
    QPoint free_;        // where the next picture goes: rows from top to bottom
    int rowHeight_ = 0;  // pixels
    std::map<std::string, std::vector<Sprite>, std::less<>> frames_;
    std::map<char32_t, Glyph> glyphs_;
    std::future<void> preparing_;  // the last member: its end waits for the thread that uses the others
};

}
