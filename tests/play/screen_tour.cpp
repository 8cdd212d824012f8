/*
 * Builds a list of stops, each of which opens one scene, panel or dialog, for a player advanced
 * far enough that they have something to show. The constructor prepares that player first, because
 * the lists read the team, the offers, the events and the content while they are being built. What
 * a stop looks up inside its own lambda is found later, when it opens. For whoever walks the list,
 * NameOf tells what has opened, and GoBack clears it away and returns to the battle.
 */
#include "play/screen_tour.h"

#include "ads/offer_wall/cash_out.h"
#include "ads/offer_wall/offer_wall_sign_up.h"
#include "ads/offer_wall/rewarded_app_dialogs.h"
#include "ads/rewarded_play/offer_celebrations.h"
#include "ads/rewarded_play/rewarded_play_manager.h"
#include "ads/rewards/ad_ladder_dialog.h"
#include "ads/rewards/scratch_card_dialog.h"
#include "ads/rewards/w2e_prompt_dialog.h"
#include "battle/dialogs/ad_bag_dialog.h"
#include "battle/dialogs/booster_dialogs.h"
#include "battle/dialogs/boss_booster_dialog.h"
#include "battle/dialogs/upgrade_dialogs.h"
#include "battle/dialogs/wave_start_dialog.h"
#include "battle/screen/battle_panel.h"
#include "battle/screen/offline_coins_dialog.h"
#include "battle/screen/prestige_dialogs.h"
#include "battle/screen/stage_complete_dialog.h"
#include "battle/screen/wave_complete_grants_dialog.h"
#include "commands/battle/ad_bag_command.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "progression/achievements/achievement_notices.h"
#include "progression/achievements/achievements_dialog.h"
#include "progression/daily_bonus/daily_bonus_random_cards_dialog.h"
#include "progression/daily_bonus/daily_bonus_rv_ladder_dialog.h"
#include "progression/decoration/decoration_dialogs.h"
#include "progression/reveals/level_up_dialog.h"
#include "progression/reveals/reward_reveal_dialog.h"
#include "prompts/auto_merge_unlocked_dialog.h"
#include "prompts/cross_promotion/x_promo.h"
#include "prompts/cross_promotion/x_promo_dialog.h"
#include "prompts/motd_dialog.h"
#include "prompts/opt_in/opt_in_dialogs.h"
#include "prompts/opt_in/push_notification_prompt_dialog.h"
#include "prompts/opt_in/rate_app_soft_prompt_dialog.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"
#include "sandbox/peer.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/model_event.pb.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"
#include "settings/account_deleted_dialog.h"
#include "settings/delete_account_dialog.h"
#include "settings/locale_dialog.h"
#include "settings/settings_dialog.h"
#include "shop/dialog/promotion_code_entry_dialog.h"
#include "shop/dialog/shop_dialog.h"
#include "shop/offers/offer_dialogs.h"
#include "shop/offers/progressive_iap_dialog.h"
#include "shop/shelves/chest_info_dialog.h"
#include "shop/store/iap_manager.h"
#include "shop/subscription/subscriber_rewards_dialog.h"
#include "shop/subscription/subscription_information_dialog.h"
#include "shop/subscription/subscription_signup_dialogs.h"
#include "simulation/state/game_loop_state.h"
#include "social/event_scores.h"
#include "social/events/event_dialogs.h"
#include "social/events/event_rewards_dialog.h"
#include "social/events/game_event_manager.h"
#include "social/leaderboards/game_leaderboard_manager.h"
#include "social/leaderboards/leaderboard_dialog.h"
#include "social/leagues/game_league_manager.h"
#include "social/leagues/league_booster_dialog.h"
#include "social/leagues/league_dialog.h"
#include "social/leagues/league_info_dialogs.h"
#include "social/leagues/league_season_dialogs.h"
#include "social/profile/edit_profile_dialogs.h"
#include "social/profile/profile_picture_upload.h"
#include "social/team_home/create_edit_team_dialog.h"
#include "social/team_home/edit_team_member_dialog.h"
#include "social/team_home/player_details_dialog.h"
#include "social/team_home/team_dialog.h"
#include "social/team_home/team_info_dialog.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_emblems.h"
#include "ui/base_scene.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/dialogs/confirm_spend_dialog.h"
#include "ui/dialogs/full_screen_keyboard_dialog.h"
#include "ui/rewards/celebration_dialogs.h"
#include "ui/rewards/chest_opened_dialog.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

namespace {

using namespace std::chrono_literals;
using Stop = ScreenTour::Stop;

// Asked anew at each call, since a restart brings a new player object and lets the old one go. A
// reference must not be kept across Given or Restart.
Player& Veteran() { return *GameState::Player; }

// The result of the lookup is dereferenced unchecked, so the name has to be one that the loaded
// content holds.
const schema::EntityTemplate& Named(const char* name) {
    return *Veteran().GetEntityTemplateByNameThisIsExpensive(name);
}

std::int32_t Etid(const char* name) { return Named(name).entity_template_id(); }

// Three grants of 12 each serve the dialogs that show a whole list, and W2EPromptDialog, which
// takes the first alone. The ids are looked up by name, so a player must be loaded.
GrantList SomeGoods() {
    GrantList goods;
    for (const char* name : {"e_coins", "e_upgrade_currency", "e_card_acorn_popper"}) {
        schema::Grant& grant = *goods.Add();
        grant.set_grant_type(schema::ResourceGrant);
        grant.set_grant_subject_id(Etid(name));
        grant.set_grant_amount(12);
    }
    return goods;
}

// A closed dialog can stay among the scene's children until its deferred deletion has run, so
// being found isn't enough. The answer is a list of its own, which lets GoBack close dialogs while
// it walks through them.
std::vector<BaseDialog*> OpenDialogs() {
    std::vector<BaseDialog*> open;
    for (BaseDialog* dialog : SceneBindings::Instance()->findChildren<BaseDialog*>())
        if (!dialog->IsClosed()) open.push_back(dialog);
    return open;
}

// Makes a stop from a dialog's static Display and its arguments. They are captured by value, as
// the stop opens long after temporaries such as SomeGoods() have gone, and they stay unchanged in
// the lambda, so that it can run more than once. For a pointer only the pointer is copied: what it
// points to has to outlive the list.
template <class Dialog>
Stop Display(auto... arguments) {
    return {[=] { Dialog::Display(arguments...); }};
}

}

ScreenTour::ScreenTour(PlayedGame& game) : game_(game) {
    MakeAVeteran();
    AddOtherStops();
    AddBattleStops();
    AddShopStops();
    AddRewardStops();
    AddSocialStops();
    // Frames have passed during the requests and the restart, in which the game may have opened
    // dialogs of its own. The tour begins without them.
    GoBack();
}

void ScreenTour::MakeAVeteran() {
    // Set ahead of the restart in Given, so that the new run starts with both switches at 1.
    game_.SetBackend({.remoteConfig = R"({"rewarded_app": {"intVal": 1}, "offerwall": {"intVal": 1}})"});
    game_.PassTime(7 * 24h);  // the chain of offers is absent in the first week
    game_.Given([](Player& player) {
        player.ProgressWaves(72);
        player.Record().set_login_count(30);
    });
    // Reaching the battle doesn't mean that these two are ready: the store and the offers load on
    // their own.
    game_.WaitUntil([] {
        return ServiceLocator::IapManager->HasCompletedLoading() &&
               ServiceLocator::RewardedPlay->InitSuccess();
    });
    // The team is founded by another player. The veteran joins it, twenty more make it 22, and
    // then the leader hands it over, so that the dialogs for editing a team and its members are
    // opened by its leader. The handover names the veteran and therefore comes after the veteran
    // has joined.
    Sandbox::Peer leader(game_.Backend(), "Bob 🦊");
    const std::int64_t teamId =
        leader.Post("Team/Create", {{"TeamName", "Night Owls 🦉"}, {"Emblem", "Moon"}, {"JoinPolicy", 0}})
            .at("NewTeam")
            .at("TeamId");
    game_.Finish(ServiceLocator::Teams->JoinTeam({.teamId = teamId}, "search"));
    for (int member = 0; member < 20; ++member)
        Sandbox::Peer(game_.Backend(), Text("Moth 🦋 ", member)).Post("Team/Join", {{"TeamId", teamId}});
    leader.Post("Team/Abdicate", {{"PlayerId", Veteran().Id()}});
    game_.Finish(ServiceLocator::Leagues->RegisterIfRequired());
    // The score has to be in before the 18 hours pass, because AddSocialStops claims the prize of
    // an event that has ended by then.
    game_.Finish(ScoreInEvents(1000));
    game_.PassTime(18h);  // the race is over
    game_.Restart();
    // The new run has new services, so both have to load again. AddRewardStops takes the first
    // visible offer with at(0), which fails on an empty list.
    game_.WaitUntil([] {
        return ServiceLocator::IapManager->HasCompletedLoading() &&
               ServiceLocator::RewardedPlay->InitSuccess();
    });
}

void ScreenTour::AddOtherStops() {
    // A scene brings its name along, because NameOf could otherwise go only by an open dialog, and
    // a scene needn't have one.
    const auto scene = [](const char* name) {
        return Stop{
            .open = [=] { ServiceLocator::UI->LoadScene(name, {}, false); }, .name = name, .isScene = true};
    };
    // The cross promotion has a second function beside the one that opens it, which clears the
    // cooldown in the player's record. The promotion itself is fetched when the stop opens, not
    // while the list is built.
    stops_.insert(stops_.end(),
                  {Display<SettingsDialog>(),
                   Display<LocaleDialog>(),
                   Display<DeleteAccountDialog>(),
                   Display<AccountDeletedDialog>(),
                   Display<AlertDialog>("No connection", "The hollow can't be reached. Please try again."),
                   Display<ConfirmDialog>(ConfirmDisposition::Warning, "Quit?", "Your towers keep watch."),
                   Display<ConfirmSpendDialog>("One more card", "Turn it over?", 15, true, "Not now"),
                   Display<FullScreenKeyboardDialog>("Good evening"),
                   Display<MOTDDialog>(),
                   {[] { XPromoDialog::Display(ServiceLocator::XPromo->GetXPromo()); },
                    [] { Veteran().Record().clear_xpromo_cooldown(); }},
                   Display<ATTSoftPromptDialog>(),
                   Display<FacebookConnectPromptDialog>(),
                   Display<PushNotificationPromptDialog>(),
                   Display<RateAppSoftPromptDialog>(),
                   scene("HomeScene"),
                   scene("DecorationScene"),
                   scene("WorldScene")});
}

void ScreenTour::AddBattleStops() {
    // Panels open by a tap on the battle's own buttons, so the battle has to be on screen, which
    // is where GoBack leads. The lambda keeps this, so the stops must not outlive the tour.
    const auto panel = [this](const char* button, const char* name) {
        return Stop{.open = [=, this] { game_.Tap(button); }, .name = name};
    };
    // The id 1000 is the one that the AdBagDialog stop below passes on, so the two have to change
    // together. Each run adds a new bag.
    const auto dropBag = [this] {
        const auto bag = std::make_shared<AdBagInfo>();
        bag->id = 1000;
        bag->type = AdBagType::Coins;
        bag->amount = 500;
        bag->timeLeft = 0.1f;
        // State() shows the live state read-only. The cast lets a bag in at once, without waiting
        // for the battle to drop one.
        const_cast<GameLoopState&>(game_.State()).adBagInfos.push_back(bag);
    };
    // A made-up event: the dialog shows an opened chest though none is taken from the player.
    schema::ChestOpenedModelEvent chest;
    chest.set_chest_etid(Etid("e_gold_chest"));
    *chest.mutable_resource_grants() = SomeGoods();

    // Where a dialog needs something prepared, .open is taken out of the stop that Display makes
    // and put beside the preparing function, as for the bag. The power-up comes from back(), so
    // the content must have at least one template with that tag. schema::TowerClass{} is the class
    // with the value 0.
    stops_.insert(stops_.end(),
                  {panel("towerMenuButton", "TowerMenuPanel"),
                   panel("mapButton", "StageMapPanel"),
                   panel("shopButton", "ShopMenuPanel"),
                   Display<TowerUpgradeDialog>(schema::TowerClass{}, KnownETs::FirstTowerEtid),
                   Display<ClassUpgradeDialog>(schema::TowerClass{}),
                   Display<PowerUpUpgradeDialog>(
                       Veteran().GetEntityTemplatesByTag(schema::PowerUp).back()->entity_template_id()),
                   Display<UtilityUpgradeDialog>(Etid("e_merge_board_slot")),
                   Display<UnassignedPowerUpDialog>(),
                   Display<ActivateCoinBoosterDialog>(false),
                   Display<ActivateTowerBoosterDialog>(false),
                   Display<ActivateAutoMergeBoosterDialog>(),
                   Display<ActivateBossBoosterDialog>(4, 0),
                   Display<WaveFailedDialog>(),
                   Display<WaveStartDialog>(std::function([] {})),
                   Display<AutoMergeUnlockedDialog>(),
                   {Display<AdBagDialog>(AdBagType::Coins, 1000).open, dropBag},
                   Display<ChestOpenedDialog>(chest),
                   Display<OfflineCoinsDialog>(BigDouble(48'500)),
                   Display<WaveCompleteGrantsDialog>(SomeGoods()),
                   Display<StageCompleteDialog>(),
                   Display<PrestigeDialog>(),
                   Display<PrestigeActivatedDialog>()});
}

void ScreenTour::AddShopStops() {
    const std::int32_t plan = Etid("e_iap_subscription_01");
    // The ChestInfoDialog stop keeps a pointer to the last entry of this catalogue, so the content
    // has to stay loaded for as long as the stops are in use.
    const auto& chests = Named("e_chest_catalog").components().shop_catalog().contents();
    // The gratis flag outlasts the dialog. GoBack takes it back, so that the stops after this one
    // show a player without it.
    const auto subscribe = [] {
        Veteran().Record().set_gratis_account(true);
        Veteran().Record().clear_subscriber_rewards();
    };
    // The offer is looked up when the stop opens, and there must be at least one in the record. A
    // protobuf map has no fixed order, so with several offers it may be any of them.
    const auto openOffer = [] {
        LTOPromptDialog::Display(Veteran().Record().lto_state().begin()->second.entity_template_id());
    };
    // RenewSubscriptionDialog is started through Begin, so it needs a lambda of its own instead of
    // the Display helper.
    stops_.insert(stops_.end(), {Display<ShopDialog>(),
                                 Display<PromotionCodeEntryDialog>(),
                                 Display<ChestInfoDialog>(&*chests.rbegin()),
                                 Display<GenericPackageDialog>(KnownETs::IapStarterBundle),
                                 Display<StarterBundlePromptDialog>(),
                                 {openOffer},
                                 Display<PiggyBankPurchaseDialog>(),
                                 Display<ProgressiveIAPDialog>(false),
                                 Display<SubscriptionSignupSlimDialog>(plan),
                                 Display<SubscriptionSignupMultiDialog>(SubscriptionSignupMultiDialog::Plans{
                                     plan, Etid("e_iap_subscription_02"), Etid("e_iap_subscription_03")}),
                                 {[=] { RenewSubscriptionDialog::Begin(plan); }},
                                 Display<SubscriptionInformationDialog>(),
                                 Display<SubscriptionCelebrationSplash>(),
                                 {Display<SubscriberRewardsDialog>().open, subscribe}});
}

void ScreenTour::AddRewardStops() {
    const auto achieve = [] {
        for (auto& [etid, state] : *Veteran().Record().mutable_achievement_states()) {
            // Raises a score without ever lowering one: 3 becomes 7, while 12 stays 12.
            state.set_score(std::max(state.score(), 7));
            // -1 lies below the first index, 0, so no tier counts as announced and the
            // notification has something to tell.
            state.set_notif_tier_index(-1);
        }
    };
    // The map's operator[] adds the level's entry if the record has none. The assignment replaces
    // the unseen grants, so a second visit doesn't pile them up.
    const auto levelUp = [] {
        *(*Veteran().Record().mutable_level_state())[KnownETs::FeaturePlayerLevel].mutable_unseen_grants() =
            SomeGoods();
    };
    // The arguments are evaluated here and not when a stop opens. The first visible offer, for
    // one, is copied into its stop now, so a missing offer shows while the tour is being built.
    stops_.insert(
        stops_.end(),
        {{Display<LevelUpDialog>(KnownETs::FeaturePlayerLevel).open, levelUp},
         Display<ChestOpenedDialogEC>(SomeGoods()),
         Display<SingleRewardCelebrationDialog>(KnownETs::PremiumCurrency, 25, "Well earned!"),
         Display<SingleTimeGrantDialog>(Etid("e_welcome_gift")),
         Display<DailyBonusRandomCardsDialog>(KnownETs::MainDailyBonusEtid),
         Display<DailyBonusRvLadderDialog>(KnownETs::DailyBonusRvLadder),
         Display<AchievementsDialog>(),
         Display<AchievementsTutorialDialog>(),
         Display<AchievementsNewFeatureDialog>(),
         {Display<AchievementsNotificationDialog>().open, achieve},
         Display<DecorationGalleryDialog>(),
         Display<DecorationCompletedDialog>(Etid("e_lantern_garden"), SomeGoods()),
         Display<AdLadderDialog>(KnownETs::FeatureW2ELadder),
         Display<ScratchCardDialog>(KnownETs::FeatureScratchCard),
         Display<W2EPromptDialog>(SomeGoods()[0]),
         Display<OfferWallSignUpDialog>("shop"),
         Display<RewardedAppTabDialog>(),
         Display<RewardedAppTutorialDialog>(),
         Display<RewardedAppCashoutDialog>(CashOutChoice{.MultiProductCampaignId = "any"}),
         Display<RewardedAppCashoutSuccessDialog>(500, false),
         Display<RewardedAppOfferCelebrateDialog>(*ServiceLocator::RewardedPlay->GetVisibleOffers().at(0)),
         Display<RewardedProgressiveLtvNotificationDialog>(
             schema::RewardedProgressiveLtvIncrementedModelEvent{}),
         Display<RewardedProgressiveLtvRewardDialog>(25, 50)});
}

void ScreenTour::AddSocialStops() {
    // There is a team because MakeAVeteran joined one; without it the next line would have no
    // roster to read.
    const auto team = ServiceLocator::Teams->MyTeam();
    const auto& member = team->roster.back();
    const auto events = ServiceLocator::Events->GetActiveEvents();
    // Both searches below are dereferenced at once, so after the 18 hours at least one solo event
    // and one of another scope must still be active.
    const auto isSolo = [](const auto& event) { return event->configuration.scope.IsSolo(); };
    const std::int64_t race = ServiceLocator::Events->GetEndedEvents().at(0)->uniqueId;
    // This is a real claim at the backend, made once while the list is built. Finish lets the game
    // play on until the reply is there, and the stop keeps that reply for its dialog.
    const auto prize = game_.Finish(ServiceLocator::Events->Service().BeginClaimEvent(race));
    // TeamInfoDialog stands here twice because it takes either a whole team or a summary of one.
    stops_.insert(stops_.end(),
                  {Display<PlayerDetailsDialog>(ServiceLocator::Social->Profiles()->Me()),
                   Display<EditPlayerProfileDialog>(),
                   Display<EditScreenNameDialog>(),
                   Display<SetCustomProfilePictureDialog>(),
                   Display<TeamDialog>(),
                   Display<TeamInfoDialog>(team, nullptr),
                   Display<TeamInfoDialog>(team->ToSummary(), nullptr),
                   Display<CreateEditTeamDialog>(nullptr, team),
                   Display<TeamEmblemSelectionDialog>("Moon"),
                   Display<EditTeamMemberDialog>(member, nullptr, ShownProfile::Cached(member.playerId)),
                   Display<LeaderboardDialog>(GameLeaderboardManager::ProgressionScoreBoard),
                   Display<LeagueTutorialDialog>(),
                   Display<LeagueDialog>("lobby_pill"),
                   Display<LeagueDivisionsDialog>(),
                   Display<LeagueActionsDialog>(),
                   Display<LeagueBoosterDialog>(),
                   Display<LeagueRewardsDialog>(Services::Social::LeagueReward{
                       .position = 7, .newLeague = ServiceLocator::Leagues->CurrentTier()->id}),
                   Display<EventDetailsDialog>(*std::ranges::find_if_not(events, isSolo)),
                   Display<SoloEventDetailsDialog>(*std::ranges::find_if(events, isSolo)),
                   Display<EventNotRegisteredDialog>(events.front()),
                   Display<EventRewardsDialog>(prize)});
}

// To be asked after the stop has opened and before GoBack. A name given to the stop comes first,
// then the asset name of the first open dialog. An empty answer means that no dialog is open.
std::string ScreenTour::NameOf(const Stop& opened) const {
    if (!opened.name.empty()) return opened.name;
    const auto dialogs = OpenDialogs();
    return dialogs.empty() ? "" : dialogs.front()->BaseParameters.AssetName;
}

void ScreenTour::GoBack() {
    UIManager& ui = *ServiceLocator::UI;
    for (BattlePanel* panel : ui.ActiveScene->findChildren<BattlePanel*>()) panel->Hide();
    // The condition does the closing itself, at every check, because another dialog may open after
    // one has closed. It holds once no dialog is open and no scene is loading.
    game_.WaitUntil([&] {
        for (BaseDialog* dialog : OpenDialogs()) dialog->Close();
        return !ui.IsDialogOpen() && !ui.IsLoadingScene();
    });
    // Asked only after the wait, when no scene change is under way that could still replace the
    // active one.
    if (!ui.IsSceneActive("GameScene")) ui.LoadScene("GameScene", {}, false);
    // Undoes what the stop for the subscriber's rewards has set.
    Veteran().Record().set_gratis_account(false);
    game_.Step(0.3);
}

}
