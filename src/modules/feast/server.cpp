/*
 * Sells the hours of the feast activity to players and runs the feasts. A booking is checked, paid
 * for and kept in the world's FeastBookings until its hour is over. While the activity runs,
 * FeastPlay picks the current hour, rewards the hosts, lays the tables and sends the news to
 * everyone online; without a booking, a bot hosts. Each table that a player finishes counts as a
 * dish in his EatenDishes, up to a limit for each hour. The start of an hour ties these together:
 * it identifies the booking, the running hour and the dish count.
 */
#include "config/ActivityRow.h"
#include "config/FeastRow.h"
#include "config/SystemParamRow.h"
#include "core/utils/Lang.h"
#include "core/utils/Time.h"
#include "core/utils/TimeWindows.h"
#include "modules/chat/ChatServer.h"
#include "modules/feast/Feast.h"
#include "modules/playHall/PlayHallDefine.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Place.h"
#include "server/TownPlay.h"

#include <cmath>
#include <numbers>

namespace server {

// maxBookings limits the feasts still to come, over all kinds. One that has begun no longer
// counts.
constexpr int dishesPerGuest = 3, maxBookings = 2, secondsPerBot = 7, hour = 3600;
constexpr int textFull = 50125001, textInvitation = 50125002, textThanksTitle = 50125003, textThanks = 50125004;
constexpr int textMoreDishes = 50125005, textLastDish = 50125006, textLastFeast = 50125008;
constexpr int dishAwards = 3310701;

// ---- bookings

struct HostedFeast {
    std::int64_t start = 0;
    int feastType = 0;
    PlayerId host{};
    int announces = 0, invites = 0;
    bool isHostRewarded = false;  // the host gets his reward once, when the feast begins
    RECORD(start, feastType, host, announces, invites, isHostRewarded)
};

struct FeastBookings {
    std::vector<HostedFeast> list;  // a feast stays until its hour is over, so that it goes on after a restart
    RECORD(list)

    const HostedFeast* at(std::int64_t start, int feastType) const {
        // At most one feast matches, because bookFeast refuses a start and kind that are already
        // taken.
        return findIf(list,
                      [&](const HostedFeast& feast) { return feast.start == start && feast.feastType == feastType; });
    }
};

static FeastBookings& bookings(Game& game) { return game.world<FeastBookings>(); }

// The player's feasts that haven't begun yet.
static std::vector<HostedFeast> bookingsOf(Player& player) {
    // A copy, so that the filter below leaves the world's list whole.
    std::vector<HostedFeast> own = bookings(player.game).list;
    std::erase_if(own, [&player](const HostedFeast& feast) {
        return feast.host != player.id || feast.start <= player.game.now();
    });
    return own;
}

static auto dateOf(std::int64_t moment) { return gameClock().dateTime(moment); }

// These digits name a start in both directions: slotsOf sends them to the client, and bookFeast
// compares them with the request. Both must use the same form.
static std::string startAsDigits(std::int64_t start) {
    auto date = dateOf(start);
    return fmt::format("{:04}{:02}{:02}{:02}{:02}", date.year, date.month, date.day, date.hour, date.min);
}

static std::vector<std::int64_t> startsOf(std::int64_t midnight) {
    std::vector<std::int64_t> starts;
    for (TimeWindow window : parseWindows(conf::activity_all().at(ACTIVITY_ID::FEAST).open_week)) {
        // One start for each full step of 60 minutes, with the window's end left out: a window
        // from 600 to 720 gives 10:00 and 11:00. beginHour searches the result by halves, so the
        // starts must ascend.
        for (int minute = window.from; minute < window.to; minute += 60)
            starts.push_back(Time::onDay({midnight}, minute * 60).seconds);
    }
    return starts;
}

static std::vector<FeastSlot> slotsOf(Game& game, std::int64_t midnight, int feastType) {
    std::vector<FeastSlot> slots;
    for (std::int64_t start : startsOf(midnight)) {
        auto date = dateOf(start);
        FeastSlotStatus status = bookings(game).at(start, feastType) ? FEAST_SLOT_BOOKED : FEAST_SLOT_FREE;
        // Comes after the booking check on purpose: a feast that has begun is closed, whether
        // somebody booked it or not.
        if (start <= game.now()) status = FEAST_SLOT_CLOSED;
        slots.push_back({startAsDigits(start), date.year, date.month, date.day, date.hour, date.min, status});
    }
    return slots;
}

static void onCSFeastInfo(Player& player, const CS_FEAST_INFO& request) {
    const FeastRow* row = conf::feast_config().find(request.feastType);
    // An unknown kind gets no answer at all.
    if (!row) return;
    Game& game = player.game;
    player.send(SC_FEAST_INFO{.feastType = row->id,
                              .costType = int(row->cost.at(0)),
                              .cost = row->price(),
                              .tables = row->table_number,
                              .guests = row->number,
                              .today = slotsOf(game, game.dayStart(), row->id),
                              .tomorrow = slotsOf(game, game.dayStart(1), row->id),
                              .booked = int(bookingsOf(player).size())});
}

static FeastBookResult bookFeast(Player& player, const CS_FEAST_BOOK& request) {
    Game& game = player.game;
    const FeastRow* row = conf::feast_config().find(request.feastType);
    if (!row) return FEAST_NOT_BOOKABLE;
    // Today and tomorrow can be booked, the same two days that onCSFeastInfo offers.
    std::vector<std::int64_t> starts = startsOf(game.dayStart()), later = startsOf(game.dayStart(1));
    starts.insert(starts.end(), later.begin(), later.end());
    // The request's text is compared with the starts worked out here and is never parsed, so a
    // time outside the schedule finds nothing.
    auto* start = findIn(starts, request.index, startAsDigits);
    if (!start || *start <= game.now()) return FEAST_NOT_BOOKABLE;
    if (bookings(game).at(*start, row->id)) return FEAST_TAKEN;
    if (bookingsOf(player).size() >= maxBookings) return FEAST_TOO_MANY;
    // Paying is the last check, so that no refusal above costs anything. When it fails, the result
    // names the currency that the kind asks for.
    if (!player.pay(row->costsGold() ? UPDATE_GOLD : UPDATE_BIND_GOLD, row->price()))
        return row->costsGold() ? FEAST_NO_GOLD : FEAST_NO_BIND_GOLD;
    // Any value other than 1 is stored as 0, which leaves the option off.
    bookings(game).list.push_back({*start, row->id, player.id, request.announces == 1, request.invites == 1});
    return FEAST_BOOKED;
}

static void onCSFeastBook(Player& player, const CS_FEAST_BOOK& request) {
    player.send(SC_FEAST_BOOK{bookFeast(player, request)});
}

static void onCSFeastMyBookInfo(Player& player, const CS_FEAST_MY_BOOK_INFO&) {
    SC_FEAST_MY_BOOK_INFO mine;
    for (const HostedFeast& feast : bookingsOf(player)) {
        mine.list.push_back({startAsDigits(feast.start), feast.feastType});
    }
    player.send(mine);
}

static void rewardHost(Game& game, HostedFeast& feast) {
    // Sets the mark and reads its old value in one step, so a second call for the same feast does
    // nothing. The argument must be the entry in the world's list, since a mark on a copy would be
    // lost.
    if (std::exchange(feast.isHostRewarded, true)) return;
    const FeastRow& row = conf::feast_config().at(feast.feastType);
    if (Player* host = game.find(feast.host)) sendMail(*host, lang(textThanksTitle), lang(textThanks), row.host_awards);
}

// If nobody was online during a feast, its host has still paid, and gets the reward now.
static void closePastFeasts(Game& game) {
    // A feast that starts at 19:00 is past from 20:00 on, that second included.
    auto isPast = [&game](const HostedFeast& feast) { return feast.start + hour <= game.now(); };
    // Rewards come before the erasing, which drops the host's id along with the entry.
    for (HostedFeast& feast : bookings(game).list) {
        if (isPast(feast)) rewardHost(game, feast);
    }
    std::erase_if(bookings(game).list, isPast);
}

// ---- the feasts of an hour

struct EatenDishes {
    std::int64_t hour = 0;
    int count = 0;
    RECORD(hour, count)
};

struct FeastPlay : TownPlay {
    using TownPlay::TownPlay;
    // Copies of the booked feasts of this hour, or the single feast of a bot, which never enters
    // FeastBookings.
    std::vector<HostedFeast> running;
    std::int64_t hourStart = 0;

    void onBegin() override {
        TownPlay::onBegin();
        beginHour();
        every(1, [this] {  // by the clock, as timers stand still while the computer sleeps
            // Compares moments instead of counting an hour, so after a long sleep one call goes
            // straight to the hour that now holds the clock. Once endTime is reached, no further
            // hour begins.
            if (game.now() > hourStart + hour && game.now() < endTime) beginHour();
        });
        every(secondsPerBot, [this] {
            std::vector<Monster*> tables = livingMonsters();
            bool invitesGuests =
                std::ranges::any_of(running, [](const HostedFeast& feast) { return feast.invites == 1; });
            // One bot goes to a random table each time, or two if any running feast was booked
            // with invitations. Both draw from the same list, so they may get the same table.
            for (int guests = invitesGuests ? 2 : 1; guests > 0 && !tables.empty(); --guests)
                sendBotTo(*game.dice.pick(tables));
        });
    }

    void beginHour() {
        closePastFeasts(game);
        // Last hour's tables must go before layTables adds the new ones.
        for (Monster* table : livingMonsters()) table->remove();
        std::vector<std::int64_t> starts = startsOf(game.dayStart());
        // Finds the first start after now, so the one before it is the current hour. With starts
        // at 19:00 and 20:00, 19:20 gives 19:00, and exactly 20:00 gives 20:00. If no start has
        // come yet, the hour begins now.
        auto next = std::ranges::upper_bound(starts, game.now());
        hourStart = next == starts.begin() ? game.now() : *std::prev(next);
        running.clear();
        for (HostedFeast& feast : bookings(game).list) {
            if (feast.start != hourStart) continue;
            // Marks the stored entry before it is copied into running, so that closePastFeasts
            // won't reward the host again.
            rewardHost(game, feast);
            running.push_back(feast);
        }
        if (running.empty()) {
            // The hours since the epoch choose the kind, so it changes from one hour to the next
            // and is the same after a restart. With two kinds, an even count gives kind 1 and an
            // odd one kind 2.
            int feastType = 1 + int(hourStart / hour) % int(conf::feast_config().rows().size());
            std::vector<Player*> bots = game.bots();
            // chosen by the hour, so that it is the same bot after a restart
            Player& host = *bots.at(std::size_t(hourStart / hour) % bots.size());
            running.push_back({hourStart, feastType, host.id, 1});
        }
        for (const HostedFeast& feast : running) layTables(feast);
        for (Player* player : game.online()) {
            // The new hourStart must be set by now: tell reads the dish count through eaten, which
            // clears it for the new hour, so everyone gets a full list again.
            for (const HostedFeast& feast : running) tellTable(*player, feast);
            tell(*player);
        }
    }
    // Never before now, so that the remaining seconds in tell can't be negative when the next hour
    // is late.
    std::int64_t hourEnd() const { return std::max(hourStart + hour, game.now()); }

    static int tableOf(int feastType) {
        return feastType == 1 ? FeastDefine::Feast_Monster_Tid1 : FeastDefine::Feast_Monster_Tid2;
    }

    void layTables(const HostedFeast& feast) {
        const FeastRow& row = conf::feast_config().at(feast.feastType);
        Spot middle = townSpot({row.pos.at(0), row.pos.at(1)});
        for (int i = 0; i < row.table_number; ++i) {
            // Spreads the tables evenly over an ellipse around the middle. The half step turns the
            // ring: four tables stand at 45, 135, 225 and 315 degrees, the first about 120 across
            // and 78 along the other axis.
            double angle = 2 * std::numbers::pi * (i + 0.5) / row.table_number;
            // Where nobody can stand, the table is drawn in towards the middle by 0.7 at a time.
            // The loop ends once the distance is 1 or less, after 15 steps at most, and the table
            // is then placed there without a further check.
            Vec2 aside{170 * float(std::cos(angle)), 110 * float(std::sin(angle))};
            while (aside.length() > 1 && !middle.place->canStandAt(middle.at + aside)) aside = aside * 0.7f;
            spawn(tableOf(feast.feastType), {middle.place, middle.at + aside}).remainsAfterGathering = true;
        }
        if (Player* host = game.find(feast.host); host && feast.announces)
            announce(game, {textInvitation, {param::player(*host), param::text(row.banquet_type)}});
    }

    // A player who has eaten all his dishes gets an empty list until the next hour.
    void tell(Player& player) {
        // The client adds these seconds to its server clock to get the end of the hour.
        SC_FEAST_ACTIVITY news{int(hourEnd() - game.now()), {}};
        for (const HostedFeast& feast : running) {
            if (!isFull(player)) news.activityInfo.push_back({feast.feastType});
        }
        player.send(news);
    }
    void tellTable(Player& player, const HostedFeast& feast) {
        Player* host = game.find(feast.host);
        if (!host) return;
        auto date = dateOf(feast.start);
        player.send(SC_FEAST_TABLE_INFO{.tableTid = tableOf(feast.feastType),
                                        .year = date.year,
                                        .month = date.month,
                                        .day = date.day,
                                        .hour = date.hour,
                                        .minute = date.min,
                                        .playerName = host->data.playerName,
                                        .guessMaxNum = conf::feast_config().at(feast.feastType).number,
                                        .feastType = feast.feastType});
    }

    // The count is cleared on the first look in a new hour, so no timer has to reset it: two
    // dishes from 19:00 read as none at 20:00. Returns the player's own record, which onKill
    // raises directly.
    EatenDishes& eaten(Player& player) {
        EatenDishes& record = player.get<EatenDishes>();
        if (record.hour != hourStart) {
            record.hour = hourStart;
            record.count = 0;
        }
        return record;
    }
    bool isFull(Player& player) { return eaten(player).count >= dishesPerGuest; }

    void onHurt(Actor&, Actor& by, std::int64_t& damage) override {
        Player* player = by.player();
        if (!player || player->isBot()) return;
        // Zero damage keeps the table from being finished, so onKill can't count a dish for a
        // player who may not take part.
        if (!mayTakePartOrSay(*player)) return void(damage = 0);
        if (!isFull(*player)) return;
        damage = 0;
        player->sayError(textFull);
    }

    void onKill(Actor& table, Actor& by) override {
        Player* player = by.player();
        if (!player || player->isBot()) return;
        // Counted first, as the messages and isFull below rely on the new number.
        int dishes = ++eaten(*player).count;
        // Joining is reported with the first dish of each hour, not with each one.
        if (dishes == 1) did(*player, {Did::join, activity});
        // After the first dish the text says 2, after the second 1. The third gets a text that
        // depends on whether another hour follows before the activity ends.
        if (dishes < dishesPerGuest) player->tell(textMoreDishes, {std::to_string(dishesPerGuest - dishes)});
        else player->tell(hourEnd() < endTime ? textLastDish : textLastFeast);
        int feastType = table.monster()->tid == FeastDefine::Feast_Monster_Tid1 ? 1 : 2;
        // Sends the empty list that tells the client to stop leading him to the tables.
        if (isFull(*player)) tell(*player);
        // The award row follows the kind: 3310701 for kind 1 and 3310702 for kind 2.
        grant(*player, awardsOf(game, dishAwards + feastType - 1), BagSource::FEAST);
    }
};

static void onCSFeastActivity(Player& player, const CS_FEAST_ACTIVITY&) {
    // Outside the activity there is no FeastPlay, and the request stays unanswered.
    if (auto* feasts = player.game.running<FeastPlay>()) feasts->tell(player);
}

static void onCSFeastTableInfo(Player& player, const CS_FEAST_TABLE_INFO& request) {
    auto* feasts = player.game.running<FeastPlay>();
    if (!feasts) return;
    for (const HostedFeast& feast : feasts->running) {
        if (FeastPlay::tableOf(feast.feastType) == request.tableTid) feasts->tellTable(player, feast);
    }
}

static const Feature feast("feast", [](Game& game) {
    game.on(onCSFeastInfo);
    game.on(onCSFeastBook);
    game.on(onCSFeastMyBookInfo);
    game.on(onCSFeastActivity);
    game.on(onCSFeastTableInfo);
    // Ended feasts are also settled whenever a player enters, since beginHour runs only during the
    // activity.
    game.onEnter([](Player& player) { closePastFeasts(player.game); });
    game.schedule<FeastPlay>({ACTIVITY_ID::FEAST});
});

}
