#include "sandbox/social/future_dates.h"

#include "sandbox/contests/standings.h"

namespace Zedoza::Sandbox {

void ForgetFutureDates(Call& call) {
    if (call.now < Weekly().StartOf(1)) return;  // it is now that the clock is wrong

    // A clock is often set right by seconds. That ends no request: what comes true so soon holds nobody up.
    const std::int64_t soon = call.now + HourSeconds;

    // Old enough to keep nobody from asking and helping anew, and young enough to be claimed.
    const std::int64_t lately = call.now - 2 * DaySeconds;
    call.db.Run(R"(UPDATE help_requests SET PostedOn = ?1, ExpiresOn = ?1 + ExpiresOn - PostedOn
                   WHERE PostedOn > ?2)",
                lately, soon);
    call.db.Run("UPDATE helps SET ClickedOn = ? WHERE ClickedOn > ?", lately, soon);

    // The last registration tells how long a claim can be repeated.
    call.db.Run("UPDATE event_entries SET RegisteredOn = ?1 WHERE RegisteredOn > ?1", call.now);
    call.db.Run("UPDATE event_entries SET ClaimedOn = ?1 WHERE ClaimedOn > ?1", call.now);

    call.db.Run("DELETE FROM renames WHERE RenamedOn > ?", soon);
    call.db.Run("UPDATE teams SET RenamedOn = 0 WHERE RenamedOn > ?", soon);
    call.db.Run(R"(UPDATE chat_messages SET Message = json_set(Message, '$.SentOn', ?1)
                   WHERE Message ->> 'SentOn' > ?1)",
                call.now);
}

}
