#pragma once

#include <QCoreApplication>
#include <QThreadPool>
#include <type_traits>

#include "runtime/tasks/tasks.h"

namespace Zedoza {

inline int UnfinishedBackgroundWork = 0;  // tests let no time pass meanwhile

// Not the global pool, which renders what is on screen: a picture made by a stranger may take seconds.
inline QThreadPool& BackgroundThreads() {
    static auto* const threads = new QThreadPool(QCoreApplication::instance());
    return *threads;
}

// The result of work that would stall the frame, done in another thread. The work owns what it uses.
template <class Work>
QCoro::Task<std::invoke_result_t<Work>> InBackground(Work work) {
    const CompletionSource<std::invoke_result_t<Work>> done;
    ++UnfinishedBackgroundWork;
    BackgroundThreads().start([work, done, application = QCoreApplication::instance()] {
        const auto finish = [done, result = work()] {
            --UnfinishedBackgroundWork;
            done.SetResult(result);
        };
        QMetaObject::invokeMethod(application, finish, Qt::QueuedConnection);
    });
    return done.Task();
}

}
