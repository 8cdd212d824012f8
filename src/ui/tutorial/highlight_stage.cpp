/*
 * Dims the screen around the elements that a tutorial step points at, and catches touches outside
 * them. Elements register under a key; HighlightRelevantItems collects the keys of a step, and
 * Refresh looks up their elements, marks them and measures the openings. FollowElements repeats
 * this at the end of each frame, since elements may move, appear or be covered. Both contains and
 * paint work from the openings that Refresh left. ClearHighlightedElements takes the marks back.
 */
#include "ui/tutorial/highlight_stage.h"

#include <QPainter>
#include <QWheelEvent>
#include <algorithm>

#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "schema/content/tutorial.pb.h"
#include "ui/items/modal_item.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const QmlType<UXHighlightableElement> elementRegistered;
static const QmlType<HighlightStage> stageRegistered;

bool IsWithinReach(const QQuickItem& item) {
    if (!item.isVisible() || !item.isEnabled() || IsCovered(item)) return false;
    for (const QQuickItem* outer = item.parentItem(); outer; outer = outer->parentItem()) {
        // The middle decides for each clipping ancestor. In a page 400 wide, an item 100 wide at x
        // 340 has its middle at 390 and counts as within reach; at 370 the middle is at 420 and it
        // doesn't.
        const QPointF middle = outer->mapFromItem(&item, item.boundingRect().center());
        if (outer->clip() && !outer->boundingRect().contains(middle)) return false;
    }
    return true;
}

void UXHighlightableElement::componentComplete() {
    QQuickItem::componentComplete();
    // Connected only now that the layout has set the properties, so the first registration has the
    // final key and dupeIsError_.
    connect(this, &UXHighlightableElement::highlightKeyChanged, this, &UXHighlightableElement::Register);
    Register();
}

void UXHighlightableElement::Register() {
    UIElementRegistry& elements = ServiceLocator::UI->Elements;
    // highlightKey_ already holds the new key here, so the old one has to be remembered to be
    // taken out.
    if (!registeredKey_.empty()) elements.UnregisterHighlightableElement(registeredKey_, this);
    registeredKey_ = highlightKey_.toStdString();
    if (!registeredKey_.empty()) elements.RegisterHighlightableElement(registeredKey_, this, dupeIsError_);
}

// It would scroll away from under the hand.
void UXHighlightableElement::wheelEvent(QWheelEvent* event) { event->setAccepted(isHighlighted_); }

// Under a swipe the page beneath would scroll or turn, and carry off what the hand points at.
static void HoldEveryFinger(QQuickItem& item, bool holds) {
    item.setKeepMouseGrab(holds);
    item.setKeepTouchGrab(holds);
}

static void SetHighlighted(QQuickItem& element, bool isHighlighted) {
    element.setProperty("isHighlighted", isHighlighted);
    // The hold is put on the parent, so an element that is highlighted must have one.
    HoldEveryFinger(*element.parentItem(), isHighlighted);
}

HighlightStage& HighlightStage::Instance() {
    return *SceneBindings::Instance()->TutorialCanvas->findChild<HighlightStage*>();
}

HighlightStage::HighlightStage() {
    setAcceptedMouseButtons(Qt::AllButtons);
    setAcceptTouchEvents(true);
    HoldEveryFinger(*this, true);
}

// The first showing fades to the given opacity; a call while it is shown goes to full opacity
// without a fade.
void HighlightStage::ShowClickCatch(qreal opacity) { SetClickCatch(true, isShown_ ? 1 : opacity, !isShown_); }

void HighlightStage::HideClickCatchIfNecessary() { SetClickCatch(false, 0, true); }

void HighlightStage::SetClickCatch(bool isShown, qreal opacity, bool isFading) {
    // Announced before the opacity changes, so that whoever animates the opacity already knows
    // whether to.
    isFading_ = isFading;
    emit isFadingChanged();
    isShown_ = isShown;
    clickCatchOpacity_ = opacity;
    Refresh();
    emit changed();
}

void HighlightStage::HighlightRelevantItems(const schema::UXScriptAction& step) {
    // Another type of element adds an empty key. Nothing registers under that here, but keys_ is
    // no longer empty, so Refresh catches touches only once there is an opening.
    for (const schema::UXHighlightElement& element : step.highlight_elements())
        keys_.push_back(element.highlight_type() == schema::SimpleGameObject ? element.name() : "");
    Refresh();
    FollowElements();
}

void HighlightStage::ClearHighlightedElements() {
    // The keys go first, or the next Refresh would mark the elements again. Elements destroyed
    // meanwhile have become null and are skipped.
    keys_.clear();
    for (QQuickItem* element : std::exchange(highlightedItems_, {}))
        if (element) SetHighlighted(*element, false);
}

void HighlightStage::SetDebugText(const QString& text) {
    debugText_ = text;
    emit changed();
}

ScreenTask HighlightStage::FollowElements() {
    // One loop is enough: a second call returns at once, and the running loop picks up the new
    // keys.
    if (std::exchange(isFollowing_, true)) co_return;
    while (isShown_ || !keys_.empty()) {
        co_await EndOfFrame();  // else a touch would come before it when something has just uncovered them
        Refresh();
    }
    isFollowing_ = false;
}

void HighlightStage::Refresh() {
    std::vector<QRectF> openings;
    for (const std::string& key : keys_) {
        for (QQuickItem* element : ServiceLocator::UI->Elements.GetHighlightableElements(key, false)) {
            if (std::ranges::count(highlightedItems_, element, &QPointer<QQuickItem>::data) == 0) {
                highlightedItems_.push_back(element);
                SetHighlighted(*element, true);
            }
            // An element out of reach keeps its mark but gets no opening. Rounding outwards to
            // whole units, 10.4 to 20.2 becomes 10 to 21, spares a repaint for tiny moves.
            if (IsWithinReach(*element))
                openings.push_back(mapRectFromItem(element, element->boundingRect()).toAlignedRect());
        }
    }
    // With keys but no opening nothing is caught, as the player would otherwise have nowhere to
    // tap. Without keys an open dialog keeps its touches.
    const bool isCatching =
        isShown_ && (keys_.empty() ? !ServiceLocator::UI->IsDialogOpen() : !openings.empty());
    if (isCatching && openings != openings_) {  // it fades out as it was
        openings_ = std::move(openings);
        update();
    }
    if (std::exchange(isCatching_, isCatching) != isCatching) emit changed();
}

bool HighlightStage::contains(const QPointF& point) const {
    // Qt asks this to decide whether a touch is for the stage; false within an opening lets it
    // through to what lies beneath.
    return isCatching_ &&
           std::ranges::none_of(openings_, [&](const QRectF& open) { return open.contains(point); });
}

void HighlightStage::paint(QPainter* painter) {
    constexpr qreal Rim = 10, Radius = 56, Edge = 8;
    painter->setRenderHint(QPainter::Antialiasing);
    // Source replaces pixels instead of blending, so the nearly clear brush below cuts holes into
    // the dimmed area.
    painter->setCompositionMode(QPainter::CompositionMode_Source);
    painter->fillRect(boundingRect(), color_);
    painter->setPen(QPen(edgeColor_, Edge));
    painter->setBrush(QColor(0, 0, 0, 1));  // a wholly transparent brush would draw nothing
    // Drawn 10 wider on each side than the area that lets touches through: an opening 100 wide
    // shows as 120.
    for (const QRectF& open : openings_)
        painter->drawRoundedRect(open.adjusted(-Rim, -Rim, Rim, Rim), Radius, Radius);
}

}

#include "moc_highlight_stage.cpp"
