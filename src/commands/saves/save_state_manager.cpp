/*
 * Serializes a parsed envelope anew; without one, passes on the raw bytes.
 */
#include "commands/saves/save_state_manager.h"

#include "schema/services/storage.pb.h"

namespace Zedoza::Game {

std::string SaveStateFetchResult::Bytes() const { return state ? state->SerializeAsString() : unreadable; }

}
