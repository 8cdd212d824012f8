/*
 * Walks the .qml files under the resource root twice: one test compiles each against the game's
 * engine, the other searches its source for text elements used directly. No layout is ever
 * instantiated.
 */
#include <QDirIterator>
#include <QQmlComponent>
#include <gtest/gtest.h>

#include "common/texts/qt_text.h"
#include "presentation/qml/qml_engine.h"
#include "runtime/resources.h"

TEST(Layouts, EveryOneFindsItsTypesAndProperties) {
    QDirIterator layouts(Zedoza::ToQt(Zedoza::ResourceRoot().string()), {"*.qml"}, QDir::Files,
                         QDirIterator::Subdirectories);
    while (layouts.hasNext()) {
        // A local file compiles synchronously, so its state can be asked at once.
        const QQmlComponent layout(&Zedoza::Game::QmlEngine(), QUrl::fromLocalFile(layouts.next()));
        EXPECT_TRUE(layout.isReady()) << layout.errorString().toStdString();
    }
}

// A bare Text obeys whatever markup a name or a message brings, and fetches the pictures in it.
TEST(Layouts, ShowTextOnlyThroughTheKitsLabels) {
    // The braces tell elements apart: "TextInput {" passes, "Text {" doesn't.
    const QRegularExpression bare(R"(\b(Text|TextEdit)\s*\{|\btextFormat\s*:)");
    QDirIterator layouts(Zedoza::ToQt(Zedoza::ResourceRoot().string()), {"*.qml"}, QDir::Files,
                         QDirIterator::Subdirectories);
    QStringList found;
    while (layouts.hasNext()) {
        QFile layout(layouts.next());
        layout.open(QFile::ReadOnly);
        if (bare.match(layout.readAll()).hasMatch()) found << layouts.fileName();
    }
    // QDirIterator promises no order.
    found.sort();
    EXPECT_EQ(found.join(" ").toStdString(), "LabelFace.qml RichLabel.qml");
}
