#pragma once

#include <QQuickItem>
#include <cstdint>
#include <map>

namespace Zedoza::Game {

class PathEffect;
struct GameLoopState;
struct ReticleInfo;

// What lies on the field for a while: the zones of power-ups, the reticle that aims them, and ad bags.
class FieldViews {
public:
    void Init(QQuickItem& world) { world_ = &world; }
    void UpdateState(const GameLoopState& state);
    void Clear();

private:
    void UpdatePathEffects(const GameLoopState& state);
    void UpdateReticle(const GameLoopState& state);
    void CreateReticle(const ReticleInfo& info);
    void UpdateAdBags(const GameLoopState& state);

    QQuickItem* world_ = nullptr;
    // By id; null where the layout failed, so that it is tried once.
    std::map<std::int32_t, PathEffect*> activePathEffects_;
    std::map<std::int32_t, QQuickItem*> activeAdBags_;
    PathEffect* activeReticleEffect_ = nullptr;
};

}
