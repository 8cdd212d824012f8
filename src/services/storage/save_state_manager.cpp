/*
 * Reads and writes saves through signed addresses, held in urls_ as one set of read, write and
 * archive addresses for each save name. RequestUrls must have succeeded once before Fetch, Save or
 * Archive can find an address; after that, GetUrl renews the whole set when the wanted one has
 * expired. Save and Archive share Write, which wraps the payload in an envelope that Fetch parses
 * again. Sign stands between these and the storage service, and replaces session_ when the service
 * has ended it.
 */
#include "services/storage/save_state_manager.h"

#include <chrono>
#include <google/protobuf/util/time_util.h>

#include "common/files/hash.h"
#include "common/texts/text.h"
#include "runtime/clock/time_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/network/web_page.h"
#include "runtime/service_locator.h"
#include "schema/services/storage.pb.h"
#include "services/storage/signed_urls.h"

namespace Zedoza::Services::Storage {

using Game::SaveStateWriteResult;
using google::protobuf::util::TimeUtil;

static const Logger log("Zedoza.Services.Storage.SaveStateManager");

// The date is that of the UTC day, without leading zeros: 86400 seconds give "-Archive-1970-1-2".
static std::string ArchiveSuffix(DateTime start) {
    const std::chrono::sys_seconds seconds{std::chrono::seconds(start.UnixSeconds())};
    const std::chrono::year_month_day date(std::chrono::floor<std::chrono::days>(seconds));
    return Text("-Archive-", int(date.year()), "-", unsigned(date.month()), "-", unsigned(date.day()));
}

// The suffix is computed from the member timeProvider_, as the parameter has been moved from by
// then. This needs timeProvider_ to be declared before archiveSuffix_ in the class.
SaveStateManager::SaveStateManager(ServiceSession session, std::shared_ptr<const ITimeProvider> timeProvider,
                                   std::vector<std::string> saveNames)
    : session_(std::move(session)),
      timeProvider_(std::move(timeProvider)),
      saveNames_(std::move(saveNames)),
      archiveSuffix_(ArchiveSuffix(timeProvider_->GetGameTime())) {}

// Renews the session at most once: the second answer is returned whatever it says. Without a
// handler or a new session the caller gets the first failure. The wishes are copied into the first
// request because the second may need them.
QCoro::Task<GetSignedUrlResult> SaveStateManager::Sign(std::vector<DesiredUrl> wishes) {
    GetSignedUrlResult result = co_await GetSignedUrls(session_, wishes);
    if (!result.hasSessionEnded || !RenewSession) co_return result;
    const std::optional<ServiceSession> renewed = co_await RenewSession();
    if (!renewed) co_return result;
    session_ = *renewed;
    co_return co_await GetSignedUrls(session_, std::move(wishes));
}

QCoro::Task<bool> SaveStateManager::RequestUrls() {
    std::vector<DesiredUrl> wishes;
    for (const std::string& name : saveNames_) {
        wishes.push_back({.action = SignedUrlAction::Get, .blobName = "GameSave", .blobId = name});
        wishes.push_back({.action = SignedUrlAction::Post, .blobName = "GameSave", .blobId = name});
        wishes.push_back(
            {.action = SignedUrlAction::Post, .blobName = "GameSave", .blobId = name + archiveSuffix_});
    }
    const GetSignedUrlResult result = co_await Sign(std::move(wishes));
    if (!result.successful) {
        log.Error("Failed to fetch a storage url ", result.errorCode);
        co_return false;
    }
    // The results come in the order of the wishes, three for each name. With two names, 0 to 2
    // belong to the first and 3 to 5 to the second, so the wishes above and this step of 3 must
    // change together. A failed request returns earlier and leaves the old addresses in place.
    auto url = result.storageUrls.begin();
    for (const std::string& name : saveNames_) {
        urls_[name] = {.read = url[0], .write = url[1], .archive = url[2]};
        url += 3;
    }
    co_return true;
}

QCoro::Task<StorageUrl> SaveStateManager::GetUrl(std::string saveName, Use use) {
    const auto urls = urls_.find(saveName);
    if (urls == urls_.end()) co_return StorageUrl{};
    // This reference stays valid across the co_await: RequestUrls assigns to the same map entry,
    // so the address returned below is the renewed one.
    const StorageUrl& url = urls->second.*use;
    // A store may answer an expired address as if nothing had been saved.
    if (url.expiresOn <= timeProvider_->GetGameTime() && !co_await RequestUrls()) co_return StorageUrl{};
    co_return url;
}

QCoro::Task<Game::SaveStateFetchResult> SaveStateManager::Fetch(std::string saveName,
                                                                std::string knownVersion) {
    const StorageUrl url = co_await GetUrl(saveName, &SaveUrls::read);
    if (url.fullUrl.empty()) {
        log.Error("Wanted to read ", saveName, " but had no signed url available");
        co_return Game::SaveStateFetchResult{};
    }
    const Game::HttpResponse response = co_await Game::ServiceLocator::Requests->Get(
        url.fullUrl, {.knownTag = knownVersion, .retry = true, .fourOhThreeIsFine = true, .isPrivate = true});
    const bool isRefused = response.statusCode == 403 || (!response.success && response.statusCode != 0);
    // The second call passes no version, so this repeats once at most. A failure with status 0 is
    // not repeated here.
    if (isRefused && !knownVersion.empty())  // the store may not know the condition
        co_return co_await Fetch(std::move(saveName));
    if (!response.success) {
        log.Error("Request failed fetching ", saveName, " ", response.statusCode, " ", response.error);
        co_return Game::SaveStateFetchResult{};
    }
    if (response.statusCode == 304)
        co_return Game::SaveStateFetchResult{
            .successful = true, .version = std::move(knownVersion), .isUnchanged = true};
    // A 403 to a request with a known version has already led to a plain second fetch, so one that
    // arrives here answers a request without a condition. NothingSaved can be handed to Save as
    // `replaced`, which then writes only if there is still no save.
    if (response.statusCode == 403 || response.bytes.empty())  // nothing was ever saved
        co_return Game::SaveStateFetchResult{.successful = true, .version = Game::NothingSaved};

    auto state = std::make_shared<schema::storage::SaveState>();
    // A web page in place of the save is not the player's data, so its bytes are not handed back
    // as unreadable ones.
    const bool isPage = IsWebPage(response.bytes);
    if (isPage || !state->ParseFromString(response.bytes)) {
        log.Error("Caught parse error, the save ", saveName, " is no envelope");
        co_return Game::SaveStateFetchResult{.unreadable = isPage ? "" : response.bytes,
                                             .version = response.entityTag};
    }
    co_return Game::SaveStateFetchResult{
        .state = std::move(state), .successful = true, .version = response.entityTag};
}

// With an empty `replaced` the save is written whatever the store holds; otherwise only over that
// version.
QCoro::Task<SaveStateWriteResult> SaveStateManager::Save(std::string saveName, std::string payload,
                                                         std::string replaced) {
    return Write(std::move(saveName), &SaveUrls::write, std::move(payload), std::move(replaced));
}

// Written without a condition, so a later archive under the same suffix takes the place of the
// earlier one.
QCoro::Task<bool> SaveStateManager::Archive(std::string saveName, std::string payload) {
    const auto written = co_await Write(std::move(saveName), &SaveUrls::archive, std::move(payload), {});
    co_return written.outcome == SaveStateWriteResult::Saved;
}

QCoro::Task<bool> SaveStateManager::PutAside(std::string saveName, std::string bytes) {
    // Named by its contents, it replaces no other one.
    const std::string name = Text(saveName, "-Unreadable-", HashUtils::CreateMD5OfBytes(bytes));
    // urls_ holds addresses for the fixed save names only, so this one is signed for on the spot.
    // The bytes go out as they are, without an envelope.
    const GetSignedUrlResult url =
        co_await Sign({{.action = SignedUrlAction::Post, .blobName = "GameSave", .blobId = name}});
    if (url.successful) {
        const Game::HttpResponse response =
            co_await Game::ServiceLocator::Requests->Execute(url.storageUrls.front(), std::move(bytes));
        if (response.success) co_return true;
    }
    log.Error("Failed to put aside ", name);
    co_return false;
}

// HTTP's own condition for a writing.
static std::pair<std::string, std::string> OnlyInPlaceOf(const std::string& version) {
    // "If-None-Match: *" lets the writing through only where nothing exists yet, "If-Match" only
    // while the stored version still carries this tag.
    if (version == Game::NothingSaved) return {"If-None-Match", "*"};
    return {"If-Match", version};
}

// 412 and 501 have their special meaning only if a condition was sent; without one they are plain
// failures.
static SaveStateWriteResult::Outcome OutcomeOf(const Game::HttpResponse& response, bool isConditional) {
    if (response.success) return SaveStateWriteResult::Saved;
    if (!isConditional) return SaveStateWriteResult::Failed;
    if (response.statusCode == 412) return SaveStateWriteResult::Overtaken;
    if (response.statusCode == 501) return SaveStateWriteResult::KnowsNoVersions;
    return SaveStateWriteResult::Failed;
}

QCoro::Task<SaveStateWriteResult> SaveStateManager::Write(std::string saveName, Use use, std::string payload,
                                                          std::string replaced) {
    const bool isArchive = use == &SaveUrls::archive;
    const StorageUrl url = co_await GetUrl(saveName, use);
    if (url.fullUrl.empty()) {
        log.Error("Wanted to ", isArchive ? "archive " : "save ", saveName,
                  " but had no signed url available");
        co_return SaveStateWriteResult{};
    }

    schema::storage::SaveState state;
    state.set_application_version(session_.appVersion);
    // The time since 1970 in nanoseconds: 1,500,000,000 becomes 1 second and 500,000,000
    // nanoseconds in the envelope.
    const std::chrono::nanoseconds now = timeProvider_->GetGameTime() - DateTime::FromUnixSeconds(0);
    *state.mutable_last_modified() = TimeUtil::NanosecondsToTimestamp(now.count());
    state.set_pay_load(std::move(payload));
    const std::string envelope = state.SerializeAsString();

    // The address is taken by value, so the condition is added to a copy and does not pile up in
    // urls_. The envelope is passed without a move because a second attempt sends it again.
    const auto put = [&](StorageUrl url) {
        if (!replaced.empty()) url.metaData.push_back(OnlyInPlaceOf(replaced));
        return Game::ServiceLocator::Requests->Execute(std::move(url), envelope);
    };
    Game::HttpResponse response = co_await put(url);
    auto outcome = OutcomeOf(response, !replaced.empty());
    // Overtaken and KnowsNoVersions are answers for the caller, and a new address would not change
    // them. Status 0 is left out as well, so only a failure with a status leads to new addresses.
    const bool isRefused = outcome == SaveStateWriteResult::Failed && response.statusCode != 0;
    if (isRefused && co_await RequestUrls()) {  // the store may have withdrawn the address
        // `url` is a copy of the old address, so the new one has to be looked up again.
        response = co_await put(urls_[saveName].*use);
        outcome = OutcomeOf(response, !replaced.empty());
    }
    if (outcome != SaveStateWriteResult::Failed) co_return SaveStateWriteResult{outcome, response.entityTag};

    // The store's own text may quote the signed address.
    log.Error("Failed to post to signed url ", saveName, " ", response.statusCode, " ", response.error);
    // Only a failed save is counted, not a failed archive.
    if (!isArchive)
        Game::Stats::Count(Game::StatsAction::save_state_failed, Game::StatsProp::error, response.error,
                           Game::StatsProp::error_details, response.statusCode);
    co_return SaveStateWriteResult{};
}

}
