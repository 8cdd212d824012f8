/*
 * Scrolls a list to items at its top, middle and bottom, and checks that they are centred only as
 * far as the list's ends allow.
 */
#include "ui/items/ui_utils.h"

#include "ui/screen_test.h"

using namespace Zedoza::Game;

using UIUtilsTest = ScreenTest;

TEST_F(UIUtilsTest, ScrollsAnItemToTheMiddleOfItsList) {
    ServiceLocator::AssetManager->SetLayout("TestList", R"(
        import QtQuick
        Flickable {
            contentHeight: 10000
            Item { objectName: "top"; y: 100; height: 100 }
            Item { objectName: "middle"; y: 5000; height: 100 }
            Item { objectName: "bottom"; y: 9900; height: 100 }
        })");
    const auto* list = ServiceLocator::UI->AddHUDElement("TestList");
    const double height = list->height();
    // The middle item spans 5000 to 5100, so its centre is 5050. The outer two can't be centred
    // and stop at the ends.
    for (const auto& [name, offset] :
         {std::pair{"top", 0.0}, {"middle", 5050 - height / 2}, {"bottom", 10000 - height}}) {
        UIUtils::ScrollToMiddle(list->findChild<QQuickItem*>(name));
        Step();
        EXPECT_EQ(list->property("contentY").toDouble(), offset) << name;
    }
}
