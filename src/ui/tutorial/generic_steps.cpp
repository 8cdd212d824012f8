/*
 * Supplies the general tutorial steps and the criterion that moves on from a step by view events.
 * AddGenericSteps enters them in the manager's tables under the case of the step they serve. The
 * actions do their work in Begin, or in Render when they draw on the overlay. The criterion
 * subscribes in Watch, compares what arrives with the events that the step lists, and reports the
 * step as achieved or missed.
 */
#include "ui/tutorial/generic_steps.h"

#include <algorithm>

#include "common/texts/qt_text.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/content/tutorial.pb.h"
#include "ui/rewards/celebration_dialogs.h"
#include "ui/tutorial/tutorial_overlay.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

namespace {

using Step = schema::UXScriptAction;

struct UXScriptActionSingletimeReward : IUXScriptAction {
    void Begin(const Step& step) override {
        // Begin can't await, so the dialog runs on as a task of its own after Begin has returned.
        TaskExtensions::WrapErrors(
            SingleTimeGrantDialog::Display(step.single_time_reward().entity_template_id()));
    }
};

struct UXScriptActionGameButtonInteractable : IUXScriptAction {
    void Begin(const Step& step) override {
        const auto& wanted = step.game_button_interactable();
        ServiceLocator::UI->Elements.SetGameButtonsInteractable(
            wanted.interactable(), {wanted.exclude_button_ids().begin(), wanted.exclude_button_ids().end()});
    }
};

// Without words of its own it points at the buy button.
struct UXScriptActionTutorialOverlay : OverlayAction {
    void Render(TutorialOverlay& overlay, const Step& step) override {
        if (step.tutorial_overlay().has_body_text()) overlay.Display(step.tutorial_overlay());
        else overlay.TapOnElement(TutorialOverlay::BuyButtonKey, false);
    }
};

struct UXScriptActionGesture : OverlayAction {
    void Render(TutorialOverlay& overlay, const Step& step) override {
        overlay.TapOnElement(step.gesture().key(), step.gesture().parent());
        overlay.ShowLayout("TopCenter", step.gesture().tutorial_text());
    }
};

class UXScriptViewEventCriteria : public IAdvancementCriteria {
    Subscription Watch(const Step& step) override {
        // The handler keeps this and a reference to the step, so both must live as long as the
        // returned subscription.
        return ServiceLocator::ViewEvents->OnAnyEvent.Subscribe(
            [this, &step](const schema::ViewEvent& event) {
                const auto matches = [&](const auto& wanted) { return Match(wanted, event); };
                // One match among the listed events is enough. An event that isn't listed neither
                // achieves nor misses the step.
                if (!std::ranges::any_of(step.view_event().events(), matches)) return;
                // Suppose a gesture step lists ButtonClicked and the command WaveLost. The tap
                // achieves it, but WaveLost, though it matches too, makes it missed. Had the step
                // no gesture or no listed tap, WaveLost would achieve it.
                if (IsCutShort(step, event)) OnMissed();
                else OnAchieved();
            });
    }

    // The wave has ended before the player tapped the button that the hand pointed at.
    static bool IsCutShort(const Step& step, const schema::ViewEvent& event) {
        // For an event of another kind protobuf gives an empty default here, so the name is empty
        // and no test of the kind is needed.
        const std::string& command = event.command_enqueued().command_name();
        const auto isTap = [](const auto& wanted) { return wanted.event_name() == "ButtonClicked"; };
        return step.has_gesture() && (command == "WaveComplete" || command == "WaveLost") &&
               std::ranges::any_of(step.view_event().events(), isTap);
    }

    static bool Match(const schema::UXScriptValidViewEvent& wanted, const schema::ViewEvent& event) {
        const auto isCase = [&](std::string_view name) { return wanted.event_name() == name; };
        // Empty criteria accept any subject of the right kind; otherwise the whole name must be
        // equal, not just a part of it.
        const auto names = [&](const std::string& subject, Qt::CaseSensitivity letters) {
            return wanted.event_criteria().empty() ||
                   ToQt(subject).compare(ToQt(wanted.event_criteria()), letters) == 0;
        };
        using Event = schema::ViewEvent;
        switch (event.ViewEventType_case()) {
            case Event::kButtonClicked:
                // Ids of buttons and names of popups match in any mix of capitals: "buybutton"
                // finds "BuyButton". Commands below must match to the letter.
                return isCase("ButtonClicked") &&
                       names(event.button_clicked().button_id(), Qt::CaseInsensitive);
            case Event::kPopupOpened:
                return isCase("PopupOpened") && names(event.popup_opened().popup_name(), Qt::CaseInsensitive);
            case Event::kCommandEnqueued:
                return isCase("CommandEnqueued") &&
                       names(event.command_enqueued().command_name(), Qt::CaseSensitive);
            // From here on only the kind counts, and criteria that the step may give are not
            // looked at.
            case Event::kBigGrant: return isCase("BigGrant");
            case Event::kRemoteConfigUpdated: return isCase("RemoteConfigUpdated");
            case Event::kTimeOffset: return isCase("TimeOffset");
            case Event::VIEWEVENTTYPE_NOT_SET: return isCase("None");
        }
        // Reached by a kind of event that has no case above, which therefore matches nothing.
        return false;
    }
};

}

// Hold and GameInput do nothing, and so need no line.
void AddGenericSteps(UXScriptManager& manager) {
    manager.Actions[Step::kSingleTimeReward] = MakeStep<UXScriptActionSingletimeReward>;
    manager.Actions[Step::kGameButtonInteractable] = MakeStep<UXScriptActionGameButtonInteractable>;
    manager.Actions[Step::kTutorialOverlay] = MakeStep<UXScriptActionTutorialOverlay>;
    manager.Actions[Step::kGesture] = MakeStep<UXScriptActionGesture>;
    manager.Criteria[Step::kViewEvent] = MakeStep<UXScriptViewEventCriteria>;
}

}
