#pragma once

#include <QPointer>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "common/subscription.h"

namespace schema {
class EntityTemplate;
class UXScriptAction;
class UxScriptComponent;
enum UxScriptContext : int;
}

namespace Zedoza::Game {

class IAdvancementCriteria;
class IUXScriptAction;
class UXScriptDriver;

// Narrow a request to the scripts that name them.
struct UXScriptModifiers {
    std::int32_t contextParamInt = -1;
    std::string contextParamStr;
    std::int32_t contextParamInt2 = -1;
};

// Starts the tutorial's scripts, one at a time, at the moments when the game asks for one.
class UXScriptManager {
public:
    using Script = schema::EntityTemplate;

    // Prompts, adverts and the back key hold back meanwhile. Safe to ask at any time.
    static bool IsScriptRunning();
    // The game's own request, likewise safe. Answers whether a script began.
    static bool Ask(schema::UxScriptContext context);

    UXScriptManager();
    ~UXScriptManager();

    void Init();  // once the player is known

    bool LookForAndStartScripts(schema::UxScriptContext context, const UXScriptModifiers& modifiers = {});
    // The script that would start if the battle were in sight.
    const schema::UxScriptComponent* Peek(schema::UxScriptContext context,
                                          const UXScriptModifiers& modifiers = {}) const;
    // Waits for prompts that give way to a lesson.
    bool HasUpcomingScript(schema::UxScriptContext context, const UXScriptModifiers& modifiers = {}) const {
        return Peek(context, modifiers);
    }
    void BeginUXScript(const Script& script);
    void ForceCompleteCurrentScript();

    const Script* ActiveScript() const { return activeScript_; }
    UXScriptDriver* ActiveDriver() const;  // waits for developers' tools

    Subscribers<const Script&> OnBeforeUXScriptBegin;
    Subscribers<const Script&> OnBeforeUXScriptEnded;
    void Keep(Subscription subscription) { subscriptions_.push_back(std::move(subscription)); }

    // What makes a step's halves, by the case of its oneof. The battle adds its own.
    std::map<int, std::function<std::shared_ptr<IUXScriptAction>()>> Actions;
    std::map<int, std::function<std::shared_ptr<IAdvancementCriteria>()>> Criteria;

    // For the driver. A step without an action holds; one without a criterion answers null.
    std::shared_ptr<IUXScriptAction> ExtractAction(const schema::UXScriptAction& step) const;
    std::shared_ptr<IAdvancementCriteria> ExtractAdvancementCriteria(
        const schema::UXScriptAction& step) const;
    void OnScriptCompleted(const Script& script);

private:
    const Script* FindScript(schema::UxScriptContext context, const UXScriptModifiers& modifiers) const;
    void NoteTap(const std::string& buttonId) const;

    std::map<schema::UxScriptContext, std::vector<const Script*>> relevantUXScriptsByContext_;
    const Script* activeScript_ = nullptr;
    QPointer<UXScriptDriver> activeDriver_;
    std::vector<Subscription> subscriptions_;
};

}
