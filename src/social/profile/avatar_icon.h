#pragma once

#include <QImage>
#include <QQuickPaintedItem>
#include <QUrl>

#include "runtime/tasks/screen_task.h"
#include "social/profile/shown_profile.h"

namespace Zedoza::Game {

// Where the built-in avatars and emblems lie. Their names come from other players: one that names none of
// ours gives the anonymous avatar.
class SocialIcons : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE static QUrl CannedAvatar(const QString& name) { return Find("AvatarIcons/Avatar_", name); }
    Q_INVOKABLE static QUrl Emblem(const QString& name) { return Find("UI/TeamEmblems/", name); }

private:
    static QUrl Find(const std::string& prefix, const QString& name);
};

// The mind of an Avatar: it paints a fetched picture, and otherwise names the built-in one to show.
class AvatarIcon : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Portrait portrait READ GetPortrait WRITE SetPortrait NOTIFY changed)
    Q_PROPERTY(QUrl builtIn MEMBER builtIn_ NOTIFY changed)

public:
    AvatarIcon() { setFlag(ItemHasContents, false); }

    Portrait GetPortrait() const { return portrait_; }
    void SetPortrait(const Portrait& portrait);
    void paint(QPainter* painter) override;

signals:
    void changed();

private:
    ScreenTask LoadCustomIcon(Portrait wanted);
    void Show(QUrl builtIn, QImage fetched = {});

    Portrait portrait_;
    QUrl builtIn_;
    QImage fetched_;
};

}
