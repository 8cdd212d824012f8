/*
 * Creates a player's record, binds it to content and a session, and forwards template lookups to
 * the provider. Create or the constructor comes first, then Init, which supplies the templates
 * that the lookups and the tuning getters depend on. The record holds the counters and dates that
 * outlast a session, while the event bus and random manager are built around it.
 */
#include "player/player.h"

#include <random>

#include "content/experiments/experiment_manager.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/model_events.h"
#include "player/random_manager.h"
#include "player/record_values.h"
#include "player/stage_chain.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/device_clock.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/entity_instance.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

std::shared_ptr<Player> Player::Create(DateTime now, std::int64_t id) {
    auto record = std::make_unique<schema::Player>();
    record->set_id(id);
    *record->mutable_install_date() = ToTimestamp(now);
    // CreateEntityInstance counts up before it assigns, so the first instance gets 1001.
    record->set_last_entity_id(FirstEntityId);
    record->mutable_player_history();
    record->mutable_subscriptions();
    std::random_device device;
    // The lower bound of 1 keeps the seed from being 0.
    record->set_global_rng_seed(std::uniform_int_distribution<std::uint32_t>(1, 2'147'483'645)(device));
    return std::make_shared<Player>(std::move(record));
}

// Members are initialised in the order of their declaration in the class, so record_ must stay
// declared before random_, which is built from it.
Player::Player(std::unique_ptr<schema::Player> record)
    : record_(std::move(record)),
      events_(std::make_unique<ModelEventBus>()),
      random_(std::make_unique<RandomManager>(*record_)) {}

// Defined here because the class holds unique_ptrs to types that the header merely declares, and
// deleting those needs their full definitions.
Player::~Player() = default;

void Player::Init(std::shared_ptr<const IEntityTemplateProvider> templates, DateTime now) {
    *events_ = {};
    // Must be set before the steps below, as the initial values are looked up by tag through it.
    templates_ = std::move(templates);
    CommandTime = now;
    // Gives a record that lacks this message an empty one and leaves an existing one as it is.
    record_->mutable_subscriptions();
    ForgetFutureDates(now);
    AssertAllResourceInitialValues();
    SetupGame();
}

void Player::BeginSession() {
    schema::PlayerHistory& history = *record_->mutable_player_history();
    history.set_session_count(history.session_count() + 1);
    // Both counts rise by one per call, so this belongs once at the start of a session.
    record_->set_login_count(record_->login_count() + 1);
    *record_->mutable_last_seen_date() = ToTimestamp(DeviceClock::Current().UtcNow());
}

std::int64_t Player::Id() const { return record_->id(); }

std::int64_t Player::SecondsSinceInstall() const {
    const TimeSpan age = GameTime::Now() - ToDateTime(record_->install_date());
    // Part seconds are cut off: 90.9 seconds answer 90.
    return std::chrono::duration_cast<std::chrono::seconds>(age).count();
}

// Falls back to this player when the session has none, so the reference is valid either way.
const Player& Player::LocalPlayer() const { return GameState::Player ? *GameState::Player : *this; }

const schema::EntityTemplate* Player::GetEntityTemplateById(std::int32_t etid) const {
    // Init must have run, since the provider is used without a null check; the same holds for the
    // lookups below.
    return templates_->GetEntityTemplateById(etid);
}

const schema::EntityTemplate* Player::GetEntityTemplateByNameThisIsExpensive(std::string_view name) const {
    return templates_->GetEntityTemplateByNameThisIsExpensive(name);
}

bool Player::EntityTemplateExists(std::string_view name) const {
    return templates_->EntityTemplateExists(name);
}

std::vector<const schema::EntityTemplate*> Player::GetEntityTemplatesByTag(schema::EntityTag tag,
                                                                           bool includeAbstract) const {
    return templates_->GetEntityTemplatesByTag(tag, includeAbstract);
}

std::string Player::GetEntityTemplateName(std::int32_t etid) const {
    return templates_->GetEntityTemplateName(etid);
}

schema::EntityInstance Player::CreateEntityInstance(std::int32_t etid) {
    // The last id is kept in the record, so ids go on rising after the record is loaded again
    // instead of repeating.
    record_->set_last_entity_id(record_->last_entity_id() + 1);
    schema::EntityInstance instance;
    instance.set_instance_id(record_->last_entity_id());
    instance.set_entity_template_id(etid);
    *instance.mutable_created_on() = ToTimestamp(DeviceClock::Current().UtcNow());
    instance.mutable_persistent_data();
    return instance;
}

const schema::GeneralConfigComponent& Player::GeneralConfig() const {
    return ComponentsOf(*this, KnownETs::GeneralConfigEtid).general_config();
}

const schema::GlobalTuningComponent& Player::Tuning() const {
    return ComponentsOf(*this, KnownETs::GlobalTuningEtid).global_tuning();
}

const schema::AdTuningComponent& Player::ForcedInterstitialTuning() const {
    return ComponentsOf(*this, KnownETs::InterstitialAdEtid).ad_tuning();
}

const schema::AdTuningComponent& Player::AdBarTuning() const {
    return ComponentsOf(*this, KnownETs::MainAdBarEtid).ad_tuning();
}

// As a free function this can be called where Player is only forward-declared.
ModelEventBus& ModelEventsOf(Player& player) { return player.Events(); }

}
