#pragma once

#include <QTemporaryDir>
#include <filesystem>

namespace Zedoza::Game {

// The game's content as an update might bring it: Snapjaw has gone, two stages are shorter, and a new one
// follows the last. It lives as long as this.
class NextRelease {
public:
    NextRelease();
    std::filesystem::path Folder() const { return folder_.path().toStdString(); }

private:
    QTemporaryDir folder_;
};

}
