/*
 * Sorts replies by when their questions were asked, and folds refreshes that are wanted at the
 * same time into one loop. The first caller of Run drives AskUntilSettled; later ones set
 * isWanted_ and await the same result.
 */
#include "services/transport/shared_refresh.h"

namespace Zedoza::Services {

ReplyOrder::Question ReplyOrder::Ask() {
    // One counter serves every ReplyOrder. It starts with 1, so a fresh order, whose newest_ is 0,
    // admits any question.
    static Question count = 0;
    return ++count;
}

bool ReplyOrder::Admit(Question asked) {
    if (IsOvertaken(asked)) return false;
    newest_ = asked;
    return true;
}

QCoro::Task<bool> SharedRefresh::Run() {
    isWanted_ = true;
    if (underWay_) co_return co_await underWay_->Task();

    underWay_ = std::make_unique<CompletionSource<bool>>();
    const auto end = [this](bool isUpToDate) {
        // Emptied before the result is set, so that a waiter who calls Run again begins a new
        // refresh instead of joining the ended one.
        const auto ended = std::move(underWay_);
        ended->SetResult(isUpToDate);
        return isUpToDate;
    };
    try {
        co_return end(co_await AskUntilSettled());
    } catch (const std::exception&) {  // a listener's
        end(false);
        throw;
    }
}

QCoro::Task<bool> SharedRefresh::AskUntilSettled() {
    bool isUpToDate = false;
    // The wish is cleared before asking. A Run during the wait sets it again and thereby causes
    // another turn.
    while (std::exchange(isWanted_, false)) {
        const auto asked = ReplyOrder::Ask();
        ServiceReply reply = co_await ask_();
        // If question 5 is out and Change draws 6, reply 5 is dropped and the loop asks again. A
        // reply with null content skips this test and goes to apply_, so a lost connection doesn't
        // by itself keep the loop going.
        if (!reply.content.is_null() && !order.Admit(asked)) isWanted_ = true;
        else isUpToDate = apply_(std::move(reply));
    }
    co_return isUpToDate;
}

}
