#include <QDirIterator>
#include <QQmlComponent>
#include <gtest/gtest.h>

#include "presentation/qml/qml_engine.h"
#include "runtime/resources.h"

TEST(Layouts, EveryOneFindsItsTypesAndProperties) {
    QDirIterator layouts(QString::fromStdString(Zedoza::ResourceRoot().string()), {"*.qml"}, QDir::Files,
                         QDirIterator::Subdirectories);
    while (layouts.hasNext()) {
        const QQmlComponent layout(&Zedoza::Game::QmlEngine(), QUrl::fromLocalFile(layouts.next()));
        EXPECT_TRUE(layout.isReady()) << layout.errorString().toStdString();
    }
}
