#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <memory>

#include "runtime/tasks/tasks.h"
#include "services/transport/service_command.h"

namespace Zedoza::Services {

// Keeps a late reply from undoing a newer one. Many replies show the same thing, such as the player's team:
// the refreshes, and the answer to each change. Each shows it as it was at some moment after its question.
//
//     const auto asked = ReplyOrder::Ask();
//     const ServiceReply reply = co_await transport_.PostCommand(...);
//     if (order_.Admit(asked)) Apply(reply);
class ReplyOrder {
public:
    using Question = std::uint64_t;
    static Question Ask();  // when a request leaves

    bool IsOvertaken(Question asked) const { return asked < newest_; }
    // False for a reply whose question is older than that of another that was admitted.
    bool Admit(Question asked);
    // The thing has changed now: whatever was asked before may not know of it.
    void Change() { newest_ = Ask(); }

private:
    Question newest_ = 0;
};

// The one refresh of something that the service knows better than the game. It asks until a reply has come
// that nothing has overtaken. Whoever wants it while it is under way shares the next reply, since the one
// that is awaited may not know yet what they have heard of.
class SharedRefresh {
public:
    using Ask = std::function<QCoro::Task<ServiceReply>()>;
    using Apply = std::function<bool(ServiceReply)>;  // false: the reply can't be used

    SharedRefresh(Ask ask, Apply apply) : ask_(std::move(ask)), apply_(std::move(apply)) {}

    ReplyOrder order;

    // Answers whether the thing is up to date.
    QCoro::Task<bool> Run();

private:
    QCoro::Task<bool> AskUntilSettled();

    Ask ask_;
    Apply apply_;
    bool isWanted_ = false;
    std::unique_ptr<CompletionSource<bool>> underWay_;
};

}
