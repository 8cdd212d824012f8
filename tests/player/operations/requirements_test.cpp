/*
 * Checks which number a player answers for a requirement, the number that conditions in the
 * content are compared with. A table pairs requirements in protobuf text form with the expected
 * value and a step that first brings a fresh game into the right state. The device and the
 * surroundings of the install are shared by the whole process, so the tests put their own in place
 * and take them out again afterwards.
 */
#include <functional>
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player_surroundings.h"
#include "player/record_values.h"
#include "player/sample_content.h"
#include "runtime/device/device.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(RequirementValues, AnswerWhatThePlayerIsHoldsAndHasDone) {
    struct Case {
        const char* requirement;
        std::int32_t value;
        // Runs on the fresh game before the requirement is read; rows without a step expect the
        // value of an untouched new player.
        std::function<void(SampleGame&)> prepare = [](SampleGame&) {};
    };
    // The largest 32-bit integer stands for a timestamp that was never set and also for one still
    // in the future, so neither passes for a recent event.
    constexpr std::int32_t longAgo = 2'147'483'647;
    // Elapsed time is cut to whole units: 2.5 seconds and 2.9 days both give 2. The wave reached
    // is the current number or one more than all waves ever completed, so 8 completed give 9 on a
    // new board. Types or subjects without an answer give -1 or 9999 rather than 0.
    const Case cases[] = {
        {"requirement_type: ResourceRequirement check_subject_id: 49774", 100},
        {"requirement_type: CounterRequirement check_subject: 'wins'", 4,
         [](auto& g) { g.player->SetCounter("wins", 4); }},
        {"requirement_type: FlagRequirement check_subject: 'seen'", -1},
        {"requirement_type: PlayerHistoryRequirement check_subject: 'session_count'", 1,
         [](auto& g) { g.player->BeginSession(); }},
        {"requirement_type: TimestampRequirement check_subject: 'never'", longAgo},
        {"requirement_type: TimestampRequirement check_subject: 'visit'", 2,
         [](auto& g) { g.player->SetTimestamp("visit", g.Now() - FromSeconds(2.5)); }},
        {"requirement_type: TimestampRequirement check_subject: 'visit'", longAgo,
         [](auto& g) { g.player->SetTimestamp("visit", g.Now() + FromSeconds(60)); }},
        {"requirement_type: DaysSinceInstallRequirement", 2, [](auto& g) { g.clock.Advance(86400 * 2.9); }},
        {"requirement_type: UnixTimestampRequirement", 1'767'225'600},
        {"requirement_type: WaveNumberRequirement", 3,
         [](auto& g) { g.player->Record().set_cur_wave_index(2); }},
        {"requirement_type: WaveReachedRequirement", 3,
         [](auto& g) { g.player->Record().set_cur_wave_index(2); }},
        {"requirement_type: WaveReachedRequirement", 9,
         [](auto& g) { g.player->Record().set_waves_completed_all_time(8); }},
        {"requirement_type: LifetimeSpendRequirement", 70,
         [](auto& g) {
             // Both kinds of spending count: 50 + 20 = 70.
             g.player->Record().set_lifetime_spend_cents(50);
             g.player->Record().set_lifetime_spend_subscription_cents(20);
         }},
        {"requirement_type: XpLevelRequirement", 1},
        {"requirement_type: Subscribed", 1, [](auto& g) { g.player->Record().set_gratis_account(true); }},
        {"requirement_type: FeatureUnlockedRequirement check_subject_id: 57576", 0},
        {"requirement_type: FeatureUnlockedRequirement check_subject_id: 57576", 1,
         [](auto& g) { g.player->Record().set_cur_wave_index(3); }},
        {"requirement_type: FeatureUnlockedRequirement check_subject_id: 49774", 9999},
        {"requirement_type: TutorialCompleteRequirement check_subject_id: 5", 1,
         [](auto& g) { g.player->MarkUXScriptComplete(5); }},
        {"requirement_type: TowerClassUnlockedRequirement check_subject: 'Normal'", 1},
        {"requirement_type: TowerClassUnlockedRequirement check_subject: 'Freeze'", 0},
        {"requirement_type: TowerClassUnlockedRequirement check_subject: 'Nonsense'", 0},
        {"requirement_type: MaxUpgradeRequirement check_subject_id: 53019", 0},
        {"requirement_type: MaxUpgradeRequirement check_subject_id: 53019", 1,
         [](auto& g) {
             g.player->SetCardCount(KnownETs::FirstTowerEtid, 2, g.Now(), GrantContextType::Admin);
         }},
        {"requirement_type: IsPowerupActivatableRequirement check_subject_id: 60060", 1},
        {"requirement_type: IsPowerupActivatableRequirement check_subject_id: 60060", 0,
         [](auto& g) {
             // A power-up that already sits in a slot cannot be activated again, so the answer
             // falls from 1 to 0.
             g.player->Record().mutable_power_up_slot_states(0)->set_power_up_etid(SampleContent::PowerUp);
         }},
        {"requirement_type: PowerUpReadyRequirement check_subject_id: 60060", 0},
        {"requirement_type: PowerUpReadyRequirement check_subject_id: 60060", 1,
         [](auto& g) {
             g.player->Record().mutable_power_up_slot_states(0)->set_power_up_etid(SampleContent::PowerUp);
         }},
        {"requirement_type: PowerUpReadyRequirement check_subject_id: 60060", 0,
         [](auto& g) {
             g.player->Record().mutable_power_up_slot_states(0)->set_power_up_etid(SampleContent::PowerUp);
             // Being in a slot is not enough: the slot's cooldown must have run out too. The same
             // setup without this line gives 1.
             g.player->SetCooldown(Player::PowerUpSlotCooldownIdBegin, 40);
         }},
        {"requirement_type: IsLtoOffered check_subject_id: 9", 1,
         [](auto& g) {
             *(*g.player->Record().mutable_lto_state())[9].mutable_expires_on() =
                 ToTimestamp(g.Now() + FromSeconds(1));
         }},
        {"requirement_type: PlatformRequirement check_subject: 'android'", 1},
        {"requirement_type: OSNameRequirement check_subjects: 'windows' check_subjects: 'ANDROID OS'", 1},
        {"requirement_type: DeviceModelRequirement check_subject: 'Lantern'", 0},
        {"requirement_type: CountryCodeRequirement check_subject: 'US,CA'", 0},  // unknown country
        {"requirement_type: CPIRequirement", -1},
        {"requirement_type: AndRequirement sub_requirements { requirement_type: TrueRequirement }", 1},
        {"requirement_type: ReleaseBuildRequirement", 9999},
    };
    // A copy, not a reference, since the shared device is overwritten next and has to be put back
    // after the loop.
    const Device device = Device::Current();
    // The platform and OS rows match this text whatever its case, and one fitting entry in
    // check_subjects is enough. The model row expects 0, because 'Lantern' is only a part of
    // "Lantern 5".
    Device::Current().operatingSystem = "Android OS 13 / API-33";
    Device::Current().model = "Lantern 5";
    for (const Case& c : cases) {
        SCOPED_TRACE(c.requirement);
        SampleGame game;
        c.prepare(game);
        schema::Requirement requirement;
        // A row that does not parse ends the test here instead of comparing a half-read
        // requirement.
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(c.requirement, &requirement));
        EXPECT_EQ(game.player->GetCurrentRequirementsValue(requirement, game.Now()), c.value);
    }
    Device::Current() = device;
}

TEST(RequirementValues, AskTheSurroundingsAboutTheInstall) {
    // Registers itself while it lives and clears the registration when destroyed, so no later test
    // reaches a dead object. It is declared before the game and therefore outlives it.
    struct Known : PlayerSurroundings {
        Known() { Use(this); }
        ~Known() override { Use(nullptr); }
        Attribution GetAttribution() const override { return {.network = "Web Ads", .campaign = "Spring-3"}; }
    } surroundings;
    SampleGame game;
    const auto value = [&](schema::RequirementType type, const char* subject) {
        schema::Requirement requirement;
        requirement.set_requirement_type(type);
        requirement.set_check_subject(subject);
        return game.player->GetCurrentRequirementsValue(requirement, game.Now());
    };
    // The network must match as a whole, apart from case, so "web" fails; for the campaign a part
    // is enough, so "SPRING" finds "Spring-3".
    EXPECT_EQ(value(schema::InstallNetworkRequirement, "web ads"), 1);
    EXPECT_EQ(value(schema::InstallNetworkRequirement, "web"), 0);
    EXPECT_EQ(value(schema::InstallCampaignRequirement, "SPRING"), 1);
}

TEST(Features, AreLockedWhereTheContentLacksThem) {
    EXPECT_FALSE(SampleGame().player->IsFeatureUnlocked(999));
}
