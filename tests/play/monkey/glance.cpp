/*
 * Reads from the scene what a finger could touch at this moment. Glance takes the uncovered items,
 * lowest first, and drops what lies under a full-window backdrop or is caught by a lesson's
 * underlay; then it names the screen by its layout file and describes what takes touches as
 * targets. LookOf hashes the uncovered items, to be compared before and after a touch.
 * ListPlayersScreens names the layout files in the same way, so its names can be held against
 * Glance::screen.
 */
#include "play/monkey/glance.h"

#include <QDirIterator>
#include <QQmlContext>
#include <QQmlEngine>
#include <QRegularExpression>
#include <algorithm>

#include "battle/board/game_board.h"
#include "battle/screen/battle_panel.h"
#include "common/texts/text.h"
#include "core/game_window.h"
#include "runtime/resources.h"
#include "ui/items/modal_item.h"
#include "ui/screen.h"
#include "ui/tutorial/highlight_stage.h"

namespace Zedoza::Game {

namespace {

QString LayoutOf(const QQuickItem& item) {
    const QQmlContext* context = qmlContext(&item);
    return context ? context->baseUrl().path() : "";
}

std::string NameOf(const QString& layout) { return QFileInfo(layout).baseName().toStdString(); }

bool IsScreen(const QString& layout) {
    // Goes by how the path ends: OfferDialog.qml and OfferDialog_Wide.qml are screens,
    // OfferDialogRow.qml isn't. Directly under Desktop/ a file counts unless its name begins with
    // HouseBanner or HouseCreatives.
    static const QRegularExpression screen(
        R"((Dialog(Officer|_\w+)?|Scene|Screen|Popup|(Map|Menu)Panel|Desktop/(?!HouseBanner|HouseCreatives)\w+)\.qml$)");
    return screen.match(layout).hasMatch();
}

bool TakesTouches(const QQuickItem& item) {
    const bool onlySwallows =
        qobject_cast<const ModalItem*>(&item) || qobject_cast<const HighlightStage*>(&item);
    // An item without the property gives an invalid QVariant, which isn't equal to false, so only
    // an explicit false counts.
    if (onlySwallows || item.property("tappable") == QVariant(false)) return false;  // as some rows are
    if (item.inherits("QQuickFlickable"))
        return item.property("contentHeight").toDouble() > item.height() ||
               item.property("contentWidth").toDouble() > item.width();
    return item.isEnabled() && item.acceptedMouseButtons().testFlag(Qt::LeftButton) &&
           !item.inherits("QQuickText") && item.width() > 0 && item.height() > 0;
}

// The sheets of the SDKs and the panic popup are no dialogs, but no touch passes them either.
bool IsBackdrop(const QQuickItem* item) {
    // boundedTo takes the smaller of each side, so it equals the window only if the item is at
    // least as large both ways. In a window of 1000x800, 1100x800 gives 1000x800 and passes;
    // 900x900 gives 900x800 and fails.
    const QSizeF size = item->mapRectToScene(item->boundingRect()).size();
    return (item->inherits("QQuickMouseArea") || item->inherits("QQuickMultiPointTouchArea")) &&
           item->isEnabled() && size.toSize().boundedTo(item->window()->size()) == item->window()->size();
}

bool IsCatchingUnderlay(const QQuickItem* item) {
    return qobject_cast<const HighlightStage*>(item) && item->property("isCatching").toBool();
}

QString FirstWords(const QQuickItem& item) {
    if (item.inherits("QQuickText")) return item.property("text").toString();
    for (const QQuickItem* part : item.childItems())
        if (const QString words = part->isVisible() ? FirstWords(*part) : ""; !words.isEmpty()) return words;
    return {};
}

Target Describe(QQuickItem& item, const std::string& screen) {
    static const QRegularExpression number(R"(\d[\d.,:]*\w?)");  // prices and timers change
    // "Buy 1.5K" becomes "Buy ", so a changed price doesn't make another target. Numbers go before
    // the cut to 24 letters, or their length would shift it.
    const std::string words = FirstWords(item).remove(number).left(24).toStdString();
    const std::string layout = NameOf(LayoutOf(item));
    const std::string name = item.objectName().isEmpty() ? layout : item.objectName().toStdString();
    // In steps of 100 pixels, rounded: 149,251 becomes 1,3. A small shift mostly leaves the look
    // as it was.
    const QPoint place = item.mapToScene({0, 0}).toPoint() / 100;
    return {.item = &item,
            .name = Text(layout.ends_with("Banner") ? "AdBar" : screen, " ", name),
            .look = Text("'", words, "' at ", place.x(), ",", place.y()),
            .isField = item.inherits("QQuickTextInput") || item.inherits("QQuickTextEdit")};
}

}

Glance::Glance(const Screen& window) {
    std::vector<QQuickItem*> items = window.Uncovered();
    const auto backdrop = std::find_if(items.rbegin(), items.rend(), IsBackdrop);
    // base() is one past the backdrop found from the top, so its prev is the backdrop itself: with
    // that at index 2, items 0 and 1 go and it stays.
    if (backdrop != items.rend()) items.erase(items.begin(), std::prev(backdrop.base()));

    // A panel itself belongs to the scene's layout, and its parts to its own.
    const auto lowest = std::ranges::find_if(items, [](const QQuickItem* item) {
        return !qobject_cast<const BattlePanel*>(item) && IsScreen(LayoutOf(*item));
    });
    if (lowest != items.end()) screen = NameOf(LayoutOf(**lowest));
    // Of what lies under a lesson's underlay, a finger only reaches what shows through.
    const auto underlay = std::ranges::find_if(items, IsCatchingUnderlay);
    if (underlay != items.end()) {
        const auto isCaught = [stage = *underlay](QQuickItem* item) {
            return qobject_cast<GameBoard*>(item) ||
                   stage->contains(stage->mapFromItem(item, item->boundingRect().center()));
        };
        // remove_if only sorts out what lies below the underlay, and the erase takes the leftovers
        // and the underlay too. With it at index 4 and two of the four below caught, indices 2 to
        // 4 go.
        items.erase(std::remove_if(items.begin(), underlay, isCaught), std::next(underlay));
    }
    for (QQuickItem* item : items) {
        if (item->objectName() == "tutorialHand") fingertip = item->mapToScene({0, 0}).toPoint();
        if (qobject_cast<GameBoard*>(item)) hasBoard = true;
        // Above the folder that it is given lie the machine's own files.
        else if (TakesTouches(*item) && item->objectName() != "parentFolderButton")
            targets.push_back(Describe(*item, screen));
    }
}

std::size_t LookOf(const Screen& window) {
    std::size_t look = 0;
    for (const QQuickItem* item : window.Uncovered()) {
        // The hash so far is the seed of the next, so the order of items counts. The address is in
        // it as well, so an item replaced by its like changes the look.
        look =
            qHashMulti(look, item, item->mapRectToScene(item->boundingRect()).toRect().topLeft().x(),
                       item->mapRectToScene(item->boundingRect()).toRect().topLeft().y(), item->width(),
                       item->height(), item->opacity(), item->isEnabled(), item->property("text").toString(),
                       item->property("source").toString(), item->property("color").toString());
    }
    return look;
}

std::set<std::string> ListPlayersScreens() {
    static const QRegularExpression developers(
        R"(DevTools/|(Test|Debug\w*|DeveloperSettings|ExperimentOverrides)Dialog|SimulationScene|Desktop/Report)");
    // Paths are taken relative to the root, so folders above it can't match the developers'
    // pattern.
    const QDir root(ResourceRoot());
    std::set<std::string> screens;
    for (QDirIterator files(root.path(), {"*.qml"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();)
        if (const QString layout = root.relativeFilePath(files.next());
            IsScreen(layout) && !layout.contains(developers))
            screens.insert(NameOf(layout));
    return screens;
}

}
