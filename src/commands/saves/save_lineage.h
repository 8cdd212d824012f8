#pragma once

#include <string>

namespace schema {
class Player;
}

namespace Zedoza::Game {

// A save names the runs of the game that went into it. So two saves tell whether one holds all that was
// played in the other, whatever the clocks say.
namespace SaveLineage {

// The record is about to be saved by this run.
void CountSave(schema::Player& record, const std::string& run);

bool Holds(const schema::Player& record, const schema::Player& other);

// From now on the record stands for the other one as well.
void Absorb(schema::Player& record, const schema::Player& other);

}

}
