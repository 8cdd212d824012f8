#pragma once

#include <QPointer>
#include <QQuickItem>
#include <qpa/qplatforminputcontext.h>

namespace Zedoza::Game {

class Screen;

// What players type with on a phone. It goes on composing the last word until the enter key or another field
// ends that; no button does.
class PhoneKeyboard : public QPlatformInputContext {
public:
    explicit PhoneKeyboard(const Screen& screen);
    ~PhoneKeyboard() override;

    void Rise() { SetUp(true); }  // over the lower part of the screen
    void Compose(QQuickItem& field, const QString& word);

    void commit() override;
    void hideInputPanel() override { SetUp(false); }
    bool isInputPanelVisible() const override { return isUp_; }
    QRectF keyboardRect() const override;

private:
    void SetUp(bool isUp);

    const Screen& screen_;
    QPointer<QQuickItem> field_;  // null: no word is being composed
    QString word_;
    bool isUp_ = false;
};

}
