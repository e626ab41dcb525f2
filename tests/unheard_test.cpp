// Anything that the player types or decides arrives, even if the connection is lost at that moment. If others do
// something to him before the reconnect, he is told afterwards, exactly once.

#include "modules/bag/BagServer.h"
#include "modules/bag/BagWindow.h"
#include "modules/chat/ChatInfo.h"
#include "modules/friend/FriendServer.h"
#include "modules/guild/GuildDefine.h"
#include "modules/guild/GuildScreens.h"
#include "modules/guild/GuildServer.h"
#include "modules/marry/Marry.h"
#include "modules/master/Master.h"
#include "modules/maze/MazeInterface.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/presentFlower/PresentFlowerDefine.h"
#include "protocol/ChatProtocol.h"
#include "protocol/ConvoyProtocol.h"
#include "protocol/DupProtocol.h"
#include "protocol/FriendProtocol.h"
#include "protocol/GuildProtocol.h"
#include "protocol/MarryProtocol.h"
#include "protocol/MazeProtocol.h"
#include "protocol/NianshouProtocol.h"
#include "server/Awards.h"
#include "tests/Pursuing.h"

namespace {

constexpr int gift = 19010001;

// `prepare` leads up to the point where a single tap on `button` decides, and `times` tells how
// often the decision has taken effect. The test itself taps, after it has disturbed the
// connection.
struct Decision {
    const char* what;
    void (*prepare)(TestHud&);
    const char* button;
    int (*times)(TestHud&);  // only linesSaid() counts beyond 1
};

int linesSaid(TestHud& game) {
    const ChatMessages& all = kept<ChatInfo>().getChannelData(ChannelType::WORLD);
    // Counts by the sender, so a line that was sent again and accepted twice gives 2.
    return int(std::ranges::count_if(all, [&](const ChatVo& one) { return one.sender.id == game.player.id; }));
}

void waitAndCloseAll(TestHud& game) {
    // Gives windows that open by themselves time to appear; left open, they could cover the button
    // or be taken for the news.
    game.run(3);
    closeAll(game);
}

void typeALine(TestHud& game) {
    uiManager().openUI(Screen::ChatUI, ChannelType::WORLD);
    game.run(1);
    game.hand.tap("ChatUI/input/defaultInput/txtinputbgEditBox");
    game.hand.type("有人吗");
}

void writeTheBulletin(TestHud& game) {
    server::Guild& guild = *server::guildOf(game.player);
    guild.level = levelForBulletin;
    // The old leader has to be demoted first, while master() still finds him. If the player is the
    // leader already, the next line gives him back his position.
    server::setGuildPosition(*game.server.find(guild.master().id), GUILD_POSITION_NORMAL);
    server::setGuildPosition(game.player, GUILD_POSITION_MAST);
    uiManager().openUI(Screen::GuildBulltinUI);
    game.run(1);
    game.hand.tap("GuildBulltinUI/paper/editBox");
    game.hand.type("今晚守城");
}

void chooseADonation(TestHud& game) {
    server::giveItem(game.player, GuildDefine::GUILD_TOKEN_ID, 3, BagSource::OTHER);
    // The window is opened only after the client has had time to hear of the tokens.
    game.run(0.2);
    uiManager().openUI(Screen::GuildDonateUI);
    game.run(1);
}

void offerAGift(TestHud& game) {
    server::giveItem(game.player, gift, 1, BagSource::OTHER);
    // The check looks for usable items, so the gift has to reach the client before it.
    game.run(0.2);
    Bag::checkHasFastUseItem();
    game.run(1);
}

void openTheMaze(TestHud& game) {
    game.begin(ACTIVITY_ID::MAZE1);
    game.run(1);
    uiManager().openUI(Screen::MazeUI);
    game.run(1);
}

void askForDivorce(TestHud& game) {
    game.server.command("marry");
    waitAndCloseAll(game);
    uiManager().openUI(Screen::MarryEntryUI);
    game.run(1);
    // This only brings up the question. The decision is the "yes" that the test taps later.
    game.hand.tap("MarryEntryUI/divorce");
    game.run(0.5);
}

// Apart from linesSaid(), the last column reads the server's own state and gives 0 or 1, so it
// shows that a decision was carried out, whatever the client believes.
const Decision decisions[] = {
    {"SaysALine", typeALine, "ChatUI/input/defaultInput/send", linesSaid},
    {"WritesTheGuildsBulletin", writeTheBulletin, "GuildBulltinUI/save",
     [](TestHud& game) { return int(server::guildOf(game.player)->bulletin.ends_with("今晚守城")); }},
    {"GivesToTheGuild", chooseADonation, "GuildDonateUI/donate",
     [](TestHud& game) { return int(server::countItem(game.player, GuildDefine::GUILD_TOKEN_ID) == 0); }},
    {"OpensAGiftFromItsCard", offerAGift, "ItemFastUseUI/ui/use",
     [](TestHud& game) { return int(server::countItem(game.player, gift) == 0); }},
    {"Divorces", askForDivorce, "TipsUI/ui/yes",
     [](TestHud& game) { return int(game.player.data.mateRoleId == PlayerId::None); }},
    {"EntersTheMaze", openTheMaze, "MazeUI/enter",
     [](TestHud& game) { return int(game.player.currentPlay() != nullptr); }},
};

// true: only the server's answer is lost; false: the decision itself
struct Decisions : testing::TestWithParam<std::tuple<bool, Decision>> {};
// Makes names such as "Divorces" and "DivorcesAndIsHeard"; without the ending, the two cases of a
// decision would have the same name, which googletest doesn't accept.
std::string nameOf(const testing::TestParamInfo<std::tuple<bool, Decision>>& test) {
    return std::string(std::get<Decision>(test.param).what) + (std::get<bool>(test.param) ? "AndIsHeard" : "");
}
INSTANTIATE_TEST_SUITE_P(He, Decisions, testing::Combine(testing::Bool(), testing::ValuesIn(decisions)), nameOf);

// News that the player must get, although his connection is lost at that moment and nobody has noticed it yet.
struct News {
    const char* what;
    void (*happens)(server::Player&);
    const char* screen;  // shows the news
    // Whether the news is still shown to a player who returns ten hours later.
    bool isTrueForHours;
};

// The function that makes the packet is a template argument, so each sendTo<...> is a plain
// function that fits into `happens`, and builds a new packet whenever it is called.
template <auto make> void sendTo(server::Player& player) { player.send(make()); }
Awards twoStones() { return {{7170001, 2}}; }

// The last three are about a dungeon or maze the player was in, and are no longer shown after ten
// hours; the others are.
const News news[] = {
    {"Flowers", sendTo<[] {
    return SC_FLOWER_ACCEPT{.playerName = "李白", .itemId = PresentFlowerDefine::Flower1ID, .itemNum = 1};
}>,
     "ReceFlowerUI", true},
    {"TheEscortsEnd",
     sendTo<[] { return SC_CONVOY_RESULT{.result = ConvoyEnding::robbed, .who = ConvoyRole::owner, .level = 1}; }>,
     "ConvoyResultUI", true},
    {"ARobbery", sendTo<[] { return SC_CONVOY_ROB_INFO{.ownerName = "李白"}; }>, "TipsUI", true},
    {"ABosssAward", [](server::Player& player) { server::grant(player, twoStones(), BagSource::WORLD_BOSS); },
     "ItemAwardUI2", true},
    {"ABeastsAward", sendTo<[] { return SC_NIANSHOU_AWARD{twoStones()}; }>, "ItemAwardUI", true},
    {"ALostDungeon", sendTo<[] { return SC_DUP_EXIT_PROMPT{}; }>, "DupFailUI", false},
    {"PassedWaves", sendTo<[] { return SC_DUP_EXP_REPORT{.wave = 3, .awards = twoStones()}; }>, "ShowAwardUI", false},
    {"TheMazesGoal", sendTo<[] { return SC_FINAL_RESULT{80}; }>, "MazeAccountUI", false},
};

struct NewsDuringALostConnection : testing::TestWithParam<News> {};
INSTANTIATE_TEST_SUITE_P(Of, NewsDuringALostConnection, testing::ValuesIn(news),
                         [](const auto& test) { return std::string(test.param.what); });

// How often the words were shown in the middle of the screen or in the system channel.
int timesTold(TestHud& game, const std::string& words) {
    auto holds = [&](const std::string& line) { return line.find(words) != std::string::npos; };
    auto isOfIt = [&](const ChatVo& line) { return holds(line.content); };
    // Adds up both places, so words that appear in both count twice.
    return int(std::ranges::count_if(game.said(), holds) +
               std::ranges::count_if(kept<ChatInfo>().getChannelData(ChannelType::SYSTEM), isOfIt));
}

}

TEST_P(Decisions, AreCarriedOutInSpiteOfALostConnection) {
    const auto& [isHeard, decision] = GetParam();
    TestHud game(60);
    game.logIn();
    waitAndCloseAll(game);
    decision.prepare(game);
    (isHeard ? game.server.switches.silent = true : game.server.switches.blackout = 8);
    game.hand.tap(decision.button);
    // Just longer than the blackout of 8.
    game.run(8.1);
    // A silent server has received the decision but its answer is missing. Only a cut makes the
    // client connect again and find out; after a blackout this isn't needed.
    if (isHeard) game.server.dropAll();
    game.server.switches.silent = false;
    EXPECT_TRUE(game.until([&] { return decision.times(game) > 0; }));
    // Time for a repeated decision to arrive too. Checking at once would miss a line that is said
    // twice.
    game.run(5);
    EXPECT_EQ(decision.times(game), 1);
}

TEST_P(NewsDuringALostConnection, ReachesThePlayerOnceWhileItIsTrue) {
    const News& one = GetParam();
    for (int hoursLate : {0, 10}) {
        TestHud game(60);
        game.logIn();
        waitAndCloseAll(game);
        game.server.switches.blackout = 8;
        // The news has to fall into the blackout, before the client has noticed anything.
        game.run(0.5);
        one.happens(game.player);
        game.server.skip(hoursLate * 3600);
        auto isShown = [&] { return uiManager().isUIOpened(one.screen); };
        // until() tells whether the window appeared in time. Without a delay it must appear for
        // all news; after ten hours only if isTrueForHours is set, and otherwise it must stay
        // away.
        EXPECT_EQ(game.until(isShown, 20), hoursLate == 0 || one.isTrueForHours) << hoursLate;
        closeAll(game);
        // Another reconnect must not bring the same news again, so the first delivery has to be
        // remembered.
        game.reconnect();
        EXPECT_FALSE(game.until(isShown, 5)) << "a second time";
    }
}

TEST(WhatOthersDo, IsReportedOnceAfterThePlayersReturn) {
    // Once he is cut off without having left, and once he has gone back to the title screen and
    // logs in later.
    for (bool isAway : {false, true}) {
        TestHud game(60);
        game.logIn();
        game.server.command("marry");
        waitAndCloseAll(game);
        // Both are looked up while he is still married and a member; after the divorce and the
        // dismissal his own data no longer leads to them.
        server::Player& mate = *game.server.find(game.player.data.mateRoleId);
        const server::Guild& guild = *server::guildOf(game.player);
        if (isAway) game.returnToTitle();
        else game.server.switches.blackout = 8;
        game.run(0.5);
        mate.ask(CS_CHAT_PRIVATE{game.player.id, {"保重"}});
        mate.ask(CS_DIVORCE_APPLY{});
        game.server.find(server::Guild(guild).master().id)->ask(CS_MEMBER_DELETE{{game.player.id}});
        // Lost, and sent again after the reconnect, before the server tells of the divorce and the dismissal.
        if (!isAway) network().sendMsg(CS_SEND_CHAT{ServerChannel::world, {"有人吗"}});
        game.run(8);
        if (isAway) game.logIn();
        for (const char* words : {"的姻缘已经解除", "请出了"}) {
            EXPECT_TRUE(game.until([&] { return timesTold(game, words) > 0; })) << words;
        }
        game.run(5);
        // If the server kept the news after telling it, this second return would tell it again and
        // raise the count below.
        game.reconnect();
        game.run(3);
        EXPECT_EQ(timesTold(game, "的姻缘已经解除"), isAway)
            << "after a logout the chat has the news; otherwise only a short message told it, which has gone";
        const PrivateChatVo* talk = kept<ChatInfo>().findPrivateChat(mate.id);
        ASSERT_TRUE(talk);
        // One message in spite of two returns: it was neither lost nor delivered twice.
        EXPECT_EQ(talk->messages.size(), 1u);
    }
}
