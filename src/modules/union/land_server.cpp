/*
 * Keeps the owners of the cities, pays the daily awards for them, and derives rankings and
 * officers from what players did in the war. Ownership belongs to the world and claims belong to
 * the player; awardOf joins the two whenever a state is shown or an award is claimed. When a day
 * ends, due cities that weren't claimed become owed and are mailed at the next entry or change of
 * day. Rankings are calculated anew for each request, whereas the officers are calculated once and
 * reused until the day changes.
 */
#include "config/SceneRow.h"
#include "config/UnionRow.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/union/UnionServer.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

using Union::UNION_EVIL, Union::UNION_JUSTIC, Union::UNION_NONE, Union::UNION_POS_EVIL, Union::UNION_POS_JUSTIC;

constexpr int officersPerFaction = 5, longestRanking = 50;
constexpr int textWarGoesOn = 135130, textNotYours = 135119;

// ---- cities

// At the beginning each faction holds two of the three cities next to its home. The others are free.
struct WarLand {
    std::map<int, int> owners;
    void begin(Game&) {
        for (const GvgMapRow& map : conf::gvg_cfg().rows()) {
            // The position decides, not the map id: places up to 3 go to one side, those from 11
            // on to the other, and 4 to 10 stay free.
            if (map.pos_id <= 3) owners[map.id] = UNION_JUSTIC;
            else if (map.pos_id >= 11) owners[map.id] = UNION_EVIL;
            else owners[map.id] = UNION_NONE;
        }
    }
    RECORD(owners)
};

bool isHome(int mapId) {
    // The map has to be one of the war, because its row is used without a check.
    int place = conf::gvg_cfg().at(mapId).pos_id;
    return place == UNION_POS_JUSTIC || place == UNION_POS_EVIL;
}

std::vector<int> warMaps() {
    std::vector<int> maps;
    for (const GvgMapRow& map : conf::gvg_cfg().rows()) maps.push_back(map.id);
    return maps;
}

std::vector<int> neighboursOf(int mapId) {
    std::vector<int> maps;
    // These are all exits of the scene, without a test whether they lead to a map of the war.
    for (const SceneExit& exit : conf::scene().at(mapId).exits) maps.push_back(exit.sid);
    return maps;
}

// Reading a map that has no entry yet adds one with the value 0.
int ownerOf(Game& game, int mapId) { return game.world<WarLand>().owners[mapId]; }
void setOwner(Game& game, int mapId, int faction) { game.world<WarLand>().owners[mapId] = faction; }

std::vector<GvgOwner> ownersOf(Game& game) {
    std::vector<GvgOwner> owners;
    for (int map : warMaps()) owners.push_back({map, ownerOf(game, map)});
    return owners;
}

int cityCountOf(Game& game, int faction) {
    return int(
        std::ranges::count_if(warMaps(), [&](int map) { return !isHome(map) && ownerOf(game, map) == faction; }));
}

// What the cities owe one player. `maps` and `skipped` hold for a single day, while `owed` is
// carried on until mailOwedAwards empties it.
struct CitiesPaid {
    int day = 0;
    std::vector<int> maps;     // awards claimed today
    std::vector<int> skipped;  // cities that don't pay him today, as he has changed his faction
    std::vector<int> due;      // cities of the player's faction when his day began or he joined it, claimed or not
    std::vector<int> owed;     // awards of earlier days that weren't taken
    bool isNoted = false;      // `due` is known, though it may be empty
    void newDay() {
        // Has to run before `maps` is cleared. If 1, 2 and 3 were due and 2 was claimed, then 1
        // and 3 are added to `owed`, behind what may still wait there.
        std::ranges::copy_if(std::exchange(due, {}), std::back_inserter(owed),
                             [this](int map) { return !contains(maps, map); });
        maps.clear();
        skipped.clear();
        isNoted = false;
    }
    RECORD(day, maps, skipped, due, owed, isNoted)
};

static CityAward awardOf(Player& player, int mapId) {
    const CitiesPaid& paid = player.get<CitiesPaid>();
    // Asked first, so that a claimed city remains claimed for the day even if the faction loses it
    // afterwards.
    if (contains(paid.maps, mapId)) return CityAward::got;
    // Without the test for UNION_NONE, a player without a faction would count as the owner of
    // every free city.
    bool isHis = player.data.unionId != UNION_NONE && ownerOf(player.game, mapId) == player.data.unionId;
    bool pays = isHis && !isHome(mapId) && !contains(paid.skipped, mapId);
    return pays ? CityAward::get : CityAward::none;
}

void tellLand(Player& player) {
    SC_GVG_SEIZE_INFO land;
    for (int map : warMaps()) land.list.push_back({map, ownerOf(player.game, map), awardOf(player, map)});
    player.send(land);
}

// Mails the awards that the player didn't claim on earlier days, perhaps because of a war.
static void mailOwedAwards(Player& player) {
    constexpr int textMail = 50160025, textMailBody = 50160026;
    Awards owed;
    // The list is emptied as it is read, so a city is mailed once although this runs both on entry
    // and on a new day.
    for (int map : std::exchange(player.get<CitiesPaid>().owed, {})) {
        const auto* city = conf::gvg_cfg().find(map);  // nullptr: an update has removed it
        if (city) std::ranges::copy(city->day_award, std::back_inserter(owed));
    }
    mailWhatIsLeft(player, textMail, textMailBody, owed);
}

void noteDueCities(Player& player) {
    CitiesPaid& paid = player.get<CitiesPaid>();
    bool isNoted = paid.isNoted || !paid.due.empty();  // older saves have only the list
    // A player who has no faction yet, or hasn't unlocked the war, isn't marked as noted. A later
    // call on the same day can still fill the list.
    if (isNoted || player.data.unionId == UNION_NONE || !isOpen(player, UNION)) return;
    paid.isNoted = true;
    // Claimed cities are included as well; newDay() takes them out again by means of `maps`.
    std::ranges::copy_if(warMaps(), std::back_inserter(paid.due),
                         [&](int map) { return awardOf(player, map) != CityAward::none; });
}

// Expects the new faction to be set already, since awardOf goes by the current one. If 2 and 3
// were due and the new faction owns 11 and 12, these two are skipped, while 2 and 3 stay due and
// are mailed if unclaimed. A second call adds nothing twice, because a skipped city no longer
// counts as claimable.
void skipCityAwards(Player& player) {
    CitiesPaid& paid = player.get<CitiesPaid>();
    for (int map : warMaps()) {
        // A city that was due this morning still pays a player who has returned to that faction.
        bool isDue = contains(paid.due, map);
        if (!isDue && awardOf(player, map) == CityAward::get) paid.skipped.push_back(map);
    }
}

static void onCSGvgSeizeInfo(Player& player, const CS_GVG_SEIZE_INFO&) { tellLand(player); }

static void onCSGvgSeizeAward(Player& player, const CS_GVG_SEIZE_AWARD& request) {
    const GvgMapRow* map = conf::gvg_cfg().find(request.sceneId);
    // The map id comes from the client, so it is looked up and the state is worked out again here.
    // Homes, cities of others and claimed ones are all refused by this line.
    if (!map || awardOf(player, map->id) != CityAward::get) return player.sayError(textNotYours);
    if (isActivityTime(player.game, ACTIVITY_ID::UNION_BATTLE)) return player.sayError(textWarGoesOn);
    // From here on awardOf answers `got`: a repeated request is refused, and tellLand below
    // already shows the new state.
    player.get<CitiesPaid>().maps.push_back(map->id);
    grant(player, map->day_award, BagSource::OTHER);
    tellLand(player);
}

// ---- rankings and officers

static std::int64_t partOf(const Tally& tally, GvgRanking type) {
    return type == GvgRanking::today ? tally.today : type == GvgRanking::week ? tally.week : tally.lastWeek;
}

std::vector<GvgRankRow> rankingOf(Game& game, GvgRanking type) {
    std::vector<GvgRankRow> rows;
    for (Player* one : game.everybody()) {
        auto count = [&](Did what) { return partOf(tally(*one, what), type); };
        // Players with a score of 0 are left out, which is why rankRowOf can return nullptr.
        if (std::int64_t score = count(Did::warScore)) {
            rows.push_back({one->id, one->data.playerName, score, int(one->data.unionId), int(count(Did::warKill)),
                            int(count(Did::warDeath))});
        }
    }
    std::ranges::stable_sort(rows, std::greater(), &GvgRankRow::score);
    // Equal scores still get different places: 90, 70 and 70 become 1, 2 and 3, and the two equal
    // ones keep the order of everybody().
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i].num = int(i) + 1;
    return rows;
}

const GvgRankRow* rankRowOf(const std::vector<GvgRankRow>& ranking, const Player& player) {
    return findIn(ranking, player.id, &GvgRankRow::id);
}

static void onCSGvgScoreRank(Player& player, const CS_GVG_SCORE_RANK& request) {
    // partOf would treat an unknown type as last week, so it is rejected first.
    if (request.type < GvgRanking::today || request.type > GvgRanking::lastWeek) return;
    SC_GVG_SCORE_RANK answer{request.type, rankingOf(player.game, request.type)};
    if (answer.list.size() > longestRanking) answer.list.resize(longestRanking);
    player.send(answer);
}

// Each faction's five players with the highest score of this and the last week, without today. If scores are equal,
// the more powerful player is chosen. Officers change once a day.
struct Officers {
    int day = 0;
    std::map<int, std::vector<PlayerId>> byFaction;
};

// The result refers into the stored lists and is valid until the first call on another day clears
// them. Asking for another faction meanwhile doesn't move it.
static const std::vector<PlayerId>& officersOf(Game& game, int faction) {
    Officers& officers = game.unsaved<Officers>();
    if (officers.day == game.today()) return officers.byFaction[faction];
    officers.day = game.today();
    officers.byFaction.clear();
    std::vector<std::pair<std::pair<std::int64_t, std::int64_t>, Player*>> warriors;
    for (Player* one : game.everybody()) {
        Tally score = tally(*one, Did::warScore);
        // Pairs compare by merit first and by power only on a tie. Last week 300, this week 120
        // and today 20 make a merit of 400.
        warriors.push_back({{score.lastWeek + score.week - score.today, one->data.fight}, one});
    }
    std::ranges::stable_sort(warriors, std::greater(), &decltype(warriors)::value_type::first);
    for (auto& [merit, one] : warriors) {
        std::vector<PlayerId>& chosen = officers.byFaction[int(one->data.unionId)];
        // No minimum is required: with fewer than five scorers, players with a merit of 0 fill the
        // remaining posts.
        if (std::ssize(chosen) < officersPerFaction) chosen.push_back(one->id);
    }
    return officers.byFaction[faction];
}

int postOf(Player& player) {
    if (player.data.unionId == UNION_NONE) return 0;
    const std::vector<PlayerId>& officers = officersOf(player.game, int(player.data.unionId));
    // Searches the list of the present faction. Someone who changed sides today is still in the
    // old faction's list, and so has no post until officers are chosen again.
    return placeIn(officers, player.id);
}

static void onCSGvgUnionJobs(Player& player, const CS_GVG_UNION_JOBS& request) {
    if (request.unionId != UNION_JUSTIC && request.unionId != UNION_EVIL) return;
    Game& game = player.game;
    SC_GVG_UNION_JOBS jobs{.unionId = request.unionId, .nextTime = {game.dayStart(1)}};
    for (PlayerId id : officersOf(game, request.unionId)) {
        const PlayerData& data = game.find(id)->data;
        int post = postOf(*game.find(id));  // 0: he has changed to the other faction today
        if (post) jobs.list.push_back({post, id, data.playerName, data.dressId, data.armsFigure});
    }
    player.send(jobs);
}

void tellScores(Player& player) {
    Tally score = tally(player, Did::warScore), kills = tally(player, Did::warKill),
          deaths = tally(player, Did::warDeath);
    CallsOfToday& calls = player.get<CallsOfToday>();
    player.send(SC_GVG_SCORE_INFO{.todayScore = score.today,
                                  .weekScore = score.week,
                                  .lastWeekScore = score.lastWeek,
                                  .job = postOf(player),
                                  .useFreeCallTimes = calls.free,
                                  .usePayCallTimes = calls.paid,
                                  .todaykill = int(kills.today),
                                  .weekill = int(kills.week),
                                  .todaykilled = int(deaths.today),
                                  .weekilled = int(deaths.week),
                                  .lastWeekKill = int(kills.lastWeek),
                                  .lastWeekKilled = int(deaths.lastWeek)});
}

static const Feature unionLand("unionLand", [](Game& game) {
    game.on(onCSGvgSeizeInfo);
    game.on(onCSGvgSeizeAward);
    game.on(onCSGvgScoreRank);
    game.on(onCSGvgUnionJobs);
    game.onEnter(tellScores);
    game.onEnter(mailOwedAwards);
    game.onNewDay(mailOwedAwards);
    // Entry and change of day both do this, as a player may be offline or online when the day
    // turns. `isNoted` makes the second run harmless.
    game.onEnter(noteDueCities);
    game.onNewDay(noteDueCities);
    // Cities are sent unasked only here; after entry the client requests them with
    // CS_GVG_SEIZE_INFO.
    game.onNewDay([](Player& player) {
        tellScores(player);
        tellLand(player);
    });
});

}
