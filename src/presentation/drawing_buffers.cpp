#include "presentation/drawing_buffers.h"

#include <QQuickGraphicsConfiguration>
#include <QQuickItem>
#include <QRunnable>

// This rests on Qt's private renderer. Any other version first wants a look, by the memory bench too, and
// until then the buffers stay.
#if QT_VERSION_MAJOR == 6 && (QT_VERSION_MINOR == 4 || QT_VERSION_MINOR == 8)

#include <private/qquickwindow_p.h>
#include <private/qrhi_p.h>
#include <private/qsgrenderer_p.h>

namespace Zedoza::Game {

// Qt's renderer hands its hundreds of buffers from batch to batch and never shrinks one, so in time each is
// as large as the largest batch. They go only with the renderer, for which there is no public call.
static void RenewRenderer(QQuickWindow& window) {
    QQuickWindowPrivate& inner = *QQuickWindowPrivate::get(&window);
    if (!inner.renderer || !inner.rhi) return;  // drawing by raster has no buffers

    QSGRootNode* nodes = inner.renderer->rootNode();
    inner.renderer->setRootNode(nullptr);
    delete inner.renderer;
    inner.renderer = inner.context->createRenderer(window.graphicsConfiguration().isDepthBufferEnabledFor2D()
                                                       ? QSGRendererInterface::RenderMode2D
                                                       : QSGRendererInterface::RenderMode2DNoDepthBuffer);
    inner.renderer->setRootNode(nodes);
    inner.rhi->releaseCachedResources();  // the copies for uploading grow likewise
}

void DropDrawingBuffersAfter(const QQuickItem& screen) {
    QQuickWindow* window = screen.window();
    if (!window) return;
    QObject::connect(&screen, &QObject::destroyed, window, [window] {
        window->scheduleRenderJob(QRunnable::create([window] { RenewRenderer(*window); }),
                                  QQuickWindow::BeforeSynchronizingStage);
    });
}

}

#else

void Zedoza::Game::DropDrawingBuffersAfter(const QQuickItem&) {}

#endif
