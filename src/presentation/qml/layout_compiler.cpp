#include "presentation/qml/layout_compiler.h"

#include <QDirIterator>
#include <QQmlComponent>
#include <QTimer>

#include "common/texts/qt_text.h"
#include "presentation/qml/qml_engine.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

constexpr std::chrono::milliseconds TimeForTheStart{500};

static QStringList LayoutsIn(const char* folder) {
    QStringList files;
    QDirIterator layouts(ToQt((ResourceRoot() / folder).string()), {"*.qml"}, QDir::Files,
                         QDirIterator::Subdirectories);
    while (layouts.hasNext()) files << layouts.next();
    return files;
}

// The engine keeps what a component holds. Faults are told by whoever uses the layout.
static QQmlComponent* Compile(const QString& file, QObject* owner) {
    return new QQmlComponent(&QmlEngine(), ResourceUrl(file.toStdString()), QQmlComponent::Asynchronous,
                             owner);
}

LayoutCompiler::LayoutCompiler() {
    // The other thread would stand at each of these until this one has time to open it.
    QQmlComponent(&QmlEngine()).setData("import QtQuick; import QtQuick.Layouts; QtObject {}", {});

    for (const char* folder : {"SceneElements/Main", "UI/Boot"})
        for (const QString& file : LayoutsIn(folder)) Compile(file, this);
    // The first scene would wait for all that is ordered before it is made.
    QMetaObject::invokeMethod(
        this,
        [this] {
            for (const char* folder : {"UI/GameLoop", "SceneElements/GameScene", "UI/Hud/Battle"})
                for (const QString& file : LayoutsIn(folder)) Compile(file, this);
        },
        Qt::QueuedConnection);
    QTimer::singleShot(TimeForTheStart, this, [this] {
        waiting_ = LayoutsIn("");
        CompileNext();
    });
}

void LayoutCompiler::CompileNext() {
    while (!waiting_.isEmpty())
        if (const QQmlComponent* layout = Compile(waiting_.takeFirst(), this); layout->isLoading()) {
            connect(layout, &QQmlComponent::statusChanged, this, &LayoutCompiler::CompileNext,
                    Qt::QueuedConnection);
            return;
        }
    isDone_ = true;
}

}
