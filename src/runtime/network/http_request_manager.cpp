/*
 * Sends HTTP requests through Qt and hands each back as a coroutine that ends in an HttpResponse.
 * The public methods choose the verb, the body and the default headers; Send builds the final
 * address and repeats failures if the options ask for it; Attempt makes one exchange and turns
 * Qt's reply into the response. The attempts of a manager share one HttpNetwork with the
 * connections and the outcome of the last request. A waiting Attempt is resumed by Qt's signals,
 * so an event loop must run.
 */
#include "runtime/network/http_request_manager.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QNetworkRequest>
#include <QThread>
#include <QTimer>
#include <algorithm>
#include <string_view>

#include "runtime/configuration/settings.h"
#include "runtime/device/device_clock.h"
#include "runtime/device/real_time.h"
#include "runtime/logging/logger.h"
#include "runtime/network/storage_url.h"
#include "runtime/network/trusted_authority.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

// Shared by a manager and its requests under way, so it outlives the manager while an Attempt
// still waits. It is the parent of each set of connections, also of a replaced one, and through
// them the ancestor of the replies; IsAwaitingReply depends on this.
class HttpNetwork : public QObject {
public:
    std::shared_ptr<QNetworkAccessManager> Connections;  // a request under way keeps its own
    double LastRequest = RealTime();                     // when it began, in seconds since start
    bool WasLastAnswered = false;

    HttpNetwork() { ConnectAnew(); }
    void ConnectAnew() {
        // Requests that hold the former connections keep them until they end. The last holder may
        // let go inside a signal of its reply, hence deleteLater instead of delete.
        Connections = {new QNetworkAccessManager(this), [](auto* connections) { connections->deleteLater(); }};
    }
};

namespace {

const Logger log("Zedoza.Game.HttpRequestManager");

constexpr int StatusCodeUnchanged = 304;
constexpr int StatusCodeForbidden = 403;
constexpr int StatusCodeConditionFailed = 412;
constexpr int StatusCodeBadGateway = 502;
constexpr int StatusCodeGatewayTimeout = 504;
// Repeats after the first attempt, so a request goes out four times at most.
constexpr int RetryLimit = 3;
constexpr std::chrono::milliseconds RetryBackoff{200};
constexpr double LongestIdleSeconds = 60;

enum class Method { Get, Post, Put };

struct HttpRequest {
    Method method;
    std::string url;
    std::string body;
    HttpOptions options;
    HttpLimits limits;
};

// Encodes a text for a query or a form, byte by byte: "a b&é" in UTF-8 becomes "a+b%26%c3%a9". A
// real plus becomes %2b and so stays distinct from a space.
std::string Escape(std::string_view text) {
    constexpr std::string_view Reserved = "@&;:<>=?\"'/\\!#%+$,{}|^[]`";
    constexpr std::string_view Hex = "0123456789abcdef";
    std::string escaped;
    for (const unsigned char byte : text) {
        if (byte == ' ') {
            escaped += '+';
        } else if (byte < 0x20 || byte > 0x7e || Reserved.find(static_cast<char>(byte)) != Reserved.npos) {
            escaped += {'%', Hex[byte >> 4], Hex[byte & 15]};
        } else {
            escaped += static_cast<char>(byte);
        }
    }
    return escaped;
}

bool HasQuery(std::string_view url) { return url.find('?') != url.npos; }

// Continues a query that the address brings, or begins one: with x=1 and y=2, "/a" becomes
// "/a?x=1&y=2" and "/a?k=0" becomes "/a?k=0&x=1&y=2".
std::string BuildUrl(std::string url, const HttpOptions& options) {
    char delimiter = HasQuery(url) ? '&' : '?';
    const auto append = [&](std::string_view name, std::string_view value) {
        url += std::exchange(delimiter, '&') + Escape(name) + '=' + Escape(value);
    };
    for (const auto& [name, value] : options.queryParams) append(name, value);
    if (options.cacheBust)
        append("__cb", std::to_string(DeviceClock::Current().UtcNow().sinceYearOne.count()));
    return url;
}

// Closes a reply from within one of its own signals.
struct CloseReply {
    void operator()(QNetworkReply* reply) const {
        reply->abort();  // a finished one stays as it is
        // Qt complains of a second error, and the network's thread may have posted one.
        QCoreApplication::removePostedEvents(reply, QEvent::MetaCall);
        reply->deleteLater();
    }
};

std::unique_ptr<QNetworkReply> Start(QNetworkAccessManager& connections, const HttpRequest& request) {
    QNetworkRequest head(QUrl::fromEncoded(QByteArray::fromStdString(request.url)));
    head.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::NoLessSafeRedirectPolicy);
    // Qt keeps to a host's one HTTP/2 connection, also for minutes after a change of network has cut it.
    head.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    head.setTransferTimeout(static_cast<int>(request.limits.silence.count()));
    // A later header of the same name replaces an earlier one. The public methods therefore insert
    // their defaults in front, and the caller's win.
    for (const auto& [name, value] : request.options.headers)
        head.setRawHeader(QByteArray::fromStdString(name), QByteArray::fromStdString(value));
    if (const std::string& known = request.options.knownTag; !known.empty())
        head.setRawHeader("If-None-Match", QByteArray::fromStdString(known));

    const auto body = QByteArray::fromStdString(request.body);
    switch (request.method) {
        case Method::Get: return std::unique_ptr<QNetworkReply>(connections.get(head));
        case Method::Post: return std::unique_ptr<QNetworkReply>(connections.post(head, body));
        case Method::Put: return std::unique_ptr<QNetworkReply>(connections.put(head, body));
    }
}

// Qt's own limit ends at a redirect, and is back only with the next bytes of a body.
void LimitSilenceAfterRedirect(QNetworkReply& reply, std::chrono::milliseconds limit) {
    auto* const silence = new QTimer(&reply);
    silence->setInterval(limit);
    QObject::connect(&reply, &QNetworkReply::redirected, silence, qOverload<>(&QTimer::start));
    QObject::connect(&reply, &QNetworkReply::uploadProgress, silence, &QTimer::stop);
    QObject::connect(&reply, &QNetworkReply::readyRead, silence, &QTimer::stop);
    QObject::connect(silence, &QTimer::timeout, &reply, &QNetworkReply::abort);
}

HttpResponse ParseResponse(QNetworkReply& reply, QNetworkAccessManager::Operation operation) {
    HttpResponse response;
    response.url = reply.url().toEncoded().toStdString();
    // Without any HTTP answer the attribute is missing and this gives 0, by which Attempt
    // recognises a cut line.
    response.statusCode = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    response.entityTag = reply.rawHeader("ETag").toStdString();
    for (const auto& [name, value] : reply.rawHeaderPairs())
        response.responseHeaders[name.toStdString()] = value.toStdString();
    if (reply.isOpen()) response.bytes = reply.readAll().toStdString();

    // A POST answered by 303 goes on as a GET, whose 200 would pass for a write that never took
    // place there. So this test comes before those of status and error.
    if (reply.operation() != operation) {  // a redirect has made a reading of a writing
        response.error = "Redirected to where nothing is written";
    } else if (response.statusCode >= 400) {  // Qt's own text would hold the address
        const auto reason = reply.attribute(QNetworkRequest::HttpReasonPhraseAttribute).toByteArray();
        response.error = Text("HTTP ", response.statusCode, " ", reason.toStdString());
    } else if (reply.error() != QNetworkReply::NoError) {
        response.error = reply.errorString().toStdString();
    }
    response.success = response.statusCode / 100 == 2 && response.error.empty();
    return response;
}

// By 502 and 504 a proxy tells that its server gives none.
bool IsAnswered(const QNetworkReply& reply, int statusCode) {
    // Comes first, because the next line takes every other status from 400 on for an answer: 404
    // and 503 count, a timeout with status 0 does not.
    if (statusCode == StatusCodeBadGateway || statusCode == StatusCodeGatewayTimeout) return false;
    return reply.error() == QNetworkReply::NoError || statusCode >= 400;  // Qt takes a refusal for an error
}

std::int64_t LongestReply(const HttpRequest& request) {
    return request.options.replyLength > 0 ? request.options.replyLength : request.limits.replyLength;
}

QCoro::Task<HttpResponse> Attempt(std::shared_ptr<HttpNetwork> network, HttpRequest request) {
    // Other schemes would read and write the device's own files.
    if (!request.url.starts_with("https://") && !request.url.starts_with("http://"))
        co_return HttpResponse{.error = "Not a web address"};

    // Some routers forget an idle connection and tell nobody, so the request would wait for nothing.
    if (RealTime() - std::exchange(network->LastRequest, RealTime()) > LongestIdleSeconds)
        network->ConnectAnew();
    const std::chrono::milliseconds latency = HttpRequestManager::AddedLatency;
    // Keeps these connections alive even if another attempt replaces them. The comparison at the
    // end needs it too: when several requests are cut together, the first renews the connections
    // and the others leave the new ones alone.
    const std::shared_ptr<QNetworkAccessManager> connections = network->Connections;
    // A restart deletes it while we wait, so that the network's thread has nobody left to tell of an error.
    std::unique_ptr<QNetworkReply> awaited = Start(*connections, request);
    LimitSilenceAfterRedirect(*awaited, request.limits.silence);
    const QNetworkAccessManager::Operation operation = awaited->operation();
    const CompletionSource<std::string> ended;  // with our objection to the reply, if any
    QObject::connect(awaited.get(), &QNetworkReply::finished, [ended] { ended.SetResult(); });
    // Nothing reads before the end, so bytesAvailable counts the whole body received so far. A
    // body of exactly the limit passes.
    QObject::connect(awaited.get(), &QNetworkReply::readyRead,
                     [ended, source = awaited.get(), longest = LongestReply(request)] {
                         if (source->bytesAvailable() > longest) ended.SetResult("The reply is too long");
                     });

    const std::string objection = co_await ended.Task();
    // We may have been resumed inside a signal of this reply, where a plain delete would take it
    // away from under Qt. CloseReply waits with that, and aborts a reply that was too long and
    // still runs.
    const std::unique_ptr<QNetworkReply, CloseReply> reply(awaited.release());
    HttpResponse response =
        objection.empty() ? ParseResponse(*reply, operation) : HttpResponse{.error = objection};
    // The error text remains set, so callers must go by success.
    if (response.statusCode == StatusCodeForbidden && request.options.fourOhThreeIsFine)
        response.success = true;
    // Only if we sent our tag does 304 mean that we hold the body; otherwise the caller would get
    // an empty success.
    if (response.statusCode == StatusCodeUnchanged && !request.options.knownTag.empty())
        response.success = true;
    if (latency.count() > 0) co_await Delay(latency);
    // When requests overlap, the one that ends last decides.
    network->WasLastAnswered = IsAnswered(*reply, response.statusCode);
    // A change of network cuts all connections, and each would keep one more request waiting for as long.
    // Besides, Qt keeps to IPv6 or IPv4, by whichever it connected first, though the new network may lack it.
    if ((response.statusCode == 0 || reply->error() == QNetworkReply::OperationCanceledError) &&
        connections == network->Connections)
        network->ConnectAnew();
    co_return response;
}

// Repeats after every failure but 412, also after a refusal such as 404. With the answers 500, 500
// and 200 it makes two repeats and returns the third response. The pauses add up to 600 ms at
// most.
QCoro::Task<HttpResponse> Send(std::shared_ptr<HttpNetwork> network, HttpRequest request) {
    // Must come before BuildUrl, which may add a query of our own; then each request with
    // parameters would count as private.
    const bool isPrivate = request.options.isPrivate || HasQuery(request.url);
    request.url = BuildUrl(std::move(request.url), request.options);
    const std::string shownUrl = isPrivate ? WithoutQuery(request.url) : request.url;
    const auto shownBody = [isPrivate](const HttpResponse& response) {
        return isPrivate ? "" : response.bytes;
    };

    HttpResponse response = co_await Attempt(network, request);
    const auto isAnswered = [&] {
        // 412 says that a condition in the request did not hold. Sending the same again would not
        // help, so it is not repeated, though success stays false.
        return response.success || response.statusCode == StatusCodeConditionFailed;
    };
    if (isAnswered() || !request.options.retry) co_return response;

    for (int retry = 0; retry < RetryLimit && !isAnswered(); ++retry) {
        co_await Delay(RetryBackoff);
        if (!request.options.isReport)
            log.Warn("Retrying ", shownUrl, " - ", retry, " ", response.statusCode, " ", shownBody(response));
        response = co_await Attempt(network, request);
    }
    if (!isAnswered() && !request.options.isReport) {
        const bool isRefused = response.statusCode >= 400;  // and the status says why
        log.Error("Failed to load ", WithoutQuery(request.url), " after ", RetryLimit,
                  " attempts: ", response.statusCode, isRefused ? "" : " - " + response.error);
    }
    co_return response;
}

}

std::string HttpResponse::ErrorDetails() const {
    std::string details = Text("Status - ", statusCode, ",Downloaded Bytes - ", bytes.size(), ",Headers: ");
    for (const auto& [name, value] : responseHeaders) details += Text(name, ": ", value, ",");
    return details;
}

HttpRequestManager::HttpRequestManager(HttpLimits limits)
    : network_(new HttpNetwork, [](auto* network) { network->deleteLater(); }), limits_(limits) {
    if (const auto& authority = Settings::Current().trustedAuthority; !authority.empty())
        TrustAuthority(authority);
}

// Searches the children's children too, so replies on replaced connections count. In the pause
// between two attempts of Send no reply runs, and that request does not count.
bool HttpRequestManager::IsAwaitingReply() const {
    return std::ranges::any_of(network_->findChildren<QNetworkReply*>(), &QNetworkReply::isRunning);
}

bool HttpRequestManager::WasLastAnswered() const { return network_->WasLastAnswered; }

QCoro::Task<HttpResponse> HttpRequestManager::Get(std::string url, HttpOptions options) {
    return Send(network_, {Method::Get, std::move(url), "", std::move(options), limits_});
}

QCoro::Task<HttpResponse> HttpRequestManager::Post(std::string url, std::string postBody,
                                                   HttpOptions options) {
    if (postBody.empty()) return Get(std::move(url), std::move(options));
    options.headers.insert(options.headers.begin(), {"Content-Type", "application/json"});
    return Send(network_, {Method::Post, std::move(url), std::move(postBody), std::move(options), limits_});
}

QCoro::Task<HttpResponse> HttpRequestManager::PostBytes(std::string url, std::string postBody,
                                                        HttpOptions options) {
    options.headers.insert(options.headers.begin(), {"Content-Type", "application/binary"});
    return Send(network_, {Method::Post, std::move(url), std::move(postBody), std::move(options), limits_});
}

// PostBytes puts its binary type in front of the form type given here, and Start lets the later
// one win. The fields a=1 and b="x y" become "a=1&b=x+y".
QCoro::Task<HttpResponse> HttpRequestManager::PostForm(std::string url,
                                                       const HttpOptions::TextPairs& fields) {
    std::string form;
    for (const auto& [name, value] : fields)
        form += Text(form.empty() ? "" : "&", Escape(name), "=", Escape(value));
    return PostBytes(std::move(url), std::move(form),
                     {.headers = {{"Content-Type", "application/x-www-form-urlencoded"}}});
}

QCoro::Task<HttpResponse> HttpRequestManager::Put(std::string url, std::string postBody,
                                                  HttpOptions options) {
    options.headers.insert(options.headers.begin(), {"Content-Type", "application/binary"});
    return Send(network_, {Method::Put, std::move(url), std::move(postBody), std::move(options), limits_});
}

// The metadata becomes headers and can replace the default Content-Type. The reply stays out of
// the log even if the address has no query. For a Get the data is ignored.
QCoro::Task<HttpResponse> HttpRequestManager::Execute(Services::Storage::StorageUrl url, std::string data) {
    HttpOptions options{.headers = std::move(url.metaData), .retry = true, .isPrivate = true};
    switch (url.action) {
        case Services::Storage::SignedUrlAction::Get: return Get(std::move(url.fullUrl), std::move(options));
        case Services::Storage::SignedUrlAction::Post:
            return Put(std::move(url.fullUrl), std::move(data), std::move(options));
    }
}

void HttpRequestManager::WaitForReplies(std::chrono::milliseconds patience) const {
    // Some systems hold back the timers of a program that is left, so none may be needed here.
    const QDeadlineTimer deadline(patience);
    while (!deadline.hasExpired() && IsAwaitingReply()) {
        // Replies progress only while events are processed, and waiting coroutines may resume
        // within this call.
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
        // processEvents returns at once when nothing is pending; the sleep keeps the loop from
        // occupying a whole core.
        QThread::msleep(1);
    }
}

}
