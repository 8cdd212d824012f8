#pragma once

#include <QPointer>
#include <QQuickItem>
#include <string>

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game {

class IEntityTemplateProvider;

// Shows an icon in its place: the one at a path, else that of a template. An icon is a small layout where it
// moves, otherwise a picture.
class Icon : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString asset MEMBER asset_ NOTIFY changed)
    Q_PROPERTY(int templateId MEMBER templateId_ NOTIFY changed)
    Q_PROPERTY(bool isHero MEMBER isHero_ NOTIFY changed)  // the large one, where there is one
    Q_PROPERTY(qreal size READ implicitWidth WRITE SetSize NOTIFY implicitWidthChanged)  // as a Picture's

public:
    Icon();

    void SetSize(qreal size) { setImplicitSize(size, size); }

    // A chest is shown closed. Where a template has only one of the two icons, it serves as both.
    static std::string AssetOf(const schema::EntityTemplate& et, bool isHero);
    // The small one; empty where the content has no such template.
    static std::string AssetOf(const IEntityTemplateProvider& content, std::int32_t etid);

signals:
    void changed();

protected:
    void componentComplete() override;

private:
    void Refresh();
    std::string FindAsset() const;

    QString asset_;
    int templateId_ = 0;
    bool isHero_ = false;
    QPointer<QQuickItem> shown_;
};

}
