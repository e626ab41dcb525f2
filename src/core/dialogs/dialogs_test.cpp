/*
 * Plays through menus, waiting signs and moving nodes in a test client. Each test gets its own
 * client and main scene, acts by the hand's taps or by received packets, and lets time pass with
 * game.run() before it checks the result. Messages to the server are swallowed where a test needs
 * a silent or slow one.
 */
#include "core/Hand.h"
#include "core/base/UserAction.h"
#include "core/dialogs/CurrencyGetWayUI.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/dialogs/WaitFor.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/Notch.h"
#include "modules/chat/ChatInterface.h"
#include "protocol/BattleProtocol.h"
#include "protocol/MailProtocol.h"
#include "protocol/MonthCardProtocol.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestClient.h"

namespace {

struct Dialogs : testing::Test {
    TestClient game;
    // Time passes for the hand in frames of a 60th of a second.
    Hand hand{[this] { game.run(1.0 / 60); }};

    Dialogs() { stage().replaceScene(make<MainScene>()); }

    // The name contains the number of children so far, so boxes added one after another get
    // different names.
    Ref<Control> box(float x, float y) {
        auto made = create<Control>();
        made->setName("box" + std::to_string(mainScene().uiLayer().getChildrenCount()));
        made->setContentSize({50, 50});
        made->setPosition(x, y);
        mainScene().uiLayer().addChild(made);
        return made;
    }
};

}

// Button 3 is the third of btnList, PrivateChat, so the chat must open. The current player is set
// only until the menu closes.
TEST_F(Dialogs, ThePlayerMenuActsOnThatPlayerAndCloses) {
    showPlayerMenyUI({.at = {5000, -200},
                      .playerId = PlayerId(7),
                      .playerName = "李白",
                      .btnList = {PlayerMenu::CheckInfo, PlayerMenu::BlackName, PlayerMenu::PrivateChat}});
    EXPECT_EQ(getCurPlayerId(), PlayerId(7));
    hand.tap("PlayerMenuUI/content/btnCon/3");  // the menu lies in the window, although the tap was far outside
    EXPECT_EQ(getCurPlayerId(), PlayerId::None);
    EXPECT_TRUE(uiManager().isUIOnTopByName(Screen::ChatUI.name));
}

TEST_F(Dialogs, TappingACurrencysSourceOpensIt) {
    std::vector<int> gone;
    // Records the chosen way instead of opening a screen.
    gainWayOpener() = [&](int way) { return gone.push_back(way), true; };
    // Close to the lower edge and far to the right, so the panel has to be moved to fit on the
    // screen.
    auto near = box(1200, 30);
    purse().getMore("feats", *near);
    game.run(0.5);
    auto& screen = *uiManager().getOpenedUI(Screen::CurrencyGetWayUI);
    Rect background = screen.find("panel/bg")->getBoundingBox(), last = screen.find("panel/btn2")->getBoundingBox();
    EXPECT_GE(last.y, background.y);
    Vec2 corner = screen.find("panel/btn2")->convertToWorldSpace({0, 0});
    EXPECT_GE(std::min(corner.x, corner.y), 0);
    EXPECT_LE(corner.x + last.width, stage().width());
    hand.tap("CurrencyGetWayUI/panel/btn2");
    EXPECT_EQ(gone, std::vector{87});
    EXPECT_FALSE(uiManager().isUIOpened(Screen::CurrencyGetWayUI));
}

// Covers both kinds of waiting: waitFor() ends only with its own packet, while the general wait
// after a message ends with whatever packet comes.
TEST_F(Dialogs, OnlyASilentServerKeepsThePlayerWaiting) {
    waitFor<SC_SYS_PING>({.delay = 0});
    EXPECT_TRUE(waitting().isShown());
    game.receive(SC_DELAY{});
    EXPECT_TRUE(waitting().isShown());
    game.receive(SC_SYS_PING{});
    EXPECT_FALSE(waitting().isShown());

    network().addMsgWaitting = game.addMsgWaitting;
    network().connection.sendInstead = [](const std::string&) {};
    auto shownAfter = [&](double seconds) { return game.run(seconds), waitting().isShown(); };
    network().sendMsg(CS_MAIL_LIST{});
    EXPECT_FALSE(shownAfter(HEART_INTERVAL));
    // The sign is due at HEART_INTERVAL + 1 after the first message and checked at HEART_INTERVAL
    // + 1.5. Counted from this second message, only 1.5 seconds would have passed.
    network().sendMsg(CS_MAIL_LIST{});  // doesn't extend the waiting time
    EXPECT_TRUE(shownAfter(1.5));
    game.receive(SC_DELAY{});
    EXPECT_FALSE(shownAfter(HEART_INTERVAL * 2));
    auto callOff = [] { network().disconnect(); };
    auto breakOff = [] { network().connection.onDisconnect(0); };
    // Both ways to lose the connection must end the general wait and the one for SC_MAIL_LIST, or
    // the sign would stay.
    for (Call<void()> end : {Call<void()>(callOff), Call<void()>(breakOff)}) {
        // Set in each round, because without it a sent message starts no general wait.
        network().isEnterGame = true;
        network().sendMsg(CS_MAIL_LIST{});
        waitFor<SC_MAIL_LIST>();
        EXPECT_TRUE(shownAfter(HEART_INTERVAL + 2));
        end();
        EXPECT_FALSE(shownAfter(0.1));
    }
}

TEST_F(Dialogs, AnHourglassMarksATapWithoutAnAnswerYet) {
    network().addMsgWaitting = game.addMsgWaitting;
    network().connection.sendInstead = [](const std::string&) {};  // a slow connection
    int taps = 0;
    auto claim = [&taps] {
        // Counts how often the box's handler runs, so the checks below can tell a tap that got
        // through from one that didn't.
        ++taps;
        network().sendMsg(CS_GET_MONTH_CARD_AWARD{});
    };
    // Lets time pass first, so successive calls add up: 0.1 and then 0.5 means 0.6 seconds after
    // the tap. A single visible node in the effect layer is enough.
    auto isShown = [this](double after) {
        game.run(after);
        bool isAny = false;
        mainScene().uiEffectLayer().eachChild([&](DisplayObject& sign) { isAny |= sign.isVisible(); });
        return isAny;
    };
    onTap(*box(100, 100), claim);
    hand.rush("120,120");
    EXPECT_FALSE(isShown(0.1));
    EXPECT_TRUE(isShown(0.5));
    game.receive(SC_SYS_PING{});
    EXPECT_FALSE(isShown(0.1));
    hand.rush("120,120");
    EXPECT_EQ(taps, 1);
    hand.tap("120,120");  // the answer to this tap is still pending
    EXPECT_EQ(taps, 2);
    // This handler sends nothing, so the mark checked next still belongs to the tap on the first
    // box.
    onTap(*box(500, 100), [] {});
    EXPECT_TRUE(isShown(0.6));
    hand.rush("520,120");
    game.receive(SC_SYS_PING{});
    hand.rush("120,120");
    EXPECT_EQ(taps, 3);
    game.receive(SC_SYS_PING{});
    {
        // Lasts until the closing brace. A message sent without a tap must not bring up the mark.
        UserAction::ByItself byItself;
        claim();
    }
    EXPECT_FALSE(isShown(0.6));
    onTap(*box(300, 100), [] { network().sendMsg(CS_BATTLE_USESKILL{}); });
    hand.tap("320,120");  // a hit, whose answer is still pending
    EXPECT_FALSE(isShown(0.6));
}

// At the end, 59 is the 5 of the other move plus 54 for the notch: 10 from x1 and the same 44 that
// take the right box from 1000 to 956. If repeated calls added up, it would be 113.
TEST_F(Dialogs, NodesStayClearOfTheNotchAndKeepOtherMoves) {
    auto left = box(0, 0), right = box(1000, 0);
    auto adjust = [&] { adjustUIForIphoneX({{left.get(), {.x1 = 10}}}, {{right.get()}}); };
    auto places = [&] { return std::pair(left->getPositionX(), right->getPositionX()); };
    adjust();
    EXPECT_EQ(places(), std::pair(0.0f, 1000.0f));
    setNotch(Notch::Left);
    adjust();
    left->setPositionDelta(5, 0);
    adjust();
    EXPECT_EQ(places(), std::pair(59.0f, 1000.0f));
    setNotch(Notch::Right);
    adjust();
    EXPECT_EQ(places(), std::pair(5.0f, 956.0f));
}

// The places are 0, 60 and so on up to 660. The order must differ, but after sorting the list must
// be equal again: no place is lost and no two cards share one.
TEST_F(Dialogs, CardsAreShuffledAmongTheirPlaces) {
    Cards cards;
    std::vector<float> before, after;
    for (int i = 0; i < 12; ++i) {  // enough cards that a shuffle never leaves all in place
        cards.push_back(box(float(i) * 60, 0));
        before.push_back(float(i) * 60);
    }
    showRandomReshuffleAct2(cards, 0.3f, 0.2f);
    game.run(1);
    // Rounded, since a motion may end a fraction beside its place.
    for (auto& card : cards) after.push_back(std::round(card->getPositionX()));
    EXPECT_NE(after, before);
    std::ranges::sort(after);
    EXPECT_EQ(after, before);
}
