/*
 * Checks the registry's three kinds of lookup: by gesture key, where the newest living element
 * wins; by highlight key, which elements may share; and by button name, where a list of exceptions
 * inverts the common setting.
 */
#include "ui/items/ui_element_registry.h"

#include <gtest/gtest.h>

using namespace Zedoza::Game;

TEST(UIElementRegistry, TheLatestLivingGestureElementCounts) {
    UIElementRegistry elements;
    QQuickItem original;
    elements.RegisterGestureElement("shop", &original);
    {
        // The copy dies at the end of the block without being unregistered, so the registry itself
        // has to drop it and fall back to the original.
        QQuickItem copy;
        elements.RegisterGestureElement("shop", &copy);
        EXPECT_EQ(elements.GetGestureElement("shop"), &copy);
    }
    EXPECT_EQ(elements.GetGestureElement("shop"), &original);
    elements.UnRegisterGestureElement("shop", &original);
    EXPECT_EQ(elements.GetGestureElement("shop"), nullptr);
}

TEST(UIElementRegistry, ElementsMayShareAHighlightKey) {
    UIElementRegistry elements;
    QQuickItem left, right;
    elements.RegisterHighlightableElement("towers", &left, false);
    elements.RegisterHighlightableElement("towers", &right, false);
    EXPECT_EQ(elements.GetHighlightableElements("towers", true), (std::vector{&left, &right}));
    elements.UnregisterHighlightableElement("towers", &left);
    EXPECT_EQ(elements.GetHighlightableElements("towers", true), std::vector{&right});
}

TEST(UIElementRegistry, ExcludedGameButtonsGetTheOppositeOfAllOthers) {
    struct Case {
        bool isInteractable;
        std::vector<std::string> excluded;
        bool x, y, unnamed;
    };
    UIElementRegistry elements;
    EXPECT_TRUE(elements.IsGameButtonInteractable("x"));
    // With false and "x" excluded, only x is interactable; with true, only x is not. The last case
    // excludes nothing and x is interactable again, so each call replaces the earlier exceptions.
    for (const Case& c : {Case{false, {"x"}, true, false, false}, Case{true, {"x"}, false, true, true},
                          Case{true, {}, true, true, true}}) {
        elements.SetGameButtonsInteractable(c.isInteractable, c.excluded);
        EXPECT_EQ(elements.IsGameButtonInteractable("x"), c.x);
        EXPECT_EQ(elements.IsGameButtonInteractable("y"), c.y);
        EXPECT_EQ(elements.IsGameButtonInteractable(""), c.unnamed);
    }
}
