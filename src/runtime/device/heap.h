#pragma once

namespace Zedoza {

// Before any other thread starts. All threads share one heap, whose first part comes in large pages.
void PrepareHeap();

}
