#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <vector>

#include "sandbox/core/call.h"
#include "sandbox/core/http.h"

namespace Zedoza::Sandbox {

// Who may call: anybody; a player, by the two session tokens of the body; a player whose body is signed too.
enum class Access { Open, Session, Signed };

// A client that misses a reply sends the very same request again. An action that must not take effect twice
// is done Once: the repetition gets the first reply.
enum Repetition { EachTime, Once };

struct Action {
    const char* name;  // empty: whatever the query says
    std::function<Json(Call&)> answer;
    Repetition repetition = EachTime;
};

// Finds the action for a request, checks who calls, and runs it in a transaction that a Failure takes back.
// "/Social?Action=Team&TeamAction=Join" is the action "Join" of the family "/Social/Team".
class Router {
public:
    using Extension = std::function<void(Call&, Json& reply)>;
    using Resource = std::function<HttpReply(Call&, const HttpRequest&)>;

    // What it borrows must outlive it.
    Router(Database& db, const Site& site, std::function<void(const Push&)> send);

    Database& Db() { return db_; }

    void Add(const std::string& family, Access access, std::initializer_list<Action> actions);
    // Joins in another family's action, such as "/Social/Init", each time that it has succeeded.
    void Extend(const std::string& action, Extension extension);
    // Bytes in place of JSON, for all paths that begin with this segment: "GET /Blob".
    void AddResource(const std::string& methodAndSegment, Resource resource);
    // The second path leads where the first does.
    void AddAlias(const std::string& path, const std::string& alias) { aliases_[alias] = path; }

    // Work of the server's own, for no caller.
    void Run(const std::function<void(Call&)>& work);

    HttpReply Answer(const HttpRequest& request);

private:
    struct Route {
        Access access;
        Action action;
    };

    std::string ActionOf(const HttpRequest& request) const;
    HttpReply Serve(const Resource& resource, const HttpRequest& request);
    Json Act(const std::string& name, const HttpRequest& request);
    Json Perform(const std::string& name, const HttpRequest& request, Call& call);

    Database& db_;
    const Site& site_;
    std::function<void(const Push&)> send_;
    std::map<std::string, Route> routes_;
    std::map<std::string, std::vector<Extension>> extensions_;
    std::map<std::string, Resource> resources_;
    std::map<std::string, std::string> aliases_;
};

}
