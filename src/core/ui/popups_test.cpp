/*
 * Runs a whole game client in simulated time to check how gain lines, centre messages, queued
 * pop-ups, cards and windows share the stage. The fixture registers one presentation, one window
 * and two cards, and its tests open and close them through uiManager(). Entries given to popUps()
 * come or wait depending on what is open, on their turn and on the answer of popUps().fight, which
 * tests replace to play peace, battle or hunt. A screen opened inside a UserAction::ByItself scope
 * counts as coming by itself, otherwise as opened by the player. Time passes through
 * game.run(seconds), so the order of calls and runs is part of each test.
 */
#include "core/base/UserAction.h"
#include "core/net/Network.h"
#include "core/scene/MainScene.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Flights.h"
#include "core/ui/InSight.h"
#include "core/ui/Messages.h"
#include "core/ui/PopUps.h"
#include "core/ui/RichText.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "tests/GainLines.h"
#include "tests/TestClient.h"

SCREEN(PresentationUI);
SCREEN(WorkshopUI);
SCREEN(FirstCardUI);
SCREEN(SecondCardUI);

namespace {

// The flags returned by uiEffect() are fixed at compile time, so one template serves for screens
// with a mask and for those without. onShow() does nothing, so what a test sees comes from the
// layout and the registration alone.
template <unsigned effects> struct Any : Panel {
    using Panel::Panel;
    void onShow() {}
    unsigned uiEffect() override { return effects; }
};

struct PopUpsOverTheGame : testing::Test {
    TestClient game;

    // The tests depend on how these registrations differ: the presentation sets .foreground and
    // .isFullScreen, the workshop is an ordinary window with a mask, and the cards set .isCard and
    // have no effect flags. Googletest builds a new fixture for each test, so no screen or waiting
    // entry is carried over through it.
    void SetUp() override {
        constexpr const char* bare = "common/WaittingUISkin";
        uiManager().add<Any<UI_EFFECT_MASK>>(
            Screen::PresentationUI, {.foreground = Foreground::presentation, .layout = bare, .isFullScreen = true});
        uiManager().add<Any<UI_EFFECT_MASK>>(Screen::WorkshopUI, {.layout = "mount/MountLuckTipUISkin"});
        uiManager().add<Any<0>>(Screen::FirstCardUI, {.layout = "playhall/ActivityOpenUISkin", .isCard = true});
        uiManager().add<Any<0>>(Screen::SecondCardUI, {.layout = "dup/DupPushUISkin", .isCard = true});
    }
};

}

// Sums are kept by name and sign: 绑元 +5 and +65 become +70 in the place of the first, while 声望 +3
// stays apart from -4 and -5, which make -9. A text without a number, like 学会了疾风步, is shown once
// when repeated.
TEST_F(PopUpsOverTheGame, OnlyGainsOrLossesOfOneKindAreAddedUp) {
    for (const char* text : {"绑元 +5", "声望 +3", "绑元 +65", "学会了疾风步", "学会了疾风步", "声望 -4", "声望 -5"})
        showMsg(text);
    EXPECT_EQ(gainLines(), (std::vector<std::string>{"绑元 +70", "声望 +3", "学会了疾风步"}));
    game.run(0.3);
    const auto& lines = mainScene().messageLayer().getChildren();
    // Starts at 1 because each line is compared with the one before it: the earlier line must
    // stand more than 20 higher, so that neighbours don't overlap.
    for (std::size_t i = 1; i < lines.size(); ++i) {
        EXPECT_GT(lines[i - 1]->getPositionY(), lines[i]->getPositionY() + 20) << i;
    }
    // With the 0.3 above this makes 3 seconds, after which the first three lines are gone and the
    // loss that had waited takes their room.
    game.run(2.7);
    EXPECT_EQ(gainLines(), (std::vector<std::string>{"声望 -9"}));  // there was no room for a fourth one
    game.run(4);
    EXPECT_TRUE(gainLines().empty());
}

TEST_F(PopUpsOverTheGame, RisingNumbersDontCoverEachOther) {
    // The numbers start 0.1 seconds apart, so they are at different stages of their rise when
    // their distances are measured. The fourth is left out altogether instead of waiting, which is
    // why the count stays at 3.
    for (const char* number : {"×10", "×200", "×3", "×4"}) {  // the fourth would be too far below
        showMsgOnNode(number, mainScene());
        game.run(0.1);
    }
    for (int frames = 0; frames < 10; ++frames) {
        const auto& numbers = mainScene().messageLayer().getChildren();
        // ASSERT and not EXPECT, since the lines below index up to numbers[2] and must not run
        // with fewer entries.
        ASSERT_EQ(numbers.size(), 3u);
        EXPECT_GT(numbers[0]->getPositionY(), numbers[1]->getPositionY() + 20);
        EXPECT_GT(numbers[1]->getPositionY(), numbers[2]->getPositionY() + 20);
        game.run(0.05);
    }
}

TEST_F(PopUpsOverTheGame, PopUpsWaitForAPresentationAndOnlyTheLastOfAKindComes) {
    std::string shown;
    // The word is captured by value because the callback may run long after tell() has returned;
    // shown outlives the queue's use of it and is captured by reference.
    auto tell = [&](const char* kind, const char* word) {
        popUps().add(
            {.kind = kind, .turn = Turn::gain, .max = Foreground::window, .show = [&shown, word] { shown += word; }});
    };
    showMsg("绑元 +5");
    uiManager().openUI(Screen::PresentationUI);
    game.run(0.5);
    showMsg("绑元 +7");
    tell("power", "first "), tell("light", "light "), tell("power", "second ");
    game.run(20);
    EXPECT_EQ(shown, "");
    EXPECT_TRUE(gainLines().empty());

    uiManager().closeUI(Screen::PresentationUI);
    game.run(1);
    // "second " has replaced "first ", as both are of kind "power", and still comes before "light
    // ", which was added earlier than it: a replacement doesn't go to the end of the queue.
    EXPECT_EQ(shown, "second light ");
    // The +5 from before the presentation and the +7 said during it are added up while they wait,
    // and come as one line.
    EXPECT_EQ(gainLines(), (std::vector<std::string>{"绑元 +12"}));
    tell("power", "at once");
    // No time passes between add() and this check: with nothing in the way, add() calls show
    // before it returns.
    EXPECT_EQ(shown, "second light at once");
}

// The call without an argument begins the change of map and the one with true ends it. A gain said
// just before the change must be kept over the whole of it, not shown behind the effect and lost.
TEST_F(PopUpsOverTheGame, GainsWaitUntilTheNextMapIsVisible) {
    showMsg("绑元 +5");
    showMapChangeEffect();
    game.run(1);
    EXPECT_TRUE(gainLines().empty());
    showMapChangeEffect(true);
    game.run(0.2);
    EXPECT_EQ(gainLines(), (std::vector<std::string>{"绑元 +5"}));
}

TEST_F(PopUpsOverTheGame, InAWindowGainsAreShownOneByOneBelowItsFrame) {
    uiManager().openUI(Screen::WorkshopUI);
    EXPECT_EQ(uiManager().foreground(), Foreground::window);
    showMsg("绑元 +5"), showMsg("声望 +3");
    EXPECT_EQ(gainLines(), (std::vector<std::string>{"绑元 +5"}));
    DisplayObject& line = *mainScene().messageLayer().getChildren().back();
    // The y axis points up, so maxY() is the upper edge of the line. It has to be more than 330
    // below the middle of the stage to clear the window.
    EXPECT_LT(line.getBoundingBox().maxY(), stage().height() / 2 - 330);
    game.run(3);
    EXPECT_EQ(gainLines(), (std::vector<std::string>{"声望 +3"}));
    // The three texts differ only in their level. If each were shown in turn, 8 级 or 9 级 would
    // still be there after 3 seconds; the last one replaces those that wait.
    for (const char* rise : {"普攻升至 8 级", "普攻升至 9 级", "普攻升至 10 级"}) showMsg(rise);
    game.run(3);
    EXPECT_EQ(gainLines(), (std::vector<std::string>{"普攻升至 10 级"}));
}

TEST_F(PopUpsOverTheGame, AnEffectOfTheWorldNeverCoversAWindow) {
    auto darkness = make<engine::Node>();
    mainScene().uiEffectLayer().addNode(darkness);
    uiManager().openUI(Screen::WorkshopUI);
    // The node is visible until this call, and the check follows without a frame in between, so
    // playOutsideWindows() itself has to hide it. It is shown again once the window is closed and
    // some time has passed.
    playOutsideWindows(*darkness);
    EXPECT_FALSE(darkness->isVisible()) << "not even for a moment";
    uiManager().closeUI(Screen::WorkshopUI);
    game.run(0.5);
    EXPECT_TRUE(darkness->isVisible());
}

// Both cards are opened after the window, yet the window stays on top. Of two cards the later one
// is seen, and the earlier one is hidden but stays open, so that closing the later one or a
// presentation brings it back.
TEST_F(PopUpsOverTheGame, CardsShareOnePlaceBehindTheWindowsAndComeBack) {
    uiManager().openUI(Screen::WorkshopUI);
    Panel* first = uiManager().openUI(Screen::FirstCardUI);
    Panel* second = uiManager().openUI(Screen::SecondCardUI);
    EXPECT_TRUE(uiManager().isUIOnTopByName("WorkshopUI"));
    // The two layouts name their outermost parts differently, "ui" and "bg". These parts are
    // compared instead of the panels, since they are what gets placed and hidden. The upper right
    // corner is the common point, so cards of different sizes still line up.
    Rect here = first->find("ui")->getBoundingBox(), there = second->find("bg")->getBoundingBox();
    EXPECT_EQ(Vec2(here.maxX(), here.maxY()), Vec2(there.maxX(), there.maxY()));
    EXPECT_TRUE(!first->find("ui")->isVisible() && second->find("bg")->isVisible());
    uiManager().closeUI(*second);
    EXPECT_TRUE(first->find("ui")->isVisible());
    uiManager().openUI(Screen::PresentationUI);
    EXPECT_FALSE(first->find("ui")->isVisible());
    uiManager().closeUI(Screen::PresentationUI);
    EXPECT_TRUE(first->find("ui")->isVisible());
}

TEST_F(PopUpsOverTheGame, AFlyingIconIsHiddenTogetherWithItsGoal) {
    auto goal = mainScene().uiLayer().addChild(create<Control>());
    // The Ref keeps the icon alive for the checks below, even if its flight should end and remove
    // it from the stage.
    Ref<DisplayObject> icon = flyItemToTarget(*goal, 1, 1, {600, 300});
    game.run(0.2);
    EXPECT_TRUE(icon->isVisible());
    uiManager().openUI(Screen::PresentationUI);
    game.run(0.2);
    EXPECT_FALSE(icon->isVisible());
}

TEST_F(PopUpsOverTheGame, ClosingAScreenThatStillWaitsWithdrawsIt) {
    popUps().add(Screen::PresentationUI, Turn::news);
    uiManager().openUI(Screen::WorkshopUI);
    {
        // While this object exists, openUI() counts as a call by the game. The screen has an entry
        // in popUps(), so it is put into the queue behind the open window instead of appearing.
        UserAction::ByItself byItself;
        uiManager().openUI(Screen::PresentationUI);
    }
    EXPECT_FALSE(uiManager().isUIOpened(Screen::PresentationUI));
    // Closes a screen that isn't open: this must take it out of the queue. Otherwise it would
    // appear within the 5 seconds after the window closes.
    uiManager().closeUI(Screen::PresentationUI);
    uiManager().closeUI(Screen::WorkshopUI);
    game.run(5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::PresentationUI));
}

// The third argument of add() is a time limit in seconds. For a card it runs only while the card
// can be seen: 20 seconds under another card don't close it, but 12 seconds in view do. A
// presentation with the same limit stays for a minute when a tap has opened it.
TEST_F(PopUpsOverTheGame, OnlyCardsCloseByThemselvesIfThePlayerOpenedThem) {
    popUps().add(Screen::FirstCardUI, Turn::card, 10);
    popUps().add(Screen::PresentationUI, Turn::award, 10);
    uiManager().openUI(Screen::FirstCardUI);
    uiManager().openUI(Screen::SecondCardUI);
    game.run(20);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::FirstCardUI)) << "another card lay over it";
    uiManager().closeUI(Screen::SecondCardUI);
    game.run(12);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::FirstCardUI));

    // The handler holds a reference to this flag, so the same tap opens the card first and the
    // presentation after the flag has changed.
    bool isCard = true;
    bindClickEvent(mainScene().sceneTouchLayer(), [&isCard](const TouchRecord&) {
        if (isCard) uiManager().openUI(Screen::FirstCardUI);
        else uiManager().openUI(Screen::PresentationUI);
    });
    game.hand.tap("100,100");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::FirstCardUI));
    game.run(12);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::FirstCardUI)) << "it is an offer, whatever has brought it";
    isCard = false;
    game.hand.tap("100,100");
    game.run(60);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::PresentationUI));
}

// A fight hides a queued card without closing it for good. The 21 seconds of battle are longer
// than its limit of 10, yet it returns in peace and closes some 11 seconds later, so hidden time
// isn't counted.
TEST_F(PopUpsOverTheGame, ACardIsHiddenDuringAFightAndShownAgainAlsoOnAnotherMap) {
    bool isPeace = true;
    popUps().fight = [&isPeace] { return isPeace ? Fight::none : Fight::battle; };
    popUps().add(Screen::FirstCardUI, Turn::card, 10);
    // Being anchored lets this card survive closeUnanchoredUI() below, which stands for the change
    // of map.
    uiManager().openUI(Screen::SecondCardUI)->anchored = true;  // not in the queue: fights don't hide it
    auto showsOther = [] { return uiManager().getOpenedUI(Screen::SecondCardUI)->getChildren().front()->isVisible(); };
    Panel* card = uiManager().openUI(Screen::FirstCardUI);
    EXPECT_FALSE(showsOther());
    isPeace = false;
    game.run(1);
    EXPECT_FALSE(card->isVisible());
    EXPECT_TRUE(showsOther());
    uiManager().closeUnanchoredUI();
    game.run(20);
    isPeace = true;
    game.run(5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::FirstCardUI) && card->isVisible());
    EXPECT_FALSE(showsOther());
    game.run(6);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::FirstCardUI));
}

TEST_F(PopUpsOverTheGame, AFightHidesOnlyWhatCameByItselfAndATapShowsItAgain) {
    bool isPeace = true;
    popUps().fight = [&isPeace] { return isPeace ? Fight::none : Fight::battle; };
    popUps().add(Screen::PresentationUI, Turn::award);
    // Lets time pass first and looks afterwards, so each check sees the result of the change made
    // before it. A screen that isn't open gives null and counts as not seen.
    auto isSeen = [&](double seconds) {
        game.run(seconds);
        Panel* award = uiManager().getOpenedUI(Screen::PresentationUI);
        return award && award->isVisible();
    };
    {
        UserAction::ByItself byItself;
        uiManager().openUI(Screen::PresentationUI);
    }
    EXPECT_TRUE(isSeen(1));
    isPeace = false;
    EXPECT_FALSE(isSeen(1));
    // The hidden award must not keep blocking the control for walking, as it would if it merely
    // became invisible.
    EXPECT_TRUE(uiManager().checkCanTouchVirtualRocker());
    uiManager().openUI(Screen::PresentationUI);  // as by a tap on its icon
    EXPECT_TRUE(isSeen(1));
    isPeace = true;
    EXPECT_TRUE(isSeen(1));
    // The award is open already, but this call without ByItself turns it into a screen of the
    // player's, and so the next battle doesn't hide it.
    uiManager().openUI(Screen::PresentationUI);
    isPeace = false;
    EXPECT_TRUE(isSeen(1)) << "the player has opened it himself";
    uiManager().closeUnanchoredUI();
    EXPECT_FALSE(isSeen(1)) << "it would lie over the next map's fight";
}

// The entries are added as news, pursuit, announcement, award and come as award, news,
// announcement, pursuit, so the turn decides and not the time of adding. The presentation is the
// news here: while it is open the two later turns have to wait.
TEST_F(PopUpsOverTheGame, PopUpsComeOneAtATimeInTheOrderOfTheirTurns) {
    uiManager().openUI(Screen::WorkshopUI);
    popUps().add(Screen::PresentationUI, Turn::news);
    std::string told;
    popUps().add({.turn = Turn::pursuit, .show = [&] { told += "and he goes on"; }});
    popUps().add({.turn = Turn::announcement, .show = [&] { told += "function, "; }});
    {
        UserAction::ByItself byItself;
        uiManager().openUI(Screen::PresentationUI);
    }
    popUps().add({.turn = Turn::award, .show = [&] { told += "award, "; }});
    game.run(2);
    EXPECT_EQ(told, "");
    uiManager().closeUI(Screen::WorkshopUI);
    game.run(2);
    EXPECT_EQ(told, "award, ");
    ASSERT_TRUE(uiManager().isUIOpened(Screen::PresentationUI));
    uiManager().closeUI(Screen::PresentationUI);
    game.run(2);
    EXPECT_EQ(told, "award, function, and he goes on");
}

TEST_F(PopUpsOverTheGame, TheWorldDoesntFlashBetweenTwoAwards) {
    popUps().add(Screen::PresentationUI, Turn::award);
    {
        UserAction::ByItself byItself;
        uiManager().openUI(Screen::PresentationUI);
    }
    bool hasCome = false;
    popUps().add({.turn = Turn::award, .show = [&] { hasCome = true; }});
    game.run(1);
    EXPECT_FALSE(hasCome);
    uiManager().closeUI(Screen::PresentationUI);
    // A single frame: the next award must be there at once. A longer pause would show the bare
    // world between the two.
    game.run(1.0 / 60);
    EXPECT_TRUE(hasCome);
}

TEST_F(PopUpsOverTheGame, DuringAFightOnlyAwardsComeOverAWindow) {
    bool isPeace = false;
    popUps().fight = [&] { return isPeace ? Fight::none : Fight::battle; };
    uiManager().openUI(Screen::WorkshopUI);
    std::string told;
    // Both entries allow a window in front of them through .max, so the window isn't what holds
    // the proposal back. The first pair fixes the type of the list, which lets the second be
    // written as a bare brace list.
    for (auto [turn, words] : {std::pair(Turn::award, "award "), {Turn::news, "proposal "}}) {
        popUps().add({.turn = turn, .max = Foreground::window, .show = [&told, words] { told += words; }});
    }
    game.run(2);
    EXPECT_EQ(told, "award ");
    isPeace = true;
    game.run(2);
    EXPECT_EQ(told, "award proposal ");
}

// In battle only the entry with .inFights and the pursuit come, however long it lasts. The award
// stays out as well; unlike in the test before, no window is open and .max keeps its default. A
// hunt lets the waiting ones come within a second.
TEST_F(PopUpsOverTheGame, OnlyWhatBelongsToAFightComesInItAndAHuntDelaysOthersForAWhile) {
    Fight fight = Fight::battle;
    popUps().fight = [&fight] { return fight; };
    std::string told;
    popUps().add({.turn = Turn::gain, .show = [&] { told += "power "; }});
    popUps().add({.turn = Turn::card, .show = [&] { told += "offer "; }});
    popUps().add({.turn = Turn::award, .show = [&] { told += "award "; }});
    popUps().add({.turn = Turn::gain, .inFights = true, .show = [&] { told += "floor "; }});
    popUps().add({.turn = Turn::pursuit, .show = [&] { told += "(he goes on) "; }});
    game.run(60);
    EXPECT_EQ(told, "floor (he goes on) ");
    fight = Fight::hunt;
    game.run(1);
    EXPECT_EQ(told, "floor (he goes on) power offer award ");

    // In peace news goes before an announcement, but a hunt holds it back longer: the announcement
    // comes within 10 seconds, the letter between 10 and 20 seconds.
    popUps().add({.turn = Turn::news, .show = [&] { told += "letter"; }});
    popUps().add({.turn = Turn::announcement, .show = [&] { told += "function "; }});
    game.run(10);
    EXPECT_TRUE(told.ends_with("function ")) << "the main quest waits for it";
    game.run(10);
    EXPECT_TRUE(told.ends_with("letter")) << "he may hunt all evening";
}

TEST_F(PopUpsOverTheGame, AScreenThatOpensByItselfInABattleOutsideTheQueueIsAnError) {
    popUps().fight = [] { return Fight::battle; };
    // Allows this screen in fights, so opening it by itself raises no error. The workshop has
    // neither this permission nor an entry in the queue.
    popUps().addToFights(Screen::SecondCardUI);
    game.run(10);  // without a touch
    {
        UserAction::ByItself byItself;
        uiManager().openUI(Screen::SecondCardUI);
        EXPECT_TRUE(game.takeErrors().empty());
        uiManager().openUI(Screen::WorkshopUI);
    }
    EXPECT_EQ(game.takeErrors().size(), 1u);
}

// One piece of news waits when the connection breaks. The first reconnect repeats it and the
// second brings two, so two must be left and not 1 + 1 + 2 = 4. Within one connection equal
// openings count separately, which is why the last loop expects two screens and then none.
TEST_F(PopUpsOverTheGame, NewsRepeatedAfterAReconnectReplacesWhatStillWaits) {
    popUps().add(Screen::PresentationUI, Turn::news);
    uiManager().openUI(Screen::WorkshopUI);
    auto tell = [](int letters) {
        UserAction::ByItself byItself;
        for (; letters > 0; --letters) uiManager().openUI(Screen::PresentationUI);
    };
    tell(1);
    network().isEnterGame = false;
    master().login().loginStatus = LOGIN_STATUS_DISCONNECT;
    for (int letters : {1, 2}) {  // the second reconnect brings one more
        kept().connected();
        tell(letters);
    }
    network().isEnterGame = true;
    uiManager().closeUI(Screen::WorkshopUI);
    for (bool isThere : {true, true, false}) {
        game.run(2);
        EXPECT_EQ(uiManager().isUIOpened(Screen::PresentationUI), isThere);
        if (isThere) uiManager().closeUI(Screen::PresentationUI);
    }
}

TEST_F(PopUpsOverTheGame, AddingAPopUpDoesntCheckAllThatWait) {
    int looks = 0;
    // The counter doesn't become negative, so the answer is always battle; the comparison is there
    // to count how often the question is asked. One look per add() gives at most 500, while a look
    // at each entry added so far would give 1 + 2 + … + 500 = 125250.
    popUps().fight = [&looks] { return ++looks < 0 ? Fight::none : Fight::battle; };
    uiManager().openUI(Screen::PresentationUI);
    constexpr int count = 500;
    for (int i = 0; i < count; ++i) popUps().add({.turn = Turn::award, .max = Foreground::presentation, .show = [] {}});
    EXPECT_LE(looks, count);
}

TEST_F(PopUpsOverTheGame, TheNextPopUpComesAfterOneThatFails) {
    uiManager().openUI(Screen::WorkshopUI);
    std::string told;
    popUps().add({.show = [] { fail("no such talk"); }});
    popUps().add({.turn = Turn::pursuit, .show = [&] { told += "next"; }});
    uiManager().closeUI(Screen::WorkshopUI);
    game.run(2);
    EXPECT_EQ(told, "next");
    // Exactly one error: the failing entry has left the queue and isn't tried again in the time
    // that follows.
    EXPECT_EQ(game.takeErrors().size(), 1u);
}

TEST_F(PopUpsOverTheGame, NewsWaitsUntilMessagesAreReadAlsoAfterAWindow) {
    bool hasCome = false;
    commonUI().showCenterMsg("先看这句");
    popUps().add({.kind = "news", .show = [&] { hasCome = true; }});
    game.run(0.5);
    EXPECT_FALSE(hasCome);
    uiManager().openUI(Screen::WorkshopUI);
    game.run(5);
    // Said while the window is still open, so the news must wait for this message too when the
    // window closes, and not just for messages said in front of the bare world.
    commonUI().showCenterMsg("再看这句");
    uiManager().closeUI(Screen::WorkshopUI);
    game.run(0.8);
    EXPECT_FALSE(hasCome);
    game.run(1);
    EXPECT_TRUE(hasCome);
}

TEST_F(PopUpsOverTheGame, MessagesCardsAndSpeakersDontCoverEachOther) {
    // Says a message and compares its line with the given object. A common area of zero passes, so
    // the two may touch. The second call in the last check repeats the same words, which adds no
    // new line, so both objects are compared with one line.
    auto isClear = [](const DisplayObject& standing) {
        commonUI().showCenterMsg("元宝不足");
        const DisplayObject& line = *mainScene().messageLayer().getChildren().back();
        Rect common = line.getBoundingBox().intersection(standing.getBoundingBox());
        return common.width * common.height == 0;
    };
    popUps().add(Screen::FirstCardUI, Turn::card);
    commonUI().showCenterMsg("先看这句");
    {
        UserAction::ByItself byItself;
        uiManager().openUI(Screen::FirstCardUI);
    }
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::FirstCardUI));
    game.run(2);
    DisplayObject& card = *uiManager().getOpenedUI(Screen::FirstCardUI)->getChildren().front();
    EXPECT_TRUE(isClear(card));

    const DisplayObject& line = *mainScene().messageLayer().getChildren().back();
    float height = line.getPositionY();
    card.setPositionY(card.getPositionY() + 50);  // like a card that is closing
    game.run(0.3);
    EXPECT_EQ(line.getPositionY(), height);
    card.setPosition(card.home());

    game.run(3);
    auto speaker = mainScene().uiEffectLayer().add(create<Control>());  // above the card
    speaker->setContentSize({stage().width(), 200});
    // Its lower edge lies on the card's upper edge, so a message that merely moves up from the
    // card would land on the speaker.
    speaker->setPositionY(card.getBoundingBox().maxY());
    keepClearOf(*speaker);
    EXPECT_TRUE(isClear(card) && isClear(*speaker));
}

// Something between these heights, seen from the window's middle.
static Ref<Control> addObstacle(const char* name, float bottom, float top) {
    auto thing = create<Control>();
    thing->setName(name);
    thing->setContentSize({stage().width(), top - bottom});
    // The lower edge is the position: from -15 to 155 gives a control 170 high that starts 15
    // below the middle of the stage.
    thing->setPositionY(stage().height() / 2 + bottom);
    mainScene().uiEffectLayer().addChild(thing);
    keepClearOf(*thing);
    return thing;
}

static void expectNoMessageOver(const DisplayObject& obstacle) {
    for (auto& line : centerLines().shown)
        EXPECT_TRUE(line->getBoundingBox().intersection(obstacle.getBoundingBox()).empty());
}

TEST_F(PopUpsOverTheGame, MessagesLeaveACardWhenTheWindowOverItCloses) {
    popUps().add(Screen::FirstCardUI, Turn::card);
    uiManager().openUI(Screen::FirstCardUI);
    game.run(0.5);
    uiManager().openUI(Screen::WorkshopUI);
    game.run(0.5);
    // The window is in front when the place of this message is chosen, so it may lie where the
    // card is. Closing the window has to place it anew.
    commonUI().showCenterMsg("箭塔会射击靠近的敌人。兑换一次，当前箭塔恢复三成气血。");
    uiManager().closeUI(Screen::WorkshopUI);
    game.run(0.5);
    expectNoMessageOver(*uiManager().getOpenedUI(Screen::FirstCardUI)->getChildren().front());
}

TEST_F(PopUpsOverTheGame, MessagesMovedByACardDontCoverAQuestionEither) {
    addObstacle("card", -15, 155);
    for (const char* words : {"元宝不足", "绑元不足", "物品不足"}) commonUI().showCenterMsg(words);
    game.run(0.3);
    // The question covers -135 to 135, where messages pushed down by the card at -15 to 155 may
    // be. No frame runs before the check, so keepClearOf() must move them at once.
    expectNoMessageOver(*addObstacle("question", -135, 135));
}

// Each new message can shift the earlier ones, so the bar is checked after every single one and
// not only at the end.
TEST_F(PopUpsOverTheGame, MessagesDontPushEachOtherOntoABar) {
    auto bar = addObstacle("bar", 95, 155);
    for (const char* words : {"元宝不足", "绑元不足", "物品不足"}) {
        commonUI().showCenterMsg(words);
        game.run(0.3);
        expectNoMessageOver(*bar);
    }
}

TEST_F(PopUpsOverTheGame, ARepeatedMessageIsShownOnce) {
    for (const char* words : {"操作太频繁", "操作太频繁", "元宝不足", "操作太频繁"}) commonUI().showCenterMsg(words);
    // Only a repetition of the latest message is dropped. The third 操作太频繁 follows 元宝不足 and
    // therefore gets a line of its own.
    EXPECT_EQ(game.said(), (Said{{"操作太频繁", "元宝不足", "操作太频繁"}}));
    game.run(1.5);
    commonUI().showCenterMsg("操作太频繁");
    game.run(1.5);
    EXPECT_EQ(game.said(), (Said{{"操作太频繁"}})) << "it stays as long as if it were new";
}

TEST_F(PopUpsOverTheGame, AMessageOfAnyLengthFitsIntoTheWindow) {
    std::string words;
    // Each round says a text one character longer than the last, so all lengths from 1 to 200 are
    // laid out. The longest must fill the width of the stage without leaving it.
    for (int letters = 0; letters < 200; ++letters) commonUI().showCenterMsg(words += "字");
    game.run(0.3);
    Rect box = centerLines().shown.back()->getBoundingBox();
    EXPECT_NEAR(box.width, stage().width(), 0.1);
    EXPECT_NEAR(box.x, 0, 0.1);
}
