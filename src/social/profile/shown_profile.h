#pragma once

#include <QString>
#include <memory>

#include "ui/lists/list_model.h"

namespace Zedoza::Services::Social {
struct PlayerProfile;
class ProfileManager;
}

namespace Zedoza::Game {

Services::Social::ProfileManager& SocialProfiles();  // it is there offline, too

// Which picture stands for a player; an Avatar shows it.
struct Portrait {
    Q_GADGET

public:
    using PlayerProfile = Services::Social::PlayerProfile;
    enum class Kind { None, Canned, Url, Custom };

    // What this player may see of that one.
    static Portrait Of(const PlayerProfile& profile);
    static Portrait Canned(std::string name) { return {Kind::Canned, std::move(name)}; }
    static Portrait AtAddress(std::string url) { return {Kind::Url, std::move(url)}; }
    static Portrait UploadedBy(const PlayerProfile& profile);

    Kind kind = Kind::None;
    std::string source = {};  // a built-in one's name, an address, or an upload's key in the cache
    std::string version = {};
    std::int64_t uploader = 0;

    bool operator==(const Portrait&) const = default;
};

// A player's profile as layouts read it. One that couldn't be had reads "Unknown" and has no picture.
class ShownProfile {
    Q_GADGET
    Q_PROPERTY(bool isKnown READ IsKnown)
    Q_PROPERTY(bool isMe READ IsMe)
    Q_PROPERTY(qint64 playerId READ PlayerId)
    Q_PROPERTY(QString name READ Name)
    Q_PROPERTY(QString fullName READ FullName)  // with its suffix
    Q_PROPERTY(QString level READ Level)
    Q_PROPERTY(QString lastSeen READ LastSeen)
    Q_PROPERTY(QString wordsPlayed READ WordsPlayed)
    Q_PROPERTY(int score READ Score)
    Q_PROPERTY(Portrait portrait READ GetPortrait)

public:
    using PlayerProfile = Services::Social::PlayerProfile;

    ShownProfile() = default;
    explicit ShownProfile(std::shared_ptr<PlayerProfile> profile) : profile_(std::move(profile)) {}
    static ShownProfile Mine();
    static ShownProfile Cached(std::int64_t playerId);  // known once LoadPlayerProfiles has found it
    static std::int32_t MyScore();                      // of this moment; the profile has the one last sent

    const std::shared_ptr<PlayerProfile>& Source() const { return profile_; }  // or null
    bool IsKnown() const { return profile_ != nullptr; }
    bool IsMe() const;
    qint64 PlayerId() const;
    QString Name() const;
    QString FullName() const;
    QString Level() const;
    QString LastSeen() const;  // empty for whoever is here now
    QString WordsPlayed() const;
    int Score() const;
    Portrait GetPortrait() const { return profile_ ? Portrait::Of(*profile_) : Portrait(); }

    bool operator==(const ShownProfile&) const = default;

private:
    bool IsHere() const;

    std::shared_ptr<PlayerProfile> profile_;
};

}
