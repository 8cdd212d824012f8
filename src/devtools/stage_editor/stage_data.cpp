/*
 * Turns a stage and its editor settings from JSON into structs and back. Both directions share the
 * number helpers and the table of grid keys, so they agree on the format. Missing lists and grids
 * fall back to defaults, but a point or board without a position throws.
 */
#include "devtools/stage_editor/stage_data.h"

#include <array>
#include <charconv>
#include <nlohmann/json.hpp>

namespace Zedoza::Game {

namespace {

constexpr std::array ConfigKeys{std::pair("pathEditorConfig", &StageEditorData::pathEditorConfig),
                                std::pair("towerEditorConfig", &StageEditorData::towerEditorConfig),
                                std::pair("mbEditorConfig", &StageEditorData::mbEditorConfig),
                                std::pair("bkgEditorConfig", &StageEditorData::bkgEditorConfig)};

Vector2 ReadVector(const Json& numbers, std::size_t from = 0) {
    return {numbers.at(from), numbers.at(from + 1)};
}

// With as few digits as read back the same: 309 and 0.1, not 309.0 and 0.10000000149.
Json WriteNumber(float number) {
    // Adding 0.0f turns -0 into plain 0. Parsing the shortest text keeps its digits, where a float
    // handed over directly would be widened to a double and show its rounding error.
    std::array<char, 32> text;
    return ParseJson({text.begin(), std::to_chars(text.begin(), text.end(), number + 0.0f).ptr});
}

Json WriteVector(Vector2 vector) { return {WriteNumber(vector.x), WriteNumber(vector.y)}; }

}

StageData StageData::FromJson(const Json& stage) {
    StageData data;
    for (const Json& point : stage.value("path", Json::array()))
        data.path.push_back({ReadVector(point.at("position")), point.value("circleStart", false),
                             point.value("flipCircle", false)});
    // One flat list of x and y by turns. Comparing i + 1 with the size copes with an empty list
    // and drops an odd last number: 10, 20, 30 gives one position, (10, 20).
    const Json positions = stage.value("towerPositions", Json::array());
    for (std::size_t i = 0; i + 1 < positions.size(); i += 2)
        data.towerPositions.push_back(ReadVector(positions, i));
    for (const Json& board : stage.value("mergeBoards", Json::array()))
        data.mergeBoards.push_back({ReadVector(board.at("position")), board.value("rows", 0),
                                    board.value("cols", 0), ReadVector(board.at("cellSize"))});
    return data;
}

Json StageData::ToJson() const {
    // Created as arrays so that an empty list is written as [] and not as null.
    Json points = Json::array(), positions = Json::array(), boards = Json::array();
    for (const PathPoint& point : path)
        points.push_back({{"position", WriteVector(point.position)},
                          {"circleStart", point.circleStart},
                          {"flipCircle", point.flipCircle}});
    for (const Vector2 position : towerPositions)
        for (const float number : {position.x, position.y}) positions.push_back(WriteNumber(number));
    for (const MergeBoard& board : mergeBoards)
        boards.push_back({{"position", WriteVector(board.position)},
                          {"rows", board.rows},
                          {"cols", board.cols},
                          {"cellSize", WriteVector(board.cellSize)}});
    return {{"path", points}, {"towerPositions", positions}, {"mergeBoards", boards}};
}

// Cells go from 10 to 2688 and offsets from -2688 to 2688. NaN fails the comparisons, so it is
// refused too.
bool EditorConfig::IsUsable() const {
    const auto isWithin = [](Vector2 value, float least) {
        return value.x >= least && value.y >= least && value.x <= Extent && value.y <= Extent;
    };
    return isWithin(gridCellSize, SmallestCell) && isWithin(gridOffset, -Extent);
}

StageEditorData StageEditorData::FromJson(const Json& document) {
    StageEditorData data;
    for (const auto& [key, config] : ConfigKeys) {
        // An absent key keeps the default grid. The check must come first, as [] on a const
        // document needs the key to be there.
        if (!document.contains(key)) continue;
        data.*config = {ReadVector(document[key].at("gridCellSize")),
                        ReadVector(document[key].at("gridOffset"))};
        // Snapping divides by the cell size, so a zero must not get in.
        if (!(data.*config).IsUsable()) throw JsonError(std::string(key) + " is no usable grid");
    }
    data.editorTiles = document.value("tiles", data.editorTiles);
    return data;
}

Json StageEditorData::ToJson() const {
    Json document;
    for (const auto& [key, config] : ConfigKeys)
        document[key] = {{"gridCellSize", WriteVector((this->*config).gridCellSize)},
                         {"gridOffset", WriteVector((this->*config).gridOffset)}};
    document["tiles"] = editorTiles;
    return document;
}

}
