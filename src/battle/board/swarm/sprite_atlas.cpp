/*
 * Draws pictures and characters at the screen's resolution and packs them into one image. A lookup
 * searches its map first; on a miss, Load or Draw makes the picture, Add finds its visible part
 * and Place copies that into the current row. Prepare packs the image anew on another thread. Both
 * sides use the same members without a lock, so the lookups and SetResolution first wait in
 * FinishPreparing.
 */
#include "battle/board/swarm/sprite_atlas.h"

#include <QFontMetricsF>
#include <QPainter>
#include <QPainterPath>
#include <algorithm>
#include <utility>

#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "presentation/pictures/svg_image.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.SpriteAtlas");

constexpr int Width = 2048;  // pixels
constexpr int Gap = 1;       // pixels: a picture's edge must not take colour from its neighbour
constexpr char Back[] = "_Back";

static QImage EmptyImage(QSize size) {
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    return image;
}

// Glyphs drawn before keep their old looks until SetResolution drops them.
void SpriteAtlas::SetTextLooks(const QString& family, const QColor& edge) {
    constexpr int textSize = 54;  // board units
    font_.setFamily(family);
    font_.setPixelSize(textSize);
    textEdge_ = edge;
}

void SpriteAtlas::SetResolution(double resolution) {
    // Must come first, as the thread may still be writing what is cleared here.
    FinishPreparing();
    resolution_ = resolution;
    image_ = {};
    free_ = {};
    rowHeight_ = 0;
    frames_.clear();
    glyphs_.clear();
}

void SpriteAtlas::Prepare(std::vector<std::string> paths) {
    FinishPreparing();
    preparing_ = std::async(std::launch::async, [this, paths = std::move(paths)] {
        // The old image stays as the source to copy from, while Place starts again on an empty
        // one. So pictures that are no longer wanted give up their room.
        const QImage before = std::exchange(image_, {});
        auto drawn = std::exchange(frames_, {});
        free_ = {};
        rowHeight_ = 0;
        // Moves pixels without rendering them again; only the area changes, while the visible
        // share and the size stay true.
        const auto keep = [&](Sprite& sprite) { sprite.area = Place(before, sprite.area.toRect()); };
        for (auto& [character, glyph] : glyphs_) keep(glyph.sprite);
        for (const std::string& path : paths)
            for (const std::string& side : {path, path + Back}) {
                if (frames_.contains(side)) continue;
                // For a picture not drawn yet, this makes an empty entry, which then leads to
                // Load.
                auto frames = std::move(drawn[side]);
                if (frames.empty()) frames = Load(side);
                else std::ranges::for_each(frames, keep);
                // An empty result isn't kept, so that Frames looks again later and writes its
                // error line.
                if (!frames.empty()) frames_.emplace(side, std::move(frames));
            }
    });
}

void SpriteAtlas::FinishPreparing() {
    // get() also passes on an exception from the thread, and leaves the future invalid, so that
    // later calls pass at once.
    if (preparing_.valid()) preparing_.get();
}

const std::vector<Sprite>& SpriteAtlas::Frames(std::string_view path) {
    FinishPreparing();
    auto found = frames_.find(path);
    if (found == frames_.end()) {
        // Even an empty result is kept, so a missing picture isn't searched for and logged with
        // each frame. The reference returned holds until Prepare or SetResolution.
        found = frames_.emplace(path, Load(std::string(path))).first;
        if (found->second.empty()) log.Error("There is no picture at ", path);
    }
    return found->second;
}

const std::vector<Sprite>& SpriteAtlas::BackFrames(const std::string& path) {
    FinishPreparing();
    const std::string back = path + Back;
    auto found = frames_.find(back);
    if (found == frames_.end()) found = frames_.emplace(back, Load(back)).first;
    return found->second.empty() ? Frames(path) : found->second;
}

// Numbered frames win over a still picture. The count so far is the next number, so a gap ends the
// series: with _0, _1 and _3 there are two frames.
std::vector<Sprite> SpriteAtlas::Load(const std::string& path) {
    std::vector<Sprite> frames;
    const auto add = [&](const std::filesystem::path& file) {
        // At a resolution of 2, a picture 100 units wide is rendered at 1.5 as 150 pixels, which
        // are 75 board units.
        const QImage picture = RenderSvg(ToQt(file.string()), ArtScale * resolution_);
        frames.push_back(Add(picture, QSizeF(picture.size()) / resolution_));
    };
    while (const auto frame = FindResource(Text(path, "_", frames.size()), ".svg")) add(*frame);
    if (!frames.empty()) return frames;
    if (const auto still = FindResource(path, ".svg")) add(*still);
    return frames;
}

const Sprite& SpriteAtlas::Still(std::string_view path) {
    static const Sprite nothing;
    const auto& frames = Frames(path);
    return frames.empty() ? nothing : frames.front();
}

const Glyph& SpriteAtlas::Character(char32_t character) {
    FinishPreparing();
    auto found = glyphs_.find(character);
    if (found == glyphs_.end()) found = glyphs_.emplace(character, Draw(character)).first;
    return found->second;
}

Glyph SpriteAtlas::Draw(char32_t character) {
    const QString text = QString::fromUcs4(&character, 1);

    constexpr double edge = 5;  // board units
    QPainterPath shape;
    shape.addText(0, 0, font_, text);
    const QRectF box = shape.boundingRect().marginsAdded({edge, edge, edge, edge});
    // At a very low resolution the size could round to 0, and QPainter can't paint on an empty
    // image.
    QImage picture = EmptyImage((box.size() * resolution_).toSize().expandedTo({1, 1}));
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.scale(resolution_, resolution_);
    painter.translate(-box.topLeft());
    // A pen 8 wide reaches 4 beyond the outline and leaves 1 of the margin for its smooth rim. The
    // white fill comes after it and covers the inner half.
    painter.strokePath(shape, QPen(textEdge_, 2 * edge - 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.fillPath(shape, Qt::white);
    painter.end();
    return {Add(picture, box.size()), box.topLeft(), QFontMetricsF(font_).horizontalAdvance(text) + edge};
}

// Joins the spans from the first to the last visible pixel of each row. Needs 32 bits a pixel; a
// fully transparent picture gives an empty area.
static QRect FindVisibleArea(const QImage& picture) {
    QRect area;
    for (int y = 0; y < picture.height(); ++y) {
        const auto* line = reinterpret_cast<const QRgb*>(picture.constScanLine(y));
        const auto isVisible = [](QRgb pixel) { return qAlpha(pixel) > 0; };
        const auto* first = std::find_if(line, line + picture.width(), isVisible);
        if (first == line + picture.width()) continue;
        const auto* last = first;
        for (const auto* pixel = first; pixel != line + picture.width(); ++pixel)
            if (isVisible(*pixel)) last = pixel;
        area |= QRect(QPoint(static_cast<int>(first - line), y), QPoint(static_cast<int>(last - line), y));
    }
    return area;
}

Sprite SpriteAtlas::Add(const QImage& picture, QSizeF size) {
    const QRect visible = FindVisibleArea(picture);
    // As doubles, so that the shares aren't cut to whole numbers: 60 visible pixels of 100 give
    // 0.6.
    const double width = picture.width(), height = picture.height();
    return {Place(picture, visible),
            {visible.x() / width, visible.y() / height, visible.width() / width, visible.height() / height},
            size};
}

QRect SpriteAtlas::Place(const QImage& picture, QRect visible) {
    if (visible.isEmpty()) return {};  // of which QPainter would draw all
    // With 2000 pixels taken, a picture of 60 needs 2061 and starts a new row.
    if (free_.x() + visible.width() + Gap > Width) {
        free_ = {0, free_.y() + rowHeight_};
        rowHeight_ = 0;
    }
    rowHeight_ = std::max(rowHeight_, visible.height() + Gap);
    // Grows from 0 to 512, 1024 and so on. The old image goes to the upper left corner, so areas
    // already handed out stay right.
    while (free_.y() + rowHeight_ > image_.height()) {
        QImage larger = EmptyImage({Width, std::max(2 * image_.height(), 512)});
        QPainter(&larger).drawImage(0, 0, image_);
        image_ = larger;
    }
    QPainter(&image_).drawImage(free_, picture, visible);
    // Tells SpriteBatch that its texture is out of date.
    ++revision_;
    const QRect area(free_, visible.size());
    free_.rx() += visible.width() + Gap;
    return area;
}

}
