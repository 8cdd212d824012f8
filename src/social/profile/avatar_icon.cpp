/*
 * Resolves avatar names to built-in sprites and paints fetched pictures as discs. Setting a
 * portrait either shows a sprite at once or starts a load, during which a built-in placeholder
 * stands in. Show is the one place that swaps sprite and picture, so that repainting and the
 * change signal follow both.
 */
#include "social/profile/avatar_icon.h"

#include <QPainter>
#include <QRegularExpression>

#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/network/storage_url.h"
#include "runtime/service_locator.h"
#include "services/social/profiles/profile_image_cache.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AvatarIcon");

static const QmlType<SocialIcons> iconsRegistered;
static const QmlType<AvatarIcon> avatarRegistered;

QUrl SocialIcons::Find(const std::string& prefix, const QString& name) {
    // The name becomes part of a sprite path, so only 1 to 64 word characters pass: "Cat_7" is
    // looked up, "../Cat" is not. \z also rejects a trailing newline, which $ would accept.
    static const QRegularExpression plainName(R"(\A\w{1,64}\z)");
    const AssetManager& assets = *ServiceLocator::AssetManager;
    const QUrl found =
        plainName.match(name).hasMatch() ? assets.FindSprite(prefix + name.toStdString()) : QUrl();
    return found.isEmpty() ? assets.FindSprite("AvatarIcons/Avatar_Anon") : found;
}

void AvatarIcon::SetPortrait(const Portrait& portrait) {
    if (portrait == portrait_) return;
    // Stored before loading starts, because LoadCustomIcon later compares its own portrait with
    // this one.
    portrait_ = portrait;
    switch (portrait.kind) {
        case Portrait::Kind::None: return Show({});
        case Portrait::Kind::Canned: return Show(SocialIcons::CannedAvatar(ToQt(portrait.source)));
        case Portrait::Kind::Url:
        case Portrait::Kind::Custom: LoadCustomIcon(portrait);
    }
}

ScreenTask AvatarIcon::LoadCustomIcon(Portrait wanted) {
    auto* const cache = ServiceLocator::Social->ProfileImageCache();
    Show(SocialIcons::CannedAvatar(cache ? "Custom" : "Anon"));
    if (!cache) co_return;

    const bool isUpload = wanted.kind == Portrait::Kind::Custom;
    std::string url = wanted.source;
    // An upload's address must first be asked for by its uploader; no answer becomes an empty
    // address and ends in the log below.
    if (isUpload) url = (co_await SocialProfiles().GetCustomProfilePictureUrl(wanted.uploader)).value_or("");
    if (url.empty()) co_return log.Error("Failed to fetch texture, url is empty");

    const QImage picture =
        co_await cache->LoadProfileImage(url, isUpload ? wanted.source : "", wanted.version);
    if (picture.isNull()) log.Error("Failed to fetch texture from ", WithoutQuery(url));
    else if (wanted == portrait_) Show({}, picture);  // else its row shows somebody else by now
}

void AvatarIcon::Show(QUrl builtIn, QImage fetched) {
    builtIn_ = std::move(builtIn);
    // A picture that is being removed also needs a repaint, or the old disc would stay on screen.
    const bool hadPicture = !std::exchange(fetched_, std::move(fetched)).isNull();
    if (hadPicture || !fetched_.isNull()) {
        setFlag(ItemHasContents);  // most never need a texture
        update();
    }
    emit changed();
}

void AvatarIcon::paint(QPainter* painter) {
    if (fetched_.isNull()) return;
    // Cuts the largest centred square: 300 by 200 gives side 200, starting at x 50 and y 0.
    const int side = std::min(fetched_.width(), fetched_.height());
    const QImage middle =
        fetched_.copy((fetched_.width() - side) / 2, (fetched_.height() - side) / 2, side, side);
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(Qt::NoPen);
    // Scaled to the item's size, because a texture brush would otherwise tile or crop the picture.
    painter->setBrush(middle.scaled(size().toSize(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    painter->drawEllipse(boundingRect().adjusted(1, 1, -1, -1));
}

}

#include "moc_avatar_icon.cpp"
