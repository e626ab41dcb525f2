/*
 * Keeps a player's daily rewards and pays them out: signing in, time online, stamina at set hours
 * and gift codes, besides the notice at login. Handlers check a claim against the player's
 * records, mark it as taken, then grant the items and answer; a refusal sends an error or, for
 * stamina, a result. Midnight only puts unclaimed sign-in and online awards aside. They are mailed
 * when updatedSignIn or updatedOnline is next called, so code that reads these records should
 * normally go through them. The Feature at the end ties this to logins, leaving, deeds and
 * requests.
 */
#include <cctype>

#include "config/ItemDefine.h"
#include "config/WelfareRow.h"
#include "core/utils/Clock.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/Time.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "protocol/WelfareHallProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Returning.h"

namespace server {

constexpr int textWrongCode = 50162005, textCodeUsed = 50162006, textMissedTitle = 50162007, textMissed = 50162008;

// ---- signing in, by the month

struct SignedMonth {
    int month = 0, year = 0;
    int totalDay = 0;
    std::int64_t chests = 0;
    RECORD(month, year, totalDay, chests)
};

struct SignIn {
    int day = 0, month = 0, year = 0;
    int totalDay = 0;  // days signed in this month
    bool today = false, second = false;
    std::int64_t chests = 0;
    int due = 0;            // row whose second award, earned by a recharge, isn't claimed yet; 0: none
    std::vector<int> owed;  // such rows of earlier days, to be mailed
    SignedMonth before;     // the previous month, restored if the clock goes back past midnight
    RECORD(day, month, year, totalDay, today, second, chests, due, owed, before)
    void newDay() {
        // No player is at hand here, so the award is only put aside and updatedSignIn mails it.
        // totalDay stays, as it runs by the month.
        if (int row = std::exchange(due, 0)) owed.push_back(row);
        today = second = false;
    }
};

// Row 3 is ready from the third signed day on, while bit 2 of chests is 0. Rows without acc_award
// have no chest.
static bool isChestReady(const SignIn& signIn, const MonthAwardRow& row) {
    bool isOpened = signIn.chests >> (row.id - 1) & 1;
    return !row.acc_award.empty() && row.id <= signIn.totalDay && !isOpened;
}

static void mailUnopenedChests(Player& player, SignIn& signIn) {
    constexpr int textMail = 50162009, textMailBody = 50162010;
    Awards left;
    for (const MonthAwardRow& row : conf::month_award_config().rows()) {
        if (!isChestReady(signIn, row)) continue;
        std::ranges::copy(row.acc_award, std::back_inserter(left));
        // Marks the chest as opened, because this month is kept in `before` and may come back;
        // then it must not be paid twice.
        signIn.chests |= std::int64_t(1) << (row.id - 1);
    }
    mailWhatIsLeft(player, textMail, textMailBody, left);
}

static void mailSecondAwards(Player& player, const std::vector<int>& rows) {
    constexpr int textMail = 50162009, textMailBody = 50162011;
    Awards left;
    for (int id : rows)
        if (const MonthAwardRow* row = conf::month_award_config().find(id))
            std::ranges::copy(row->pay_award, std::back_inserter(left));
    mailWhatIsLeft(player, textMail, textMailBody, left);
}

// Use this instead of player.get: it first mails what newDay put aside and then switches the month
// if needed.
static SignIn& updatedSignIn(Player& player) {
    SignIn& signIn = player.get<SignIn>();
    mailSecondAwards(player, std::exchange(signIn.owed, {}));
    auto today = gameClock().dateTime(player.game.now());
    bool isThisMonth = signIn.month == today.month && signIn.year == today.year;
    if (!isThisMonth) {
        mailUnopenedChests(player, signIn);
        SignedMonth last{signIn.month, signIn.year, signIn.totalDay, signIn.chests};
        // Swaps the current month with the kept one. From March to April, April starts at 0 and
        // March is kept; if the clock returns to March, March comes back with its days and chests,
        // and April is kept.
        SignedMonth now = std::exchange(signIn.before, last);
        // The kept month isn't today's, so start from zero. The year counts too, or last year's
        // April would be continued.
        if (now.month != today.month || now.year != today.year) now = {today.month, today.year};
        std::tie(signIn.month, signIn.year, signIn.totalDay, signIn.chests) =
            std::tie(now.month, now.year, now.totalDay, now.chests);
    }
    return signIn;
}

static bool hasRechargedToday(Player& player) { return player.data.dayCharge > 0; }

static void sendSignIn(Player& player) {
    SignIn& signIn = updatedSignIn(player);
    // Remembers the debt while the award can still be claimed. This has to run after a recharge
    // and after a claim, because newDay looks only at `due`: otherwise midnight would mail
    // nothing, or an award already taken.
    signIn.due = signIn.today && !signIn.second && hasRechargedToday(player) ? signIn.totalDay : 0;
    player.send(SC_MONTH_AWARD_INFO{.rechargeState = hasRechargedToday(player),
                                    .totalDay = signIn.totalDay,
                                    .dailyBonusState = signIn.today,
                                    .rechargeBonusState = signIn.second,
                                    .addUpAwardState = signIn.chests});
}

// Marks the requested award as taken, and returns it. None: it can't be claimed.
static std::optional<Awards> takeSignInAward(Player& player, const CS_GET_MONTH_AWARD& request) {
    SignIn& signIn = updatedSignIn(player);
    bool isChest = request.type == SignInAward::chest;
    bool isDay = request.type == SignInAward::day && !signIn.today;
    bool isSecond = request.type == SignInAward::second && signIn.today && !signIn.second && hasRechargedToday(player);
    // With 4 days signed, signing in takes row 5; the second award then finds totalDay at 5 and
    // takes row 5 too. request.day matters only for chests. Past the end of the table there is no
    // row, and nothing gets marked.
    const MonthAwardRow* row = conf::month_award_config().find(isChest ? request.day : signIn.totalDay + isDay);
    if (!row) return {};
    if (isDay) {
        signIn.today = true;
        ++signIn.totalDay;
        did(player, {Did::signIn});
        return row->award;
    }
    if (isSecond) {
        signIn.second = true;
        return row->pay_award;
    }
    if (!isChest || !isChestReady(signIn, *row)) return {};
    signIn.chests |= std::int64_t(1) << (row->id - 1);
    return row->acc_award;
}

static void onCSGetMonthAward(Player& player, const CS_GET_MONTH_AWARD& request) {
    auto award = takeSignInAward(player, request);
    if (!award) {
        sendSignIn(player);  // the client may have missed an answer
        return player.send(SC_ACTIVITY_ERROR{texts::cannotClaimYet});
    }
    grant(player, *award, BagSource::OTHER);
    int day = request.type == SignInAward::chest ? request.day : updatedSignIn(player).totalDay;
    player.send(SC_GET_MONTH_AWARD{request.type, day});
    sendSignIn(player);
}

// ---- being online

struct OnlineDay {
    std::int64_t seconds = 0, since = 0;  // seconds online today before `since`: the login or midnight; 0: offline
    std::vector<int> taken;
    RECORD(seconds, since, taken)
};

struct Online : OnlineDay {
    int day = 0;
    std::vector<OnlineDay> over;  // earlier days whose unclaimed awards must still be mailed
    RECORD(day, seconds, since, taken, over)
    void newDay() {
        // Copies only the OnlineDay part. `since` stays in both: the copy counts up to midnight,
        // while updatedOnline moves today's start to midnight. After a login at 23:50, yesterday
        // gains 600 seconds and today counts from 0:00.
        over.push_back(*this);
        seconds = 0;
        taken.clear();
    }
};

static void mailUnclaimed(Player& player, const OnlineDay& day) {
    std::int64_t midnight = Time::onDay({day.since}, secondsOfDay).seconds;
    std::int64_t seconds = day.seconds + (day.since ? midnight - day.since : 0);
    Awards unclaimed;
    for (const OnlineAwardRow& row : conf::online_award().rows()) {
        if (row.time > seconds || contains(day.taken, row.id)) continue;
        std::ranges::copy(row.online_award, std::back_inserter(unclaimed));
    }
    if (!unclaimed.empty()) sendMail(player, lang(textMissedTitle), lang(textMissed), mergeSame(unclaimed));
}

static Online& updatedOnline(Player& player) {
    Online& online = player.get<Online>();
    for (const OnlineDay& day : std::exchange(online.over, {})) mailUnclaimed(player, day);
    // the clock may have gone back since
    if (online.since) online.since = std::clamp(online.since, player.game.dayStart(), player.game.now());
    return online;
}

static void sendOnline(Player& player) {
    const Online& online = updatedOnline(player);
    player.send(SC_WELFARE_ONLINE{online.seconds, online.since, online.taken});
}

// Closes a session for which no leaving was recorded. If `since` has been moved up to today's
// midnight, the player may have been last seen before it; max then adds 0 rather than a negative
// time.
static void endAtLastSeen(Player& player, OnlineDay& day) {
    std::int64_t since = std::exchange(day.since, 0);
    if (since != 0) day.seconds += std::max<std::int64_t>(0, lastSeen(player) - since);
}

static void beginOnline(Player& player) {
    // Has to precede updatedOnline, which mails these days: with `since` still set, mailUnclaimed
    // would count the player as online until midnight.
    for (OnlineDay& day : player.get<Online>().over) endAtLastSeen(player, day);
    Online& online = updatedOnline(player);
    endAtLastSeen(player, online);
    online.since = player.game.now();
    sendOnline(player);
}

static void endOnline(Player& player) {
    Online& online = updatedOnline(player);
    online.seconds += player.game.now() - std::exchange(online.since, 0);
}

static void onCSGetWelfareOnline(Player& player, const CS_GET_WELFARE_ONLINE& request) {
    Online& online = updatedOnline(player);
    const OnlineAwardRow* row = conf::online_award().find(request.id);
    // Stored seconds plus the running session: 200 from before and 100 since login reach a row of
    // 300.
    bool isEarned = row && online.seconds + player.game.now() - online.since >= row->time;
    if (!isEarned || contains(online.taken, request.id)) {
        sendOnline(player);
        return player.send(SC_ACTIVITY_ERROR{texts::cannotClaimYet});
    }
    online.taken.push_back(request.id);
    grant(player, row->online_award, BagSource::OTHER);
    player.send(SC_GET_WELFARE_ONLINE{request.id});
}

// ---- stamina

struct HandOuts {
    int day = 0;
    std::vector<int> taken;
    RECORD(day, taken)
    void newDay() { taken.clear(); }
};

static void sendHandOuts(Player& player) {
    if (!isOpen(player, WELFARE_POWER_GIVE_OUT)) return;
    SC_WELFARE_GET_POWER_DATA data;
    for (const PhysicalRow& row : conf::send_physical_config().rows()) {
        data.list.push_back({row.id, contains(player.get<HandOuts>().taken, row.id)});
    }
    player.send(data);
}

// The start is included and the end isn't: a row from 12:00 to 14:00 gives at 12:00:00 but no
// longer at 14:00:00. The hours are checked before `taken`, so a second try after the end yields
// notNow.
static PowerResult handOut(Player& player, int id) {
    const PhysicalRow* row = conf::send_physical_config().find(id);
    std::int64_t time = player.game.secondOfDay();
    if (!row || !isOpen(player, WELFARE_POWER_GIVE_OUT)) return PowerResult::closed;
    if (time < row->start_time.seconds() || time >= row->end_time.seconds()) return PowerResult::notNow;
    std::vector<int>& taken = player.get<HandOuts>().taken;
    if (contains(taken, id)) return PowerResult::takenAlready;
    taken.push_back(id);
    grant(player, {{ITEM_STAMINA_ICON, row->item_num}}, BagSource::OTHER);
    return PowerResult::given;
}

static void onCSWelfareGetPower(Player& player, const CS_WELFARE_GET_POWER& request) {
    player.send(SC_WELFARE_GET_POWER{handOut(player, request.id), request.id});
}

// ---- the notice, for players who return on another day. It isn't sent in tests, as it would cover everything.

static void sendNotice(Player& player) {
    bool isFirstDay = player.data.createTime >= player.game.dayStart();
    if (!player.game.lively || isFirstDay || !isOpen(player, WELFAREHALL)) return;
    constexpr int version = 1, title = 50162003, content = 50162004;
    player.send(SC_GAME_NOTICE_INFO{version, lang(title), lang(content)});
}

// ---- gift codes

struct GiftCodes {
    // Holds codes as the table spells them, not as typed; otherwise another spelling would be paid
    // again. There is no newDay, so a code stays used.
    std::vector<std::string> used;
    RECORD(used)
};

// Ignores case and spaces, which phones' keyboards change: "tianxuan " is TIANXUAN.
static const GiftCodeRow* giftCode(std::string typed) {
    // The parameters here and below are unsigned because isspace and tolower are undefined for
    // negative values, which bytes of Chinese text can be as plain char.
    std::erase_if(typed, [](unsigned char letter) { return std::isspace(letter); });
    auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    // Only the typed text loses its spaces, so codes in the table must have none. The whole code
    // has to match; its beginning isn't enough.
    return findIf(conf::gift_code().rows(),
                  [&](const GiftCodeRow& row) { return std::ranges::equal(row.code, typed, isSame); });
}

static void onCSGetCdkey(Player& player, const CS_GET_CDKEY& typed) {
    const GiftCodeRow* row = giftCode(typed.code);
    if (!row) return player.send(SC_ACTIVITY_ERROR{textWrongCode});
    std::vector<std::string>& used = player.get<GiftCodes>().used;
    if (contains(used, row->code)) return player.send(SC_ACTIVITY_ERROR{textCodeUsed});
    used.push_back(row->code);
    grant(player, row->award, BagSource::CDKEY_GIFT);
    player.send(SC_GET_CDKEY{});
}

// ---- events

static void sendWelfare(Player& player) {
    // The first two calls also mail what midnight put aside.
    sendSignIn(player);
    sendOnline(player);
    sendHandOuts(player);
}

// dayCharge must already be raised when the recharge is reported, since sendSignIn derives `due`
// from it.
static void onWelfareDeed(Player& player, const Deed& deed) {
    if (deed.what == Did::recharge) sendSignIn(player);
    if (deed.what == Did::open && deed.target == WELFARE_POWER_GIVE_OUT) sendHandOuts(player);
}

static const Feature welfareHall("welfareHall", [](Game& game) {
    game.onEnter(beginOnline);
    game.onEnter(sendSignIn);
    game.onEnter(sendHandOuts);
    game.onEnter(sendNotice);
    game.onLeave(endOnline);
    game.onNewDay(sendWelfare);
    game.onDeed(onWelfareDeed);
    game.on(onCSGetMonthAward);
    game.on(onCSGetWelfareOnline);
    game.on(onCSWelfareGetPower);
    game.on(onCSGetCdkey);
});

}
