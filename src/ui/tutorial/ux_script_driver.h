#pragma once

#include <QObject>
#include <memory>
#include <string>

#include "runtime/tasks/screen_task.h"
#include "ui/tutorial/ux_script_step.h"

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game {

class UXScriptManager;

// Runs one script from its first step to its end, and then goes. Only that end is saved.
class UXScriptDriver : public QObject {
public:
    // Both outlive it.
    UXScriptDriver(UXScriptManager& manager, const schema::EntityTemplate& script);

    void Init();
    void AdvanceScript();  // ends the current step and starts the next
    // The gestures still to come are skipped: they would point into a screen that was never opened.
    void StopPointing() { isPointing_ = false; }
    void ForceComplete();

    std::string ScriptName() const;

private:
    const schema::UXScriptAction* FindStep();
    void StepAction();
    ScreenTask StartAction(const schema::UXScriptAction& step);
    void EndAction();
    ScreenTask OnScriptComplete();
    void ShowDebugText(const schema::UXScriptAction& step) const;

    UXScriptManager& manager_;
    const schema::EntityTemplate& script_;
    int currentStateIndex_ = 0;
    int currentActionIndex_ = 0;
    std::shared_ptr<IUXScriptAction> action_;
    std::shared_ptr<IAdvancementCriteria> criteria_;
    bool isPointing_ = true;
    bool hasCompleted_ = false;
};

}
