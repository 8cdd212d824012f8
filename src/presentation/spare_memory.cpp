#include "presentation/spare_memory.h"

#include <QQuickGraphicsConfiguration>
#include <QQuickItem>
#include <QRunnable>
#include <private/qquickwindow_p.h>
#include <private/qrhi_p.h>
#include <private/qsgrenderer_p.h>

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace Zedoza::Game::SpareMemory {

// Left alone, the allocator raises both limits to the largest block that it has seen, and each thread that
// renders pictures then keeps tens of megabytes.
void ReturnLargeBlocks() {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
    mallopt(M_TRIM_THRESHOLD, 1024 * 1024);
#endif
}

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
