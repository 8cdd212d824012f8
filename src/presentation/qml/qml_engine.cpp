#include "presentation/qml/qml_engine.h"

#include <QCoreApplication>
#include <QQmlEngine>

#include "runtime/logging/logger.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.QmlEngine");

QQmlEngine& QmlEngine() {
    static QQmlEngine* engine = [] {
        auto* made = new QQmlEngine(QCoreApplication::instance());
        made->addImportPath(QString::fromStdString(ResourceRoot().string()));
        made->setOutputWarningsToStandardError(false);
        QObject::connect(made, &QQmlEngine::warnings, [](const QList<QQmlError>& warnings) {
            for (const QQmlError& warning : warnings) log.Error(warning.toString().toStdString());
        });
        return made;
    }();
    return *engine;
}

}
