#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/files/json.h"
#include "schema/content/grant.pb.h"

namespace Zedoza::Services::Social {

// A member who answered a request for help.
struct RequestClicker {
    std::int64_t playerId = 0;
    std::int64_t clickedOn = 0;  // Unix seconds
    std::string metaData;
    bool isClaimed = false;  // the service was asked for the poster's reward; their save tells if it came

    [[nodiscard]] static std::optional<RequestClicker> Parse(const Json& record);
};

// A member's request for help. Each answer rewards the one who clicks and the one who receives.
struct TeamMemberRequest {
    static constexpr char RequestTypeCoins[] = "CoinRequest";

    std::string uniqueId;
    std::string type;
    std::int64_t playerId = 0;  // the poster
    std::int64_t postedOn = 0;  // Unix seconds
    std::int64_t expiresOn = 0;
    std::string gameSpecificMetaData;
    std::string gameSpecificUserData;

    // For display: what is paid comes signed with each reply.
    std::string clickerPayload;
    std::string receiverPayload;
    google::protobuf::RepeatedPtrField<schema::Grant> clickerGrants;
    google::protobuf::RepeatedPtrField<schema::Grant> receiverGrants;

    std::int32_t clickersMax = 0;          // 1 or more
    std::vector<RequestClicker> clickers;  // each player once, in the order of their answers

    [[nodiscard]] static std::optional<TeamMemberRequest> Parse(const Json& record);

    const RequestClicker* GetClicker(std::int64_t clickingPlayerId) const;  // or null
    RequestClicker* GetClicker(std::int64_t clickingPlayerId);
};

}
