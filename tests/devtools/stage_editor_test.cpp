/*
 * Tests the stage editor from the inside outwards: the StageEditor model, fed pointer events in
 * board coordinates, the drawing helpers, StageFiles, which writes a stage back to its JSON, and
 * last the dialog, driven by mouse events sent to its window. Tests that touch the disk work in a
 * Project, a temporary copy of the content, and read the JSON again from there to see what was
 * saved. The board has its origin in the middle with y pointing up, while pictures start at the
 * top left.
 */
#include <QTest>
#include <nlohmann/json.hpp>

#include "common/files/game_file.h"
#include "content/build/entity_template_compiler.h"
#include "devtools/developer_test.h"
#include "devtools/stage_editor/background_tiles.h"
#include "devtools/stage_editor/path_drawing.h"
#include "devtools/stage_editor/stage_editor_dialog.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

namespace fs = std::filesystem;
using enum StageEditor::Editing;
using enum StageEditor::Click;

namespace {

// A copy of the game's content, to draw in.
struct Project : QTemporaryDir {
    // create_directory makes one level at a time, so parents come first. The gamedata is copied
    // because tests write to it; the board art is only linked, so writing beneath assets/Art/Board
    // would change the game's own files.
    Project() {
        fs::create_directory(root / "assets");
        fs::create_directory(root / "assets/Art");
        fs::create_directory_symlink(ResourceRoot() / "Art/Board", root / "assets/Art/Board");
        fs::copy(ResourceRoot().parent_path() / "gamedata", root / "gamedata", fs::copy_options::recursive);
    }
    Json Read(const std::string& stage) const {
        return ParseJson(GameFile::ReadAllText(StageFiles(root, stage).DataPath()));
    }

    // The base class is complete before any member, so path() is ready here, and root is set
    // before the constructor's body uses it.
    const fs::path root = path().toStdString();
};

// Having no OnDrag in between makes this a click: on an empty spot it adds a point to the path,
// where a Drag starting there adds none.
void Click(StageEditor& editor, Vector2 at, StageEditor::Click click = Left) {
    editor.OnPointerDown(at, click);
    editor.OnPointerUp(at);
}

void Drag(StageEditor& editor, Vector2 from, Vector2 to) {
    editor.OnPointerDown(from);
    editor.OnDrag(to);
    editor.OnPointerUp(to);
}

// "0,0( 75,75) 0,150": an arc follows a bracket, a flipped one a closing bracket.
std::string PathText(const StageEditor& editor) {
    std::string text;
    // The bracket describes the stretch from this point to the next. A flipCircle without
    // circleStart leaves no sign in the text.
    for (const PathPoint& point : editor.Stage().path)
        text += Text(text.empty() ? "" : " ", point.position.x, ",", point.position.y,
                     !point.circleStart ? ""
                     : point.flipCircle ? ")"
                                        : "(");
    return text;
}
}

TEST(StageEditor, DrawsAPathOnTheGrid) {
    StageEditor editor({}, {}, 4);
    for (const Vector2 at : {Vector2{37.4f, 112.6f}, {37.5f, 0}, {112.5f, 0}, {300, 0}}) Click(editor, at);
    EXPECT_EQ(PathText(editor), "0,150 0,0 150,0 300,0") << "halves go to the even line";

    Drag(editor, {600, 600}, {400, 400});
    Drag(editor, {300, 0}, {290, 140});
    EXPECT_EQ(PathText(editor), "0,150 0,0 150,0 300,150") << "only a handle is dragged";

    // The canvas ends 1344 above the middle. The next drag can bring the point back only if it
    // stopped within reach of that edge.
    Drag(editor, {150, 0}, {150, 2025});
    Drag(editor, {150, 1344}, {150, 0});
    EXPECT_EQ(PathText(editor), "0,150 0,0 150,0 300,150") << "none is lost above the canvas";

    // From 0,150 to 0,0 the arc is 0 wide and 150 high, which is the fault; 150,0 to 300,150 is
    // square. SetCurve counts points from 0, the message from 1.
    editor.SetCurve(0, true, false);
    editor.SetCurve(2, true, true);
    EXPECT_EQ(editor.FindFault(), "The arc from 1 to 2 must be as wide as it is high.");
    Click(editor, {0, 0}, WithShift);
    EXPECT_EQ(PathText(editor), "0,150( 150,0) 300,150");
    EXPECT_EQ(editor.SelectedHandleIndex(), 2) << "the same point as before";
    Click(editor, {300, 150}, WithShift);
    // The new point halfway splits the first arc, and 150,0 is now the last point with nothing to
    // bend towards, so neither curve is left in the text.
    editor.InsertHandleBetween(0, 1);
    EXPECT_EQ(PathText(editor), "0,150 75,75 150,0");

    editor.SetGridCellSize({150, 75});
    editor.SetGridOffset({0, 10});
    for (const float unusable : {0.0f, -5.0f, NAN, 1e30f}) editor.SetGridCellSize({unusable, 75});
    EXPECT_EQ(PathText(editor), "0,160 150,85 300,10");
}

TEST(StageEditor, StepsAndSpreadsTiles) {
    StageEditor editor({}, {}, 4);
    editor.SetEditing(Background);
    const std::vector<std::int32_t>& tiles = editor.Settings().editorTiles;
    // 38 cells of 75 reach 1425 each way from the middle, so the edge at 1344 stays covered even
    // when the grid is shifted by a whole cell.
    ASSERT_EQ(tiles.size(), 38u * 38);
    const int middle = 18 * 38 + 19;  // up and to the right of it

    // The right click steps back from tile 0 round to 3, the last of four. The drag carries that 3
    // to the columns at 80 and 160 without stepping it, and the leap to 9000 fills nothing in
    // between. The last click steps the second column from 3 round to 0.
    Click(editor, {10, 10}, Right);
    editor.OnPointerDown({10, 10});
    for (const float x : {80.0f, 160.0f, 9000.0f}) editor.OnDrag({x, 10});
    editor.OnPointerUp({9000, 10});
    Click(editor, {80, 10});
    EXPECT_EQ(std::vector(&tiles[middle], &tiles[middle + 4]), (std::vector{3, 0, 3, 0}));

    editor.SetGridCellSize({150, 150});
    EXPECT_EQ(tiles, std::vector(20 * 20, 0));
}

TEST(StageEditor, PaintsEachTileWhereItWasSeen) {
    QImage red(4, 4, QImage::Format_RGB32), striped = red.copy();
    red.fill(Qt::red);
    for (int pixel = 0; pixel < 16; ++pixel)
        striped.setPixel(pixel % 4, pixel / 4, qRgb(0, pixel % 2 * 200, 0));
    // Each pixel is the mean of a 2 by 2 box, here of 0 and 200; picking single pixels would give
    // one or the other.
    EXPECT_EQ(ScaleByBoxes(striped, {2, 2}).pixel(1, 1), qRgb(0, 100, 0));

    StageEditor editor({}, {}, 2);
    editor.SetEditing(Background);
    editor.SetGridOffset({20, 30});
    Click(editor, {30, 40});
    const QImage picture = ComposeBackground(editor.Settings(), {striped, red});

    ASSERT_EQ(picture.size(), QSize(2688, 2688));
    // The shifted cell spans 30 to 105 upwards, and y runs down in the picture, so its top is at
    // 1344 - 105 = 1239. QRect's bottomRight still lies inside, so one step further is a
    // neighbour, whose striped tile has no red.
    const QRect tile(1344 + 20, 1344 - 30 - 75, 75, 75);
    EXPECT_EQ(picture.pixel(tile.topLeft()), qRgb(255, 0, 0));
    EXPECT_EQ(picture.pixel(tile.bottomRight()), qRgb(255, 0, 0));
    EXPECT_EQ(qRed(picture.pixel(tile.topLeft() - QPoint(1, 0))), 0);
    EXPECT_EQ(qRed(picture.pixel(tile.bottomRight() + QPoint(0, 1))), 0);
}

TEST(StageEditor, BendsItsLineAsEnemiesWalk) {
    // Both are quarter circles of radius 100. The plain one is centred on 0,100, so its middle is
    // 70.71 across and 100 - 70.71 = 29.29 up; the flipped one is centred on 100,0.
    for (const auto& [isFlipped, middle] :
         {std::pair(false, Vector2{70.71f, 29.29f}), {true, {29.29f, 70.71f}}}) {
        const auto points = GetPathLinePoints({{{0, 0}, true, isFlipped}, {{100, 100}}});
        ASSERT_EQ(points.size(), 21u);
        EXPECT_LT(Distance(points[10], middle), 0.01);
    }
    EXPECT_EQ(GetPathLinePoints({{{0, 0}, true}, {{100, 50}}}).size(), 2u);

    UILine line{.cubicSpline = true, .cubicSplinePoints = 5};
    // The repeated point adds no stretch. What remains is a natural spline over three points, and
    // halfway to the first peak its height is 100 * (1.5 * 0.5 - 0.5 * 0.125) = 68.75.
    line.SetPoints({{0, 0}, {0, 0}, {100, 100}, {200, 0}});
    ASSERT_EQ(line.linePoints.size(), 5u);
    EXPECT_LT(Distance(line.linePoints[1], {50, 68.75f}), 0.01);
}

TEST(StageFiles, ChangeOnlyWhatWasEdited) {
    const Project project;
    const std::vector<std::string> names = StageFiles::ListStages(project.root);
    ASSERT_GE(names.size(), 7u);
    for (const std::string& name : names) {
        StageFiles files(project.root, name);
        const std::string text = GameFile::ReadAllText(files.DataPath());
        const StageEditor editor(files.LoadStageData(), files.LoadEditorData(), 4);
        EXPECT_EQ(editor.Stage().mergeBoards.size(), 1u) << name << " inherits it";
        // Nothing was edited, so the text must stay the same to the byte; writing out inherited
        // values would show here.
        files.SaveStageData(editor.Stage(), editor.Settings());
        EXPECT_EQ(GameFile::ReadAllText(files.DataPath()), text) << name;
    }

    StageFiles files(project.root, "mirefen");
    Json expected = project.Read("mirefen");
    expected["components"]["stage"]["unheardOf"] = 7.0;
    GameFile::WriteAllText(files.DataPath(), expected.dump());
    fs::permissions(files.DataPath(), fs::perms::owner_read);
    StageData stage = files.LoadStageData();
    stage.towerPositions = {{1, 2}, {0.1f, -4}};
    files.SaveStageData(stage, {.editorTiles = {1, 2}});
    expected["components"]["stage"]["towerPositions"] = {1, 2, 0.1, -4};
    // Compared as text because Json values count 7.0 and 7 as equal. It also shows that 0.1f is
    // written as 0.1, without the stray digits of a float.
    EXPECT_EQ(project.Read("mirefen").dump(), expected.dump());
    EXPECT_EQ(files.LoadEditorData().editorTiles, (std::vector{1, 2}));

    // Meanwhile somebody else has moved the placements.
    expected["components"]["stage"]["towerPositions"] = {3, 4};
    GameFile::WriteAllText(files.DataPath(), expected.dump());
    stage.path = {{{0, 0}}, {{0, 75}}};
    // The stage still holds the old placements, but only the path differs from what files last
    // saw, so only the path may be written.
    files.SaveStageData(stage, {});
    EXPECT_EQ(project.Read("mirefen")["components"]["stage"]["path"].size(), 2u);
    EXPECT_EQ(project.Read("mirefen")["components"]["stage"]["towerPositions"], Json({3, 4}));
    expected = project.Read("mirefen");

    // The switch is static and would fail later tests if left on. The check after it is an EXPECT,
    // which lets the reset run either way.
    GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::OutOfDiskSpace;
    EXPECT_THROW(files.SaveStageData({}, {}), FileError);
    GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::Normal;
    EXPECT_EQ(project.Read("mirefen"), expected);

    EXPECT_THROW(StageFiles(project.root, "../towers/snapjaw"), FileError);
    EXPECT_THROW(StageFiles(project.root, "snapjaw").SaveStageData({}, {}), FileError);
}

using StageEditorScreen = DeveloperTest;

TEST_F(StageEditorScreen, FindsUnsavedWorkAgainAfterTheGameHasEnded) {
    const Project project;
    const auto pointsSaved = [&] {
        return project.Read("hollow_path")["components"]["stage"]["path"].size();
    };
    const std::size_t points = pointsSaved();
    Open();
    TaskExtensions::WrapErrors(StageEditorDialog::Display(project.root));
    const auto* canvas = static_cast<StageCanvas*>(Find("canvas"));
    Step(0.6);  // a click is taken once the editor has been seen
    QTest::mouseClick(&Window(), Qt::LeftButton, {},
                      canvas->mapToScene(canvas->FromBoard({300, 900})).toPoint());

    SleepFor(1000);  // long enough for a restart
    WaitForBattle();
    TaskExtensions::WrapErrors(StageEditorDialog::Display(project.root));
    EXPECT_EQ(Read("status"), "Here is what you hadn't saved the last time.");
    // The unsaved point has to outlast a Kill and a Close as well as the restart above, and
    // showing it again must not use it up. Only saving puts it in the stage's file.
    Kill();
    Open();
    TaskExtensions::WrapErrors(StageEditorDialog::Display(project.root));
    EXPECT_EQ(Read("status"), "Here is what you hadn't saved the last time.");
    Close();
    Open();
    TaskExtensions::WrapErrors(StageEditorDialog::Display(project.root));
    Tap("saveButton");
    EXPECT_EQ(pointsSaved(), points + 1);

    PressBack();
    TaskExtensions::WrapErrors(StageEditorDialog::Display(project.root));
    EXPECT_TRUE(Read("status").starts_with("Click to add a point")) << "nothing is left to take up";
}

TEST_F(StageEditorScreen, DrawsANewStageThatCompiles) {
    const Project project;
    GameFile::WriteAllText(project.root / "gamedata/stages/a_broken_one.json",
                           R"({"components": {"stage": {"pa)");
    Open();
    TaskExtensions::WrapErrors(StageEditorDialog::Display(project.root));
    const auto inWindow = [&](Vector2 at) {
        const auto* canvas = static_cast<StageCanvas*>(Find("canvas"));
        return canvas->mapToScene(canvas->FromBoard(at)).toPoint();
    };
    const auto click = [&](Vector2 at) { QTest::mouseClick(&Window(), Qt::LeftButton, {}, inWindow(at)); };
    const auto drag = [&](Vector2 from, Vector2 to) {
        QTest::mousePress(&Window(), Qt::LeftButton, {}, inWindow(from));
        // A drag fills only the tiles it reports, so it goes in ten short steps: 300 across is 30
        // a step, less than a tile's 75.
        for (int i = 1; i <= 10; ++i) QTest::mouseMove(&Window(), inWindow(from + (to - from) * (i / 10.0f)));
        QTest::mouseRelease(&Window(), Qt::LeftButton, {}, inWindow(to));
    };
    click({309, 724});
    Picture("StageEditor");

    Tap("stages");
    Tap("option0");
    EXPECT_TRUE(Read("status").starts_with("Can't open a_broken_one"));
    fs::remove(project.root / "gamedata/stages/a_broken_one.json");
    Step(0.5);
    Tap("newStageButton");
    Type("textField", "drawn_by_a_test");
    Tap("submitButton");
    Step();
    Tap("saveButton");
    EXPECT_EQ(Read("status"), "Not saved: The path needs two points.");

    for (const Vector2 at : {Vector2{-675, 600}, {150, 600}, {450, 300}, {450, -75}}) click(at);
    // Clicking an existing point selects it instead of adding a fifth, and the arc starts there:
    // 300 wide and 300 high to the next one.
    click({150, 600});
    Tap("Arc");
    Tap("Placements");
    click({0, 375});
    Tap("Boards");
    Tap("insertBoardButton");
    drag({0, 0}, {0, -675});
    Type("Columns", "6");
    Tap("Background");
    Step(0.4);  // else the second press is half of a double tap on the keyboard that this closed
    click({30, 30});
    drag({30, 30}, {330, 30});
    Picture("StageEditorBackground");

    PressBack();
    // Going back with unsaved work asks first, and cancelling stays in the editor. After the save,
    // the same key closes it without a question.
    Tap("cancelButton");
    Step();
    Tap("saveGroundButton");
    EXPECT_EQ(Read("status"), "Stage Saved! The next ./play has it.");
    PressBack();
    EXPECT_EQ(TopDialog(), "");

    EXPECT_EQ(project.Read("drawn_by_a_test"),
              ParseJson(R"({"entityTemplateId": "e_drawn_by_a_test", "inherits": "e_long_road",
        "components": {"stage": {
            "path": [{"position": [-675, 600], "circleStart": false, "flipCircle": false},
                     {"position": [150, 600], "circleStart": true, "flipCircle": false},
                     {"position": [450, 300], "circleStart": false, "flipCircle": false},
                     {"position": [450, -75], "circleStart": false, "flipCircle": false}],
            "towerPositions": [0, 375],
            "mergeBoards": [{"position": [0, -675], "rows": 2, "cols": 6, "cellSize": [100, 100]}],
            "stageBkgPrefab": "Art/Game/Bkgs/drawn_by_a_test_bkg"}},
        "tags": ["Stage"]})"));
    const StageFiles files(project.root, "drawn_by_a_test");
    // The click turns tile 0 into 1, and the drag from 30 to 330 spreads it over columns 0 to 4,
    // since 330 / 75 is 4.4.
    EXPECT_EQ(std::ranges::count(files.LoadEditorData().editorTiles, 1), 5);
    EXPECT_EQ(files.LoadGround().size(), QSize(2688, 2688));
    EXPECT_TRUE(QCoro::waitFor(EntityTemplateCompiler::LoadContentSetFromFolder(
        project.root / "gamedata", project.root / "gamedata/ids.txt")));
}

}
