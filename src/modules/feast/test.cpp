/*
 * Plays feasts from both ends. The TestHud tests act through the client's screens and scene and
 * check the outcome against the server's own tallies; the two tests about a host talk to a
 * server::Game through a Peer; the last one hands a single message to a bare client. Time passes
 * either by run and until, which play it through, or by skip, which jumps the server's clock. The
 * tests about eating start the feast with begin, bring the player to map 103 and look there for a
 * monster of one of the two table templates.
 */
#include "core/ui/ListView.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/TestHud.h"
#include "modules/feast/Feast.h"
#include "modules/item/Tips.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/TaskInfo.h"
#include "platform/engine/Input.h"
#include "protocol/MailProtocol.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/view/scene/tests/Heard.h"
#include "server/Deeds.h"
#include "server/Place.h"
#include "tests/Peer.h"
#include "tests/TempFolder.h"

TEST(Feast, ANoticeLeadsToATableWhereThePlayerEats) {
    TestHud game;
    game.player.setLevel(60);
    game.begin(ACTIVITY_ID::FEAST);
    game.run(1);
    game.hand.tap("ActivityOpenUI/ui/goto");
    ASSERT_TRUE(game.untilOn(103, 200));
    ASSERT_TRUE(game.untilIdle(60));

    EXPECT_TRUE(game.shows("guideWordTips"));

    // The table's name says whose feast it is.
    ActorId table = ActorId::None;
    // Either template may be the one standing in the scene, so both are tried. If both are there,
    // the second one wins.
    for (int tid : {FeastDefine::Feast_Monster_Tid1, FeastDefine::Feast_Monster_Tid2}) {
        if (ActorId found = sceneProxy().getRoleIdByTemplateId(tid); found != ActorId::None) table = found;
    }
    ASSERT_NE(table, ActorId::None);
    int tid = sceneProxy().getMonsterConfig(table)->id;
    EXPECT_NE(Feast::getFeastNameStrByTid(tid), "");

    std::int64_t fame = game.player.data.fame;
    // Counts only gathers from this table's template. The player starts without any, so the tally
    // can be compared with the number of the dish itself.
    auto eaten = [&] { return server::tally(game.player, server::Did::gather, tid).ever; };
    Heard<Event::MainUIShowCollectBar> bar;
    for (int dish = 1; dish <= 3; ++dish) {
        sceneProxy().playerAutoCollect(table);
        EXPECT_TRUE(game.until([&] { return eaten() == dish; }));
        game.run(0.5);
    }
    EXPECT_EQ(bar.last->singDescribe, "品尝中");
    EXPECT_GT(game.player.data.fame, fame);
    // Forgets the bar of the third dish. Otherwise the check below would find that one and
    // couldn't tell whether the fourth attempt had shown a bar of its own.
    bar.last.reset();
    sceneProxy().playerAutoCollect(table);
    EXPECT_TRUE(game.until([&] { return game.hasSaid(50125001); }));
    EXPECT_FALSE(bar.last) << "he hears it before he has sat through another dish";
    EXPECT_EQ(eaten(), 3);
}

// Eats at the tables of the player's map straight on the server, without walking or collecting. A
// table is a monster there, so damage equal to its whole hp finishes it at once. The second at the
// end gives the client time to hear of it.
static void eatAtEachTable(TestHud& game) {
    for (server::Actor* one : game.player.where().place->actors()) {
        // For an actor that is no monster, monster() is null, hence the check before its tid is
        // read.
        int tid = one->monster() ? one->monster()->tid : 0;
        bool isTable = tid == FeastDefine::Feast_Monster_Tid1 || tid == FeastDefine::Feast_Monster_Tid2;
        if (isTable) server::hurt(*one, game.player, one->data.hp);
    }
    game.run(1);
}

TEST(Feast, AfterTheLastDishQuestsGoOnWithoutAnotherInvitation) {
    TestHud game(38);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    game.begin(ACTIVITY_ID::FEAST);
    game.run(1);
    activities().go(ACTIVITY_ID::FEAST);
    ASSERT_TRUE(game.untilOn(103, 60));
    // The wait is twice the span after which quests go on by themselves, so a missing quest is due
    // to the feast and not to a wait that was too short.
    game.run(2 * TaskDefine::FREE_AUTO_TASK_TIME);
    EXPECT_FALSE(taskInfo().getDoingTaskId()) << "he sits at the table";
    eatAtEachTable(game);
    EXPECT_TRUE(
        game.until([] { return taskInfo().getDoingTaskId().has_value(); }, 2 * TaskDefine::FREE_AUTO_TASK_TIME + 5));
    // Logs in afresh, so that the answer below can't come merely from what the client remembered
    // of the dishes.
    game.logIn();
    game.run(1);
    EXPECT_FALSE(activities().wantsNotice(ACTIVITY_ID::FEAST));
}

TEST(Feast, TheLastDishAnnouncesTheNextFeast) {
    constexpr int nextAtTheHour = 50125006, nextTomorrow = 50125008, day = 86400;
    TestHud game;
    game.player.setLevel(60);
    game.goTo(103, {1800, 1140});
    // One minute past eight on the server's day: 8 * 3600 + 60 = 28860 seconds after its start.
    std::int64_t start = game.server.dayStart() + 8 * 3600 + 60;
    // Adding a day before the remainder keeps the skip from being negative. At 07:00 it is 3660
    // seconds, to 08:01 today; at 10:00 it is 28860 - 36000 + 86400 = 79260 seconds, to 08:01
    // tomorrow.
    game.server.skip((start - game.server.now() + day) % day);
    game.begin(ACTIVITY_ID::FEAST);
    // The rounds take place shortly after 8, 9 and 10 o'clock. The first two feasts are followed
    // by another one on the same day; the one at ten is the last, so its text must speak of
    // tomorrow.
    for (int hour : {8, 9, 10}) {
        game.run(2);
        eatAtEachTable(game);
        EXPECT_TRUE(game.hasSaid(hour < 10 ? nextAtTheHour : nextTomorrow)) << hour;
        game.server.skip(3600);  // as if the computer had slept
    }
}

TEST(Feast, AutoFightStopsForAFeastAndCanGoOnAfterwards) {
    TestHud game(58);
    game.begin(ACTIVITY_ID::FEAST);
    game.run(1);
    game.goTo(103, {1190, 1690});
    onHook().startHookByCondition();
    game.run(2);
    // Without this the later check that auto-fight has stopped would also pass if it had never
    // begun.
    ASSERT_TRUE(onHook().getIsAutoBattle());
    Feast::gotoFeast();
    game.run(1);
    ASSERT_TRUE(game.untilIdle(60));
    EXPECT_FALSE(onHook().getIsAutoBattle());

    // No template is given, as a dish from either table will do.
    auto dishes = [&] { return server::tally(game.player, server::Did::gather).ever; };
    ActorId table = sceneProxy().getRoleIdByTemplateId(FeastDefine::Feast_Monster_Tid1);
    if (table == ActorId::None) table = sceneProxy().getRoleIdByTemplateId(FeastDefine::Feast_Monster_Tid2);
    // Worked out once, before both taps. The second tap thus hits the same point of the window
    // even though the map has moved under it.
    Vec2 finger = sceneProxy().toWindow(sceneProxy().getRoleByRoleId(table)->getPosition() + Vec2{0, 25});
    for (int tap = 0; tap < 2; ++tap) {  // a double tap, while the map scrolls
        input().began(0, finger);
        input().ended(0, finger);
        game.run(0.3);
    }
    // Two taps must come to one dish: the second may neither break off the collecting nor count
    // again.
    ASSERT_TRUE(game.until([&] { return dishes() == 1; }));
    // Taken just before auto-fight starts again, so kills from the first fight can't satisfy the
    // check.
    std::int64_t killed = server::tally(game.player, server::Did::kill).ever;
    onHook().startHookByCondition();
    EXPECT_TRUE(game.until([&] { return server::tally(game.player, server::Did::kill).ever > killed; }, 40));
}

// The server's answer takes a second. Meanwhile auto-fight mustn't lead the player away from the table.
TEST(Feast, AutoFightGoesOnAfterADishAndAfterARefusedOne) {
    constexpr int textFull = 50125001, dishesPerFeast = 3;
    TestHud game(58);
    game.begin(ACTIVITY_ID::FEAST);
    game.goTo(103, {1905, 795});
    game.run(1);
    // From here on the server answers late, which opens the gap in which auto-fight could walk
    // off.
    game.server.switches.slow = 1;
    onHook().startHookByCondition();
    ActorId table = sceneProxy().getRoleIdByTemplateId(FeastDefine::Feast_Monster_Tid1);
    if (table == ActorId::None) table = sceneProxy().getRoleIdByTemplateId(FeastDefine::Feast_Monster_Tid2);
    auto eaten = [&] { return server::tally(game.player, server::Did::gather).ever; };
    auto killed = [&] { return server::tally(game.player, server::Did::kill).ever; };
    // Four rounds: the first three must each raise the tally to the round's number, the fourth
    // must bring the refusal instead.
    for (int dish = 1; dish <= dishesPerFeast + 1; ++dish) {
        SCOPED_TRACE(dish);
        // Starts collecting between two attacks. The result isn't checked, so if the wait runs out
        // the round goes on all the same.
        game.until([] { return sceneProxy().getPlayerState() != StateConsts::States::Attack; });
        sceneProxy().playerAutoCollect(table);
        EXPECT_TRUE(game.until([&] { return dish <= dishesPerFeast ? eaten() == dish : game.hasSaid(textFull); }, 20));
        // Read only after the server's answer. A kill made while the player was still waiting at
        // the table therefore doesn't count as going on.
        std::int64_t before = killed();
        EXPECT_TRUE(game.until([&] { return killed() > before; }, 30));
    }
}

TEST(Feast, ABookingForTomorrowIsListed) {
    TestHud game;
    game.player.set(UPDATE_GOLD, 1000);
    uiManager().openUI(Screen::FeastUI);
    game.run(0.5);
    const std::string times = "FeastUI/panelbooktime/";
    // No kind is chosen yet, so the page of hours must stay shut and the screen must ask for a
    // kind.
    game.hand.tap("FeastUI/gobooktime");
    EXPECT_TRUE(game.hasSaid(50329));
    // Gives the path of a row for the hand to tap. Rows are counted from 1, and the item's own
    // name is looked up because the list decides it.
    auto rowOfList = [&](const std::string& list, int number) {
        return list + "/inner/" + dynamic_cast<ListView&>(game.hand.find(list)).getItem(number)->getName();
    };
    game.hand.tap(rowOfList("FeastUI/panelbooktype/booktypelist", 2));
    game.hand.tap("FeastUI/panelbooktype/gotobooktime");
    game.run(0.3);
    // The page of hours is open now but no hour is chosen, so finishing is refused as well.
    game.hand.tap(times + "finish");
    EXPECT_TRUE(game.hasSaid(50330));

    // FeastUI puts tomorrow's hours after today's, so the last row is the last hour of tomorrow.
    // It has to be scrolled into view before it can be tapped.
    int last = dynamic_cast<ListView&>(game.hand.find(times + "booktimelist")).getItemNum();
    dynamic_cast<ListView&>(game.hand.find(times + "booktimelist")).jumpToItem(last);
    game.run(0.1);
    game.hand.tap(rowOfList(times + "booktimelist", last));
    game.hand.tap(times + "finish");
    game.run(0.3);
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    EXPECT_EQ(game.player.data.gold, 1000 - 288);
    // Booking makes the screen fetch the hours again; itemimg2 marks an hour as the player's own.
    EXPECT_TRUE(game.hand.find(rowOfList(times + "booktimelist", last) + "/itemimg2").isShown());

    game.hand.tap("FeastUI/mybook");
    game.run(0.5);
    EXPECT_EQ(game.text(rowOfList("FeastBookUI/itemlist", 1) + "/feastname"), "琼林盛宴");
    EXPECT_TRUE(game.hand.find(rowOfList("FeastBookUI/itemlist", 1) + "/flyto").isShown());
}

TEST(Feast, AnOfflineHostStillGetsTheReward) {
    TestClient client;  // has the data tables that the server reads
    server::Game game;
    server::Player& host = *game.create(game.store.account("a"), "青莲", SEX_MAN, 60);
    Peer before(game);
    game.enter(*before.session, host);
    SC_FEAST_INFO offer = before.ask<SC_FEAST_INFO>(CS_FEAST_INFO{1}).value();
    CS_FEAST_BOOK wish{.feastType = 1, .index = offer.tomorrow.at(0).index};
    EXPECT_EQ(before.ask<SC_FEAST_BOOK>(wish).value().result, FEAST_BOOKED);
    // Three days reach well past any hour of tomorrow, so the feast has come and gone before the
    // host enters again.
    game.skip(3 * 86400);

    Peer after(game);
    game.enter(*after.session, host);
    EXPECT_EQ(after.ask<SC_FEAST_INFO>(CS_FEAST_INFO{1}).value().booked, 0);
    std::vector<MailVo> mails = after.ask<SC_MAIL_LIST>(CS_MAIL_LIST{}).value().list;
    // Exactly one: the reward must be neither lost nor sent twice.
    EXPECT_EQ(std::ranges::count(mails, lang(50125003), &MailVo::title), 1);
}

TEST(Feast, ABookedFeastGoesOnAfterARestartAndRewardsItsHostOnce) {
    TestClient client;  // has the data tables that the server reads
    TempFolder folder;
    PlayerId id{};
    {
        // This server ends with the block. The ones in the loop below can know of the booking only
        // through players.db.
        server::Game game(folder / "players.db");
        server::Player& host = *game.create(game.store.account("a"), "青莲", SEX_MAN, 60);
        id = host.id;
        Peer peer(game);
        game.enter(*peer.session, host);
        FeastSlot slot = peer.ask<SC_FEAST_INFO>(CS_FEAST_INFO{1}).value().tomorrow.at(0);
        peer.ask<SC_FEAST_BOOK>(CS_FEAST_BOOK{.feastType = 1, .index = slot.index});
        // Moves the clock to one minute past the booked hour of tomorrow. For a slot at 12 that is
        // 12 * 3600 + 60 = 43260 seconds after tomorrow's start.
        game.skip(game.dayStart(1) + slot.hour * 3600 + 60 - game.now());
    }
    // Two restarts fall within the booked hour and one comes an hour later. The table bears the
    // host's name in the first two and no longer in the third, while the number of reward mails
    // stays at one throughout.
    for (int hoursLater : {0, 0, 1}) {
        server::Game game(folder / "players.db");
        game.lively = true;  // feasts begin by the timetable
        game.skip(hoursLater * 3600);
        server::Player& host = *game.find(id);
        Peer peer(game);
        game.enter(*peer.session, host);
        auto table = peer.next<SC_FEAST_TABLE_INFO>(3);
        ASSERT_TRUE(table);
        EXPECT_EQ(table->playerName == host.data.playerName, hoursLater == 0);
        std::vector<MailVo> mails = peer.ask<SC_MAIL_LIST>(CS_MAIL_LIST{}).value().list;
        EXPECT_EQ(std::ranges::count(mails, lang(50125003), &MailVo::title), 1);
    }
}

// An index is year, month, day, hour and minute in digits, so its order is the order of time. Two
// bookings for 19:30 are put in order by feast type, and the entry that is no time at all is
// dropped.
TEST(Feast, BookingsAreSortedByTime) {
    TestClient game;
    game.receive(
        SC_FEAST_MY_BOOK_INFO{{{"202403051930", 2}, {"202403051930", 1}, {"202403041200", 1}, {"nonsense", 1}}});
    std::vector<std::string> order;
    for (const BookedFeast& feast : *kept<FeastInfo>().myBookList)
        order.push_back(feast.index + "/" + std::to_string(feast.feastType));
    EXPECT_EQ(order, (std::vector<std::string>{"202403041200/1", "202403051930/1", "202403051930/2"}));
}
