/*
 * Plays the mailbox from end to end: the tests put mails or items in on the server's side, let the
 * game run, and then check the chat window, the messages and the bag. Requests come from touches
 * in the window or, where only the server's rules matter, directly from player.ask. Several tests
 * first fill the bag with swords, so that granted items overflow into a mail and taking away one
 * sword frees exactly one place.
 */
#include "config/ItemDefine.h"
#include "modules/chat/ChatFixture.h"
#include "modules/chat/mail/MailInfo.h"
#include "server/Awards.h"

static void fillBag(ChatGame& game) {
    std::vector<BagUnit> swords;
    for (int pos = 1; pos <= server::bagCapacity(game.player); ++pos)
        swords.push_back({.itemTId = sample::sword, .pos = pos, .cnt = 1});
    server::setUnits(game.player, BagType::BAG, swords);
    game.run(0.2);
    uiManager().closeUnanchoredUI();
}

// The titles as the client has them, in the order of its list.
static std::vector<std::string> titles() {
    std::vector<std::string> all;
    for (const MailVo& mail : kept<MailInfo>().getMailList()) all.push_back(mail.title);
    return all;
}

TEST(Mail, ReadTakeAllAndDelete) {
    ChatGame game;
    game.emptyBag();
    server::sendMail(game.player, "甲", "", {{sample::stone, 3}});
    server::sendMail(game.player, "乙", "", {{sample::potion, 2}});
    server::sendMail(game.player, "丙", "<b>见字如面");
    game.run(1);
    game.press("bottommid/chat/newmail");
    game.run(0.5);
    // Three unread mails, two with attachments: the badge shows the greater number.
    EXPECT_EQ(game.chatText("unreadmailflag/txtunreadnum"), "3");
    // A moment of the fifteen days is over, so 14 full days are left.
    EXPECT_EQ(game.chatText("conent/mail/inner/item1/txtmailremaindertime"), "14天");
    // Nothing can be deleted yet, as the three mails are unread.
    game.touch("input/maildelete/deleteallmail");
    EXPECT_TRUE(game.hasSaid(86611));

    game.touch("conent/mail/inner/item1");
    EXPECT_EQ(game.chatText("conent/maildetail/mailcontent/txtmaildetailcontent"), "&lt;b&gt;见字如面");
    // 丙 was sent last and stands first, so there is no mail before it, and a message says so. The
    // opposite drag leads on to 乙, and the third one back to 丙, which is then deleted.
    game.hand.drag("350,550", "350,450");
    EXPECT_TRUE(game.hasSaid(10951));
    game.hand.drag("350,450", "350,550");
    EXPECT_EQ(game.chatText("conent/title/titletxt"), "乙");
    EXPECT_TRUE(game.sees("conent/maildetail/receive") && !game.sees("conent/maildetail/delete"));
    game.hand.drag("350,550", "350,450");
    game.touch("conent/maildetail/delete");
    // 乙 is newer but has been read, so the unread 甲 now stands before it.
    EXPECT_EQ(titles(), list<std::string>("甲", "乙"));
    EXPECT_EQ(game.chatText("unreadmailflag/txtunreadnum"), "2");  // a read mail counts until its attachments are taken

    game.touch("input/maildelete/allreceive");
    game.run(0.6);
    EXPECT_EQ(game.itemsIn("ShowAwardUI"), list(sample::stone, sample::potion));
    EXPECT_EQ(Bag::getCntByItemTId(sample::stone), 3);
    // the window with the awards replaces the message
    EXPECT_TRUE(!game.hasSaid(100131) && !game.sees("unreadmailflag"));
    uiManager().closeUI(Screen::ShowAwardUI);
    game.run(0.5);
    // Taking also ends the unread state: 甲 was never opened, and yet it can be deleted now.
    game.touch("input/maildelete/deleteallmail");
    EXPECT_TRUE(titles().empty() && game.sees("conent/mail/nomialflag"));
}

TEST(Mail, ANewPlayerGetsTheWelcomeMail) {
    constexpr int textWelcome = 50115019;
    EXPECT_EQ(TestGame(1).mailed(textWelcome).size(), 1u);
}

TEST(Mail, ATapForTheFormerMailDoesntDeleteTheNext) {
    ChatGame game;
    server::sendMail(game.player, "甲", "见字如面");
    server::sendMail(game.player, "乙", "", {{sample::stone, 3}});
    game.openChat(ChannelType::MAIL);
    game.touch("conent/mail/inner/item1");
    // The place is noted while 乙 shows its button for the attachments. The drag then turns to 甲,
    // which has none, and the tap on the old place follows at once.
    Vec2 at = game.hand.place("ChatUI/conent/maildetail/receive");
    game.hand.drag("350,450", "350,550");
    EXPECT_EQ(game.chatText("conent/title/titletxt"), "甲");
    game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
    game.run(0.3);
    // The tap came too early to count for 甲, so both mails are still there.
    EXPECT_EQ(titles(), list<std::string>("乙", "甲"));
}

TEST(Mail, ItemsWithoutRoomAreCollectedInOneMail) {
    ChatGame game;
    game.emptyBag();
    fillBag(game);
    // The bag is full, so the stones go straight into an overflow mail.
    server::grant(game.player, {{sample::stone, 3}}, BagSource::OTHER);
    game.openChat(ChannelType::MAIL);
    game.touch("conent/mail/inner/item1");
    EXPECT_TRUE(game.sees("conent/maildetail/receive"));
    // The second overflow replaces the first mail: its 3 stones and these 4 make 7, next to the
    // potion.
    server::grant(game.player, {{sample::stone, 4}, {sample::potion, 1}}, BagSource::OTHER);
    game.run(0.5);
    EXPECT_TRUE(game.sees("conent/mail"));  // the list is back, as the mail that the player was reading was replaced
    server::sendMail(game.player, "盘缠", "", {{BINDGOLD_CARD_TID, 50}});
    game.run(0.5);
    EXPECT_EQ(titles(), list<std::string>("盘缠", lang(50115017)));

    game.touch("input/maildelete/allreceive");  // one mail is refused, but the other's award is shown
    game.run(0.6);
    EXPECT_TRUE(game.hasSaid(50115015));
    game.run(1);  // the award is shown after the message
    EXPECT_EQ(game.itemsIn("ShowAwardUI"), list(BINDGOLD_CARD_TID));

    server::takeItem(game.player, sample::sword, 1);  // leaves room for one of the two
    game.player.ask(CS_MAIL_RECEIVE{});
    // The stones share the one free place as a pile of 7, and the potion returns in a new overflow
    // mail.
    EXPECT_EQ(server::countItem(game.player, sample::stone), 7);
    server::takeItem(game.player, sample::sword, 1);
    // The second request finds nothing to take. The counts below would be higher if a mail could
    // be emptied twice.
    for (int twice = 0; twice < 2; ++twice) game.player.ask(CS_MAIL_RECEIVE{});
    EXPECT_EQ(server::countItem(game.player, sample::stone), 7);
    EXPECT_EQ(server::countItem(game.player, sample::potion), 1);
    uiManager().closeUI(Screen::ShowAwardUI);
    game.run(0.5);
    game.touch("input/maildelete/allreceive");
    game.run(0.6);
    EXPECT_TRUE(game.hasSaid(50115037)) << "nothing is left to take";
}

TEST(Mail, LootWithoutRoomStaysSellable) {
    ChatGame game;
    game.emptyBag();
    fillBag(game);
    // This source isn't loot, so the potion gets a mail apart from the stones that follow.
    server::grant(game.player, {{sample::potion, 1}}, BagSource::OTHER);
    game.run(5);
    // The first stone starts the loot mail and is announced; the second comes a few seconds later,
    // well within the pause of 600 seconds, and isn't.
    for (int first : {1, 0}) {  // during auto-fight, the player isn't told of each piece
        server::grant(game.player, {{sample::stone, 1}}, BagSource::PASS_DUP);
        game.run(0.1);
        EXPECT_EQ(game.hasSaid(50115016), first);
        game.run(5);
    }
    // Two mails wait, and each round frees a place for one of them.
    for (int taken = 0; taken < 2; ++taken) {
        server::takeItem(game.player, sample::sword, 1);
        game.player.ask(CS_MAIL_RECEIVE{});
    }
    for (const BagUnit& pile : server::unitsOf(game.player, BagType::BAG)) {
        if (pile.itemTId == sample::stone) EXPECT_EQ(pile.isBind, ITEM_NO_BING_KEY);
        else EXPECT_EQ(pile.isBind, ITEM_BING_KEY) << pile.itemTId;
    }
    EXPECT_EQ(server::countItem(game.player, sample::stone), 2);
    EXPECT_EQ(server::countItem(game.player, sample::potion), 1);
}

TEST(Mail, AttachmentsThatFitIntoNoPileStayInTheirMail) {
    constexpr int tripleExp = 5040002;
    constexpr std::int64_t year2100 = 4102444800;
    // `taken` is how many of the attached piece join the pile: none if loot meets a bound pile or
    // if the expiry differs, one if both are unbound or the attachment isn't loot.
    const struct {
        BagUnit pile;  // the only one in the full bag that has room
        Award attached;
        BagSource source;
        int taken;
    } cases[] = {
        {{.itemTId = sample::stone, .isBind = ITEM_BING_KEY}, {sample::stone}, BagSource::PASS_DUP, 0},
        {{.itemTId = sample::stone, .isBind = ITEM_NO_BING_KEY}, {sample::stone}, BagSource::PASS_DUP, 1},
        {{.itemTId = sample::stone, .isBind = ITEM_BING_KEY}, {sample::stone}, BagSource::OTHER, 1},
        {{.itemTId = tripleExp}, {.itemTId = tripleExp, .validTime = year2100}, BagSource::SHOP_BUY, 0},
    };
    for (const auto& one : cases) {
        ChatGame game;
        fillBag(game);
        // Granted while swords fill every place, so that it goes into a mail. Only then does the
        // pile replace the sword at position 1; the other way round, the piece could join the pile
        // directly.
        server::grant(game.player, {one.attached}, one.source);
        BagUnit pile = one.pile;
        pile.pos = pile.cnt = 1;
        server::setUnit(game.player, BagType::BAG, pile);
        game.openChat(ChannelType::MAIL);
        game.player.ask(CS_MAIL_RECEIVE{});
        game.run(0.5);
        EXPECT_EQ(server::countItem(game.player, pile.itemTId), 1 + one.taken) << &one - cases;
        // A taken mail stays in the list, and a refused one isn't sent anew, so there is one mail
        // in either case.
        EXPECT_EQ(titles().size(), 1u) << &one - cases;
    }
}

TEST(Mail, AMailThatExpiresMeanwhileLeavesNoBadge) {
    ChatGame game;
    server::sendMail(game.player, "甲", "", {{sample::stone, 3}});
    // Each of the fifteen days is cut by 10 seconds, which leaves 150 in the end, less the short
    // runs. The skip of 200 below then passes the limit.
    for (int day = 1; day <= mailLifetime / secondsOfDay; ++day) {
        game.server.skip(secondsOfDay - 10);  // in the end the mail has two minutes left
        game.run(0.1);
    }
    ASSERT_TRUE(contains(titles(), "甲"));
    game.server.skip(200);
    game.openChat(ChannelType::MAIL);
    EXPECT_FALSE(contains(titles(), "甲"));
    // Compared with the list and not with 0, so that other mails that came in the skipped days
    // don't matter.
    EXPECT_EQ(game.chatText("unreadmailflag/txtunreadnum"), std::to_string(titles().size()));
}

TEST(Mail, MailWaitsForOfflinePlayersAndExpiresAfterFifteenDays) {
    ChatGame game;
    game.otherLeaves();
    // The mail is stored although its receiver is away; the counts follow after the login.
    server::sendMail(game.other, "甲", "", {{sample::stone, 3}});
    game.otherEnters();
    EXPECT_EQ(game.peer->next<SC_MAIL_NUM>(2).value().noGetItem, 1);
    // a mail can't be deleted while it has attachments
    EXPECT_TRUE(game.peer->ask<SC_MAIL_RESPONSE>(CS_MAIL_DELETE{{1}}).value().mailIds.empty());
    // Exactly the lifetime is enough: a mail is kept only while its time plus the lifetime is
    // greater than now.
    game.server.skip(mailLifetime);
    game.run(0.1);
    std::vector<MailVo> left = game.peer->ask<SC_MAIL_LIST>(CS_MAIL_LIST{}).value().list;
    EXPECT_EQ(std::ranges::count(left, "甲", &MailVo::title), 0);
}
