/*
 * Leads each request to a resource or an action and turns the outcome into an HTTP reply. Answer
 * first plays the disturbances set in the site's behaviour, then calls Serve for bytes or Act for
 * JSON. Act opens the transaction in which Perform admits the caller, looks for a remembered
 * reply, runs the action and its extensions, and remembers the result. Pushes leave after the
 * commit. Routes, extensions, resources and aliases must be registered before the requests that
 * need them.
 */
#include "sandbox/core/router.h"

#include <optional>

#include "common/files/hash.h"
#include "common/texts/text.h"
#include "runtime/configuration/settings.h"
#include "sandbox/core/accounts.h"

namespace Zedoza::Sandbox {

namespace {

constexpr int RememberedReplies = 500;
// Lives as long as the program, since Fields keeps a reference to it.
const Json NoBody = Json::object();

std::string SubPath(const std::string& family, const std::string& name) {
    return name.empty() ? family : family + "/" + name;
}

// The hash covers the body as it arrived, byte for byte, so it must be taken from the text and not
// from JSON that was parsed and written again.
bool IsSigned(const HttpRequest& request) {
    return request.signature ==
           HashUtils::CreateMD5OfBytes(Text(request.body, ":", Settings::Current().signingText));
}

// Names the caller, or says why not.
std::optional<ErrorCode> Admit(Access access, const HttpRequest& request, Call& call) {
    if (access == Access::Open) return std::nullopt;
    if (access == Access::Signed && !IsSigned(request)) return ErrorCode::UnreadableRequest;

    const std::int64_t account = Accounts::FindByToken(call.db, call.body.String("UserSessionToken"));
    // An unknown user token gives account 0, which has no row and is refused here. The comparison
    // below relies on that: an unknown player also belongs to account 0 and would match.
    if (const auto refusal = Accounts::CheckSession(call.db, account, call.now)) return refusal;
    const PlayerId player = Accounts::FindPlayerByToken(call.db, call.body.String("GameSessionToken"));
    // Both tokens may be valid and yet belong to different people, so the player must be one of
    // this account.
    if (Accounts::Of(call.db, player) != account) return ErrorCode::InvalidSessionToken;
    call.caller = player;
    return std::nullopt;
}

// The cache-buster tells a new request from a repeated one.
std::string Fingerprint(const HttpRequest& request) {
    std::string whole;
    // The map is sorted by name, so the order of the parameters in the address does not matter:
    // b=2&a=1 gives "a=1&b=2&".
    for (const auto& [name, value] : request.query) whole += Text(name, "=", value, "&");
    return HashUtils::SHA256(whole + request.body);
}

void Remember(Database& db, const std::string& fingerprint, const Json& reply) {
    db.Run("INSERT INTO replies (Fingerprint, Reply) VALUES (?, ?)", fingerprint, reply);
    // Positions grow by one, so after the insertion at 501 the row at 1 goes and the latest 500
    // stay.
    db.Run("DELETE FROM replies WHERE Position <= last_insert_rowid() - ?", RememberedReplies);
}

}

Router::Router(Database& db, const Site& site, std::function<void(const Push&)> send)
    : db_(db), site_(site), send_(std::move(send)) {
    Accounts::DefineTables(db);
    db.Define(R"(CREATE TABLE IF NOT EXISTS replies (
                     Position INTEGER PRIMARY KEY, Fingerprint TEXT UNIQUE, Reply JSON_TEXT))");
}

void Router::Add(const std::string& family, Access access, std::initializer_list<Action> actions) {
    // A second action under the same path replaces the first.
    for (const Action& action : actions) routes_[SubPath(family, action.name)] = {access, action};
}

void Router::Extend(const std::string& action, Extension extension) {
    extensions_[action].push_back(std::move(extension));
}

void Router::AddResource(const std::string& methodAndSegment, Resource resource) {
    resources_[methodAndSegment] = std::move(resource);
}

// No transaction begins here, so work that must be kept or undone as a whole has to call Transact
// itself.
void Router::Run(const std::function<void(Call&)>& work) {
    const Query noQuery;
    Call call{0, noQuery, Fields(NoBody), site_.time.UnixSeconds(), db_, site_};
    work(call);
}

HttpReply Router::Answer(const HttpRequest& request) {
    const HttpReply outage{.status = 503};
    const HttpReply page{.body = "<html><body>Welcome! Log in to go online.</body></html>",
                         .type = "text/html"};
    if (site_.behaviour.isDown) return site_.behaviour.isBehindProxy ? HttpReply{.status = 502} : outage;

    // The method and the first segment: a GET of "/Blob/a/b" gives "GET /Blob". Without a second
    // slash the whole path is taken.
    const std::string kind = request.method + " " + request.path.substr(0, request.path.find('/', 1));
    if (kind == site_.behaviour.losesRequestsOf) return outage;
    if (kind == site_.behaviour.answersWithPagesTo) return page;
    if (const auto resource = resources_.find(kind); resource != resources_.end()) {
        const HttpReply reply = Serve(resource->second, request);
        // The reply is dropped after the work is done, so the changes stay while the client
        // believes in an outage.
        return kind == site_.behaviour.losesRepliesOf ? outage : reply;
    }

    const std::string action = ActionOf(request);
    // A setting that ends in a slash covers every action below it: "/Social/" matches
    // "/Social/Init". Any other must match in full.
    const auto isAmong = [&](const std::string& hit) {
        return hit.ends_with('/') ? action.starts_with(hit) : action == hit;
    };
    if (isAmong(site_.behaviour.losesRequestsOf)) return outage;
    if (isAmong(site_.behaviour.answersWithPagesTo)) return page;
    const Json reply = Act(action, request);
    if (isAmong(site_.behaviour.losesRepliesOf)) return outage;
    // Even a refusal has status 200: clients take any other for an outage and try again.
    return {.body = reply.dump(-1, ' ', false, Json::error_handler_t::replace), .type = "application/json"};
}

std::string Router::ActionOf(const HttpRequest& request) const {
    const auto alias = aliases_.find(request.path);
    const std::string& path = alias == aliases_.end() ? request.path : alias->second;
    std::string action, subAction;
    // "Action" names the first part, and a longer name with that ending, such as "TeamAction", the
    // second.
    for (const auto& [name, value] : request.query)
        if (name.ends_with("Action")) (name == "Action" ? action : subAction) = value;
    const std::string whole = SubPath(SubPath(path, action), subAction);
    // Without a route for the full name the bare path is used, where an action with an empty name
    // can read the query itself.
    return routes_.contains(whole) ? whole : path;
}

HttpReply Router::Serve(const Resource& resource, const HttpRequest& request) {
    Call call{0, request.query, Fields(NoBody), site_.time.UnixSeconds(), db_, site_};
    HttpReply reply;
    // Any status but 200 takes the changes back, so a resource that writes must answer with 200.
    db_.Transact([&] { return (reply = resource(call, request)).status == 200; });
    return reply;
}

Json Router::Act(const std::string& name, const HttpRequest& request) try {
    // Call refers to this JSON, so it has to stay in a variable until the action is done. An empty
    // body counts as an empty object.
    const Json body = request.body.empty() ? NoBody : TryParseJson(request.body);
    if (!routes_.contains(name) || body.is_discarded()) throw UnreadableRequest();

    Call call{0, request.query, Fields(body), site_.time.UnixSeconds(), db_, site_};
    Json reply;
    // When the action throws UnreadableRequest, the transaction is rolled back before the handler
    // below turns it into a Failure.
    db_.Transact([&] { return !IsFailure(reply = Perform(name, request, call)); });
    // Sent after the commit, so no player hears of a change that was taken back.
    if (!IsFailure(reply))
        for (const Push& push : call.pushes) send_(push);
    return reply;
} catch (const UnreadableRequest&) {
    return Failure(ErrorCode::UnreadableRequest);
}

Json Router::Perform(const std::string& name, const HttpRequest& request, Call& call) {
    const auto& [access, action] = routes_.at(name);
    if (const auto refusal = Admit(access, request, call)) return Failure(*refusal);

    const std::string fingerprint = action.repetition == Once ? Fingerprint(request) : "";
    // Looked up after Admit, so even a repetition needs a good session. The action does not run
    // again, and so adds no pushes.
    if (action.repetition == Once)
        if (const Json first = db_.Row("SELECT Reply FROM replies WHERE Fingerprint = ?", fingerprint);
            !first.is_null())
            return first["Reply"];

    Json reply = action.answer(call);
    // A failure is not remembered: the same request sent again runs the action anew.
    if (IsFailure(reply)) return reply;
    for (const Extension& extension : extensions_[name]) extension(call, reply);
    // Comes after the extensions, so a repetition gets their additions too. It shares the action's
    // transaction, so the change and the remembered reply are kept together or not at all.
    if (action.repetition == Once) Remember(db_, fingerprint, reply);
    return reply;
}

}
