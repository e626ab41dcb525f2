// The new-year beast appears on the open maps four times a day. Players who have hit one are paid when it is killed or
// leaves. A killed beast is replaced. Bots help a player who fights one.

#include "config/AwardRow.h"
#include "config/BeastMapRow.h"
#include "config/MonsterRow.h"
#include "core/utils/Time.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "protocol/NianshouProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Place.h"

namespace server {

static constexpr int beastActivity = 3111400, beastAward = 3111401;
// Kept in order of the day: callBeast takes the first hours that aren't over as the next ones.
static constexpr BeastHours beastHours[] = {{10, 30, 11, 0}, {14, 30, 15, 0}, {18, 30, 19, 0}, {21, 30, 22, 0}};
static constexpr int beastsOnAMap = 2, helpersAtABeast = 3;
static constexpr double secondsToTheNext = 60, secondsBetweenLooks = 2;
static constexpr float aroundAutoFightSpot = 150, helpRange = 800, helperDistance = 350;

// Beasts that the player has hit and isn't paid for yet. When the beasts leave, he is paid for those still alive.
struct StruckBeasts {
    std::vector<ActorId> list;
    std::int64_t until = 0;  // when the beasts leave
    RECORD(list, until)
};

// The awards are made once and used for both calls, so the message lists what was granted.
static void giveBeastAward(Player& fighter) {
    Awards awards = awardsOf(fighter.game, beastAward);
    did(fighter, {Did::fightBoss, newYearBeast});
    grant(fighter, awards, BagSource::OTHER);
    fighter.send(SC_NIANSHOU_AWARD{awards});
}

// Called when a hunt is decided and when a player enters, for those who were away. Before until,
// nothing happens and the list is kept, so a player who returns during the hunt isn't paid early.
static void giveAwardsForUnbeaten(Player& player) {
    if (player.game.now() < player.get<StruckBeasts>().until) return;
    // after a restart beasts have new ids, so the list may hold a beast twice
    std::size_t maxBeasts = beastsOnAMap * conf::nskh_boss_config().rows().size();
    // The list is emptied before the first payment, so a second call pays nothing. Counting down
    // caps the number: with 5 maps the limit is 10, and a list of 13 skips 13, 12 and 11 and pays
    // ten times.
    for (std::size_t left = std::exchange(player.get<StruckBeasts>().list, {}).size(); left > 0; --left) {
        if (left <= maxBeasts) giveBeastAward(player);
    }
}

// One stretch of the beast's hours. It fills each map of the table with two beasts, replaces a
// killed one after a minute, and looks every two seconds for fighters to send bots to. Those who
// hit a beast are noted in their own record, not here, so that the debt outlasts the hunt.
struct BeastHunt : Play {
    using Play::Play;
    // The bots sent to each beast. A bot stands in one group at most, as callHelpers asks isHelper
    // first.
    std::map<ActorId, std::vector<Player*>> helpers;

    void onBegin() override {
        for (const BeastMapRow& row : conf::nskh_boss_config().rows()) {
            for (int i = 0; i < beastsOnAMap; ++i) spawnBeast(row);
        }
        every(secondsBetweenLooks, [this] { sendHelp(); });
    }

    // Bots are left out, so they collect no claims for the end. Repeated hits add no second entry,
    // as each entry is worth one award.
    void onHurt(Actor& victim, Actor& by, std::int64_t&) override {
        if (!victim.monster() || !by.player() || by.player()->isBot()) return;
        StruckBeasts& struck = by.player()->get<StruckBeasts>();
        struck.until = endTime;
        if (!contains(struck.list, victim.actorId())) struck.list.push_back(victim.actorId());
    }

    void onKill(Actor& dead, Actor&) override {
        if (!dead.monster()) return;  // the beast has killed a player
        Monster& fallen = *dead.monster();
        for (Player* fighter : fallen.hurtBy.ranked()) {
            // Paid right below; an id left in the list would be paid again when the beasts leave.
            if (!fighter->isBot()) std::erase(fighter->get<StruckBeasts>().list, fallen.actorId());
            giveBeastAward(*fighter);
        }
        dismissHelpers(fallen.actorId());
        // The row comes from the table, so the timer can use it a minute later without touching
        // the dead monster.
        const BeastMapRow& row = conf::nskh_boss_config().at(fallen.where().place->row.id);
        after(secondsToTheNext, [this, &row] { spawnBeast(row); });
    }

    void onDecided() override {
        for (Player* player : game.online()) giveAwardsForUnbeaten(*player);
    }
    // dismissHelpers erases the group it is given, which would break a plain loop over the map.
    void onEnd() override {
        while (!helpers.empty()) dismissHelpers(helpers.begin()->first);
    }

    // Lists each map of the table, even one whose beasts are all dead: its empty pointList tells
    // the client so.
    std::vector<BeastMap> maps() {
        std::vector<BeastMap> maps;
        for (const BeastMapRow& row : conf::nskh_boss_config().rows()) maps.push_back({row.id, {}});
        for (Monster* beast : livingMonsters()) {
            auto* map = findIn(maps, beast->where().place->row.id, &BeastMap::mapId);
            map->pointList.push_back({int(beast->data.x), int(beast->data.y)});
        }
        return maps;
    }

private:
    // The spots of ordinary monsters above newcomers' level. At a boss's spot, the player would have two enemies.
    static std::vector<ScenePoint> autoFightSpotsFor(const Place& place) {
        constexpr int maxLevelForNewcomers = 5;
        std::vector<ScenePoint> points = place.row.monsterpoint;
        std::erase_if(points, [](const ScenePoint& point) {
            const MonsterRow& target = conf::monster().at(point.monster);
            return target.lv <= maxLevelForNewcomers || target.type != BattleDefine::MONSTER_TYPE_NORMAL;
        });
        return points;
    }

    // Picks a spot without a check, so each map in the table needs an ordinary monster above level
    // 5.
    void spawnBeast(const BeastMapRow& row) {
        Spot spot = commonSpot(game, row.id);
        std::vector<ScenePoint> autoFightSpots = autoFightSpotsFor(*spot.place);
        const ScenePoint& autoFightSpot = game.dice.pick(autoFightSpots);
        Vec2 near = spot.place->onGrid({autoFightSpot.posx, autoFightSpot.posy});
        spawn(newYearBeast, {spot.place, spot.place->freePointNear(near, aroundAutoFightSpot)}).setLevel(row.lv);
    }

    // Sends bots once the player has hit the beast. Earlier, they might kill it before he arrives.
    void sendHelp() {
        for (Monster* beast : livingMonsters()) {
            for (Player* player : beast->where().place->watchers()) {
                bool isNear = (player->where().at - beast->where().at).length() < helpRange;
                if (isNear && beast->hurtBy.of(*player) > 0) callHelpers(*beast, *player);
            }
        }
    }

    bool isHelper(const Player& one) const {
        return std::ranges::any_of(helpers, [&](const auto& group) { return contains(group.second, &one); });
    }

    void callHelpers(Monster& beast, Player& like) {
        std::vector<Player*>& group = helpers[beast.actorId()];
        // Reached again at each look while the fight lasts. A group of two bots stays at two,
        // while an empty one, when no bot was free, is tried again.
        if (!group.empty()) return;
        Place& place = *beast.where().place;
        for (Player* bot : freeBots(like)) {
            if (std::ssize(group) == helpersAtABeast) return;
            if (isHelper(*bot)) continue;
            group.push_back(bot);
            travel(*bot, {&place, place.freePointNear(beast.where().at, helperDistance)});
            bot->sendTo({&place, beast.where().at});
        }
    }

    // Bots that have joined another play are left to it. The subscript makes an empty group for a
    // beast without help, and erase removes it.
    void dismissHelpers(ActorId beast) {
        for (Player* bot : helpers[beast]) {
            if (!bot->currentPlay()) goHome(*bot);
        }
        helpers.erase(beast);
    }
};

// ---- the beast's hours

struct BeastCall {
    bool isStartedByCommand = false;  // otherwise beasts only come on a lively server
};

static std::int64_t beginOf(Game& game, const BeastHours& hours) {
    return Time::onDay({game.now()}, (hours.startTimeHour * 60 + hours.startTimeMin) * 60).seconds;
}
static std::int64_t endOf(Game& game, const BeastHours& hours) {
    return Time::onDay({game.now()}, (hours.endTimeHour * 60 + hours.endTimeMin) * 60).seconds;
}

// The end is exclusive: at 11:00:00 the morning hunt can't begin. One that begins late, at 10:50
// when the first player comes, still ends at 11:00.
static void followHours(Game& game, double) {
    if (game.online().empty() || !(game.lively || game.unsaved<BeastCall>().isStartedByCommand)) return;
    for (const BeastHours& hours : beastHours) {
        bool isOn = beginOf(game, hours) <= game.now() && game.now() < endOf(game, hours);
        if (isOn && !game.running<BeastHunt>()) game.begin<BeastHunt>().endTime = endOf(game, hours);
    }
}

// Test command: moves the clock to the beast's next hours, unless a beast is there now.
static void callBeast(Player& player, const CommandArgs&) {
    Game& game = player.game;
    game.unsaved<BeastCall>().isStartedByCommand = true;
    for (const BeastHours& hours : beastHours) {
        // At 12:00 this passes over 10:30 and skips to 14:30; at 14:40 the max gives 0 and the
        // clock stays.
        if (game.now() >= endOf(game, hours)) continue;
        return game.skip(std::max<std::int64_t>(0, beginOf(game, hours) - game.now()));
    }
    // Today's hours are over, so tomorrow's first: at 23:00, 37800 + 86400 - 82800 = 41400
    // seconds.
    game.skip(beginOf(game, beastHours[0]) + secondsOfDay - game.now());
}

// ---- what clients are sent

static std::vector<BeastMap> mapsNow(Game& game) {
    auto* hunt = game.running<BeastHunt>();
    return hunt ? hunt->maps() : std::vector<BeastMap>();
}

// Sends the hours that followHours uses, so the client's own check goes by the same times.
static void tellBeast(Player& player) {
    Game& game = player.game;
    player.send(SC_NIANSHOU_DATA{.activityId = beastActivity,
                                 .restTime = operatedEnd(game),
                                 .activityTime = {std::begin(beastHours), std::end(beastHours)},
                                 .mapList = mapsNow(game),
                                 .rewardList = conf::awardsOf(beastAward),
                                 .monsterId = newYearBeast});
}

static void onCSNianshouRequestEnter(Player& player, const CS_NIANSHOU_REQUEST_ENTER&) {
    player.send(SC_NIANSHOU_REQUEST_ENTER{mapsNow(player.game)});
}

static const Feature nianShou("nianShou", [](Game& game) {
    game.on(onCSNianshouRequestEnter);
    game.onEnter(tellBeast);
    // Pays those who were offline when the beasts left.
    game.onEnter(giveAwardsForUnbeaten);
    game.onNewDay(tellBeast);
    game.onPass(followHours);
    game.addCommand("beast", callBeast);
});

}
