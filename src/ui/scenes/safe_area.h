#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

class QJSEngine;
class QQmlEngine;

namespace Zedoza::Game {

// What a notch, a home bar and the banner advert take from the screen's upper and lower edge, in units of the
// design. Nothing to read or to touch belongs there. Layouts have it as SafeArea.top and SafeArea.bottom.
class SafeArea : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    Q_PROPERTY(double top READ Top NOTIFY changed)
    Q_PROPERTY(double bottom READ Bottom NOTIFY changed)              // with the banner
    Q_PROPERTY(double bannerHeight READ BannerHeight NOTIFY changed)  // it stands on the device's own inset

public:
    static SafeArea& Instance();
    static SafeArea* create(QQmlEngine*, QJSEngine*);

    static void SetInsets(double top, double bottom);  // the device's
    static void SetBannerHeight(double height);        // 0 without a banner

    double Top() const { return top_; }
    double Bottom() const { return bottom_ + bannerHeight_; }
    double BannerHeight() const { return bannerHeight_; }

signals:
    void changed();

private:
    explicit SafeArea(QObject* parent)
        : QObject(parent) {}  // with a default one, layouts would make their own

    double top_ = 0;
    double bottom_ = 0;
    double bannerHeight_ = 0;
};

}
