#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

namespace Zedoza::Game {

// What RichLabel needs: its text in a form that is safe to show, and a way to follow the links in it.
class LinkOpener : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE static QString ToHtml(const QString& markup, bool withLinks);
    Q_INVOKABLE static void OnPointerClick(QString link);  // opens web pages only
};

}
