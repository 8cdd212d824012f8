/*
 * Shows a bare Qt Quick window and quits after its first frame, as the baseline for
 * start_bench.cpp.
 */
#include <QGuiApplication>
#include <QQuickWindow>
#include <iostream>

int main(int argc, char** argv) {
    qputenv("QSG_RENDER_LOOP", "basic");
    const QGuiApplication application(argc, argv);
    QQuickWindow window;
    QObject::connect(&window, &QQuickWindow::frameSwapped, [] {
        // The flush lets a waiting parent process read the line at once.
        std::cout << "The first frame shows" << std::endl;
        QGuiApplication::exit();
    });
    window.resize(621, 1344);
    window.show();
    return QGuiApplication::exec();
}
