#pragma once

#include <QPointer>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "battle/board/towers/tower_view.h"

namespace Zedoza::Game {

struct GameLoopState;
struct TowerInfo;

// Makes the towers on the board follow those of the battle.
class TowerViews {
public:
    // The towers become the world's children.
    void Init(QQuickItem& world);

    void UpdateTowers(const GameLoopState& state);
    void Clear();

    // Its merge level rose without a merge: the next step shows it.
    void UpdateMergeLevel(const std::string& towerId);

    TowerView* Find(std::string_view towerId) const;  // null while it isn't shown
    std::size_t Count() const { return activeTowers_.size(); }

    float MergeAnimDuration = 0.5f;  // seconds
    bool RotatesMergeLevel = false;  // with the cannon, for developers

private:
    struct TowerElements {
        std::int32_t towerEtid = 0;
        QPointer<TowerView> view;
        bool updateMergeLevel = false;
    };

    void UpdateTower(const GameLoopState& state, const TowerInfo& info);
    void RemoveTower(const TowerInfo& info);
    void UpdateTowerPosition(const GameLoopState& state, const TowerInfo& info, TowerView& view, bool isNew);
    void HighlightTowers(const GameLoopState& state);
    int MergeTime() const { return static_cast<int>(MergeAnimDuration * 1000); }

    QPointer<QQuickItem> world_;
    std::map<std::string, TowerElements, std::less<>> activeTowers_;  // by tower id
    bool isDragging_ = false;
};

}
