#pragma once

#include <QPointer>
#include <QQuickItem>
#include <map>
#include <string>
#include <vector>

namespace Zedoza::Game {

// The parts of the screen that tutorials know by name. An element leaves when it is destroyed.
class UIElementRegistry {
public:
    // Several elements may share a key; for a dupeIsError that is worth an error line.
    void RegisterHighlightableElement(const std::string& key, QQuickItem* element, bool dupeIsError = true);
    void UnregisterHighlightableElement(const std::string& key, QQuickItem* element);
    std::vector<QQuickItem*> GetHighlightableElements(const std::string& key, bool errorOnMissing) const;

    // The latest living element of a key counts: a copy of it may come and go meanwhile.
    void RegisterGestureElement(const std::string& key, QQuickItem* element);
    void UnRegisterGestureElement(const std::string& key, QQuickItem* element);
    QQuickItem* GetGestureElement(const std::string& key, bool errorOnMissing = true) const;

    // The game buttons named as excluded get the opposite of all others.
    void SetGameButtonsInteractable(bool isInteractable, std::vector<std::string> excludedIds = {});
    bool IsGameButtonInteractable(const std::string& eventButtonId) const;

private:
    using ElementsByKey = std::map<std::string, std::vector<QPointer<QQuickItem>>, std::less<>>;
    static std::vector<QQuickItem*> Living(const ElementsByKey& elements, const std::string& key);

    ElementsByKey highlightable_;
    ElementsByKey gestures_;

    bool areGameButtonsInteractable_ = true;
    std::vector<std::string> excludedGameButtons_;
};

}
