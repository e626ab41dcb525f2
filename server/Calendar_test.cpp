#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/dress/DressServer.h"
#include "modules/mount/MountServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "modules/title/TitleServer.h"
#include "protocol/DressProtocol.h"
#include "protocol/DupTeamProtocol.h"
#include "protocol/FestivalGamesProtocol.h"
#include "protocol/FirstChargeProtocol.h"
#include "protocol/GuildMineProtocol.h"
#include "protocol/MailProtocol.h"
#include "protocol/OpenActivityProtocol.h"
#include "protocol/OperateActivityProtocol.h"
#include "protocol/PlayHallProtocol.h"
#include "protocol/TitleProtocol.h"
#include "protocol/WelfareHallProtocol.h"
#include "server/Activities.h"
#include "server/Deeds.h"
#include "server/World.h"
#include "tests/Peer.h"
#include "tests/TempFolder.h"
#include "tests/TestClient.h"

using namespace server;

namespace {

constexpr std::int64_t day = 86400, aWednesdayMorning = 1714528800;  // 2024-05-01, 10:00 in China
constexpr int inTheYear2000 = -8887, inTheYear2037 = 4646;           // days from that Wednesday

struct ServerCalendar : testing::Test {
    void start(int onDay) {
        peer.reset();
        game.reset();
        clock = aWednesdayMorning + onDay * day;
        game.emplace(folder / "players.db", [this] { return clock; });
        game->pass(0);
    }
    void enter() {
        Player* player = game->find("青莲");
        if (!player) player = game->create(game->store.account("a"), "青莲", SEX_MAN, 60);
        peer.emplace(*game);
        game->enter(*peer->session, *player);
    }

    TempFolder folder;
    TestClient client;  // the server reads its data tables
    std::int64_t clock = 0;
    std::optional<Game> game;
    std::optional<Peer> peer;
};

}

TEST_F(ServerCalendar, AClockThatWasWrongOnceMovesNoDay) {
    const struct {
        const char* what;
        std::vector<int> starts;
        int openDay;
    } cases[] = {
        {"right", {0, 1, 2}, 3},
        {"away for three weeks", {0, 1, 22}, 23},
        {"there once a week: the opening week begins anew once", {0, 7, 14, 21}, 15},
        {"the first start was too early", {inTheYear2000, 0}, 1},
        {"the first start was a month too early, and the next days come", {-30, 0, 1, 2}, 3},
        {"the first start was too late", {inTheYear2037, 0, 1}, 2},
        {"too late for a day", {0, 1, inTheYear2037, 1, 2}, 3},
        {"too early: the latest day goes on", {0, 1, inTheYear2000}, 2},
        {"too early, and right again", {0, 1, inTheYear2000, 2}, 3},
        {"too early each day, as without a battery", {0, 1, inTheYear2000, inTheYear2000, inTheYear2000, 4}, 5},
        {"too late for two days: the second right day counts", {0, 1, inTheYear2037, inTheYear2037 + 1, 2, 3}, 4},
    };
    for (const auto& [what, starts, openDay] : cases) {
        for (int start : starts) this->start(start);
        EXPECT_EQ(game->openDay(), openDay) << what;
        game.reset();
        for (const char* file : {"players.db", "players.db.copy"}) std::filesystem::remove(folder / file);
    }
}

TEST_F(ServerCalendar, AClockThatWasAheadOnceLeavesNoWaitAndTakesNothing) {
    for (int before : {0, 1}) {
        start(before);
        enter();
        sendMail(*game->find("青莲"), "盘缠", "");
        peer->ask<SC_GET_MONTH_AWARD>(CS_GET_MONTH_AWARD{SignInAward::day});
    }
    start(inTheYear2037);
    enter();
    game->command("stamina 5");
    peer->ask<SC_MINING_INFO>(CS_MINING_INFO{});
    game->command("recharge 60");
    game->command("buff 1110301");
    giveTitle(*game->find("青莲"), 1813001);
    giveDress(*game->find("青莲"), 21010004, 1, true);
    peer->ask<SC_CHARGE_AWARD_INFO>(CS_GET_CHARGE_AWARD{});

    start(2);
    enter();
    EXPECT_LE(buffsOf(*game->find("青莲")).at(0).activeTime - game->now(), 30 * day);
    EXPECT_EQ(peer->next<SC_MONTH_AWARD_INFO>().value().totalDay, 2);
    auto titles = peer->ask<SC_PLAYER_TITLE_DATA>(CS_PLAYER_TITLE_DATA{}).value().owned;
    EXPECT_LE(std::ranges::max(titles, {}, &OwnedTitle::endTime).endTime - game->now(), 100 * day);
    auto costumes = peer->ask<SC_DRESS_INFO>(CS_DRESS_INFO{}).value().list;
    EXPECT_LE(std::ranges::max(costumes, {}, &OwnedDress::endTime).endTime - game->now(), 300 * day);
    game->command("stamina 5");
    std::int64_t stamina = peer->next<SC_MULTIDUP_STAMINA_INFO>().value().stamina.refreshStaminaTime.seconds;
    EXPECT_LE(stamina - game->now(), 3600);
    EXPECT_LE(peer->ask<SC_MINING_INFO>(CS_MINING_INFO{}).value().refreshTime - game->now(), 2 * 3600);
    std::vector<MailVo> mails = peer->ask<SC_MAIL_LIST>(CS_MAIL_LIST{}).value().list;
    EXPECT_EQ(std::ranges::count(mails, "盘缠", &MailVo::title), 2);

    start(3);
    enter();
    EXPECT_EQ(peer->next<SC_CHARGE_AWARD_INFO>().value().phase, FIRST_CHARGE_PHASE_DAY);
}

TEST_F(ServerCalendar, ATitleAndACostumeCanBeRenewedAfterSomeDaysAway) {
    constexpr int titleOfADay = 1813001, costume = 21010004;
    for (int onDay : {0, 1, 5}) {  // on the last one, the server doesn't trust the clock yet
        start(onDay);
        enter();
        if (onDay == 0) continue;
        giveTitle(*game->find("青莲"), titleOfADay);
        giveDress(*game->find("青莲"), costume, 1, true);
    }
    auto titles = peer->ask<SC_PLAYER_TITLE_DATA>(CS_PLAYER_TITLE_DATA{}).value().owned;
    EXPECT_GE(std::ranges::find(titles, titleOfADay, &OwnedTitle::titleId)->endTime, clock + day);
    auto costumes = peer->ask<SC_DRESS_INFO>(CS_DRESS_INFO{}).value().list;
    EXPECT_GE(std::ranges::find(costumes, costume, &OwnedDress::dressId)->endTime, clock + day);
}

TEST_F(ServerCalendar, ANewDayAndWeekBeginIfTheServerOpensAnew) {
    for (int onDay : {0, 8}) {
        start(onDay);
        enter();
        EXPECT_EQ(game->openDay(), 1);
        EXPECT_TRUE(peer->ask<SC_GET_MONTH_AWARD>(CS_GET_MONTH_AWARD{SignInAward::day})) << onDay;
        auto hit = peer->ask<SC_KICKEGG_OPENONE>(CS_KICKEGG_OPENONE{1});
        EXPECT_TRUE(hit && hit->result == 0) << "each week begins with whole eggs";
    }
}

TEST_F(ServerCalendar, ActivitiesBeginAnewWithTheServer) {
    for (int onDay : {0, 8}) {
        start(onDay);
        enter();
        constexpr int killsByBots = 3, firstDay = 1;
        EXPECT_TRUE(peer->ask<SC_GET_KILLBOSS_AWARD>(CS_GET_KILLBOSS_AWARD{killsByBots})) << onDay;
        int signIn = operatedId(*game, ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD);
        EXPECT_EQ(peer->ask<SC_SIGN_IN_GET_REWARD>(CS_SIGN_IN_GET_REWARD{signIn, firstDay}).value().result, 0) << onDay;
    }
}

TEST_F(ServerCalendar, MailsOfAFirstStartInAnEarlierYearStay) {
    for (int onDay : {inTheYear2000, 0, 1}) {
        start(onDay);
        enter();
        if (onDay == inTheYear2000) sendMail(*game->find("青莲"), "盘缠", "");
    }
    std::vector<MailVo> mails = peer->ask<SC_MAIL_LIST>(CS_MAIL_LIST{}).value().list;
    EXPECT_EQ(std::ranges::count(mails, "盘缠", &MailVo::title), 1);
}

TEST_F(ServerCalendar, AnActivityOfMidnightIsAnnouncedTheEveningBefore) {
    constexpr int worldBoss = 305;
    start(0);
    game->lively = true;
    clock += 13 * 3600 + 3300;  // to 23:55
    enter();
    std::vector<ActivityStateRecord> states = peer->next<SC_ACTIVITY_DATA>().value().list;
    auto boss = std::ranges::find(states, worldBoss, &ActivityStateRecord::id);
    EXPECT_EQ(boss->state, ACTIVITY_STATE_READY);
    EXPECT_EQ(boss->time, 300);
}

// Summer time makes a Sunday an hour shorter or longer. The other zones are far from UTC.
TEST(ServerTimetable, KeepsToTheClocksOfEachZone) {
    constexpr int afternoonActivity = 300;  // from 13:00 on
    TempFolder folder;
    for (const char* zone : {"CET-1CEST,M3.5.0,M10.5.0/3", "<+13>-13", "<+14>-14", "<-11>11"}) {
        setenv("TZ", zone, 1);
        tzset();
        Client client({.content = contentFolder(), .userFolder = folder.path});
        std::int64_t now = 0;
        Game game(":memory:", [&now] { return now; });
        game.lively = true;
        for (engine::DateTime sunday : {engine::DateTime{2024, 3, 31}, {2024, 10, 27}}) {
            auto turnTo = [&](int hour, int minute) {
                now = client.clock.time({sunday.year, sunday.month, sunday.day, hour, minute});
            };
            turnTo(12, 59);
            int week = weekOf(game);
            EXPECT_FALSE(isActivityTime(game, afternoonActivity)) << zone;
            turnTo(13, 0);
            EXPECT_TRUE(isActivityTime(game, afternoonActivity)) << zone;
            turnTo(23, 59);
            EXPECT_EQ(weekOf(game), week) << zone;
            turnTo(24, 0);
            EXPECT_EQ(weekOf(game), week + 1) << zone;
        }
    }
    unsetenv("TZ");
    tzset();
}

TEST(ServerTimetable, ADayContinuesInAnotherTimeZone) {
    constexpr int textRace = 50147009;
    TempFolder folder;
    const struct {
        const char* zone;
        double onDay;
        bool hasAward;  // of the race
        int mailCount;  // for ranks in the races of earlier days
    } starts[] = {
        {"<+08>-8", 0, true, 0},    {"<+09>-9", 0, false, 0},
        {"<+01>-1", 0, false, 0},   {"<+08>-8", 0.6, true, 1},  // 00:24 of the next day
        {"<+01>-1", 0.6, false, 1},                             // the evening before
        {"<+09>-9", 1, false, 1},   {"<+01>-1", 2, false, 2},
    };
    for (auto [zone, onDay, hasAward, mailCount] : starts) {
        SCOPED_TRACE(testing::Message() << zone << " on day " << onDay);
        setenv("TZ", zone, 1);
        tzset();
        Client client({.content = contentFolder(), .userFolder = folder.path});
        Game game(folder / "players.db", [onDay] { return aWednesdayMorning + std::int64_t(onDay * day); });
        game.pass(0);
        Player* known = game.find("青莲");
        Player& player = known ? *known : *game.create(game.store.account("a"), "青莲", SEX_MAN, 60);
        Peer peer(game);
        game.enter(*peer.session, player);
        if (!known) {
            game.command("recharge 60");
            for (MountType line : {TYPE_ZQ, TYPE_XY}) setLineStep(player, line, 45);
        }
        if (known && onDay == 0) {
            EXPECT_EQ(player.data.dayCharge, 60);
            EXPECT_EQ(peer.next<SC_CHARGE_AWARD_INFO>().value().charge_num, 60);
        }
        bool isPaid = peer.ask<SC_KAIFU_RANK_AWARD>(CS_KAIFU_RANK_AWARD{}).has_value();
        EXPECT_EQ(isPaid, hasAward);
        std::vector<MailVo> mails = peer.ask<SC_MAIL_LIST>(CS_MAIL_LIST{}).value().list;
        EXPECT_EQ(std::ranges::count(mails, lang(textRace), &MailVo::title), mailCount);
    }
    unsetenv("TZ");
    tzset();
}
