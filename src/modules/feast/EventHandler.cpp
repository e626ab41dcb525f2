/*
 * Keeps the client's knowledge of the feasts and acts on it. The server's answers land in the kept
 * FeastInfo: who hosts each table, which feasts are running and what the player has booked. When
 * the activity opens, the running feasts are requested, and that answer gives gotoFeast its choice
 * of destinations. An empty list of running feasts means that the player has eaten enough, which
 * ends the walk and the notice. When the activity finishes, the hosts and the running feasts are
 * forgotten, while the bookings stay.
 */
#include "config/FeastRow.h"
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "core/utils/Common.h"
#include "core/utils/Random.h"
#include "core/utils/SharedTexts.h"
#include "modules/feast/Feast.h"
#include "modules/feast/ui/FeastBookUI.h"
#include "modules/feast/ui/FeastUI.h"
#include "modules/guide/GuideOverlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/TaskLogic.h"
#include "qkgame/Pursuits.h"
#include "qkgame/WorldNeeds.h"

static constexpr int textTableOf = 50349, textDate = 50321, textToday = 50326, textTomorrow = 50327;
static constexpr int textHowToEat = 50125007, textFull = 50125001;
static constexpr float hintSeconds = 5;
static constexpr int bookTexts[] = {50304, 18096, 50305, 50306, 69912, 50341};  // texts, by FeastBookResult

static constexpr Color todayGreen{37, 238, 61}, tomorrowOrange{255, 156, 0}, tomorrowOnPaper{168, 84, 10};

static FeastInfo& feasts() { return kept<FeastInfo>(); }

// ---- bookings

ServerTime BookedFeast::start() const {
    // The fields give twelve digits and the literal 00 adds the seconds, so 19:30 on 5 March 2024
    // becomes 20240305193000.
    return Time::getTimeByString(fmt::format("{:04}{:02}{:02}{:02}{:02}00", year, month, day, hour, minute));
}

void FeastInfo::setMyBookInfo(const std::vector<FeastBooking>& list) {
    // Starts an empty list even if nothing was booked, because a missing list means that no answer
    // has come yet. Older entries are dropped, so each answer must be complete.
    myBookList.emplace();
    for (const FeastBooking& booking : list) {
        BookedFeast feast{booking.index, booking.feastType};
        // The widths alone separate the numbers: 202403051930 is read as 2024, 3, 5, 19 and 30.
        int read = std::sscanf(booking.index.c_str(), "%4d%2d%2d%2d%2d", &feast.year, &feast.month, &feast.day,
                               &feast.hour, &feast.minute);
        // An index without all five numbers, or a kind that the config lacks, is left out of the
        // list.
        if (read == 5 && conf::feast_config().find(feast.feastType)) myBookList->push_back(feast);
    }
    std::ranges::stable_sort(*myBookList, {}, [](const BookedFeast& feast) {
        return std::tuple(feast.year, feast.month, feast.day, feast.hour, feast.minute, feast.feastType);
    });
}

bool Feast::getIsMyBookInfoByIndex(const std::string& index) {
    // Also false while the server's list hasn't arrived.
    return feasts().myBookList && contains(*feasts().myBookList, index, &BookedFeast::index);
}

std::string Feast::timeOf(int year, int month, int day, int hour, int minute, bool isToday, Ground ground) {
    const bool onPaper = ground == Ground::paper;
    Color today = onPaper ? ink::jadeOnPaper : todayGreen, tomorrow = onPaper ? tomorrowOnPaper : tomorrowOrange;
    Markup tag = getColorTxt(isToday ? today : tomorrow, "（" + lang(isToday ? textToday : textTomorrow) + "）");
    // Only the minute is padded here, so that five past the hour reads 05.
    return richLang(textDate, year, month, day, tag, hour, fmt::format("{:02}", minute));
}

// ---- dinner tables

std::string Feast::getFeastNameStrByTid(int tableTid) {
    auto* known = findIn(feasts().tableInfo, tableTid);
    if (!known) {
        // Each call sends a request until the host is known. onSCFeastTableInfo stores the answer
        // and dispatches FeastUpdate, after which a new call finds the name.
        network().sendMsg(CS_FEAST_TABLE_INFO{tableTid});
        return "";
    }
    const FeastRow* row = conf::feast_config().find(known->feastType);
    return row ? lang(textTableOf, Common::stripServerName(known->playerName), row->banquet_type) : "";
}

static std::string nameOfThing(int tid) {
    bool isTable = tid == FeastDefine::Feast_Monster_Tid1 || tid == FeastDefine::Feast_Monster_Tid2;
    return isTable ? Feast::getFeastNameStrByTid(tid) : "";
}

static void onSCFeastTableInfo(const SC_FEAST_TABLE_INFO& table) {
    feasts().tableInfo[table.tableTid] = table;
    eventBus().dispatch(Event::FeastUpdate{});
}

// ---- running feasts

static void onActivityDataRefresh(const Event::ActivityDataRefresh& event) {
    for (const ActivityStateRecord& record : event.data) {
        if (record.id != ACTIVITY_ID::FEAST) continue;
        if (record.state == ACTIVITY_STATE_OPEN) network().sendMsg(CS_FEAST_ACTIVITY{});
        if (record.state == ACTIVITY_STATE_FINISH) {
            feasts().runingActivity.reset();
            // The hosts belong to this opening only. Without this, getFeastNameStrByTid would find
            // the old ones and request nothing.
            feasts().tableInfo.clear();
        }
    }
}

static void onSCFeastActivity(const SC_FEAST_ACTIVITY& running) {
    // The server sends the seconds that are left, and the end is fixed here on the server's clock.
    feasts().runingActivity = {gameClock().getServerTime() + running.remainTime, running.activityInfo};
}

// False while no feast is known to run, so callers that care must test runingActivity as well.
static bool hasEatenEnough() { return feasts().runingActivity && feasts().runingActivity->activityInfo.empty(); }

void Feast::gotoFeast() {
    using namespace FeastDefine;
    if (!feasts().runingActivity) return refuse(texts::activityNotOpen);
    if (hasEatenEnough()) return refuse(textFull);
    // Filtered as a copy: emptying the stored list would make hasEatenEnough true.
    std::vector<RunningFeast> running = feasts().runingActivity->activityInfo;
    std::erase_if(running,
                  [](RunningFeast feast) { return feast.feastType < 1 || feast.feastType > std::ssize(Feast_Pos); });
    if (running.empty()) return;
    int feastType = running[std::size_t(dice().between(0, int(running.size()) - 1))].feastType;
    // Kinds count from 1 and places from 0, so kind 2 takes the second place, whose coordinates
    // are in rows 193 and 194 of system_param.
    PlaceParams place = Feast_Pos[feastType - 1];
    Vec2 goal{float(conf::systemParam(place.x)), float(conf::systemParam(place.y))};
    auto arrive = [] { GuideInterface::showWordTips(hintSeconds, 0, textHowToEat); };
    // Asked before the windows close, so that a refusal leaves them open.
    if (!TaskLogic::mayLeaveOrSay(Feast_MapId)) return;
    uiManager().closeWindows();
    auto goThere = [=] {
        bool mayFly = sceneProxy().isCanFlyMapPreCheck(Feast_MapId);
        sceneProxy().playerMoveTo(Feast_MapId, goal, {.fly = mayFly, .onArrive = arrive});
    };
    // The pursuit's condition fails as soon as the server sends an empty list or the activity
    // finishes.
    pursuits().begin({.goOn = goThere, .lasts = [] { return feasts().runingActivity && !hasEatenEnough(); }});
}

// ---- booking

static void onSCFeastInfo(const SC_FEAST_INFO& info) {
    if (Panel* screen = uiManager().getOpenedUI(Screen::FeastUI)) static_cast<FeastUI*>(screen)->onFeastInfo(info);
}

static void onSCFeastBook(const SC_FEAST_BOOK& answer) {
    // The result is used as an index into bookTexts, so the range is checked first.
    if (answer.result < 0 || answer.result >= std::ssize(bookTexts)) return;
    if (answer.result != FEAST_BOOKED) return refuse(bookTexts[answer.result]);
    say(bookTexts[FEAST_BOOKED]);
    // The answer carries no booking, so the whole list is requested again, and onSCFeastMyBookInfo
    // replaces the old one.
    network().sendMsg(CS_FEAST_MY_BOOK_INFO{});
    if (Panel* screen = uiManager().getOpenedUI(Screen::FeastUI)) static_cast<FeastUI*>(screen)->onFeastBookSuccess();
}

static void onSCFeastMyBookInfo(const SC_FEAST_MY_BOOK_INFO& mine) {
    feasts().setMyBookInfo(mine.list);
    if (Panel* screen = uiManager().getOpenedUI(Screen::FeastBookUI)) static_cast<FeastBookUI*>(screen)->updateShow();
}

static const Feature feast("feast", [](Client& client) {
    client.on(onSCFeastInfo);
    client.on(onSCFeastBook);
    client.on(onSCFeastTableInfo);
    client.on(onSCFeastActivity);
    client.on(onSCFeastMyBookInfo);
    client.network.ignore("SC_FEAST_TABLE_POS_INFO");
    client.hear(onActivityDataRefresh);
    client.uiManager.add<FeastUI>(Screen::FeastUI, {.isUnused = true});
    client.uiManager.add<FeastBookUI>(Screen::FeastBookUI, {.foreground = Foreground::presentation});
    worldNeeds().thingName = nameOfThing;
    activities().add({ACTIVITY_ID::FEAST}, {.go = Feast::gotoFeast, .wantsNotice = [] { return !hasEatenEnough(); }});
});
