// Awards of the war: for tasks, for the day's score, and for places in the rankings. The day's place is paid on the
// next day. Unclaimed awards come by mail, and so does the week's place on Mondays.

#include "config/UnionRow.h"
#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/union/UnionWarServer.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

using namespace Union;

constexpr int secondsOfCampTasks = 180;
constexpr int textMailTitle = 50160021, textMailBody = 50160022, textWeekTitle = 50160023, textWeekBody = 50160024;

struct WarAwards {  // a player's progress and awards of one day
    int day = 0, week = 0;
    std::map<int, int> progress;  // of the personal tasks
    std::vector<int> tasksPaid, campTasksPaid;
    std::int64_t score = 0;
    std::vector<std::int64_t> scoresPaid;
    int place = 0;                      // the player's place in the ranking when he last scored
    int duePlace = 0, isPlacePaid = 0;  // the place on the player's previous day in the war; 1: its award was paid
    int lastCampTaskBefore = 0;         // CampTasks::lastIndex when the player left his former faction
    int weekPlace = 0;                  // his place in the week's ranking when he last scored
    RECORD(day, week, progress, tasksPaid, campTasksPaid, score, scoresPaid, place, duePlace, isPlacePaid,
           lastCampTaskBefore, weekPlace)
};

// The tasks of both factions since the first battle of the day.
struct CampTasks {
    int day = 0, lastIndex = 0;
    std::map<int, std::vector<GvgCampTask>> byFaction;
    RECORD(day, lastIndex, byFaction)
};

static bool has(const auto& list, auto value) { return contains(list, value); }

// ---- awards that are due

static std::vector<GvgPersonalTask> personalTasks(const WarAwards& own) {
    std::vector<GvgPersonalTask> tasks;
    for (const GvgPersonalTaskRow& row : conf::gvg_personal_task_cfg().rows()) {
        auto* progress = findIn(own.progress, row.id);
        tasks.push_back({row.id, row.num, progress ? *progress : 0, has(own.tasksPaid, row.id)});
    }
    return tasks;
}

// A player without a score that day gets nothing for tasks that are done. An open task's time is over if the server
// stopped during the battle.
static std::vector<GvgCampTask> campTasks(Player& player, const WarAwards& own) {
    CampTasks& all = player.game.world<CampTasks>();
    bool hasScored = all.day == own.day && own.score > 0;
    std::vector<GvgCampTask> tasks = all.byFaction[int(player.data.unionId)];
    std::erase_if(tasks, [&](const GvgCampTask& task) {
        if (!conf::gvg_camp_task_cfg().find(task.id)) return true;  // an update has removed it
        if (task.state == GvgCampTaskState::open) return task.time.seconds < player.game.now();
        return !hasScored || task.index <= own.lastCampTaskBefore;
    });
    for (GvgCampTask& task : tasks) task.getstate = has(own.campTasksPaid, task.index);
    return tasks;
}

static const GvgRankingRow* rowOfPlace(int place) {
    auto isFor = [&](const GvgRankingRow& row) { return row.ranking_min <= place && place <= row.ranking_max; };
    return findIf(conf::gvg_ranking_cfg().rows(), isFor);
}

// Marks an award as paid and returns it; empty if it isn't due.
static Awards collect(Player& player, WarAwards& own, GvgAwardKind kind, std::int64_t id) {
    if (kind == GvgAwardKind::personalTask) {
        for (const GvgPersonalTask& task : personalTasks(own)) {
            if (task.id != id || task.progress < task.num || task.state == 1) continue;
            own.tasksPaid.push_back(task.id);
            return conf::gvg_personal_task_cfg().at(task.id).award;
        }
    } else if (kind == GvgAwardKind::campTask) {
        for (const GvgCampTask& task : campTasks(player, own)) {
            if (task.index != id || task.state != GvgCampTaskState::done || task.getstate == 1) continue;
            own.campTasksPaid.push_back(task.index);
            return conf::gvg_camp_task_cfg().at(task.id).award;
        }
    } else if (kind == GvgAwardKind::rank) {
        const GvgRankingRow* row = rowOfPlace(own.duePlace);
        if (row && !std::exchange(own.isPlacePaid, 1)) return row->award;
    } else if (kind == GvgAwardKind::score) {
        for (const GvgScoreRow& row : conf::gvg_score_cfg().rows()) {
            if (row.score != id || own.score < id || has(own.scoresPaid, id)) continue;
            own.scoresPaid.push_back(id);
            return row.award;
        }
    }
    return {};
}

// The place among all who have scored on that day or in that week; 0: the player hasn't scored
static int placeOn(std::int64_t Tally::* time, Player& player) {
    std::int64_t score = tally(player, Did::warScore).*time;
    auto isBetter = [&](Player* one) { return tally(*one, Did::warScore).*time > score; };
    return score == 0 ? 0 : 1 + int(std::ranges::count_if(player.game.everybody(), isBetter));
}

static Awards collectCampTasks(Player& player, WarAwards& own) {
    Awards due;
    for (const GvgCampTask& task : campTasks(player, own))
        std::ranges::copy(collect(player, own, GvgAwardKind::campTask, task.index), std::back_inserter(due));
    return due;
}

static void mailCampTasks(Player& player, WarAwards& own) {
    mailWhatIsLeft(player, textMailTitle, textMailBody, collectCampTasks(player, own));
}

static void mailTheRest(Player& player, WarAwards& own) {
    Awards due = collect(player, own, GvgAwardKind::rank, 0);
    auto add = [&](GvgAwardKind kind, std::int64_t id) {
        std::ranges::copy(collect(player, own, kind, id), std::back_inserter(due));
    };
    for (const GvgPersonalTask& task : personalTasks(own)) add(GvgAwardKind::personalTask, task.id);
    std::ranges::copy(collectCampTasks(player, own), std::back_inserter(due));
    for (const GvgScoreRow& row : conf::gvg_score_cfg().rows()) add(GvgAwardKind::score, row.score);
    mailWhatIsLeft(player, textMailTitle, textMailBody, due);
}

static void mailWeek(Player& player, int place) {
    Awards awards;
    for (const GvgWeekRankingRow& row : conf::gvg_cs_ranking_cfg().rows()) {
        if (row.ranking_min <= place && place <= row.ranking_max) awards = awardsOfWeek(row);
    }
    if (!awards.empty()) sendMail(player, lang(textWeekTitle), lang(textWeekBody, place), awards);
}

// The player's awards of today. The first call of a day mails what he left of the last one.
static WarAwards& warAwards(Player& player) {
    WarAwards& own = player.get<WarAwards>();
    int today = player.game.today(), week = weekOf(player.game);
    if (own.day == today) return own;
    if (own.day == today - 1) own.place = placeOn(&Tally::yesterday, player);
    if (own.week == week - 1) own.weekPlace = placeOn(&Tally::lastWeek, player);
    if (own.day != 0) mailTheRest(player, own);
    if (own.week != week) mailWeek(player, std::exchange(own.weekPlace, 0));
    return own = {.day = today, .week = week, .duePlace = own.place, .weekPlace = own.weekPlace};
}

void settleCampTasks(Player& player) {
    WarAwards& own = warAwards(player);
    mailCampTasks(player, own);
    own.lastCampTaskBefore = player.game.world<CampTasks>().lastIndex;
}

// ---- what clients are told

static std::vector<GvgScoreAward> scoresPaid(const WarAwards& own) {
    std::vector<GvgScoreAward> paid;
    for (std::int64_t score : own.scoresPaid) paid.push_back({score});
    return paid;
}

static void tellAwards(Player& player) {
    WarAwards& own = warAwards(player);
    player.send(SC_GVG_AWARD_PANEL{.personalTasks = personalTasks(own),
                                   .campTasks = campTasks(player, own),
                                   .ranknum = own.duePlace,
                                   .rewardstate = own.isPlacePaid,
                                   .integral = own.score,
                                   .statearr = scoresPaid(own)});
}

static void onCSGvgAwardPanel(Player& player, const CS_GVG_AWARD_PANEL&) { tellAwards(player); }

static void onCSGvgDrawAward(Player& player, const CS_GVG_DRAW_AWARD& request) {
    grant(player, collect(player, warAwards(player), request.kind, request.id), BagSource::OTHER);
    tellAwards(player);
}

// ---- progress

void advance(Player& player, PersonalTaskKind kind) {
    if (player.isBot()) return;
    WarAwards& own = warAwards(player);
    SC_GVG_TASK_UPDATE changed;
    for (const GvgPersonalTask& task : personalTasks(own)) {
        if (conf::gvg_personal_task_cfg().at(task.id).type != kind || task.progress >= task.num) continue;
        changed.list.push_back(task);
        own.progress[task.id] = ++changed.list.back().progress;
    }
    if (!changed.list.empty()) player.send(changed);
}

static void tellCampTasks(Player& player) { player.send(SC_GVG_UNION_TASK_INIT{campTasks(player, warAwards(player))}); }

void updateScoreAwards(Player& player) {
    WarAwards& own = warAwards(player);
    bool hadNone = own.score == 0;
    own.score = tally(player, Did::warScore).today;
    own.place = placeOn(&Tally::today, player);
    own.weekPlace = placeOn(&Tally::week, player);
    player.send(SC_GVG_SCORE_UPDATE{own.score, scoresPaid(own)});
    if (hadNone) tellCampTasks(player);
}

// ---- tasks of the factions

static void tellChanged(Game& game, int faction, const std::vector<int>& indexes) {
    for (Player* player : game.online()) {
        if (indexes.empty() || player->data.unionId != faction) continue;
        // players without a score get the whole list, as completed tasks disappear from it
        if (warAwards(*player).score == 0) {
            tellCampTasks(*player);
            continue;
        }
        SC_GVG_UNION_TASK_UPDATE changed{campTasks(*player, warAwards(*player))};
        std::erase_if(changed.list, [&](const GvgCampTask& task) { return !has(indexes, task.index); });
        player->send(changed);
    }
}

void advance(Game& game, int faction, CampTaskKind kind, int mapId) {
    std::vector<int> changed;
    for (GvgCampTask& task : game.world<CampTasks>().byFaction[faction]) {
        if (task.type != kind || task.state != GvgCampTaskState::open) continue;
        if (kind == CAMP_TASK_TAKE_CITY && task.maxprogress != mapId) continue;
        bool isDone = kind == CAMP_TASK_TAKE_CITY || ++task.progress >= task.maxprogress;
        if (isDone) task.state = GvgCampTaskState::done;
        changed.push_back(task.index);
    }
    tellChanged(game, faction, changed);
}

// A city that the faction can attack from one of its own, or with `isHeld` a city of its own beside one that isn't.
static int chooseCity(Game& game, int faction, bool isHeld) {
    std::vector<int> cities = warMaps();
    std::erase_if(cities, [&](int map) {
        auto isOfTheOtherKind = [&](int other) { return (ownerOf(game, other) == faction) != isHeld; };
        bool isOwn = ownerOf(game, map) == faction;
        return isHome(map) || isOwn != isHeld || std::ranges::none_of(neighboursOf(map), isOfTheOtherKind);
    });
    return cities.empty() ? 0 : game.dice.pick(cities);
}

static void close(Game& game, int faction, GvgCampTask& task) {
    if (task.state != GvgCampTaskState::open) return;
    bool isHeld = task.type == CAMP_TASK_HOLD_CITY && ownerOf(game, task.maxprogress) == faction;
    task.state = isHeld ? GvgCampTaskState::done : GvgCampTaskState::failed;
}

static void tellCampTasks(Game& game) {
    for (Player* player : game.online()) {
        if (player->data.unionId != UNION_NONE) tellCampTasks(*player);
    }
}

void decideCampTasks(Game& game) {
    for (auto& [faction, tasks] : game.world<CampTasks>().byFaction) {
        for (GvgCampTask& task : tasks) close(game, faction, task);
    }
    dropOpenCampTasks(game);
}

void dropOpenCampTasks(Game& game) {
    for (auto& [faction, tasks] : game.world<CampTasks>().byFaction) {
        std::erase_if(tasks, [](const GvgCampTask& task) {
            return task.state == GvgCampTaskState::failed || task.state == GvgCampTaskState::open;
        });
    }
    tellCampTasks(game);
}

// Each faction gets a task for a city, and a task to which all its players contribute.
void renewCampTasks(Game& game) {
    CampTasks& tasks = game.world<CampTasks>();
    if (tasks.day != game.today()) {
        // The old tasks are deleted. Players who have been offline since then get their awards by mail now.
        for (Player* player : game.everybody()) {
            WarAwards& own = player->get<WarAwards>();
            if (own.day == tasks.day) mailCampTasks(*player, own);
        }
        tasks.day = game.today();
        tasks.byFaction.clear();
    }
    ServerTime next{game.now() + secondsOfCampTasks};
    if (const Play* battle = game.running<UnionWar>()) next.seconds = std::min(next.seconds, battle->endTime);
    for (int faction : {UNION_JUSTIC, UNION_EVIL}) {
        std::vector<GvgCampTask>& own = tasks.byFaction[faction];
        std::erase_if(own, [](const GvgCampTask& task) { return task.state == GvgCampTaskState::failed; });
        for (GvgCampTask& task : own) close(game, faction, task);
        bool holds = game.dice.chance(50);
        int city = chooseCity(game, faction, holds), counted = game.dice.between(CAMP_TASK_ENEMIES, CAMP_TASK_FLAGS);
        for (int type : {counted, holds ? int(CAMP_TASK_HOLD_CITY) : int(CAMP_TASK_TAKE_CITY)}) {
            auto* row = findIn(conf::gvg_camp_task_cfg().rows(), type, &GvgCampTaskRow::type);
            if (type != counted && city == 0) continue;
            own.insert(own.begin(), GvgCampTask{.id = row->id,
                                                .index = ++tasks.lastIndex,
                                                .type = type,
                                                .maxprogress = type == counted ? row->num : city,
                                                .time = next});
        }
        for (GvgCampTask& task : own) task.refreshtime = next;
    }
    tellCampTasks(game);
}

static void hearTalk(Player& player, const Deed& deed) {
    if (deed.what == Did::chat && deed.target == int(ServerChannel::faction)) advance(player, TASK_TALK);
}

static const Feature unionTasks("unionTasks", [](Game& game) {
    game.on(onCSGvgAwardPanel);
    game.on(onCSGvgDrawAward);
    game.onDeed(hearTalk);
    game.onEnter(tellAwards);
    game.onNewDay(tellAwards);
});

}
