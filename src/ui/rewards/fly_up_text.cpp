/*
 * Shows short texts that fly over the screen one after another. Lists and single grants are
 * reduced to a text and a currency id, and Begin puts these into one of two layouts. All callers
 * share one pointer to the text on screen, so awaiting a Play covers the wait for earlier texts as
 * well as the flight.
 */
#include "ui/rewards/fly_up_text.h"

#include <QPointer>

#include "common/texts/number_text.h"
#include "common/texts/qt_text.h"
#include "content/templates/entity_template.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.FlyUpText");
static const QmlType<FlyUpText> registered;

QCoro::Task<> FlyUpText::Play(GrantList grants, Milliseconds delay, bool system) {
    for (const schema::Grant& grant : grants) co_await Play(grant, delay, system);
}

QCoro::Task<> FlyUpText::Play(schema::Grant grant, Milliseconds delay, bool system) {
    // Other grant types are logged and skipped, so the rest of a list still flies. A resource
    // without a template is passed over silently.
    if (grant.grant_type() != schema::ResourceGrant)
        log.Error("Unhandled grant type: ", schema::GrantType_Name(grant.grant_type()));
    else if (const schema::EntityTemplate* et = EntityTemplate::Get(grant.grant_subject_id()))
        co_await Play(*et, grant.grant_amount(), delay, system);
}

QCoro::Task<> FlyUpText::Play(const schema::EntityTemplate& et, int amountGranted, Milliseconds delay,
                              bool system) {
    return Begin(GroupedText(amountGranted), et.entity_template_id(), delay, system);
}

QCoro::Task<> FlyUpText::PlayGeneric(std::string text, Milliseconds delay, bool system) {
    return Begin(std::move(text), 0, delay, system);
}

QCoro::Task<> FlyUpText::Begin(std::string text, int currencyEtid, Milliseconds delay, bool system) {
    // The delay runs before the wait for the screen, not on top of it: with 500 ms of delay and 2
    // s left of another text, this one starts after about 2 s.
    if (delay.count() > 0) co_await Delay(delay);
    static QPointer<FlyUpText> latest;
    while (latest) co_await NextFrame();  // one at a time, whoever sent them
    // From the end of the wait until latest is set nothing suspends, so two waiting callers cannot
    // both get through.
    const SceneBindings& canvases = *SceneBindings::Instance();
    auto& flyUp = Create<FlyUpText>(currencyEtid ? "UI/Widgets/ResourceFlyup" : "UI/Widgets/GenericFlyUp",
                                    system ? *canvases.SystemCanvas : *canvases.DialogCanvas);
    latest = &flyUp;
    flyUp.text_ = ToQt(text);
    flyUp.currencyEtid_ = currencyEtid;
    emit flyUp.changed();
    co_await flyUp.Start();
}

}

#include "moc_fly_up_text.cpp"
