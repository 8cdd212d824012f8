/*
 * Plays the team chat in the running game: the player taps and types in the real screens, while
 * Bob, a second client of the same backend, talks, asks for coins and drops out. Most tests call
 * MeetBob(), which founds an open team and lets the player join it, and then OpenChat(), which
 * returns once both count as online. From there they act through buttons, or feed messages
 * straight into TeamChat(), wait until the list has an exact number of rows, and compare what the
 * rows show. Lost requests, lost replies and a stopped backend are set up just before the tap they
 * are meant for. EmojiPainter is also tested without the game, by measuring what it paints into an
 * image.
 */
#include <QPainter>

#include "play/belongings.h"
#include "social/social_screens_test.h"
#include "social/team_chat/emoji_painter.h"
#include "social/team_chat/team_chat_view.h"
#include "ui/phone_keyboard.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

// A row is a message, a request for coins or help that has come in, so the numbers given to
// WaitForRows() count all three kinds. One request that Bob answers makes two rows, and a request
// of his own makes the third.
class TeamChatScreen : public SocialScreensTest {
protected:
    // The player is in Bob's team.
    void MeetBob() {
        // The order matters: the village has to be open before the player can join, and Bob has to
        // have founded his team before there is an id to join.
        OpenVillage();
        bob.emplace(Backend(), "Bob");
        bob->Post("UpdateScreenName", {{"NewScreenName", "Bob"}, {"AvatarUrl", "Avatar:Badger"}});
        // Found() leaves the team open to all, so Join() gets the player in at once, and it puts
        // Bob in the room, which is why two are online afterwards.
        Join(Found(*bob, "Night Owls"));
    }

    void OpenChat() {
        TapOnceThere("teamButton");
        // This needs Bob connected and the player in the room. A test with another number of
        // people online opens the chat by hand.
        WaitForText("Online: 2/25");
    }

    void Write(std::string_view text) {
        // The text is written in a field of its own that opens over the chat, so each message
        // takes three steps. Without a room the text isn't sent but kept as a draft.
        Tap("writeButton");
        Type("textField", text);
        Tap("submitButton");
    }

    std::vector<std::string> Messages() {
        std::vector<std::string> texts;
        // Row 0 is the oldest. This reads messageText from each row, so it is meant for a chat
        // that holds plain messages and no requests.
        for (int index = 0; index < CountRows("chat"); ++index)
            texts.push_back(Read("messageText", Row("chat", index)));
        return texts;
    }

    void WaitForRows(int count) {
        // The count has to match exactly; a list that has already gone past it would be waited for
        // in vain. The further 0.4 seconds let the list come to rest, since tests measure places
        // and take pictures right afterwards.
        WaitUntil([&] { return CountRows("chat") == count; });
        Step(0.4);
    }

    // Reads a property of the list itself, such as atYEnd, rather than of one of its rows.
    QVariant OfList(const char* property) const { return Find("chat")->property(property); }

    // Empty until a test makes him, because a Peer needs the running Backend() and some tests do
    // without him.
    std::optional<Peer> bob;
};

// Twenty days are more than two weeks, so the greeting must have reached the coarsest wording, "2+
// weeks ago". The team is one that the backend already has; it is looked up by name, so that no id
// has to be fixed here.
TEST_F(TeamChatScreen, KnowsHowOldAGreetingIsThoughTheClockWasAheadWhenItWasWritten) {
    OpenVillage();
    Join(BackendDatabase().Number("SELECT TeamId FROM teams WHERE TeamName = 'Mushroom Circle'"));
    PassTime(20 * 24h);
    WaitFor("collectButton");  // the coins earned meanwhile
    PressBack();
    GoToVillage();
    TapOnceThere("teamButton");
    WaitForText("New here?");
    EXPECT_TRUE(Shows("2+ weeks ago"));
}

// Follows one text through every stage. Typed with spaces around it and curly quotes, it comes
// back from the draft trimmed but still curly, and reaches Bob with straight quotes. The <b> must
// stay visible as typed on both sides, never turn into bold letters.
TEST_F(TeamChatScreen, CarriesAnyScriptBothWaysAsItWasTyped) {
    MeetBob();
    bob->Say("Привет, 世界! Ça va? 🦉🍄");
    OpenChat();
    Tap("writeButton");
    Type("textField", "  “Grüß dich” <b>Bob</b> ");
    // Closing the field keeps the draft, and so does PressBack() below, which has to close the
    // field alone and leave the team's dialog standing.
    Tap("closeButton");
    Tap("writeButton");
    EXPECT_EQ(Read("textField"), "“Grüß dich” <b>Bob</b>");
    PressBack();
    EXPECT_EQ(TopDialog(), "TeamDialog");
    Tap("writeButton");
    Tap("submitButton");
    WaitForRows(2);
    bob->Hear("NewMessage", {{"Text", "\"Grüß dich\" <b>Bob</b>"}});
    // Blanks alone are not sent, so Bob's next line has to be the third row and not the fourth.
    Write("   ");
    bob->Say("مرحبا! The ice towers held wave twenty for me, but only just. Who else is stuck at the bog?");
    WaitForRows(3);
    EXPECT_EQ(Messages()[0], "Привет, 世界! Ça va? 🦉🍄");
    EXPECT_EQ(Messages()[1], "\"Grüß dich\" <b>Bob</b>");
    EXPECT_TRUE(IsOnScreen("onlineBadge", Row("chat", 0)));
    Picture("TeamChat");

    // His messages stay when he goes, but the badge has to leave all of his rows, not just the
    // newest.
    bob->Disconnect();
    WaitForText("Online: 1/25");
    // Nothing new arrives in these three minutes, so the rows have to bring their ages up to date
    // by themselves.
    PassTime(3min);
    WaitForText("3 minutes ago");
    EXPECT_FALSE(IsOnScreen("onlineBadge"));

    // Leaves the room but not the team, so the dialog still opens and offers to write. The draft
    // then has to outlive the closing of the whole dialog.
    TeamChat()->LeaveChatRoom();
    Write("Anybody?");
    PressBack();
    TapOnceThere("teamButton");
    TapOnceThere("writeButton");
    EXPECT_EQ(Read("textField"), "Anybody?") << "without a room it stays with the player";
}

// The sentence of 29 characters is put in front 24 times, which makes 13 + 24 * 29 = 709
// characters with "Good evening!" still at the end. The reopened field must have scrolled to that
// end, with the cursor in its lowest fifth.
TEST_F(TeamChatScreen, ShowsALongDraftWithItsLastLineAtTheFoot) {
    MeetBob();
    OpenChat();
    std::string draft = "Good evening!";
    while (draft.size() < 700) draft = "See you at the pond tonight. " + draft;
    Tap("writeButton");
    Type("textField", draft);
    Tap("closeButton");
    Tap("writeButton");
    Step(0.5);
    const QQuickItem& field = *Find("textField");
    EXPECT_GT(field.property("cursorRectangle").toRectF().bottom(), 0.8 * field.height());
}

TEST_F(TeamChatScreen, StandsAtTheFootOfItsPageHoweverManyRowsComeAtOnce) {
    MeetBob();
    OpenChat();
    int rows = 0;
    for (const std::string& text : {std::string(80, 'W'), std::string("No")}) {
        // The end is worked out once, before rows grows: 6 * 0 + 1 gives a single tall row, then 6
        // * 1 + 1 = 7 adds six short ones in one go. Each gets an id of its own, so that none
        // passes for a repetition.
        for (const int end = 6 * rows + 1; rows < end; ++rows)
            TeamChat()->ReceiveMessage({.uniqueId = Text(rows), .sentBy = bob->Id(), .text = text});
        WaitForRows(rows);
        const QQuickItem* last = Row("chat", rows - 1);
        // The lower edge of the last row, in the list's own coordinates, must meet the list's
        // lower edge within a pixel. This holds for a single row too, which may not hang from the
        // top.
        EXPECT_NEAR(last->mapToItem(Find("chat"), {0, last->height()}).y(), Find("chat")->height(), 1);
    }
}

// The two messages differ in the owl alone. With it the text item draws nothing itself and a child
// paints in its place; without it the letters are drawn as usual. A row where both drew, or
// neither, would fail.
TEST_F(TeamChatScreen, PaintsAMessageWithEmojiInPlaceOfItsLetters) {
    MeetBob();
    OpenChat();
    for (const char* text : {"Good night 🦉", "Good night"}) bob->Say(text);
    WaitForRows(2);
    const QImage screen = Window().grabWindow();
    for (int row = 0; row < 2; ++row) {
        SCOPED_TRACE(row);
        const QQuickItem* letters = Find("messageText", Row("chat", row));
        EXPECT_EQ(letters->flags().testFlag(QQuickItem::ItemHasContents), row == 1);
        // The rectangle is in scene units and the picture in pixels, so this relies on the two
        // being the same size.
        const QImage shown = screen.copy(letters->mapRectToScene(letters->boundingRect()).toRect());
        // Smoothed letters bring many shades, while a bare piece of background has few. This
        // catches a row that claims to be painted but stays blank.
        EXPECT_GT(shown.convertToFormat(QImage::Format_Indexed8).colorCount(), 10)
            << "there is something to see";
    }

    // The painter is the last child of the text item. Forced down to a texture of 9 by 9 it must
    // look coarser, so an unchanged picture would mean that the size has no effect.
    QQuickItem* painter = Find("messageText", Row("chat", 0))->childItems().last();
    const QImage sharp = Window().grabWindow();
    painter->setProperty("textureSize", QSize(9, 9));
    EXPECT_NE(Window().grabWindow(), sharp) << "it is painted anew for a window of another size";
}

// Dense letters tell: they close up where they are thickened too much.
TEST(EmojiPainter, ThickensLettersAsLabelsDoHoweverSmallTheWindow) {
    // Adds up the opacity of all pixels. The sum tells how thick the strokes are and doesn't care
    // where in the image the letters stand, so the two ways of drawing need not line up.
    const auto inkOf = [](const auto& paint) {
        QImage image(300, 100, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        paint(painter);
        double ink = 0;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x) ink += qAlpha(image.pixel(x, y));
        return ink;
    };
    QFont font("Droid Sans Fallback");  // which has no bold cut
    font.setBold(true);
    for (const double scale : {0.25, 1.0}) {
        font.setPixelSize(48);
        EmojiPainter item;
        item.setSize({300, 100});
        item.setProperty("font", font);
        item.setProperty("color", QColor("black"));
        item.SetText("警察餐厅赢");
        // The item always holds letters of 48 pixels and is shrunk by the painter, while the label
        // below gets a font of the final size: 12 pixels at 0.25 and 48 at 1.
        const double painted = inkOf([&](QPainter& painter) {
            // Letters merely stretched along with the line would carry about a tenth more ink,
            // which is beyond the 5 percent allowed below.
            painter.scale(scale, 1.1 * scale);  // a line's height is rounded to whole pixels
            item.paint(&painter);
        });
        font.setPixelSize(std::lround(48 * scale));
        const double written = inkOf([&](QPainter& painter) {
            painter.setFont(font);
            // Five letters of 48 pixels take about 240 of the 300 pixels of width, so nothing is
            // cut off that would be missing from the sum.
            painter.drawText(0, 60, "警察餐厅赢");
        });
        EXPECT_NEAR(painted / written, 1, 0.05) << "at " << scale;
    }
}

// The first text has 301 lines and an emoji, so it is painted into a texture, and even at ten
// pixels a line that would be 3010 pixels high. The second is long but has no emoji, and must be
// shown whole.
TEST_F(TeamChatScreen, CutsOnlyAMessageThatWouldFillTheMemory) {
    MeetBob();
    OpenChat();
    std::string lines = "🦉";
    for (int line = 0; line < 300; ++line) lines += "\n!";
    const auto room = TeamChat();
    for (const std::string& text : {lines, std::string(700, 'W')})
        room->ReceiveMessage({.uniqueId = text, .sentBy = bob->Id(), .text = text});
    const QQuickItem* cut = Find("messageText", Row("chat", 0));
    EXPECT_LE(cut->childItems().last()->property("textureSize").toSize().height(), 3000);
    EXPECT_FALSE(Find("messageText", Row("chat", 1))->property("truncated").toBool());
}

// Bob speaks before the player joins, so the message comes with the room's history. That is why
// this test builds the team itself instead of calling MeetBob().
TEST_F(TeamChatScreen, ShowsACannedMessageWhosePlaceholdersNameOneAnother) {
    OpenVillage();
    bob.emplace(Backend(), "Bob");
    const std::int64_t team = Found(*bob, "Night Owls");
    Json texts;
    std::string text = "!";
    // Each literal consists of twenty placeholders for the name before it: z is "!", y is twenty
    // times {z}, x twenty times {y} and wave twenty times {x}. Filled in over and over, this would
    // grow to 20 * 20 * 20 = 8000 marks, and with a longer chain without end.
    for (const char* name : {"z", "y", "x", "wave"}) {
        texts[name]["literal"] = std::exchange(text, "");
        for (int times = 0; times < 20; ++times) text += Text("{", name, "}");
    }
    bob->Say("", {{"MessageSubType", "None"},
                  {"LocBlob", Json{{"key", {{"key", "wave_id"}}}, {"substitutions", texts}}.dump()}});
    // Waits until Bob's own message has come back to him, so that it is in the room before the
    // player joins.
    bob->Hear("NewMessage");
    Join(team);
    OpenChat();
    // One round of filling in is all that is wanted: {wave} gives way to its literal, and the
    // twenty {x} in it stay as they are.
    EXPECT_EQ(Messages(), std::vector{"Wave " + texts["wave"]["literal"].get<std::string>()});
}

TEST_F(TeamChatScreen, ShowsWhereOneTypesHoweverLongTheMessage) {
    MeetBob();
    OpenChat();
    Tap("writeButton");
    // 36 sentences of 21 characters make 756, and the last words bring the message to 767, far
    // more than fits above the keyboard.
    std::string message;
    while (message.size() < 740) message += "The ice towers held. ";
    Type("textField", message + "Good night!");
    Keyboard().Rise();
    Picture("LongMessage");
    const QQuickItem* button = Find("submitButton");
    EXPECT_LT(button->mapRectToScene(button->boundingRect()).bottom(), Keyboard().keyboardRect().top());
    QQuickItem* field = Find("textField");
    // Walks back from the end in steps of 50 characters. Wherever the cursor is put, the field has
    // to scroll so that the cursor's whole height stays inside it.
    for (int position = field->property("length").toInt(); position >= 0; position -= 50) {
        field->setProperty("cursorPosition", position);
        const QRectF cursor = field->property("cursorRectangle").toRectF();
        EXPECT_GE(cursor.top(), 0) << position;
        EXPECT_LE(cursor.bottom(), field->height()) << position;
    }
}

TEST_F(TeamChatScreen, KeepsWhatAPlayerWroteWhoIsPutOutMeanwhile) {
    ExpectError("GOT KICKED!");
    MeetBob();
    OpenChat();
    Tap("writeButton");
    Type("textField", "Who wants my coins?");
    // Read before Bob puts the player out, as there is no team to ask afterwards.
    const std::int64_t team = Teams().MyTeam()->teamId;
    bob->Post("Team/KickPlayer", {{"PlayerId", ActivePlayer().Id()}});
    WaitUntil([] { return !TeamChat() && !Teams().MyTeam(); });
    Tap("okButton");  // who has put them out
    // There is no room to send to at this moment. The tap must neither send the text nor throw it
    // away, and the draft has to last until the player is back in the team.
    Tap("submitButton");
    Join(team);
    WaitForText("Online: 2/25");
    Tap("writeButton");
    EXPECT_EQ(Read("textField"), "Who wants my coins?");
}

TEST_F(TeamChatScreen, PaysEachHelpOnceToBothSides) {
    ExpectError("Beginning help for request");
    ExpectError("Help invalid clicked!");
    MeetBob();
    OpenChat();
    const double before = Coins();
    // Otherwise Tap() would return with the reply already there. The button has to be disabled
    // while the request is under way, yet without claiming that the player must wait for the next
    // one.
    WaitsForReplies = false;
    Tap("requestCoinsButton");
    EXPECT_FALSE(IsEnabled("requestCoinsButton"));
    EXPECT_FALSE(Shows("Ask again later"));
    WaitsForReplies = true;
    WaitForRows(1);
    const std::string requestId = Row("chat", 0)->property("requestId").toString().toStdString();
    Finish(Teams().Service().RefreshMyTeam());  // which replaces the request's object
    bob->Post(
        "Team/ClickRequest",
        {{"RequestType", "CoinRequest"}, {"RequestId", requestId}, {"OwningPlayerId", ActivePlayer().Id()}});
    bob->Post("Team/CreateRequest", {{"RequestType", "CoinRequest"}});
    // The player's request, the help Bob gave for it, and Bob's own request.
    WaitForRows(3);
    WaitUntil([&] { return Read("helpProgress", Row("chat", 0)).starts_with("1/"); });
    Picture("TeamChatHelp");

    // Claiming Bob's help brings 100 coins and helping him brings 25, hence 125 in the end. The
    // tap on helpInvalidButton, which takes the place of helpButton, must add nothing.
    Tap("claimButton");
    EXPECT_TRUE(Shows("Claiming"));
    WaitForText("Claimed");
    EXPECT_EQ(Coins() - before, 100);
    Tap("helpButton");
    TapOnceThere("helpInvalidButton");
    EXPECT_EQ(Coins() - before, 125);
    EXPECT_EQ(Read("teamCoins"), Read("coins"));
    Tap("teamCoins");
    EXPECT_EQ(TopDialog(), "ShopDialog");
    // Coins that come in while the shop covers the chat have to be in its counter on return.
    ActivePlayer().GrantResource(KnownETs::Coins, 50, GameTime::Now(), GrantContextType::Shop);
    PressBack();
    EXPECT_EQ(std::stoi(Read("teamCoins")), Coins());

    // A gift of only a few coins, which this backend never makes, is counted in as they land.
    const int counted = std::stoi(Read("teamCoins"));
    auto* view = qobject_cast<TeamChatView*>(Find("teamChat"));
    // The signals are sent by hand and the player's coins don't change. The counter must stand
    // still at first and then rise by one for each of the three.
    for (int index = 0; index < 3; ++index) emit view->coinWon(Row("chat", 0), index);
    EXPECT_EQ(Read("teamCoins"), Text(counted));
    WaitUntil([&] { return Read("teamCoins") == Text(counted + 3); });

    // After a fresh start nothing is left in memory, so what was claimed and helped has to come
    // from what was stored. Bob stays in the room throughout, which OpenChat() relies on.
    Restart();
    GoToVillage();
    OpenChat();
    EXPECT_TRUE(Shows("Claimed") && Shows("Helped"));
    EXPECT_FALSE(IsOnScreen("claimButton") || IsOnScreen("helpButton"));
}

TEST_F(TeamChatScreen, PaysForHelpOnceTheLineIsBack) {
    ExpectError("Beginning help for request");
    ExpectError("Failed to load");
    MeetBob();
    OpenChat();
    Tap("requestCoinsButton");
    WaitForRows(1);
    bob->Post("Team/ClickRequest",
              {{"RequestType", "CoinRequest"},
               {"RequestId", Row("chat", 0)->property("requestId").toString().toStdString()},
               {"OwningPlayerId", ActivePlayer().Id()}});
    bob->Post("Team/CreateRequest", {{"RequestType", "CoinRequest"}});
    WaitForRows(3);
    const double before = Coins();
    // In the first round the request never arrives. In the second the backend does its work and
    // only the answer is lost. The player can't tell these apart, so both times the buttons must
    // come back and no coins be counted.
    for (const Sandbox::Behaviour& line : {Sandbox::Behaviour{.losesRequestsOf = "/Social/Team/"},
                                           Sandbox::Behaviour{.losesRepliesOf = "/Social/Team/"}}) {
        SetBackend(line);
        for (const char* button : {"claimButton", "helpButton"}) {
            Tap(button);
            Step(2);
            EXPECT_TRUE(IsEnabled(button));
        }
        EXPECT_EQ(Coins(), before);
    }

    SetBackend({});
    // The backend has already taken this claim in the second round, and still the 100 coins have
    // to arrive, once. The help needs no further tap: a refresh is enough to bring its 25.
    Tap("claimButton");
    WaitForText("Claimed");
    EXPECT_EQ(Coins() - before, 100);
    Finish(Teams().Service().RefreshMyTeam());  // which shows that the help has arrived
    WaitForText("Helped");
    EXPECT_EQ(Coins() - before, 125);
}

// Of the four taps the first never arrives and must not count. The second arrives without an
// answer, and with the two after it makes three, which uses up the day's requests.
TEST_F(TeamChatScreen, TellsWhatBecameOfARequestForCoins) {
    ExpectError("Failed to load");
    MeetBob();
    OpenChat();
    SetBackend({.losesRequestsOf = "/Social/Team/CreateRequest"});
    Tap("requestCoinsButton");
    WaitForText("couldn't ask your team");
    Tap("okButton");
    SetBackend({.losesRepliesOf = "/Social/Team/CreateRequest"});
    Tap("requestCoinsButton");
    WaitForRows(1);
    SetBackend({});
    for (int rows : {2, 3}) {
        Tap("requestCoinsButton");
        WaitForRows(rows);
    }
    EXPECT_FALSE(IsEnabled("requestCoinsButton")) << "the one whose reply was lost counts too";
    // One second past the day, the button has to free itself without the dialog being opened anew.
    PassTime(24h + 1s);
    WaitUntil([&] { return IsEnabled("requestCoinsButton"); });
}

TEST_F(TeamChatScreen, TellsWhyHelpHasToWait) {
    ExpectError("Beginning help for request");
    ExpectError("Help invalid clicked!");
    MeetBob();
    OpenChat();
    const auto ask = [&] { bob->Post("Team/CreateRequest", {{"RequestType", "CoinRequest"}}); };
    ask();
    WaitForRows(1);
    // A moment long past. The screen hasn't heard of it, so the button is still there and it takes
    // the tap to find out.
    BackendDatabase().Run("UPDATE help_requests SET ExpiresOn = 1");
    Tap("helpButton");
    Step(1);
    Tap("helpInvalidButton");
    EXPECT_EQ(TopDialog(), "TeamDialog") << "nobody needs it any more";

    ask();
    WaitForRows(2);
    EXPECT_TRUE(IsOnScreen("helpButton"));
    const std::int64_t now = GameTime::Now().UnixSeconds();
    // Twenty clicks, from one to twenty hours old. The oldest is a day old in 24 - 20 = 4 hours,
    // which is the wait the dialog has to name.
    for (int help = 1; help <= 20; ++help)
        Teams().Service().MyState()->requestState.RecordClick("CoinRequest", now - help * 3600);
    WaitUntil([&] { return !IsOnScreen("helpButton"); });
    // The row is named because the expired request above has a button of the same name.
    Tap("helpInvalidButton", Row("chat", 1));
    EXPECT_TRUE(Shows("You can help again in 4h"));
    Picture("HelpHasToWait");
}

TEST_F(TeamChatScreen, ShowsWhatWasSaidThoughNamesCannotBeHadYet) {
    ExpectError("Failed to load");
    MeetBob();
    bob->Say("Hello");
    // The message has to be in the room before names stop being answered, so that the text alone
    // is there to show.
    WaitUntil([] { return TeamChat()->LoadedMessages().size() == 1; });
    SetBackend({.losesRequestsOf = "/Social/ResolveProfiles"});
    OpenChat();
    EXPECT_TRUE(Shows("Hello"));
    SetBackend({});
    Finish(Teams().Service().RefreshMyTeam());
    EXPECT_TRUE(Shows("Bob", Row("chat", 0)));
}

TEST_F(TeamChatScreen, OffersHelpThatOnlyARefreshBrings) {
    OpenVillage();
    Join(Finish(Teams().Recommend()).value().back().teamId);  // of bots, who send no push
    TapOnceThere("teamButton");
    WaitForText("Online: 1/25");
    // This team has rows of its own already, so the test counts from there: one more for the
    // request, another for the help that the refreshes bring.
    const int rows = CountRows("chat");
    Tap("requestCoinsButton");
    WaitForRows(rows + 1);

    PassTime(70s);
    for (int refreshes = 0; refreshes < 2; ++refreshes) Finish(Teams().Service().RefreshMyTeam());
    Step(0.5);
    ASSERT_EQ(CountRows("chat"), rows + 2);
    const double before = Coins();
    Tap("claimButton");
    WaitForText("Claimed");
    EXPECT_EQ(Coins() - before, 100);
}

TEST_F(TeamChatScreen, ComesBackWithTheBackendAndShowsEachMessageOnce) {
    AllowError("");  // every connection complains
    MeetBob();
    OpenChat();
    bob->Say("Before");
    WaitForRows(1);
    // Held, not just compared: while this pointer lives, a new room can't be given the same
    // address, so the comparison below can be relied on.
    const auto oldRoom = TeamChat();
    StopBackend();
    WaitForText("Online: -");
    EXPECT_FALSE(IsOnScreen("onlineBadge"));
    EXPECT_TRUE(Shows("What you write is sent once you are back online."));
    Picture("TeamChatOffline");
    Write("Meanwhile");
    StartBackend();
    Step(10.5);
    EXPECT_NE(TeamChat(), oldRoom);
    Write("After");
    WaitForRows(3);
    // The new room brings "Before" along once more, and "Meanwhile" was written without a line.
    // Each has to appear once, in the order of writing.
    EXPECT_EQ(Messages(), (std::vector<std::string>{"Before", "Meanwhile", "After"}));

    // First with the chat open through the whole outage of forty minutes, then with it closed and
    // opened only after the backend is back.
    for (const bool isOpen : {true, false}) {
        if (!isOpen) PressBack();
        StopBackend();
        for (int attempts = 0; attempts < 8; ++attempts) {  // the pauses between its attempts grow
            PassTime(5min);
            Step(1);
        }
        StartBackend();
        if (!isOpen) TapOnceThere("teamButton");
        Step(10.5);
        EXPECT_TRUE(ServiceLocator::Chat->Service().IsConnected())
            << "whoever has it open, or opens it, waits for no such pause";
    }
}

TEST_F(TeamChatScreen, AMessageThatArrivesWhileTheAuthorsLoadIsNotLost) {
    MeetBob();
    bob->Say("First");
    WaitUntil([] { return TeamChat()->LoadedMessages().size() == 1; });
    // OpenChat() would wait until everything is there; this test needs the moment before, while
    // the authors are still being fetched.
    TapOnceThere("teamButton");
    ASSERT_TRUE(Shows("Fetching the chat"));
    const auto room = TeamChat();
    room->ReceiveMessage(
        {.uniqueId = "2", .sentBy = bob->Id(), .sentOn = GameTime::Now().UnixSeconds(), .text = "Second"});
    ServiceLocator::Chat->OnChatRoomLoaded.Raise(room);  // a newer rebuild overtakes the first
    // It comes while the second rebuild is under way and carries no time of sending, and still it
    // has to end up last.
    room->ReceiveMessage({.uniqueId = "3", .sentBy = bob->Id(), .text = "Third"});
    WaitForText("Online: 2/25");
    Step(0.4);
    EXPECT_EQ(Messages(), (std::vector<std::string>{"First", "Second", "Third"}));
}

TEST_F(TeamChatScreen, OfFiveThousandMessagesMakesFewRowsAndLeavesAReaderInPeace) {
    MeetBob();
    // Every third message is the player's own, they lie a second apart with the last one at the
    // present, and 0 to 72 exclamation marks give the rows different heights, so that places can't
    // be guessed from a single height.
    for (int number = 1; number <= 5000; ++number)
        TeamChat()->ReceiveMessage({.uniqueId = Text(number),
                                    .sentBy = number % 3 ? bob->Id() : ActivePlayer().Id(),
                                    .sentOn = GameTime::Now().UnixSeconds() - 5000 + number,
                                    .text = Text("Message ", number, std::string(number % 7 * 12, '!'))});
    OpenChat();
    Step(0.2);
    EXPECT_TRUE(OfList("atYEnd").toBool());
    bob->Say("At the end");
    WaitForRows(5001);
    EXPECT_TRUE(OfList("atYEnd").toBool());

    // One row near the end and one in the middle. While somebody reads there, a new message at the
    // end may neither move the row nor hand its item to another message.
    for (const int index : {4980, 2500}) {
        const QQuickItem* row = Row("chat", index);
        Step(0.1);
        const QPointF place = row->mapToScene({});
        const int count = CountRows("chat");
        bob->Say("Anybody there?");
        WaitForRows(count + 1);
        EXPECT_EQ(row->property("index"), index);
        EXPECT_EQ(row->mapToScene({}), place);
    }
    // Of 5003 messages, only those near the visible part may have items.
    EXPECT_LT(OfList("contentItem").value<QQuickItem*>()->childItems().size(), 80);

    Write("Mine");
    // 5000, then three of Bob's and this one. What the player writes does take the list to its
    // end, even from the middle.
    WaitForRows(5004);
    EXPECT_TRUE(OfList("atYEnd").toBool());
}

}
