/*
 * Checks that the server's days, weeks and activities survive wrong clocks, other time zones, old
 * saves and long breaks. The fixture ServerCalendar sets the clock by hand and starts the game
 * repeatedly on one database, so that each start finds what the last one saved. Its tests give the
 * player things that expire, start again at another time and compare what is left and how many
 * days were counted. The ServerTimetable tests change the zone of the whole process instead and
 * must put it back at the end.
 */
#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/dress/DressServer.h"
#include "modules/mount/MountServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "modules/title/TitleServer.h"
#include "protocol/DressProtocol.h"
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
// This leads to the first of January 2000.
constexpr int inTheYear2000 = -8887;                                 // days from that Wednesday

constexpr int titleOfADay = 1813001, costume = 21010004;

struct ServerCalendar : testing::Test {
    void start(int onDay) { startAt(24 * onDay); }
    // Restarts the server. Hours may be negative or broken: 14.5 is 00:30 on Thursday in China,
    // and 1 - year is almost a year earlier.
    void startAt(double hours, int zone = 8) {  // since that Wednesday morning
        // The peer holds a session of the game, so it goes first. The old game must be gone before
        // the next one opens the same file.
        peer.reset();
        game.reset();
        clock = aWednesdayMorning + std::int64_t(hours * 3600);
        client.client.clock.setManual(clock * 1000, zone * 3600);
        // The game asks for the time through this function, so changing `clock` moves a running
        // server, too.
        game.emplace(folder / "players.db", [this] { return clock; });
        game->pass(0);
    }
    void enter() {
        Player* player = game->find("青莲");
        // Only the first start of a world creates the player; later ones find the saved one with
        // all that it owns.
        if (!player) player = game->create(game->store.account("a"), "青莲", SEX_MAN, 60);
        peer.emplace(*game);
        game->enter(*peer->session, *player);
    }
    // The things from giveWhatExpires() that the player still has after 70 seconds. By then the server has removed expired ones.
    std::string whatIsLeft() {
        peer->send(CS_MAP_ENTER{});
        for (int second = 0; second < 70; ++second) {
            // Clock and server advance together, second by second, as they would in real play.
            ++clock;
            game->pass(1);
        }
        Player& player = *game->find("青莲");
        std::vector<MailVo> mails = peer->ask<SC_MAIL_LIST>(CS_MAIL_LIST{}).value().list;
        // The words always come in this order, each with a space behind it, because the tests
        // compare the whole string.
        std::string left;
        if (contains(mails, "盘缠", &MailVo::title)) left += "mail ";
        if (ownsTitle(player, titleOfADay)) left += "title ";
        if (ownsDress(player, costume)) left += "costume ";
        if (lineOf(player, TYPE_ZQ).lucky > 0) left += "blessing ";
        return left;
    }
    // Closes the game and deletes its save together with the copy, so that the next case begins
    // with a new world.
    void forget() {
        game.reset();
        for (const char* file : {"players.db", "players.db.copy"}) std::filesystem::remove(folder / file);
    }

    // The order matters: members are destroyed from the last to the first, so the peer goes before
    // its game, and the game before the client's tables and the folder with its file.
    TempFolder folder;
    TestClient client;  // the server reads its data tables
    std::int64_t clock = 0;
    std::optional<Game> game;
    std::optional<Peer> peer;
};

void giveWhatExpires(Player& player) {
    sendMail(player, "盘缠", "");
    // Given three times, the title outlasts an absence of two days, but not one of a week.
    for (int days = 0; days < 3; ++days) giveTitle(player, titleOfADay);
    giveDressQuietly(player, costume, 7);
    GrowthLine& line = lineOf(player, TYPE_ZQ);
    line.lucky = 10;
    // The blessing is the first to go: it ends a day from now, while the costume is given for 7
    // days.
    line.clearedAt = player.game.now() + day;
}

// The latest days as older versions saved them.
struct DaysBefore {
    std::int64_t before = 0, latest = 0, doubted = 0;
    RECORD(before, latest, doubted)
};

}

TEST_F(ServerCalendar, AWrongClockTakesNothingAndGivesNoDayTwice) {
    struct Start {
        double hours;  // shown by the clock
        int zone = 8;
    };
    constexpr double year = 365 * 24, year2000 = 24 * inTheYear2000 + 10;  // at 20:00
    constexpr const char *all = "mail title costume blessing ", *nothing = "";
    // Each case plays the starts of `before`, gives the things, then plays those of `then`. For "a
    // year behind", the clock shows 8759 hours less than the world's latest time; followClock()
    // rounds that to 365 days ahead, and the world goes on an hour later on the same day.
    const struct {
        const char* what;
        std::vector<Start> before;  // the player gets mail, title, costume and blessing at the last of them
        std::vector<Start> then;
        const char* left;
        // The world may go back by some hours, and what waits for a fixed time then waits longer.
        // After Saturday 22:00, a clock on Wednesday 10:00 would give Sunday 10:00 with four days
        // ahead; that would be a new day, so it becomes Saturday 10:00, twelve hours back.
        int longerWait;  // at most, in hours
        // How far today() moves. In "a year ahead for an hour" it rises from the second day by 364
        // and stays there when the clock is right again.
        int newDays;
    } cases[] = {
        {"away for 2 days", {{0}}, {{48}}, "mail title costume ", 0, 2},
        {"away for a week", {{0}}, {{168}}, "mail ", 0, 7},
        {"a year ahead for an hour", {{0}, {24}}, {{year}, {25}}, nothing, 0, 364},
        {"a year behind", {{0}}, {{1 - year}}, all, 0, 0},
        {"a year behind for an hour", {{0}}, {{1 - year}, {2}}, all, 0, 0},
        {"--fast on a Saturday evening", {{84}}, {{0}}, all, 12, 0},
        {"--fast on some days of a week", {{0}, {26}}, {{0}, {27}, {0}, {28}}, all, 0, 0},
        {"an hour back", {{0}}, {{-1}}, all, 1, 0},
        {"an hour back past midnight", {{14.5}}, {{13.5}}, all, 1, 0},
        {"west past midnight", {{14.5}}, {{15, 1}}, all, 0, 0},
        {"west past midnight, home again", {{14.5}}, {{15, 1}, {16}}, all, 0, 0},
        {"east past midnight", {{20, 1}}, {{21}}, all, 0, 1},
        {"west, to where the server's first day was the one before", {{-4}, {26}}, {{27, 1}}, all, 0, 0},
        {"in 2000 at each start, then right", {{0}}, {{year2000}, {1}, {year2000}, {2}}, all, 12, 0},
        {"away for 40 days, while the world is ahead", {{0}, {year}, {1}}, {{40 * 24 + 1}}, nothing, 0, 40},
        {"in 2000, then a year behind", {{0}}, {{year2000}, {1 - year}}, all, 12, 0},
        {"the world is ahead, and the clock in 2000 at each start",
         {{0}, {year}, {1}},
         {{year2000}, {2}, {year2000}, {26}},
         "mail title costume ",
         0,
         1},
    };
    for (const auto& [what, before, then, left, longerWait, newDays] : cases) {
        SCOPED_TRACE(what);
        // These starts only shape the world's past; the player enters at the last one.
        for (auto [hours, zone] : before) startAt(hours, zone);
        enter();
        giveWhatExpires(*game->find("青莲"));
        peer->ask<SC_MINING_INFO>(CS_MINING_INFO{});  // begins to wait for other offers
        int today = game->today(), week = operatedWeek(*game);
        std::string owned;
        std::int64_t wait = 0;
        // Each of these starts is really played for 70 seconds, so a wrong date has its chance to
        // do harm. Only the last one's wait and belongings are compared.
        for (auto [hours, zone] : then) {
            startAt(hours, zone);
            enter();
            // Measured before whatIsLeft() lets time pass, and by the game's time, which may
            // differ from the clock by days.
            wait = peer->ask<SC_MINING_INFO>(CS_MINING_INFO{}).value().refreshTime - game->now();
            owned = whatIsLeft();
        }
        // Two hours are the usual longest wait for new offers.
        EXPECT_LE(wait, (2 + longerWait) * 3600);
        EXPECT_EQ(owned, left);
        EXPECT_EQ(game->today() - today, newDays);
        EXPECT_GE(game->openDay(), 1);
        if (newDays <= 1) EXPECT_EQ(operatedWeek(*game), week) << "what counts for a week would begin anew";
        // 32 hours later exactly one more day must count. That holds in the west, too: after
        // Thursday had begun in China, the clock there went from Wednesday 18:00 to Friday 2:00.
        startAt(then.back().hours + 32, then.back().zone);
        EXPECT_EQ(game->today() - today, newDays + 1) << "on the next day";
        forget();
    }
}

TEST_F(ServerCalendar, AnOlderSaveKeepsEverything) {
    const struct {
        const char* what;
        // Both in days from that Wednesday: when the older version was last played, and when this
        // one opens its save.
        int playedOn, openedOn;
        int newDays;
        const char* left;
        bool endedWithFast = false;  // in May 2024, as always at that time
    } cases[] = {
        {"from the day before", 5, 6, 1, "mail title costume "},
        {"from --fast", 5, 900, 0, "mail title costume blessing "},
        {"opened with --fast", 5, 0, 0, "mail title costume blessing "},
        {"not played for 40 days", 900, 940, 40, ""},
        {"--fast after some real days", 900, 902, 2, "mail title costume ", true},
    };
    for (const auto& [what, playedOn, openedOn, newDays, left, endedWithFast] : cases) {
        SCOPED_TRACE(what);
        for (int onDay : {0, playedOn}) start(onDay);
        enter();
        giveWhatExpires(*game->find("青莲"));
        int today = game->today();
        // Plain division is enough for a day number here: 10:00 in China is 2:00 UTC, on the same
        // date.
        std::int64_t latest = endedWithFast ? aWednesdayMorning / day : clock / day;
        game.reset();
        // Puts the old record in place of the new one while no game is running. It has no first
        // day, so daysRun() has to work that out from the opening.
        Store(folder / "players.db").write(0, "server::DaysRun", savedBytes(DaysBefore{latest - 1, latest, 0}));
        start(openedOn);
        enter();
        EXPECT_EQ(whatIsLeft(), left);
        EXPECT_EQ(game->today() - today, newDays);
        forget();
    }
}

TEST_F(ServerCalendar, ANewDayAndWeekBeginIfTheServerOpensAnew) {
    // The server ran on day 0 only, and 8 is at least 7 days later, so followClock() opens it
    // anew. What was taken on day 0 must then be there again.
    for (int onDay : {0, 8}) {
        start(onDay);
        enter();
        EXPECT_EQ(game->openDay(), 1);
        EXPECT_TRUE(peer->ask<SC_GET_MONTH_AWARD>(CS_GET_MONTH_AWARD{SignInAward::day})) << onDay;
        auto hit = peer->ask<SC_KICKEGG_OPENONE>(CS_KICKEGG_OPENONE{1});
        EXPECT_TRUE(hit && hit->result == GameAnswer::done) << "each week begins with whole eggs";
    }
    // By now the first and the latest day differ, 0 and 8, so the opening stays on day 8: 16 - 8 +
    // 1 = 9.
    start(16);
    EXPECT_EQ(game->openDay(), 9) << "it opens anew only once";
}

TEST_F(ServerCalendar, ActivitiesBeginAnewWithTheServer) {
    // Both awards are taken on day 0 and must be given once more after the second opening on day
    // 8.
    for (int onDay : {0, 8}) {
        start(onDay);
        enter();
        constexpr int killsByBots = 3, firstDay = 1;
        EXPECT_TRUE(peer->ask<SC_GET_KILLBOSS_AWARD>(CS_GET_KILLBOSS_AWARD{killsByBots})) << onDay;
        int signIn = operatedId(*game, ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD);
        EXPECT_EQ(peer->ask<SC_SIGN_IN_GET_REWARD>(CS_SIGN_IN_GET_REWARD{signIn, firstDay}).value().result, Refused::no)
            << onDay;
    }
}

TEST_F(ServerCalendar, MailsOfAFirstStartInAnEarlierYearStay) {
    // The step from 2000 to day 0 is a jump of 8887 days and a second opening. The mail must
    // neither expire by it nor arrive twice.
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
    // Enters only now, so that the states sent on entering are those of five minutes before
    // midnight.
    enter();
    std::vector<ActivityStateRecord> states = peer->next<SC_ACTIVITY_DATA>().value().list;
    auto* boss = findIn(states, worldBoss, &ActivityStateRecord::id);
    EXPECT_EQ(boss->state, ACTIVITY_STATE_READY);
    // The seconds left until midnight.
    EXPECT_EQ(boss->time, 300);
}

// Summer time makes a Sunday an hour shorter or longer. The other zones are far from UTC.
TEST(ServerTimetable, KeepsToTheClocksOfEachZone) {
    constexpr int afternoonActivity = 300;  // from 13:00 on
    TempFolder folder;
    // In TZ the sign is reversed: <+13>-13 is 13 hours ahead of UTC. The first zone has summer
    // time from the last Sunday of March to the last one of October.
    for (const char* zone : {"CET-1CEST,M3.5.0,M10.5.0/3", "<+13>-13", "<+14>-14", "<-11>11"}) {
        setenv("TZ", zone, 1);
        tzset();
        Client client({.content = contentFolder(), .userFolder = folder.path});
        std::int64_t now = 0;
        Game game(":memory:", [&now] { return now; });
        game.lively = true;
        // On these two Sundays the first zone changes its clocks, so noon isn't twelve hours after
        // midnight there. They are in ascending order because one game lives through both.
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
            // Hour 24 of Sunday is the midnight at which Monday and a new week begin.
            turnTo(24, 0);
            EXPECT_EQ(weekOf(game), week + 1) << zone;
        }
    }
    // The environment belongs to the process; later tests would otherwise run in the last zone.
    unsetenv("TZ");
    tzset();
}

TEST(ServerTimetable, ADayContinuesInAnotherTimeZone) {
    constexpr int textRace = 50147009;
    TempFolder folder;
    // One player goes through all these starts in turn. The award is there at the first start of
    // Wednesday and the first of Thursday; going east or west in between must not bring it back.
    // Mails add up, one for each day of the race that is over.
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
        // The clock stands still during a start; only the next start moves it.
        Game game(folder / "players.db", [onDay] { return aWednesdayMorning + std::int64_t(onDay * day); });
        game.pass(0);
        Player* known = game.find("青莲");
        Player& player = known ? *known : *game.create(game.store.account("a"), "青莲", SEX_MAN, 60);
        Peer peer(game);
        game.enter(*peer.session, player);
        // Done once, so that later starts show whether the first day's recharge and ranks were
        // kept.
        if (!known) {
            game.command("recharge 60");
            for (MountType line : {TYPE_ZQ, TYPE_XY}) setLineStep(player, line, 45);
        }
        // Still the same day in each of these zones, so the 60 must not have been reset.
        if (known && onDay == 0) {
            EXPECT_EQ(player.data.dayCharge, 60);
            EXPECT_EQ(peer.next<SC_CHARGE_AWARD_INFO>().value().charge_num, 60);
        }
        // A refused award brings no such answer, so having one means that it was paid.
        bool isPaid = peer.ask<SC_KAIFU_RANK_AWARD>(CS_KAIFU_RANK_AWARD{}).has_value();
        EXPECT_EQ(isPaid, hasAward);
        std::vector<MailVo> mails = peer.ask<SC_MAIL_LIST>(CS_MAIL_LIST{}).value().list;
        EXPECT_EQ(std::ranges::count(mails, lang(textRace), &MailVo::title), mailCount);
    }
    unsetenv("TZ");
    tzset();
}
