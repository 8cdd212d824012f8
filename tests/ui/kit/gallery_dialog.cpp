/*
 * Fills a sample dialog with invented rows, rewards, a price and an end time, and runs a purchase
 * on it that sells nothing. Display passes the number of rows on, and Show builds the data that
 * the layout reads through the dialog's properties.
 */
#include "ui/kit/gallery_dialog.h"

#include "content/templates/known_ets.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "schema/content/grant.pb.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<GalleryDialog> registered;

// Each value follows from the index, so a test can foretell a row: 2 gives "Pip 2", a score of
// 119,978 and a motto of four sentences. Mottos have 0, 2 or 4 sentences, which makes the rows
// differ in height.
static WandererRow MakeWanderer(int index) {
    static const QStringList names{"Bramble", "Old Hazel of the Very Far Meadow", "Pip", "<b>Tansy</b>",
                                   "Moss"};
    static const QStringList figures{"Normal", "Poison", "Freeze", "Splash", "LongRange", "AntiAir"};
    return {.name = QString("%1 %2").arg(names[index % names.size()]).arg(index),
            .motto = QString("Mind the lanterns. ").repeated(index % 3 * 2).trimmed(),
            .portrait = "Towers/" + figures[index % figures.size()] + "_Figure",
            .score = 120'000 - 11 * index};
}

static schema::Grant MakeGrant(schema::GrantType type, std::int32_t subject, std::int32_t amount) {
    schema::Grant grant;
    grant.set_grant_type(type);
    grant.set_grant_subject_id(subject);
    grant.set_grant_amount(amount);
    // Integer division: 20 gives a range from 5 to 20, and an amount of 1 a minimum of 0.
    grant.set_min_amount(amount / 4);
    grant.set_max_amount(amount);
    return grant;
}

QCoro::Task<std::string> GalleryDialog::Display(int wanderers) {
    return ShowDialog<GalleryDialog>("GalleryDialog", wanderers);
}

void GalleryDialog::Show(int wanderers) {
    std::vector<WandererRow> rows;
    for (int index = 0; index < wanderers; ++index) rows.push_back(MakeWanderer(index));
    Wanderers.Populate(std::move(rows));

    rewards_ = Reward::ListOf(
        std::array{MakeGrant(schema::ResourceGrant, KnownETs::Coins, 1'250'000),
                   MakeGrant(schema::ResourceGrant, KnownETs::PremiumCurrency, 1500),
                   MakeGrant(schema::RandomResourceGrant, KnownETs::PremiumCurrency, 20),
                   MakeGrant(schema::CounterGrant, 0, 1), MakeGrant(schema::ExtendAdFreeGrant, 0, 120),
                   MakeGrant(schema::TowerClassUnlock, 2, 1)});
    endsAt_ = (GameTime::Now() + 90s).UnixSeconds();
    // Whether the price is too high depends on what the player owns, which can change while the
    // dialog is open, so it is not set just once.
    KeepFresh([this] { price_ = Price::Resource(KnownETs::PremiumCurrency, 1200); });
}

void GalleryDialog::OnFollowToggled(int index, bool isOn) {
    WandererRow row = Wanderers[index];
    row.isFollowed = isOn;
    // The change is made to a copy, and Set hands it to the model.
    Wanderers.Set(index, row);
}

ScreenTask GalleryDialog::Buy() {
    const Action action = BeginAction();
    // The action is empty while another run is under way, so a second click ends here.
    if (!action) co_return;
    const SuppressedBanner suppressed;
    {
        // The inner block takes the loading screen down before the alert comes up, while the
        // banner stays suppressed to the end. As locals, the guards are also undone if the
        // coroutine is destroyed at an await.
        const ShownLoadingScreen loading;
        co_await Delay(1s);
    }
    const HiddenDialog hidden(*this);
    co_await AlertDialog::Display("Sold out", "Come back tomorrow.");
}

}

#include "moc_gallery_dialog.cpp"
