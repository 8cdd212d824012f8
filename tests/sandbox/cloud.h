/*
 * Reads, overwrites and deletes the GameSave blobs directly in the sandbox's database below a data
 * folder, so a test can inspect or replace saves without asking the game.
 */
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "sandbox/core/database.h"

namespace Zedoza {

// The saves that the sandbox inside a game keeps, whether the game runs or not.
class Cloud {
public:
    explicit Cloud(const std::filesystem::path& dataFolder) : db_(dataFolder / "sandbox/sandbox.db") {}

    std::vector<std::string> Saves() {
        std::vector<std::string> saves;
        for (const Json& row : db_.Rows("SELECT Contents FROM blobs WHERE Blob ->> 0 = 'GameSave'"))
            saves.push_back(row["Contents"]);
        return saves;
    }
    // Each GameSave row gets the same bytes; an UPDATE inserts nothing where no row exists.
    void Overwrite(std::string_view bytes) {
        db_.Run("UPDATE blobs SET Contents = ? WHERE Blob ->> 0 = 'GameSave'", Sandbox::Bytes{bytes});
    }
    void Clear() { db_.Run("DELETE FROM blobs WHERE Blob ->> 0 = 'GameSave'"); }

private:
    Sandbox::Database db_;
};

}
