/*
 * Keeps weak pointers to screen items under string keys, in two separate maps, and answers lookups
 * with those that are still alive. A destroyed item turns into a null pointer by itself; additions
 * to its key sweep it out and lookups skip it, so unregistering matters only for an item that
 * lives on. Apart from the maps, a flag and a list of ids decide which game buttons react.
 */
#include "ui/items/ui_element_registry.h"

#include <algorithm>

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.UIManager");

// Screens make their elements anew each time, so the dead ones would pile up.
static void Add(std::vector<QPointer<QQuickItem>>& elements, QQuickItem* element) {
    std::erase(elements, nullptr);
    elements.push_back(element);
}

std::vector<QQuickItem*> UIElementRegistry::Living(const ElementsByKey& elements, const std::string& key) {
    std::vector<QQuickItem*> living;
    const auto found = elements.find(key);
    if (found == elements.end()) return living;
    for (const QPointer<QQuickItem>& element : found->second)
        if (element) living.push_back(element);
    return living;
}

void UIElementRegistry::RegisterHighlightableElement(const std::string& key, QQuickItem* element,
                                                     bool dupeIsError) {
    if (key.empty()) return log.Error("No highlight key was provided");
    Add(highlightable_[key], element);
    // Counted after the addition, so the new element is among them: two living ones make a
    // duplicate. It is only logged, and both stay registered.
    if (dupeIsError && Living(highlightable_, key).size() > 1)
        log.Error("Duplicate highlightable element ", key);
}

void UIElementRegistry::UnregisterHighlightableElement(const std::string& key, QQuickItem* element) {
    // Removes each entry of this element under the key. An unknown key gets an empty list here,
    // which Living answers like a missing one.
    std::erase(highlightable_[key], element);
}

std::vector<QQuickItem*> UIElementRegistry::GetHighlightableElements(const std::string& key,
                                                                     bool errorOnMissing) const {
    auto elements = Living(highlightable_, key);
    if (elements.empty() && errorOnMissing)
        log.Error("Couldn't find any highlightable elements by key ", key);
    return elements;
}

void UIElementRegistry::RegisterGestureElement(const std::string& key, QQuickItem* element) {
    Add(gestures_[key], element);
}

void UIElementRegistry::UnRegisterGestureElement(const std::string& key, QQuickItem* element) {
    std::erase(gestures_[key], element);
}

QQuickItem* UIElementRegistry::GetGestureElement(const std::string& key, bool errorOnMissing) const {
    const auto elements = Living(gestures_, key);
    // Elements stay in the order they were registered, so when the newest is destroyed or
    // unregistered, the one before it answers again.
    if (!elements.empty()) return elements.back();
    if (errorOnMissing) log.Error("Couldn't find any gesture element by key ", key);
    return nullptr;
}

void UIElementRegistry::SetGameButtonsInteractable(bool isInteractable,
                                                   std::vector<std::string> excludedIds) {
    areGameButtonsInteractable_ = isInteractable;
    excludedGameButtons_ = std::move(excludedIds);
}

bool UIElementRegistry::IsGameButtonInteractable(const std::string& eventButtonId) const {
    const bool isExcluded =
        !eventButtonId.empty() &&
        std::ranges::find(excludedGameButtons_, eventButtonId) != excludedGameButtons_.end();
    // The inequality flips the answer for excluded ids: with the flag false and "a" excluded, "a"
    // gives false != true, so true, while "b" gives false.
    return areGameButtonsInteractable_ != isExcluded;
}

}
