/*
 * Renders picture files at an exact pixel size on the thread pool and shares each result among
 * those who order the same file, room and fit. Order looks through a list of known renderings; on
 * a miss it adds one and starts a task that fulfils its future. WaitUntil and Image wait on that
 * future, and Texture uploads its image for a window. The list holds one reference to each
 * rendering, so a use count of one marks a spare. No lock guards the list, so orders must come
 * from one thread.
 */
#include "presentation/pictures/rendering.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGTexture>
#include <QSvgRenderer>
#include <QThreadPool>
#include <list>

namespace Zedoza::Game {

namespace {

using Fit = Rendering::Fit;

// At four bytes a pixel this comes to about 16 MB of images that nobody uses.
constexpr qsizetype MostSparePixels = 4'000'000;

struct Wish {
    QString file;
    QSize room;
    Fit fit;

    bool operator==(const Wish&) const = default;
};

// Where the picture lies in the image that shows it, and how large that is.
std::pair<QRectF, QSize> Place(QSizeF picture, const Wish& wish) {
    if (wish.fit == Fit::Stretch) return {QRectF({}, wish.room), wish.room};
    if (wish.fit == Fit::Whole) {
        // At least one pixel each way: a 1000 by 1 picture in a room of 100 by 100 scales to a
        // height of 0.1, which would round to an empty image.
        const QSize size = picture.scaled(wish.room, Qt::KeepAspectRatio).toSize().expandedTo({1, 1});
        return {QRectF({}, size), size};
    }
    const QSizeF size = picture.scaled(wish.room, Qt::KeepAspectRatioByExpanding);
    // Zero or negative, since the picture now covers the room. One of 200 by 100 in a room of 100
    // by 100 starts at x = -50 and loses 50 pixels on either side.
    const QSizeF rest = wish.room - size;
    return {{{rest.width() / 2, rest.height() / 2}, size}, wish.room};
}

QImage Paint(QSizeF picture, const Wish& wish, const auto& draw) {
    // A file that can't be read has no size and ends here as a null image.
    if (picture.isEmpty()) return {};
    const auto [place, size] = Place(picture, wish);
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    draw(painter, place);
    painter.end();
    return image.copy();  // without the buffers of the painting, which the image would keep
}

QImage Render(const Wish& wish) {
    if (wish.file.endsWith(".svg")) {
        QSvgRenderer svg(wish.file);
        return Paint(svg.defaultSize(), wish,
                     [&](QPainter& painter, QRectF place) { svg.render(&painter, place); });
    }
    const QImage painting(wish.file);
    return Paint(painting.size(), wish, [&](QPainter& painter, QRectF place) {
        // Scaled before it is drawn, since the painter, without a hint for smoothness, would pick
        // the nearest pixels.
        painter.drawImage(place.topLeft(), painting.scaled(place.size().toSize(), Qt::IgnoreAspectRatio,
                                                           Qt::SmoothTransformation));
    });
}

std::list<std::pair<Wish, std::shared_ptr<Rendering>>> renderings;  // the last one ordered comes first

void DropOldSpares() {
    qsizetype pixels = 0;
    // Runs from the latest order to the oldest, so the oldest spares go first. Dropped ones stay
    // in the sum, so after the first that exceeds the limit all older spares go too, even small
    // ones.
    renderings.remove_if([&](const auto& entry) {
        const auto& [wish, rendering] = entry;
        if (rendering.use_count() > 1) return false;
        return (pixels += qsizetype{wish.room.width()} * wish.room.height()) > MostSparePixels;
    });
}

}

std::shared_ptr<Rendering> Rendering::Order(const QString& file, QSize room, Fit fit) {
    const Wish wish{file, room, fit};
    const auto known =
        std::ranges::find_if(renderings, [&](const auto& entry) { return entry.first == wish; });
    if (known != renderings.end()) {
        // Moves the entry to the front without copying it, so known stays valid for the return.
        renderings.splice(renderings.begin(), renderings, known);
        return known->second;
    }
    DropOldSpares();
    const auto rendering = renderings.emplace_front(wish, std::make_shared<Rendering>()).second;
    // Shared, because the lambda's captures are const and a promise held directly could not be set
    // there.
    const auto image = std::make_shared<std::promise<QImage>>();
    rendering->image_ = image->get_future();
    // A window that is being resized orders faster than anybody could render.
    QThreadPool::globalInstance()->start([wish, image, wanted = std::weak_ptr(rendering)] {
        // The task holds only a weak pointer, so it doesn't count as a user. If the rendering was
        // dropped while the task was queued, the file is not even opened.
        image->set_value(wanted.expired() ? QImage() : Render(wish));
    });
    return rendering;
}

bool Rendering::WaitUntil(std::chrono::steady_clock::time_point deadline) const {
    return image_.wait_until(deadline) == std::future_status::ready;
}

std::shared_ptr<QSGTexture> Rendering::Texture(QQuickWindow& window, bool hasMipmaps) {
    using Shared = std::shared_ptr<QSGTexture>;
    if (hasMipmaps) return Shared(window.createTextureFromImage(Image(), QQuickWindow::TextureHasMipmaps));
    // Held weakly, so a texture is shared while some node uses it and goes with the last one. A
    // texture belongs to the scene graph of its window, so another window gets a new one.
    Shared texture = textureWindow_ == &window ? texture_.lock() : nullptr;
    if (!texture) texture.reset(window.createTextureFromImage(Image(), QQuickWindow::TextureCanUseAtlas));
    texture_ = texture;
    textureWindow_ = &window;
    return texture;
}

}
