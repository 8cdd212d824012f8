#pragma once

class QQuickItem;

namespace Zedoza::Game {

// Has the window give up the buffers that it draws with, once that screen is gone. Textures and letters stay.
void DropDrawingBuffersAfter(const QQuickItem& screen);

}
