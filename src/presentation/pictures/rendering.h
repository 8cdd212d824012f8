#pragma once

#include <QImage>
#include <QString>
#include <chrono>
#include <future>
#include <memory>

class QQuickWindow;
class QSGTexture;

namespace Zedoza::Game {

// A picture file of the game as pixels. Other threads make them, many at once, and all who order the same
// share them. The latest stay at hand after their last use.
class Rendering {
public:
    enum class Fit {
        Whole,    // as large as fits, in its own shape
        Stretch,  // all of it on all of the room
        Crop,     // its middle on all of the room
    };

    static std::shared_ptr<Rendering> Order(const QString& file, QSize room, Fit fit);  // pixels

    bool WaitUntil(std::chrono::steady_clock::time_point deadline) const;  // whether it is done
    const QImage& Image() const { return image_.get(); }  // waits; null when the file can't be read
    // For the nodes of the scene graph alone, with which it must go.
    std::shared_ptr<QSGTexture> Texture(QQuickWindow& window, bool hasMipmaps);

private:
    std::shared_future<QImage> image_;
    std::weak_ptr<QSGTexture> texture_;
    QQuickWindow* textureWindow_ = nullptr;
};

}
