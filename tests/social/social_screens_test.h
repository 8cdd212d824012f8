#pragma once

#include <QFileInfo>
#include <QQuickItem>

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "sandbox/core/database.h"
#include "social/social_test.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

// The village of a player for whom teams have opened. The battle waits meanwhile, and earns nothing.
class SocialScreensTest : public SocialTest {
protected:
    using Peer = Sandbox::Peer;

    void OpenVillage(std::int32_t wave = 20) {
        Given([&](Player& player) {
            player.ProgressWaves(wave);
            player.SetResourceValue(KnownETs::PremiumCurrency, 100, GameTime::Now(), GrantContextType::Event);
        });
        GoToVillage();
    }

    void WaitForText(std::string_view words) {
        WaitUntil([&] { return Shows(words); });
    }

    void TapOnceThere(std::string_view name) {
        WaitFor(name);
        Tap(name);
    }

    // "Avatar_Owl", "Oak"; empty while a fetched picture shows.
    std::string PictureName(std::string_view name, QQuickItem* within = nullptr) const {
        return QFileInfo(Find(name, within)->property("source").toUrl().path()).baseName().toStdString();
    }

    // For what the backend would never take from a player.
    Sandbox::Database BackendDatabase() const {
        return Sandbox::Database(Application::DataFolder() / "sandbox/sandbox.db");
    }
};

}
