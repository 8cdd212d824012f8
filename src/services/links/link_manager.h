#pragma once

#include <QCoroTask>
#include <nlohmann/json.hpp>
#include <optional>

#include "common/date_time.h"
#include "services/transport/service_session.h"

namespace Zedoza::Services::Link {

// A link that a player shares.
struct StructuredLink {
    std::int32_t AppId = 0;
    std::int64_t CreatedByPlayer = 0;
    DateTime CreatedOn;
    DateTime ExpiresOn;
    std::string URL;  // another player's words: open it only through AddressOpener
    std::string UniqueID;
    bool IsAppLink = false;  // it opens the game

    bool operator==(const StructuredLink&) const = default;

    static std::optional<StructuredLink> BaseParse(const Json& object);
};

// The client of the link service, for the player whose session it got. Whatever fails answers none.
class LinkManager {
public:
    LinkManager(const ServiceSession& session, const std::string& deviceLanguage);

    QCoro::Task<std::optional<StructuredLink>> CreateLink(const std::string& url, bool isAppLink);
    // To the service this is the same as a creation.
    // Waits for links that players share.
    QCoro::Task<std::optional<StructuredLink>> LogClick(const std::string& url, bool isAppLink) {
        return CreateLink(url, isAppLink);
    }
    // Waits for links that players share.
    QCoro::Task<std::optional<StructuredLink>> ClickLink(const std::string& uniqueId);
    QCoro::Task<bool> LogSend(std::string uniqueId, std::string source);

private:
    Json baseArgs_;
};

}
