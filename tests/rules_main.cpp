#include <QCoreApplication>
#include <QLocale>
#include <gtest/gtest.h>

#include "runtime/service_slot.h"
#include "test_isolation.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const QCoreApplication application(argc, argv);  // HTTP needs an event loop
    QLocale::setDefault(QLocale::c());               // never this machine's language
    Zedoza::AfterEachTest(Zedoza::FilledSlots::EmptyAll);
    return RUN_ALL_TESTS();
}
