/*
 * Speaks to a sandbox as a client does, with signed HTTPS requests for actions and a web socket
 * for chat. Each action goes through PostTo, which signs and remembers it, and Repeat, which sends
 * it. Chat frames are gathered in frames_, from which TakeFrame picks an answer or a push.
 * Everything runs on the caller's thread: frames arrive while WaitUntil processes Qt events, so a
 * QCoreApplication must exist before chat is used.
 */
#include "sandbox/peer.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QSslConfiguration>
#include <QThread>
#include <QWebSocket>
#include <httplib.h>

#include "common/files/hash.h"
#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "runtime/configuration/settings.h"
#include "sandbox/core/secret.h"
#include "sandbox/server.h"

namespace Zedoza::Sandbox {

namespace {

constexpr std::chrono::seconds Patience{60};

httplib::Client ClientOf(const std::string& host, const std::filesystem::path& authority) {
    httplib::Client client("https://" + host);
    client.set_ca_cert_path(authority.string());
    client.set_tcp_nodelay(true);
    client.set_read_timeout(Patience);
    return client;
}

void WaitUntil(const std::function<bool()>& isSo, const std::string& wanted) {
    // The condition is tested before the deadline and before any event is handled, so what already
    // holds returns at once. Between looks the thread rests for 200 microseconds.
    for (const QDeadlineTimer deadline(Patience); !isSo(); QThread::usleep(200)) {
        if (deadline.hasExpired()) throw std::runtime_error("The peer waited in vain for " + wanted);
        QCoreApplication::processEvents();
    }
}

}

// Only the top level may have more members; a nested object or array must be equal as a whole.
bool Has(const Json& object, const Json& members) {
    for (const auto& [key, value] : members.items())
        if (!object.contains(key) || object[key] != value) return false;
    return true;
}

Peer::Peer(const Server& server, const std::string& screenName)
    : Peer(server.Host(), server.CertificateAuthority(), screenName) {}

Peer::Peer(std::string host, std::filesystem::path authority, const std::string& screenName)
    : session({{"AppId", 65}, {"DeviceId", "peer"}, {"Platform", "Android"}, {"Language", "EN"}}),
      signingText(Settings::Current().signingText),
      host_(std::move(host)),
      authority_(std::move(authority)) {
    // A new secret each time gives each peer an account of its own.
    const Json device = {{"credentialType", 1}, {"credentialKey", NewSecret()}};
    const Json account =
        PostTo("/Identity?Action=CreateAccount", {{"credentials", Json::array({device})}, {"appId", 65}})
            .at("Account");
    id_ = account["gameAccounts"][0]["GameAccountId"];
    // PostTo merges session into each body, so from here on the requests carry these tokens.
    session["GameSessionToken"] = account["gameAccounts"][0]["sessionToken"];
    session["UserSessionToken"] = account["sessionToken"];
    // Has to come before any chat, since its reply brings the chat address.
    Init();
    if (!screenName.empty()) Post("UpdateScreenName", {{"NewScreenName", screenName}});
}

// Defined here because the header only declares QWebSocket, and unique_ptr needs the whole type to
// delete it.
Peer::~Peer() = default;

Json Peer::Init() {
    const Json reply = Post(
        "Init",
        {{"Language", "en-US"}, {"Level", 1}, {"DefaultMatchmakingScores", {{"DefaultMatchmaking", 1200}}}});
    if (reply.contains("Chat")) chatAddress_ = reply["Chat"]["ChatUrl"];
    return reply;
}

Json Peer::Post(const std::string& action, const Json& members) {
    // "Team/Create" becomes "/SocialCompressed?Action=Team&TeamAction=Create". "Init" has no
    // slash, so the family is the whole action and nothing is appended.
    const std::string family = action.substr(0, action.find('/'));
    std::string address = "/SocialCompressed?Action=" + family;
    if (family != action)
        address += Text("&", family == "PlayerReporting" ? "Report" : family,
                        "Action=", action.substr(family.size() + 1));
    return PostTo(address, members);
}

Json Peer::PostTo(const std::string& address, const Json& members) {
    // A copy, so members can override a session value for one request without changing the
    // session.
    Json whole = session;
    whole.update(members);
    // Escapes everything beyond ASCII. The signature covers exactly this text, so the body must be
    // sent as it is here and not dumped again.
    const std::string body = whole.dump(-1, ' ', true);
    // The address must already contain a "?", as __cb is appended with "&". Repeat keeps the same
    // __cb and signature, so the server gets an identical request.
    last_ = {address + "&__cb=" + NewSecret(), body, HashUtils::CreateMD5(body + ":" + signingText)};
    return Repeat();
}

Json Peer::Repeat() const {
    const auto reply =
        ClientOf(host_, authority_)
            .Post(last_.address, {{"Session-Id", last_.signature}}, last_.body, "application/json");
    // Throws for a failed connection or another status. Refusals whose ErrorCode a test reads come
    // with status 200 and are returned.
    if (!reply || reply->status != 200) throw std::runtime_error("No answer to " + last_.address);
    return ParseJson(reply->body);
}

void Peer::UploadPicture(const std::string& bytes) {
    const Json wish = {{"BlobName", "ProfilePicture"}, {"BlobId", "profile_picture"}, {"Action", "Post"}};
    const std::string url =
        PostTo("/Storage?Action=GenerateSignedUrl", {{"RequestedUrls", Json::array({wish})}})
            .at("Urls")
            .front()["FullUrl"];
    // Only the path is taken from the signed URL; the request goes to host_, whatever host the URL
    // names.
    const auto reply =
        ClientOf(host_, authority_).Put(url.substr(url.find("/Blob")), bytes, "application/binary");
    if (!reply || reply->status != 200) throw std::runtime_error("The picture was refused");
    Post("UpdateProfilePicture");
}

void Peer::Connect() {
    // Any state but connected leads to a new socket, which is how chat returns after a loss.
    if (socket_ && socket_->state() == QAbstractSocket::ConnectedState) return;
    socket_ = std::make_unique<QWebSocket>();
    QSslConfiguration tls;
    tls.setCaCertificates(QSslCertificate::fromPath(ToQt(authority_.string())));
    socket_->setSslConfiguration(tls);
    QObject::connect(socket_.get(), &QWebSocket::textMessageReceived, [this](const QString& text) {
        Json frame = ParseJson(text.toStdString());
        // The payload is JSON inside a JSON string, so it needs a second parse; Send wraps its own
        // the same way.
        frame["Payload"] = ParseJson(frame["Payload"].get<std::string>());
        frames_.push_back(std::move(frame));
    });
    socket_->open(ToQt(chatAddress_ + "ws?token=" + session["GameSessionToken"].get<std::string>()));
    // A failed attempt ends this wait as well; TakeFrame then finds the socket unconnected and
    // throws.
    WaitUntil([this] { return socket_->state() != QAbstractSocket::ConnectingState; }, "chat");
}

// Frames already received stay in frames_ and can still be taken.
void Peer::Disconnect() { socket_.reset(); }

void Peer::SendFrame(const std::string& text) {
    Connect();
    socket_->sendTextMessage(ToQt(text));
    socket_->flush();
}

void Peer::Send(const std::string& commandType, const Json& payload, const std::string& requestId) {
    SendFrame(
        Json{{"RequestId", requestId}, {"CommandType", commandType}, {"Payload", payload.dump()}}.dump());
}

Json Peer::Ask(const std::string& commandType, const Json& payload) {
    const std::string requestId = NewSecret();
    Send(commandType, payload, requestId);
    // Pushes that arrive before the answer stay in frames_ for Hear and Unheard.
    return TakeFrame([&](const Json& frame) { return frame["RequestId"] == requestId; }, commandType);
}

Json Peer::JoinRoom(const Json& membership) {
    room_ = membership.at("RoomId");
    return Ask("JoinRoom", membership);
}

void Peer::Say(const std::string& text, const Json& members) {
    Json message = {{"UniqueId", NewSecret()}, {"Text", text},    {"Room", room_},
                    {"Language", "EN"},        {"Persist", true}, {"ShouldCensor", true}};
    message.update(members);
    Send(message.contains("LocBlob") ? "PostUserLocalizedTypedMessage" : "PostUserMessage", message);
}

Json Peer::Hear(const std::string& messageType, const Json& members) {
    return TakeFrame(
        [&](const Json& frame) {
            return frame["MessageType"] == messageType && Has(frame["Payload"], members);
        },
        messageType + " " + members.dump());
}

std::vector<Json> Peer::Unheard() {
    // Once the answer to this Ping is here, so is each push that the server sent before it.
    Ask("Ping");  // frames keep their order
    std::vector<Json> payloads;
    for (const Json& frame : std::exchange(frames_, {})) payloads.push_back(frame["Payload"]);
    return payloads;
}

Json Peer::TakeFrame(const std::function<bool(const Json&)>& isWanted, const std::string& wanted) {
    const auto find = [&] { return std::ranges::find_if(frames_, isWanted); };
    // Without this a closed chat would be noticed only when the whole wait had run out.
    const auto isLost = [this] { return !socket_ || socket_->state() == QAbstractSocket::UnconnectedState; };
    WaitUntil([&] { return find() != frames_.end() || isLost(); }, wanted);
    // Searched anew, because frames added during the wait invalidate the deque's iterators.
    const auto frame = find();
    if (frame == frames_.end()) throw std::runtime_error("Chat has ended before " + wanted);
    // Copied before erase destroys the frame.
    const Json payload = (*frame)["Payload"];
    frames_.erase(frame);
    return payload;
}

}
