#pragma once

namespace Zedoza {

// Before any other thread starts. Else each that renders pictures keeps what it frees, tens of megabytes.
void ShareOneHeapAmongThreads();

}
