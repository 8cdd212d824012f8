/*
 * Completes a tutorial script in the player's record: checks that the id names one, marks it, pays
 * its grants, then marks related scripts and sets flags. The command carries just the id, so the
 * rewards are read from the content when it runs.
 */
#include "commands/session/complete_ftue_script_command.h"

#include "player/grant_context.h"
#include "player/player.h"
#include "player/rules/grant_manager.h"
#include "runtime/logging/logger.h"
#include "schema/commands/progression_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand CompleteFTUEScriptCommand::Create(const schema::EntityTemplate& script) {
    schema::CompleteFTUEScriptCommand command;
    command.set_entity_template_id(script.entity_template_id());
    return PlayerCommand(command);
}

PlayerCommandResult CompleteFTUEScriptCommand::ExecuteCommand(
    const schema::CompleteFTUEScriptCommand& command, const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.CompleteFTUEScriptCommand");
    const std::int32_t etid = command.entity_template_id();
    log.Info("Executing complete ftue script command ", etid);
    Player& player = context.player;
    const schema::EntityTemplate* et = player.GetEntityTemplateById(etid);
    if (!et) return Error(Text("Unknown entity template: ", etid));
    // A template without components ends here too, since protobuf answers with an empty default
    // for an unset message. The same default would otherwise pass below for a script that grants
    // nothing.
    if (!et->components().has_uxscript()) return Error(Text("Entity template wasn't a ux script ", etid));
    // Keeps the grants from being paid twice. A repeat counts as success, not as an error.
    if (player.IsUXScriptComplete(etid)) {
        log.Warn("Duplicate complete fcor ftue script ", etid);
        return OK();
    }

    const schema::UxScriptComponent& script = et->components().uxscript();
    // Marked before the grants, so that whatever they look up already finds the script complete.
    player.MarkUXScriptComplete(etid);
    GrantManager::ProcessGrants(script.completion_grants(), player, context.commandTime,
                                GrantContextType::FTUE);
    // These are just marked: their own grants, flags and further scripts aren't processed. Ids
    // that the content doesn't know are skipped.
    for (const std::int32_t other : script.on_complete_other_ux_scripts_to_complete_etids())
        if (player.GetEntityTemplateById(other)) player.MarkUXScriptComplete(other);
    // A flag that held another value, say 5, becomes 1 as well.
    for (const std::string& flag : script.on_complete_flags()) (*player.Record().mutable_flags())[flag] = 1;
    return OK();
}

}
