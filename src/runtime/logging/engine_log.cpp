/*
 * Listens to Qt's messages for as long as an EngineLog exists. Each loses its address queries;
 * those other than debug and info go to the spool and to the subscribers of OnError, and all of
 * them then reach the handler that was there before.
 */
#include "runtime/logging/engine_log.h"

#include <QCoreApplication>
#include <QRegularExpression>
#include <QThread>

#include "runtime/logging/log_spooler.h"

namespace Zedoza::Game {

static QtMessageHandler otherHandler = nullptr;

// Qt quotes addresses whole, and a query may be a signature.
static QString WithoutQueries(QString message) {
    // The replacement keeps group 1, the part before the question mark, and the text after the
    // next blank or quote.
    static const QRegularExpression query(R"((\b(?:http|ws)s?://[^\s?]*)\?[^\s"']*)");
    return message.replace(query, "\\1");
}

// Qt calls a broken layout a warning.
static void OnQtMessage(QtMsgType type, const QMessageLogContext& context, const QString& message) {
    const QString shown = WithoutQueries(message);
    if (type != QtDebugMsg && type != QtInfoMsg) {
        const EngineError error{
            .text = shown.toStdString(),
            .stackTrace = context.file ? Text(context.file, ":", context.line, "\n") : "",
            .type = type == QtFatalMsg ? EngineErrorType::Assert : EngineErrorType::Error};
        LogSpooler::Log(error);
        EngineLog::Report(error);
    }
    otherHandler(type, context, shown);
}

// Qt has one handler for the whole process; the one replaced here is kept for forwarding and for
// the destructor to put back.
EngineLog::EngineLog() { otherHandler = qInstallMessageHandler(OnQtMessage); }

EngineLog::~EngineLog() { qInstallMessageHandler(otherHandler); }

void EngineLog::Report(const EngineError& error) {
    if (qApp && QThread::currentThread() == qApp->thread()) OnError.Raise(error);
}

}
