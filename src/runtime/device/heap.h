#pragma once

namespace Zedoza {

// Before any other thread starts. All threads share one heap, whose first part comes in large pages.
void PrepareHeap();

// The heap keeps what is freed. This gives it back to the device, which slows the next dialogs down: they
// must fetch it anew.
void ReturnFreedMemory();

}
