#pragma once

#include <QCoroTask>
#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Zedoza::Services::Storage {
struct StorageUrl;
}

namespace Zedoza::Game {

class HttpNetwork;

struct HttpResponse {
    std::string bytes;      // the body; texts are UTF-8
    std::string error;      // what went wrong, for people; never holds the address
    std::string url;        // where the answer came from
    std::string entityTag;  // names this version of what lies there; empty if the server gives none
    int statusCode = 0;
    bool success = false;  // a complete reply with status 2xx, or 403 or 304 where that is fine
    std::map<std::string, std::string> responseHeaders;

    std::string ErrorDetails() const;  // waits for support lines about a failed reply
};

struct HttpOptions {
    using TextPairs = std::vector<std::pair<std::string, std::string>>;

    TextPairs queryParams;  // written in this order
    TextPairs headers;      // replace the manager's own, such as Content-Type
    std::string knownTag;   // of the version that we have: 304 and no body say that it still lies there
    std::int64_t replyLength = 0;  // bytes at most; 0: as the manager's limits say
    bool cacheBust = false;
    bool retry = false;
    bool fourOhThreeIsFine = false;
    bool isPrivate = false;  // the reply holds credentials: its text stays out of the log
    bool isReport = false;   // sends log lines: its failure, logged, would be the next one to send
};

// How much a server may ask of us.
struct HttpLimits {
    std::chrono::milliseconds silence{30'000};  // without a byte sent or received
    std::int64_t replyLength = 64 << 20;        // bytes
};

// The way to every web service. A task ends with a response whatever happens; read its `success`.
// An address that brings its own query counts as signed: its query and its reply stay out of the log.
// The error line of a failed request, which leaves the device, never has either.
class HttpRequestManager {
public:
    // A slow line for tests: each reply is held back so long by the device's clock, which they step.
    static inline std::chrono::milliseconds AddedLatency{0};

    explicit HttpRequestManager(HttpLimits limits = {});

    QCoro::Task<HttpResponse> Get(std::string url, HttpOptions options = {});
    // Sends JSON text; an empty text is sent as a GET.
    QCoro::Task<HttpResponse> Post(std::string url, std::string postBody, HttpOptions options = {});
    QCoro::Task<HttpResponse> PostBytes(std::string url, std::string postBody, HttpOptions options = {});
    QCoro::Task<HttpResponse> PostForm(std::string url, const HttpOptions::TextPairs& fields);
    QCoro::Task<HttpResponse> Put(std::string url, std::string postBody, HttpOptions options = {});
    // Reads the blob behind a signed address, or writes the data to it.
    QCoro::Task<HttpResponse> Execute(Services::Storage::StorageUrl url, std::string data);

    bool IsAwaitingReply() const;
    // Whether the request that ended last had a whole answer, if only a refusal. Else the line is to blame,
    // or a proxy has lost its server.
    bool WasLastAnswered() const;
    // For the program's last words: returns once no reply is awaited, or when the patience is over.
    void WaitForReplies(std::chrono::milliseconds patience) const;

private:
    std::shared_ptr<HttpNetwork> network_;  // shared with the requests under way
    HttpLimits limits_;
};

}
