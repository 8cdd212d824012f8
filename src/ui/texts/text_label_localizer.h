#pragma once

#include <QQuickItem>

#include "presentation/layout_loc.h"

namespace Zedoza::Game {

// Fills the label that it stands in, once, from a key that tools can suggest and check. A layout that is
// written by hand says `text: Loc.alize("key")` instead.
class TextLabelLocalizer : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* textLabel MEMBER TextLabel)
    Q_PROPERTY(Zedoza::Game::LayoutLoc::Sheet locSheet MEMBER LocSheet)
    Q_PROPERTY(QString locKey MEMBER LocKey)

public:
    QQuickItem* TextLabel = nullptr;
    LayoutLoc::Sheet LocSheet = LayoutLoc::Embedded;
    QString LocKey;

    void SuggestTextLabelIfUnset();
    // Waits for an editor of layouts, like the next.
    void SuggestLocKeyIfUnset(bool force);  // "panel_title" for the label Title in the top-level item Panel
    // Says how the game's texts stand to the label's text under the key. New keys are added by hand.
    QString CreateLoc() const;

private:
    void componentComplete() override;
};

}
