/*
 * Follows scenes through loading, replacement, failure and restart. Every layout is a NotedScene,
 * which writes each stage of its life into one shared list; Load starts a load without waiting and
 * adds its error to the same list. The tests step time, take the list and compare the order.
 */
#include "presentation/qml/qml_type.h"
#include "ui/base_scene.h"
#include "ui/screen_test.h"

using namespace Zedoza;
using namespace Zedoza::Game;

// Notes what happens to it.
class NotedScene : public BaseScene {
    Q_OBJECT
    QML_ELEMENT

public:
    // Static, since the loader makes and destroys the scenes and a scene's last note must outlive
    // it.
    static inline std::vector<std::string> events;

    QCoro::Task<> Setup(std::shared_ptr<BaseSceneArguments>) override {
        Note("set up");
        // Thrown after the note, so a failed load still shows that it got this far.
        if (objectName() == "Broken") throw std::runtime_error("no map");
        co_return;
    }
    QCoro::Task<> OnDisplayed() override {
        Note("displayed");
        co_return;
    }
    QCoro::Task<> CleanUp() override {
        Note("cleaned up");
        co_return;
    }
    // The name can still be read here, as the QObject part is destroyed last.
    ~NotedScene() override { Note("gone"); }

private:
    void Note(const char* event) { events.push_back(objectName().toStdString() + " " + event); }
};

static const QmlType<NotedScene> registered;

class SceneLoadingTest : public ScreenTest {
protected:
    SceneLoadingTest() {
        // The layouts set no objectName, yet the events carry one: the loader names a scene before
        // setting it up.
        for (const char* name : {"Home", "World", "Broken"})
            ServiceLocator::AssetManager->SetLayout(Text("SceneElements/", name, "/", name),
                                                    "import Zedoza.Game\nNotedScene {}");
        NotedScene::events.clear();
    }

    // Empties the list, so each check sees only what came since the last.
    std::vector<std::string> TakeEvents() { return std::exchange(NotedScene::events, {}); }
    bool IsCovered() const { return !SceneBindings::Instance()->TransitionCanvas->childItems().isEmpty(); }

    // Loads a scene unawaited; its failure is noted.
    void Load(const char* name) {
        // The name is a parameter and not a capture, because a coroutine keeps copies of its
        // parameters while the lambda with its captures is gone once this statement ends.
        [](std::string name) -> QCoro::Task<> {
            try {
                co_await ServiceLocator::UI->LoadScene(name);
            } catch (const std::exception& error) {
                NotedScene::events.push_back(error.what());
            }
        }(name);
    }
};

using Events = std::vector<std::string>;

TEST_F(SceneLoadingTest, ScenesReplaceOneAnotherInTurnsWhileTheScreenIsBlack) {
    Load("Home");
    EXPECT_EQ(TakeEvents(), (Events{"Home set up", "Home displayed"})) << "the first one comes at once";

    // Both are asked for at once but take turns. At 0.4 seconds the screen is covered and Home
    // still active; by 0.6 World has replaced it, and only then does the second load begin its
    // changes.
    Load("World");
    Load("Home");
    Step(0.4);
    EXPECT_TRUE(ServiceLocator::UI->IsSceneActive("Home"));
    EXPECT_TRUE(IsCovered());
    Step(0.2);
    // The new scene is set up before the old one is cleaned up, and the old one is destroyed only
    // after the new one is displayed.
    EXPECT_EQ(TakeEvents(), (Events{"World set up", "Home cleaned up", "World displayed", "Home gone"}));
    Step(1.5);
    EXPECT_EQ(TakeEvents(), (Events{"Home set up", "World cleaned up", "Home displayed", "World gone"}));
    EXPECT_FALSE(IsCovered());
}

TEST_F(SceneLoadingTest, AFailedLoadLeavesTheOldSceneAndTheWayFree) {
    ExpectError("SceneElements/Missing");
    Load("Home");
    TakeEvents();

    Load("Broken");
    Load("Missing");
    Step(3);
    // The broken scene is destroyed before its error reaches the caller. The missing one never
    // becomes a scene, so it leaves only its error.
    EXPECT_EQ(TakeEvents(),
              (Events{"Broken set up", "Broken gone", "no map", "Failed to load scene Missing"}));
    EXPECT_TRUE(ServiceLocator::UI->IsSceneActive("Home"));
    EXPECT_FALSE(IsCovered());

    Load("World");
    Step(0.6);
    EXPECT_TRUE(ServiceLocator::UI->IsSceneActive("World"));
}

TEST_F(SceneLoadingTest, ARestartEndsTheLoadsThatWait) {
    Load("Home");
    Load("World");
    Load("World");
    Step(0.1);
    TakeEvents();
    // One load is under way and another waits behind it. Both must end silently, with neither a
    // scene's note nor an error.
    EndRun();
    Step(2);
    EXPECT_EQ(TakeEvents(), Events{});
    EXPECT_FALSE(IsCovered());

    // A load that still held its turn would block this one.
    Load("World");
    Step(0.6);
    EXPECT_TRUE(ServiceLocator::UI->IsSceneActive("World"));
}

#include "scene_loading_test.moc"
