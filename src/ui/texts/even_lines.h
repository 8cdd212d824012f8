#pragma once

#include <QFont>
#include <QObject>
#include <QtQml/qqmlregistration.h>

namespace Zedoza::Game {

// Sets centred texts in lines of much the same length, so that none ends with a single word.
class EvenLines : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    // How much narrower than this width a text may be set without needing one more line. One that is cut off
    // after `mostLines` needs all there is.
    Q_INVOKABLE static double Spare(const QString& text, bool isHtml, const QFont& font, double width,
                                    int mostLines);
};

}
