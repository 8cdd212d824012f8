/*
 * Lays out one specimen for each fault and expects FindMisfits to name them in drawing order,
 * which here is the order of declaration.
 */
#include "ui/misfits.h"

#include <QQmlComponent>
#include <QQmlEngine>

#include "ui/screen_test.h"

using namespace Zedoza::Game;

using Misfits = ScreenTest;

TEST_F(Misfits, AreNamedByTheirFault) {
    QQmlComponent layout(qmlEngine(SceneBindings::Instance()));
    layout.setData(R"(import QtQuick; import QtQuick.Layouts; import UI.Kit
        Item {
            ValueLabel { y: 20; text: "High" }
            LineLabel { y: 200; width: 100; text: "Cut short" }
            ValueLabel { y: 300; width: 100; text: "Sticks out" }
            LabelFace { y: 400; width: 200; text: "Laternengarten" }
            ValueLabel { y: 600; scale: 0.5; text: "Shrunk" }
            Rectangle { y: 700; width: 300; height: 60; LabelFace { width: 300; text: "More than its plate holds" } }
            RowLayout { y: 800; width: 100; ValueLabel { text: "Unyielding" } }
            ValueLabel { y: 900; text: "Below" }
            ValueLabel { y: 910; text: "Above" }
            ValueLabel { y: 1100; text: "Covered" }
            Rectangle { y: 1100; width: 300; height: 60; ValueLabel { text: "Fine"; lit: true } }
        })",
                   {});
    // The pointer goes on owning the items: setParentItem only places them in the window's scene,
    // and their destruction takes them out again.
    const std::unique_ptr<QQuickItem> labels(qobject_cast<QQuickItem*>(layout.create()));
    ASSERT_TRUE(labels) << layout.errorString().toStdString();
    labels->setParentItem(window.contentItem());

    // With the notch at 132 only "High", at 20, starts above it. "Above" lies just 10 units below
    // "Below", so they collide. "Covered" and "Fine" share a place too, but the plate between them
    // keeps both out of the list.
    EXPECT_EQ(FindMisfits(Uncovered(), 1, 132).join("; ").toStdString(),
              "under the notch: High; cut: Cut short; too wide: Sticks out; broken word: Laternengarten; "
              "tiny: Shrunk; beyond its backing: More than its plate holds; "
              "beyond its layout: Unyielding; overlap: Above | Below");
}
