/*
 * Supplies the desktop forms of three advert partners, and plays out a bid request for one of
 * them.
 */
#include "platform/ads/desktop_ad_partners.h"

#include "platform/keep_latest.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

std::unique_ptr<HeaderBidding> HeaderBidding::MakeDesktopForm() {
    return std::make_unique<DesktopHeaderBidding>();
}

std::unique_ptr<AdQuality> AdQuality::MakeDesktopForm() { return std::make_unique<DesktopAdQuality>(); }

std::unique_ptr<AudienceNetwork> AudienceNetwork::MakeDesktopForm() {
    return std::make_unique<DesktopAudienceNetwork>();
}

QCoro::Task<HeaderBidding::Response> DesktopHeaderBidding::RequestBid(Request request) {
    // The request is kept before the wait, so it can be seen even if no bid comes. Answer is read
    // a frame later; without one the task never ends.
    KeepLatest(Requests, std::move(request));
    co_await NextFrame();
    const CompletionSource<Response> response;
    if (Answer) response.SetResult(*Answer);
    co_return co_await response.Task();
}

}
