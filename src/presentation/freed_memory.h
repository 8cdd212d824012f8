#pragma once

namespace Zedoza::Game {

// Gives the device back what a screen has freed, once no further call has come for two seconds.
void ReturnFreedMemorySoon();

}
