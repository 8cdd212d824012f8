/*
 * Lists what can go wrong around the game, and the words that the game may then put in its error
 * lines. Each fault has a function that changes one setting in a Circumstances, so a caller can
 * bring it about without knowing what it is. The lists of words are put together from smaller
 * ones, since a large outage brings the errors of the smaller ones with it. EverydayErrors holds
 * the words that need no fault.
 */
#include "play/monkey/faults.h"

namespace Zedoza::Game {

namespace {

using Words = std::vector<std::string_view>;
using Advert = DesktopAdMediation::Outcome;
using Payment = DesktopPurchaseService::Outcome;

// Takes the left list by value, so a chain such as Outage + Chat grows a copy and the named lists
// stay as they are.
Words operator+(Words some, const Words& more) {
    some.insert(some.end(), more.begin(), more.end());
    return some;
}

// These are pieces of lines, and a shorter piece lets more pass: "after 3 attempts: 503" in Outage
// names no request, while "/Blob after 3 attempts" in Saves is bound to that one path.
const Words Discovery = {"Panicking game", "ServiceDiscoveryDependencyAction Failed"};
const Words Saves = {"/Blob after 3 attempts", "Failed to post to signed url", "Upload failed"};
const Words Social = {"/SocialCompressed after 3 attempts",
                      "Panicking game",
                      "Failed to initialize social",
                      "Failed getting team summaries",
                      "Failed searching",
                      "Search failed",
                      "Failed to query leaderboard",
                      "fewer profiles than was asked for",
                      "Failed to claim reward threshold",
                      "Failed to claim event reward",
                      "failed to submit team event score",
                      "Failed to load event rewards",
                      "Failed to claim request",
                      "Failed to FB connect",
                      "Looked up a null team",
                      "Loaded profile was null",
                      "Upload failed"};
const Words Chat = {"Attempting to connect to", "timeout happened when joining a chat room", "Ping timed out",
                    "The remote host closed the connection", "Socket was closed unexpectedly"};
const Words Page = {"Caught parse exception", "JSON is malformed at byte 1"};
// Built at the program's start out of the lists above. Within a file that goes from top to bottom,
// so a list has to stand above those that use it, or it would be added before it has its words.
const Words Outage =
    Discovery + Saves + Social +
    Words{
        "after 3 attempts: 503",        "DependencyAction Failed",       "Failed to fetch remote player data",
        "Request failed fetching",      "Failed to fetch a storage url", "no signed url available",
        "Error retrieving url",         "Failed to fetch texture",       "Failed to download icon",
        "Failed to load loc data file", "Failed to load game data zip",  "trying fallback locale"};

// The lambdas capture nothing, as they become plain function pointers. Two faults that set the
// same field, such as those with losesRepliesOf, replace each other when both are injected into
// one Circumstances. "GET /Blob" breaks the reading of the save and stops a start; "PUT /Blob"
// breaks only its writing, which doesn't. An empty list of words means that the fault excuses no
// errors of its own.
const Fault Faults[] = {
    {"the backend is down", [](auto& world) { world.backend.isDown = true; }, Outage + Chat, true, 120},
    {"no reply arrives", [](auto& world) { world.backend.losesRepliesOf = "/"; }, Outage, true},
    {"maintenance", [](auto& world) { world.backend.maintenanceMessage = "New wicks"; }, Discovery, true},
    {"saves are refused", [](auto& world) { world.backend.refusesWrites = true; }, Saves},
    {"social requests are lost", [](auto& world) { world.backend.losesRequestsOf = "/Social/"; }, Social,
     true},
    {"social replies are lost", [](auto& world) { world.backend.losesRepliesOf = "/Social/"; }, Social, true},
    {"pages come in place of social replies",
     [](auto& world) { world.backend.answersWithPagesTo = "/Social/"; }, Social + Page, true},
    {"pages come in place of all replies", [](auto& world) { world.backend.answersWithPagesTo = "/"; },
     Outage + Page, true},
    {"a page stands in place of the save",
     [](auto& world) { world.backend.answersWithPagesTo = "GET /Blob"; },
     Saves + Discovery +
         Words{"Failed to fetch remote player data", "Failed to initialize game sim", "is no envelope"},
     true},
    {"replies to saves are lost", [](auto& world) { world.backend.losesRepliesOf = "PUT /Blob"; }, Saves},
    {"rewarded play's replies are lost",
     [](auto& world) { world.backend.losesRepliesOf = "/Rewarded/"; },
     {"/Rewarded after 3 attempts"}},
    {"replies take most of a minute", [](auto& world) { world.latency = std::chrono::seconds(40); },
     Discovery + Words{"timed out", "Upload failed"}, true},
    {"the line crawls", [](auto& world) { world.latency = std::chrono::seconds(3); }, {}},
    {"adverts run out", [](auto& world) { world.hasAdverts = false; }, {"No fill"}},
    {"adverts never load", [](auto& world) { world.answersAdverts = false; }, {}},
    {"adverts never end", [](auto& world) { world.advert = Advert::NeverEnds; }, {}, false, 120},
    {"adverts fail", [](auto& world) { world.advert = Advert::FailsToDisplay; }, {"The advert is not ready"}},
    {"payments are declined",
     [](auto& world) { world.payment = Payment::Declined; },
     {"- PaymentDeclined -"}},
    {"payments are heard of late", [](auto& world) { world.payment = Payment::PaidUnheard; }, {}},
    {"the store loses confirmations", [](auto& world) { world.losesConfirmations = true; }, {}},
    {"payments wait for a parent",
     [](auto& world) { world.payment = Payment::Deferred; },
     {"- Deferred -", "- ExistingPurchasePending -"}},
    {"the device's date is a year behind",
     [](auto& world) { world.dateBehind = std::chrono::days(365); },
     {"session time was in the future"}}};

}

// Faults gets its words while the program starts, so the static initialiser of another file can't
// count on them.
std::span<const Fault> AllFaults() { return Faults; }

std::span<const char* const> EverydayErrors() {
    // Static, because the span only points at the array and would dangle if it went with the call.
    // Being constexpr, it also needs no start-up, unlike Faults.
    static constexpr const char* words[] = {
        // A purchase, made or called off.
        "Beginning purchase of", "Beginning IAP purchase of", "Buying ", "Offering account", "Attributing ",
        "- UserCancelled -", "Failed to purchase", "purchase failed missing task",
        // A picture, likewise.
        "Picked: ", "Crop failed", "was not found or was expired, attempting to recover",
        // An advert that the player didn't wait for.
        "Task cancelled",
        // The picture is read from the device in real time, which may be short beside the game's.
        "Failed to load splash image", "Account delete successfully", "Building event button for",
        "PROMPT INVITE", "GOT RESULT", "TASK RESOLVED", "Beginning help for request"};
    return words;
}

}
