#include "presentation/qml/qml_engine.h"

#include <QCoreApplication>
#include <QQmlEngine>

#include "common/texts/qt_text.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.QmlEngine");

void PrepareQmlEngine() {
    // Qt keeps compiled layouts on disk; after an update it takes old ones where only the base is new.
    qputenv("QML_DISABLE_DISK_CACHE", "1");
    // To turn a binding into machine code takes longer than a few hundred runs of it. Qt does after three.
    qputenv("QV4_JIT_CALL_THRESHOLD", "500");
}

QQmlEngine& QmlEngine() {
    static QQmlEngine* engine = [] {
        auto* made = new QQmlEngine;
        // While the application still delivers events: the thread that draws pictures ends by one.
        qAddPostRoutine([] { delete &QmlEngine(); });
        made->addImportPath(ToQt(ResourceRoot().string()));
        made->setOutputWarningsToStandardError(false);
        QObject::connect(made, &QQmlEngine::warnings, [](const QList<QQmlError>& warnings) {
            for (const QQmlError& warning : warnings) log.Error(warning.toString().toStdString());
        });
        return made;
    }();
    return *engine;
}

}
