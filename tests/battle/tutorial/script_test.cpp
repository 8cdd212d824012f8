/*
 * Runs small scripts of the tests' own and checks when they start, wait, skip and end. Write puts
 * a script into the template of the map lesson; Run also begins it at once, whereas Ask is for the
 * tests in which the conditions for starting matter. Raised view events move waiting steps along,
 * and ForceComplete clears away a script that may still be waiting before the next case.
 */
#include <google/protobuf/text_format.h>

#include "battle/tutorial/tutorial_test.h"
#include "commands/battle/wave_commands.h"
#include "commands/session/flag_commands.h"
#include "content/requirements/view_requirements_manager.h"
#include "content/templates/known_ets.h"
#include "player/model_events.h"
#include "runtime/tasks/view_event_bus.h"
#include "ui/tutorial/ux_gesture_element.h"

namespace Zedoza::Game {

// Scripts of the test's own, in the place of one of the content.
class Scripts : public TutorialTest {
protected:
    Scripts() {
        // Set before the game opens, so that the content's lessons don't run in between.
        PlaysTutorials = false;
        Open();
    }

    void Write(const std::string& component) {
        // The game hands its templates out as const; the cast lets the test overwrite this one in
        // place. Parsing clears the message first, so nothing of the previous script remains.
        auto& script = const_cast<schema::EntityTemplate&>(Script());
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(
            component, script.mutable_components()->mutable_uxscript()));
        // Makes the script one that is still to come, even if an earlier case has completed it.
        SetLearnt(ActivePlayer(), {"map"});
    }
    void Run(const std::string& states) {
        Write(states);
        ServiceLocator::UXScripts->BeginUXScript(Script());
    }
    const schema::EntityTemplate& Script() {
        return *ActivePlayer().GetEntityTemplateById(Etid("e_ftue_v1_map"));
    }
    static bool IsRunning() { return UXScriptManager::IsScriptRunning(); }
    static void ForceComplete() { ServiceLocator::UXScripts->ForceCompleteCurrentScript(); }

    static void Raise(const std::string& text) {
        schema::ViewEvent event;
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &event));
        ViewEventBus::Raise(event);
    }

    // A pause shows from outside how far a script has come: IsPaused tells whether this action was
    // reached.
    const std::string pause = "actions { pause_game { pause: true } }";
    const std::string resume = "actions { pause_game { pause: false } }";
    const std::string untilGrant = "view_event { events { event_name: 'BigGrant' } }";
};

TEST_F(Scripts, StartOnlyWhenAllTheirConditionsHold) {
    // A fixed list in which "fair" is active and "race" is not.
    ServiceLocator::ViewRequirements->GetActiveEvents = [] { return std::vector<std::string>{"fair"}; };
    const auto whileRunning = [](const char* event) {
        return Text(
            "contexts {} view_requirements { unlock { requirement_type: EventActiveRequirement "
            "check_subject: '",
            event, "' check_amount: 1 } }");
    };
    struct Case {
        std::string script;
        bool starts;
    };
    // Contexts are alternatives. The bare one fits here, so it starts a script even beside one
    // that doesn't fit, while two that don't fit start nothing.
    for (const Case& c :
         {Case{"contexts {}", true}, Case{"contexts { context_modifier: 'a' }", false},
          Case{"contexts { context_modifier_int: 3 } contexts { context_modifier_int_2: 3 }", false},
          Case{"contexts { context_modifier_int: 3 } contexts {}", true},
          Case{"contexts {} requirements { visible { requirement_type: Unachieveable } }", false},
          Case{whileRunning("fair"), true}, Case{whileRunning("race"), false}}) {
        PlayerCommand::Enqueue(WaveLostCommand::Create());  // each pause has one lesson at most
        Write(c.script);
        EXPECT_EQ(UXScriptManager::Ask(schema::GameScriptContext), c.starts) << c.script;
        // These scripts have no states, so one that starts is complete at once.
        EXPECT_EQ(ActivePlayer().IsUXScriptComplete(Script().entity_template_id()), c.starts) << c.script;
    }

    Write("contexts {}");
    // The script belongs to the battle, so it doesn't start for the village. Nor does it start
    // from the village when asked for the battle, though it still counts as upcoming.
    EXPECT_FALSE(UXScriptManager::Ask(schema::HomeContext));
    Tap("villageButton");
    WaitUntil([] { return !ServiceLocator::UI->IsLoadingScene(); });
    EXPECT_FALSE(UXScriptManager::Ask(schema::GameScriptContext));
    EXPECT_TRUE(ServiceLocator::UXScripts->HasUpcomingScript(schema::GameScriptContext));
}

TEST_F(Scripts, SkipWaitAndEndOnce) {
    // An empty skip list skips; a step without an action only waits.
    Run("states { requirements {} " + pause +
        " } states {} states { actions { requirements {} pause_game { pause: true } } actions { " +
        untilGrant + " } actions { delay_ms: 500 pause_game { pause: true } } }");
    // The pauses in the first state and in the third state's first action were skipped, and the
    // script now waits for the grant.
    EXPECT_FALSE(IsPaused());
    Raise("big_grant {}");
    // The delay is 500 ms: after 0.4 seconds it still runs, and after 0.6 it is over.
    Step(0.4);
    EXPECT_FALSE(IsPaused());
    Step(0.2);
    EXPECT_TRUE(IsPaused());
    EXPECT_FALSE(IsRunning());
    Run("states { " + resume + resume + " }");
    EXPECT_FALSE(IsPaused());

    // Ended by force, it goes on neither for its own last command nor after a delay.
    for (const std::string waits :
         {"view_event { events { event_name: 'CommandEnqueued' } }", "delay_ms: 100"}) {
        Run("states { actions { " + waits + " } " + pause + " }");
        ASSERT_TRUE(IsRunning());
        ForceComplete();
        // Longer than the 100 ms delay, so a script that went on after its end would have paused
        // the game by now.
        Step(0.3);
        EXPECT_FALSE(IsRunning());
        EXPECT_FALSE(IsPaused()) << waits;
    }
}

TEST_F(Scripts, WaitForTheViewEventThatTheyName) {
    struct Case {
        const char *name, *criteria, *event;
        bool isMet;
    };
    // Upper and lower case don't matter for a button or a popup: "SHOP" meets "shop". They do for
    // the event's own name and for a command, so "buytower" misses "BuyTower".
    for (const Case& c :
         {Case{"ButtonClicked", "SHOP", "button_clicked { button_id: 'shop' }", true},
          Case{"ButtonClicked", "map", "button_clicked { button_id: 'shop' }", false},
          Case{"buttonclicked", "", "button_clicked { button_id: 'shop' }", false},
          Case{"PopupOpened", "alertdialog", "popup_opened { popup_name: 'AlertDialog' }", true},
          Case{"CommandEnqueued", "buytower", "command_enqueued { command_name: 'BuyTower' }", false},
          Case{"CommandEnqueued", "", "command_enqueued { command_name: 'BuyTower' }", true},
          Case{"BigGrant", "any", "big_grant {}", true}}) {
        Run(Text("states { actions { hold {} view_event { events { event_name: '", c.name,
                 "' event_criteria: '", c.criteria, "' } } } }"));
        Raise(c.event);
        EXPECT_EQ(!IsRunning(), c.isMet) << c.name << " " << c.criteria;
        ForceComplete();
    }

    Run("states { actions { " + untilGrant + " } actions { " + untilGrant + " } }");
    Raise("big_grant {}");
    EXPECT_TRUE(IsRunning());  // one event ends one step
}

TEST_F(Scripts, JudgeWhetherTowersCanBeMergedUpToALevel) {
    struct Case {
        std::vector<int> levels;
        int wanted;
        bool isMet;
    };
    Player& player = ActivePlayer();
    // Two equal towers make one of the next level. Levels 1, 1, 1 give a 2 with a 1 left over and
    // never reach 3, while 2, 1, 1 give two 2s and then a 3. A tower above the wanted level also
    // counts, as 3 does for 2.
    for (const Case& c : {Case{{}, 0, false}, Case{{1, 1}, 2, true}, Case{{1, 1, 1}, 3, false},
                          Case{{2, 1, 1}, 3, true}, Case{{1, 3}, 4, false}, Case{{1, 3}, 2, true}}) {
        // The towers of the previous case would otherwise join in the merging.
        player.ClearTowers();
        for (const int level : c.levels) player.CreateTower(level);
        Run(Text("states { actions { tower_can_merge { tower_etid: ", KnownETs::FirstTowerEtid,
                 " merge_level: ", c.wanted, " } } }"));
        EXPECT_EQ(!IsRunning(), c.isMet) << testing::PrintToString(c.levels) << " to " << c.wanted;
        ForceComplete();
    }
}

TEST_F(Scripts, SwitchButtonsAndTheBattle) {
    // Switches the buttons off except the one named, so the settings stay shut while a tower can
    // still be bought.
    Run("states { actions { game_button_interactable { exclude_button_ids: 'buy_tower' } } }");
    Tap("settingsButton");
    EXPECT_EQ(TopDialog(), "");
    TapBuyButton();
    Step(0.6);
    Drag(State().activeTowerInfos.at(0)->boardPosition,
         State().ActivePlayerInfo().towerPlacementInfos[0].position);

    Run("states { actions { disable_tower_firing { is_disabled: true } } }");
    WaitUntil([&] {
        return !State().activeEnemyInfos.empty() &&
               Distance(State().activeEnemyInfos[0]->position, {-60, 724}) < 30;
    });
    const auto enemy = State().activeEnemyInfos[0];
    // The enemy has come this far with full health, so the tower has held its fire.
    EXPECT_EQ(State().enemyHealthLeft, State().totalEnemyHealth);

    // Left without its flag, the second action lets the towers fire again.
    Run("states { actions { disable_enemy_movement { is_disabled: true } } actions { disable_tower_firing {} "
        "} }");
    const float x = enemy->position.x;
    WaitUntil([&] { return !State().activeProjectileInfos.empty(); });
    Step(0.2);
    // Shots are in the air while the enemy stands still: movement and firing are switched
    // separately.
    EXPECT_EQ(enemy->position.x, x);
}

TEST_F(Scripts, PointOnlyAtWhatIsThere) {
    const LogRecorder log;
    ExpectError("by key late");
    const LogRecorder::Line miss{LogLevel::Error, "Couldn't find any gesture element by key late"};
    Run("states { actions { gesture { key: 'late' tutorial_text { sheet: FTUE key: 'ftue_place' } } " +
        untilGrant + " } }");
    Step(0.5);
    EXPECT_FALSE(Find("tutorialText"));
    // The script looks for its target throughout the half second but reports the miss once.
    EXPECT_EQ(std::ranges::count(log.lines, miss), 1);

    UXGestureElement element;
    element.setParentItem(&Scene());
    element.setPosition({300, 900});
    // The waiting script finds the element by this key as soon as it exists, without being started
    // again.
    element.SetKey("late");
    Step();
    EXPECT_TRUE(Find("tutorialText"));
    element.setX(500);
    Step();
    EXPECT_EQ(Fingertip(), QPoint(300, 900));  // it wasn't told to follow
    ForceComplete();
    EXPECT_FALSE(Find("tutorialHand"));

    // The merge that takes an end of its way takes the hand.
    for (int i = 0; i < 2; ++i) TapBuyButton();
    Run(Text("states { actions { merge_towers { tower_etid: ", KnownETs::FirstTowerEtid,
             " tutorial_text { sheet: FTUE key: 'ftue_merge' } } ", untilGrant, " } }"));
    DragAsItDoes("onto the other");
    Step(1);
    EXPECT_EQ(ActivePlayer().Record().tower_states_size(), 1);
    // The grant was never raised, so the step is still waiting. It is the merge that has removed
    // the hand.
    EXPECT_FALSE(Find("tutorialHand"));
}

}
