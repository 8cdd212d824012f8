/*
 * Sends items across the screen: points of the window become coordinates of the new item, its
 * layout reads them as properties, and the flight is then started and awaited.
 */
#include "ui/rewards/fly_outs.h"

#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/service_locator.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

static const QmlType<Doober> dooberRegistered;
static const QmlType<FlyingGift> giftRegistered;

static QPointF MiddleInWindow(const QQuickItem& item) {
    return item.mapToScene(item.boundingRect().center());
}

QCoro::Task<Doober*> Doober::Spawn(const QQuickItem& from, const QQuickItem& to, bool autoPlay,
                                   std::string_view layout) {
    return Spawn(MiddleInWindow(from), MiddleInWindow(to), autoPlay, nullptr, std::string(layout));
}

QCoro::Task<Doober*> Doober::SpawnClone(QQuickItem& source, const QQuickItem& to, bool autoPlay) {
    return Spawn(MiddleInWindow(source), MiddleInWindow(to), autoPlay, &source, std::string(CoinLayout));
}

QCoro::Task<Doober*> Doober::Spawn(QPointF from, QPointF to, bool autoPlay, QQuickItem* clone,
                                   std::string layout) {
    // The item may be deleted while its flight is awaited; the guarded pointer then gives null
    // instead of a dangling address.
    const QPointer doober = &Create<Doober>(layout, *SceneBindings::Instance()->DialogCanvas);
    // Mapping needs the item in its place on the canvas, which Create has seen to.
    doober->from_ = doober->mapFromScene(from);
    doober->to_ = doober->mapFromScene(to);
    doober->clone_ = clone;
    emit doober->changed();
    // Without autoPlay the item comes back at rest, and the caller has to call Play.
    if (autoPlay && !co_await doober->Play()) co_return nullptr;
    co_return doober.data();
}

QCoro::Task<bool> FlyingGift::FlyToCenterScreen(QQuickItem& container, QPointF position) {
    auto& gift = Create<FlyingGift>("UI/FlyingGift", container);
    gift.from_ = gift.mapFromScene(position);
    emit gift.changed();
    // Without a sound service the gift flies silently.
    if (const auto sound = ServiceLocator::Sound) sound->PlayClip("GiftWoosh", 0.2f);
    co_return co_await gift.Start();
}

}

#include "moc_fly_outs.cpp"
