#pragma once

class QQuickItem;

// Memory that others would keep for a later use, and more of it with every screen.
namespace Zedoza::Game::SpareMemory {

// From now on a picture's pixels go back to the system when they are freed.
void ReturnLargeBlocks();

// Those of its window, with the first drawing after that screen's end. Textures and letters stay.
void DropDrawingBuffersAfter(const QQuickItem& screen);

}
