/*
 * Publishes the compiled content on a local host and loads it by way of the manifest, so that
 * tests can read the real templates.
 */
#pragma once

#include "common/files/game_file.h"
#include "content/content_host.h"
#include "content/templates/entity_template_manager.h"
#include "runtime/tasks/await.h"

namespace Zedoza::Game {

// The authored game as the build compiled it, loaded the way that the game does.
struct GameContent {
    GameContent() {
        host.PublishManifest("Data/GameData.bin", "1.0.0");
        // Goes up twice from the running program: /b/tests/run gives /b, which has to hold the
        // content folder.
        const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
        host.files["/Assets/prod/android/GameData-1.0.000-android.bin"] =
            GameFile::ReadAllText(build / "content/Data/GameData.bin");
        if (!Await(host.LoadManifest()) || !Await(templates.Init(host.DeviceFolder())))
            throw std::runtime_error("The game's content cannot be loaded");
    }

    // Declared before the templates, so its device folder outlives them.
    ContentHost host;
    EntityTemplateManager templates;
};

}
