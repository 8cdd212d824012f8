/*
 * These tests work the profile dialogs by taps, drags and typed text, then check what the screens
 * show, what other players receive and what the service has stored. Bob and Eve are peers that
 * talk to the backend without a game of their own. Tests that pick a picture must call
 * FillPicturesFolder first, which points the desktop file picker at a temporary folder. Calls that
 * stay open while the player taps are started with Follow, because waiting for them at once would
 * leave nobody to tap.
 */
#include <QTemporaryDir>

#include "platform/pictures/desktop_pictures.h"
#include "presentation/pictures/fetched_picture.h"
#include "runtime/network/local_server.h"
#include "services/social/profiles/profile_image_cache.h"
#include "social/profile/edit_profile_dialogs.h"
#include "social/profile/player_profile_widget.h"
#include "social/profile/profile_picture_upload.h"
#include "social/social_screens_test.h"
#include "social/team_home/player_details_dialog.h"
#include "ui/phone_keyboard.h"

namespace Zedoza::Game {

// A new fixture is made for each test, so each has its own picture folder, which is deleted along
// with it.
class ProfileScreens : public SocialScreensTest {
protected:
    // Red, green and blue squares side by side.
    static QImage Landscape() {
        QImage picture(900, 300, QImage::Format_RGB32);
        // The shift is worked out before the OR: x / 300 is 0, 1 or 2, so red moves right by 0, 8
        // or 16 bits. At x = 650 that is 0xff0000 >> 16 = 0xff, which is blue.
        for (int y = 0; y < 300; ++y)
            for (int x = 0; x < 900; ++x) picture.setPixel(x, y, 0xff000000 | 0xff0000 >> x / 300 * 8);
        return picture;
    }

    // No larger than what players upload.
    static std::string Upload() { return EncodeToPng(Landscape().scaledToWidth(256)); }

    void FillPicturesFolder() {
        AllowError("Picked: ");
        QDir(folder_.path()).mkdir("Holidays");
        Landscape().save(folder_.filePath("Holidays/lake.png"));
        // Opening it for writing creates an empty file that is no picture. The picker has to leave
        // it out.
        ASSERT_TRUE(QFile(folder_.filePath("notes.txt")).open(QIODevice::WriteOnly));
        DesktopForm<DesktopFilePicker>().Folder = folder_.path();
    }

    // Goes one level at a time: a picture inside a folder takes one call for the folder and one
    // for the file.
    void Pick(std::string_view name) {
        WaitFor("filePicker");
        Tap(RowWith("files", name));
        Step();
    }

    // The avatar that the player's details show, once every request has its answer.
    std::string AvatarOf(const Peer& peer) {
        // Reloads the profile instead of taking the cached one, so that changes made directly on
        // the backend show. The result is empty when no built-in picture is shown, as with an
        // uploaded one that has loaded.
        PlayerDetailsDialog::Display(Finish(Profiles().ReloadPlayerProfiles({peer.Id()})).at(peer.Id()));
        Step(0.1);
        const std::string avatar = PictureName("builtInAvatar", Find("avatar"));
        Tap("okButton");
        return avatar;
    }

    ::QTemporaryDir folder_;
};

TEST_F(ProfileScreens, RefuseABadNameUnderTheFieldAndKeepAGoodOne) {
    OpenVillage();
    Peer bob(Backend(), "Bob");
    Tap("profileButton");
    // Chosen before the name is refused four times, and expected to be saved with the good name in
    // the end.
    Tap(Row("avatarOptions", 3));
    // Each name is just outside a rule: 31 letters are one too many, and "  Bo  " has six
    // characters but only two without its spaces. The field must keep exactly what was typed,
    // spaces included.
    for (const auto& [name, refusal] : {std::pair<std::string, std::string>{"Bo", "at least 3"},
                                        {std::string(31, 'a'), "at most 30"},
                                        {"Bob", "already goes by"},
                                        {"  Bo  ", "at least 3"}}) {
        Type("nameField", name);
        Tap("saveButton");
        WaitForText(refusal);
        EXPECT_EQ(Read("nameField"), name);
    }
    Picture("EditProfile");

    Type("nameField", " Zoë 🦉 ");
    Tap("saveButton");
    WaitUntil([&] { return TopDialog().empty(); });
    const std::int64_t me = ActivePlayer().Id();
    // Asked by Bob, so it shows what the service stored and not what this game remembers. The
    // outer spaces are gone.
    const Json seen = bob.Post("ResolveProfiles", {{"PlayerIds", {me}}})["Results"][Text(me)];
    EXPECT_EQ(seen["ScreenName"], "Zoë 🦉");
    EXPECT_EQ(seen["AvatarUrl"], "Avatar:Fox");

    Restart();
    Tap("settingsButton");
    Picture("SettingsWithProfile");
    Tap("profileRow");
    EXPECT_EQ(Read("screenName"), "Zoë 🦉");
    PressBack();
    Tap("settingsButton");
    Tap("editProfileButton");
    EXPECT_EQ(Read("nameField"), "Zoë 🦉");
    // The fox was picked from row 3 but is now expected in row 1, with the mark on it.
    EXPECT_EQ(PictureName("builtInAvatar", Row("avatarOptions", 1)), "Avatar_Fox");
    EXPECT_TRUE(IsOnScreen("selectedMark", Row("avatarOptions", 1)));
    Tap("saveButton");
    EXPECT_EQ(TopDialog(), "");  // at once: nothing has changed
}

TEST_F(ProfileScreens, KeepTheirButtonAboveTheKeyboard) {
    OpenVillage();
    Tap("profileButton");
    Tap("nameField");
    Keyboard().Rise();
    Step(0.5);
    const QQuickItem* button = Find("saveButton");
    // The button's rectangle is in its own coordinates and has to be mapped to the scene first.
    // Since y grows downwards, a smaller bottom means that the button ends above the keyboard.
    EXPECT_LT(button->mapRectToScene(button->boundingRect()).bottom(), Keyboard().keyboardRect().top());
    Picture("EditProfileWithKeyboard");
    Type("nameField", "Zoë");
    Tap("saveButton");
    WaitUntil([&] { return TopDialog().empty(); });
}

TEST_F(ProfileScreens, UploadTheChosenSquareOfAPicture) {
    FillPicturesFolder();
    DesktopForm<DesktopFilePicker>().Permission = FilePermission::ShouldAsk;
    OpenVillage();
    Tap("profileButton");
    const int options = CountRows("avatarOptions");
    Tap("uploadOption");
    // The tap alone must not touch the permission yet. A dialog comes first, and its button leads
    // on to the picker.
    EXPECT_EQ(DesktopForm<DesktopFilePicker>().Permission, FilePermission::ShouldAsk);
    Tap("okButton");
    WaitFor("filePicker");
    // Just the Holidays folder, without the text file beside it.
    EXPECT_EQ(CountRows("files"), 1);
    Pick("Holidays");
    Picture("FilePicker");
    Pick("lake.png");

    const QQuickItem* frame = Find("cropFrame");
    // Takes x as a share of the frame's width: a drag from 0.9 to 0.1 pulls the picture left by
    // 0.8 of a frame, two by 1.6. That brings the blue square on the right into the frame.
    const auto at = [&](double x) { return frame->mapToScene({x * frame->width(), 400}).toPoint(); };
    for (int drags = 0; drags < 2; ++drags) {
        SendTouch(Touch::Press, at(0.9));
        SendTouch(Touch::Move, at(0.1));
        SendTouch(Touch::Release, at(0.1));
        Picture("ImageCropper");
    }
    Tap("cropButton");
    WaitUntil([&] { return IsOnScreen("avatarOptions") && CountRows("avatarOptions") == options + 1; });
    EXPECT_TRUE(IsOnScreen("selectedMark", Row("avatarOptions", 1)));
    Picture("EditProfileWithPicture");
    Tap("saveButton");

    Restart();
    EXPECT_TRUE(Profiles().Me()->IsUsingUploadedProfilePicture());
    // Fetched by its address after the restart, so it is the copy that the service keeps.
    const QImage stored =
        Finish(DownloadPicture(Finish(Profiles().GetCustomProfilePictureUrl(ActivePlayer().Id())).value()))
            .image;
    EXPECT_EQ(stored.size(), QSize(256, 256));
    // Five pixels of 256 are about six of the 300 that a square is wide. A crop that stopped short
    // would still show green here.
    EXPECT_EQ(stored.pixelColor(5, 128), QColor(Qt::blue));
}

TEST_F(ProfileScreens, AlertWhenAPickedPictureDoesNotGetThrough) {
    ExpectError("Crop failed");
    ExpectError("bytes null");
    ExpectError("Upload failed");
    FillPicturesFolder();
    Open();
    auto isSet = Follow(ProfilePictureUploadWidget::PickAndUploadImage());
    Pick("Holidays");
    // Leaving the picker is the player's own choice and ends without an alert. Cancelling the crop
    // further down does bring one.
    PressBack();
    WaitUntil([&] { return isSet->has_value(); });
    EXPECT_EQ(TopDialog(), "");

    const auto expectAlertAfter = [&](const std::function<void()>& steps) {
        isSet = Follow(ProfilePictureUploadWidget::PickAndUploadImage());
        steps();
        WaitForText("Your picture wasn't set");
        Tap("okButton");
        // An empty optional doesn't equal false, so this also proves that the call has ended.
        EXPECT_EQ(*isSet, false);
    };
    // The picker comes back in the folder it was left in, so these steps don't enter Holidays
    // again.
    expectAlertAfter([&] {
        Pick("lake.png");
        Tap("cancelCropButton");
    });
    AllowError("");  // the transport says it in many ways
    SetBackend({.losesRequestsOf = "/Social/UpdateProfilePicture"});
    expectAlertAfter([&] {
        Pick("lake.png");
        Tap("cropButton");
    });
    // The file goes after the picker has listed it, so its row can still be tapped but there is
    // nothing left to read. This has to be the last case, as the others need the picture.
    expectAlertAfter([&] {
        Step(0.1);
        QFile::remove(folder_.filePath("Holidays/lake.png"));
        Pick("lake.png");
    });
}

TEST_F(ProfileScreens, HideAReportedPictureAndSurviveBrokenOnes) {
    ExpectError("Failed to download icon");
    ExpectError("Failed to fetch texture from");
    Open();
    // The picture goes up first, then "profile_picture" in place of an address makes it the
    // player's avatar.
    const auto uploader = [&](const std::string& name, const std::string& bytes) {
        auto peer = std::make_unique<Peer>(Backend(), name);
        peer->UploadPicture(bytes);
        peer->Post("UpdateScreenName", {{"NewScreenName", name}, {"AvatarUrl", "profile_picture"}});
        return peer;
    };
    const auto bob = uploader("Bob", Upload());
    EXPECT_EQ(AvatarOf(*bob), "");
    Finish(Profiles().ReportProfilePicture(bob->Id()));
    EXPECT_EQ(AvatarOf(*bob), "Avatar_Anon");

    // One bit per pixel keeps this near 10 MB here, while at four bytes per pixel it would take
    // 324 MB. The memory of a new QImage is not initialized, so it needs the fill.
    QImage huge(9000, 9000, QImage::Format_Mono);
    huge.fill(0);
    EXPECT_EQ(AvatarOf(*uploader("Huge", EncodeToPng(huge))), "Avatar_Custom");
    // The first 60 bytes hold the PNG signature (8) and the header chunk (25), so the data starts
    // like a picture and then breaks off.
    EXPECT_EQ(AvatarOf(*uploader("Broken", Upload().substr(0, 60))), "Avatar_Custom");
}

TEST_F(ProfileScreens, TakeNoPathOrAddressFromAnotherPlayer) {
    ExpectError("Failed to load asset at path AvatarIcons/Avatar_Dragon");
    // Answers with a valid picture whatever is asked and records the request, so a fetch that
    // shouldn't happen can't go unnoticed.
    const LocalServer spy(
        [](const auto&, auto& response) { response.set_content(Upload(), "image/png"); });
    OpenVillage();
    Peer eve(Backend(), "Eve");
    Found(eve, "Night Owls");
    const std::string markup = Text("<img src='", spy.Url("/name.png"), "'>");
    // Written straight into the database, past the checks that the service makes on names and
    // emblems.
    BackendDatabase().Run("UPDATE teams SET Emblem = '../../Art/Icons/Coin', TeamName = ?", markup);
    const auto choose = [&](const std::string& avatar) {
        BackendDatabase().Run("UPDATE profiles SET AvatarUrl = ?, ScreenName = ? WHERE PlayerId = ?", avatar,
                              markup, eve.Id());
    };
    // An icon that doesn't exist, a path that climbs out of the icon folder, a local file and an
    // address on a host that isn't listed. Each must end in the anonymous picture.
    for (const std::string& avatar :
         std::vector<std::string>{"Avatar:Dragon", "Avatar:x/../../Art/Icons/Coin", "file:///etc/passwd",
                                  spy.Url("/avatar.png")}) {
        choose(avatar);
        EXPECT_EQ(AvatarOf(eve), "Avatar_Anon") << avatar;
    }
    PlayerDetailsDialog::Display(Profiles().GetCachedProfile(eve.Id()));
    // The markup has to appear letter by letter. Shown as rich text it would ask the spy for its
    // picture.
    EXPECT_EQ(Read("screenName"), markup);
    Tap("teamEmblem");
    WaitFor("teamFacts");
    EXPECT_EQ(Read("teamName"), markup);
    EXPECT_EQ(PictureName("emblem"), "Avatar_Anon");
    Picture("HostileTeam");
    EXPECT_TRUE(spy.Requests().empty());

    // Eve's avatar is still the spy's address from the last round. Once its host is listed the
    // picture is fetched, which proves that the spy would have noticed earlier requests.
    Settings::Current().avatarHosts = "pictures.invalid,127.0.0.1";
    EXPECT_EQ(AvatarOf(eve), "");
    EXPECT_EQ(spy.Requests().size(), 1);
}

TEST_F(ProfileScreens, AWidgetFollowsThePlayerOnlyWhileItShowsThem) {
    Open();
    Peer bob(Backend(), "Bob");
    PlayerProfileWidget widget;
    // Stays without effect while the widget shows the player, whose own score counts. It appears
    // as 1,234,567 once Bob is shown.
    widget.setProperty("playerScore", 1234567);
    widget.SetProfile(ShownProfile::Mine());
    EXPECT_EQ(widget.ScoreText(), QString::number(ShownProfile::MyScore()));
    Finish(Profiles().UpdateScreenName("Ann"));
    EXPECT_EQ(widget.ScreenName(), "Ann");
    widget.AnimateProgressBar(true, KnownETs::FeaturePlayerLevel);
    // The bar is still filling after 0.2 seconds and must be full after 0.6 in all.
    Step(0.2);
    EXPECT_LT(widget.property("xpFill").toReal(), 1);
    Step(0.4);
    EXPECT_EQ(widget.property("xpFill").toReal(), 1);

    widget.SetProfile(ShownProfile(Finish(Profiles().LoadPlayerProfiles({bob.Id()})).at(bob.Id())));
    // The widget shows Bob by now, so the player's new name must not reach it.
    Finish(Profiles().UpdateScreenName("Annie"));
    EXPECT_EQ(widget.ScreenName(), "Bob");
    EXPECT_EQ(widget.ScoreText(), "1,234,567");
    widget.SetProfile({});
    EXPECT_EQ(widget.ScreenName(), "Unknown");
}

TEST_F(ProfileScreens, TheSingleDialogsChangeNameAndPicture) {
    FillPicturesFolder();
    Open();
    EditScreenNameDialog::Display();
    Type("nameField", "Annabel");
    Picture("EditScreenName");
    PressEnter();
    WaitUntil([&] { return TopDialog().empty(); });
    EXPECT_EQ(Profiles().Me()->screenName, "Annabel");

    const auto didUpload = Follow(SetCustomProfilePictureDialog::Display());
    Picture("SetProfilePicture");
    Tap("chooseButton");
    Pick("Holidays");
    Pick("lake.png");
    Tap("cropButton");
    WaitUntil([&] { return didUpload->has_value(); });
    EXPECT_EQ(*didUpload, true);
}

}
