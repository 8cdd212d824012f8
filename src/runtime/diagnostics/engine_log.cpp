/*
 * Feeds Qt's messages into the game's error log. While an EngineLog exists, its handler strips
 * address queries from each message, turns those other than debug and info into EngineErrors for
 * the spool and the listeners, and then passes every message on to the handler that was installed
 * before it.
 */
#include "runtime/diagnostics/engine_log.h"

#include <QCoreApplication>
#include <QRegularExpression>
#include <QThread>
#include <array>
#include <dlfcn.h>
#include <execinfo.h>
#include <filesystem>
#include <sstream>

#include "runtime/diagnostics/log_spooler.h"

namespace Zedoza::Game {

static QtMessageHandler otherHandler = nullptr;

// Qt quotes addresses whole, and a query may be a signature.
static QString WithoutQueries(QString message) {
    // Group 1 is the address up to the question mark. The query runs to the next blank or quote,
    // so an address ending in "/a?k=1 failed" becomes "/a failed".
    static const QRegularExpression query(R"((\b(?:http|ws)s?://[^\s?]*)\?[^\s"']*)");
    return message.replace(query, "\\1");
}

// Qt calls a broken layout a warning.
static void OnQtMessage(QtMsgType type, const QMessageLogContext& context, const QString& message) {
    const QString shown = WithoutQueries(message);
    if (type != QtDebugMsg && type != QtInfoMsg) {
        const EngineError error{
            .text = shown.toStdString(),
            .stackTrace =
                context.file ? Text(context.file, ":", context.line, "\n") : EngineLog::StackTrace(),
            .type = type == QtFatalMsg ? EngineErrorType::Assert : EngineErrorType::Error};
        LogSpooler::Log(error);
        EngineLog::Report(error);
    }
    otherHandler(type, context, shown);
}

EngineLog::EngineLog() { otherHandler = qInstallMessageHandler(OnQtMessage); }

EngineLog::~EngineLog() { qInstallMessageHandler(otherHandler); }

std::string EngineLog::StackTrace() {
    std::array<void*, 32> calls;
    const int depth = backtrace(calls.data(), calls.size());
    std::ostringstream trace;
    // Entry 0 lies in StackTrace itself, so the trace begins with its caller. Offsets count from
    // where the module was loaded, which makes them comparable between runs.
    for (int call = 1; call < depth; ++call)
        if (Dl_info module; dladdr(calls[call], &module))  // without its folder, which may name the player
            trace << std::filesystem::path(module.dli_fname).filename().string() << "+0x" << std::hex
                  << static_cast<char*>(calls[call]) - static_cast<char*>(module.dli_fbase) << '\n';
    return trace.str();
}

void EngineLog::Report(const EngineError& error) {
    // qApp is null while no application object exists; then, as on other threads, listeners are
    // not called.
    if (qApp && QThread::currentThread() == qApp->thread()) OnError.Raise(error);
}

}
