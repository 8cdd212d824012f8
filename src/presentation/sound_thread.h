#pragma once

#include <functional>

// Sounds have a thread of their own. A sound server may keep whoever asks it waiting, even for ever; then the
// game falls silent, but goes on. So whatever touches OpenAL does it here. The thread ends with the
// application.
namespace Zedoza::Game::SoundThread {

// Returns at once; the tasks are done one after the other.
void Post(std::function<void()> task);
// So many tasks wait that a clip would come too late to make sense.
bool IsBehind();

}
