#pragma once

#include <QPoint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class QPointingDevice;
class QQuickItem;

namespace Zedoza::Game {

class GameWindow;
class PhoneKeyboard;

// The window as a player sees and touches it. Things go by their objectName. Of several with one name the
// one in the topmost dialog counts, and there the first in reading order; `within` narrows the search, to a
// row for instance. Whatever can't be done throws, and so ends the test.
class Screen {
public:
    Screen();
    virtual ~Screen();

    virtual GameWindow& Window() const = 0;
    // As many frames of 1/60 s as fill the time, at least one.
    void Step(double seconds = 0);

    // --- Looking

    // Shown, and not under a dialog or a loading screen.
    bool IsOnScreen(std::string_view name, QQuickItem* within = nullptr) const;
    bool IsEnabled(std::string_view name, QQuickItem* within = nullptr) const;
    // Its text, or those of the labels in it: "Owl | 1,200". Also reads under a dialog; "" if it isn't shown.
    std::string Read(std::string_view name, QQuickItem* within = nullptr) const;
    // Whether these words are part of a text on screen.
    bool Shows(std::string_view words, QQuickItem* within = nullptr) const;
    std::string TopDialog() const;  // "AlertDialog"; "" while none is open
    QQuickItem* Find(std::string_view name, QQuickItem* within = nullptr) const;  // as Read does; or null
    std::vector<QQuickItem*> Uncovered() const;  // all that is on screen, in drawing order

    // A row of a ListView, GridView or Repeater, scrolled into sight. Valid until the list moves again.
    QQuickItem* Row(std::string_view list, int index);
    QQuickItem* RowWith(std::string_view list, std::string_view words);
    int CountRows(std::string_view list) const;

    // --- Touching. Frames pass only before a press, until a person would have seen what has just appeared.

    // Scrolls to it and touches its middle.
    void Tap(std::string_view name, QQuickItem* within = nullptr);
    void Tap(QQuickItem* item);
    void TapText(std::string_view text);
    // In place of what stood there. As on a phone the last word is still being composed, and not in the
    // field's `text` yet.
    void Type(std::string_view field, std::string_view text);
    void Type(QQuickItem& input, std::string_view text);
    void PressEnter();
    PhoneKeyboard& Keyboard() { return *keyboard_; }
    void PressBack();

    // Lets these frames pass, as each press does by itself.
    void Look();
    std::optional<QPoint> Aim(QQuickItem& item);  // scrolls to it; its middle, if a finger reaches that
    enum class Touch { Press, HastyPress, Move, Release };
    void SendTouch(Touch touch, QPoint inWindow, int finger = 0);
    void CancelTouches();  // the system takes all fingers, for a gesture of its own

    // Lets what moves arrive, which takes about a second of game time. For ./test --pictures it then draws
    // the screen as a phone, a tall phone with a notch and a tablet show it.
    void Picture(std::string_view name);

protected:
    static constexpr double FrameTime = 1 / 60.0;

    virtual void StepFrame() = 0;
    void ArrangeLayouts() const;  // as drawing a frame does

private:
    enum class Depth { Uncovered, All };
    std::vector<std::vector<QQuickItem*>> Layers(Depth depth, QQuickItem* within) const;  // topmost first
    QQuickItem* Search(std::string_view name, Depth depth, QQuickItem* within) const;
    QQuickItem& Reach(std::string_view name, QQuickItem* within = nullptr) const;
    void ScrollTo(QQuickItem& item);

    std::unique_ptr<QPointingDevice> touchScreen_;
    std::map<int, QPoint> fingersDown_;
    std::unique_ptr<PhoneKeyboard> keyboard_;
    QPoint lastPress_;
};

}
