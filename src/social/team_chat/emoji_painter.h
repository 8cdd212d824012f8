#pragma once

#include <QColor>
#include <QFont>
#include <QQuickPaintedItem>

namespace Zedoza::Game {

// Lies in a label, and paints a text with emoji in its place. For each new one Qt's own letters copy the
// picture of all that they have drawn: on a sharp screen one message took a minute and 10 GB.
class EmojiPainter : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString text MEMBER text_ WRITE SetText)
    Q_PROPERTY(QFont font MEMBER font_)
    Q_PROPERTY(QColor color MEMBER color_)

public:
    EmojiPainter();

    void SetText(const QString& text);
    void paint(QPainter* painter) override;

protected:
    void updatePolish() override;

private:
    QString text_;
    QFont font_;
    QColor color_;
};

}
