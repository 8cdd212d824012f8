/*
 * Checks the event filter that drops a word when a second source commits it again. Composing and
 * committing are imitated by events sent straight to plain objects, which add up what reaches
 * them, so no real input method takes part.
 */
#include "platform/keyboard/ibus_echo.h"

#include <QGuiApplication>
#include <QInputMethodEvent>
#include <gtest/gtest.h>

namespace Zedoza::Game {

struct Field : QObject {
    std::string text;
    // The cast is unchecked, so only input method events may be sent to a Field.
    bool event(QEvent* event) override {
        text += static_cast<QInputMethodEvent*>(event)->commitString().toStdString();
        return true;
    }
};

TEST(IbusEcho, HandsOverAWordOnceThoughBothQtAndIbusCommitIt) {
    IbusEcho echo;
    qGuiApp->installEventFilter(&echo);
    Field touched, left;
    const auto compose = [](Field& field, const char* word) {
        QInputMethodEvent event(word, {});
        QCoreApplication::sendEvent(&field, &event);
    };
    const auto commit = [](Field& field, const char* word) {
        QInputMethodEvent event;
        event.setCommitString(word);
        QCoreApplication::sendEvent(&field, &event);
    };

    // The word was composed in one field, so its second commit, to the other, is the echo.
    compose(left, "Owls");
    commit(left, "Owls");
    commit(touched, "Owls");
    EXPECT_EQ(left.text, "Owls");
    EXPECT_EQ(touched.text, "");

    for (int times = 0; times < 2; ++times) {
        compose(touched, "하");
        commit(touched, "하");
    }
    for (int times = 0; times < 2; ++times) commit(touched, "。");
    EXPECT_EQ(touched.text, "하하。。") << "what is typed twice counts twice";
}

}
