/*
 * Runs a short battle inside the longer opening of its activity. beginFor starts it for the first
 * player who isn't a bot, which fixes endTime and begins the supply of energy; those who follow
 * just receive the time left. onEnter lends skills according to the map's type, and onLeave takes
 * them back together with the energy. Claims of rank awards are kept with the player, so they
 * outlast the single battle.
 */
#include "server/Battle.h"

#include "protocol/PlayHallProtocol.h"
#include "protocol/SkillProtocol.h"
#include "qkgame/define/FightDefine.h"
#include "server/Activities.h"
#include "server/Place.h"
#include "server/World.h"

namespace server {

constexpr int energyPerSecond = 5, maxEnergy = 200;
constexpr int textRankAwardClaimed = 50101051;

void Battle::begin() {
    std::int64_t end = game.now() + seconds_;
    // The battle can't outlast its activity: one of 240 seconds that begins 100 seconds before the
    // closing time lasts 100.
    endTime = endTime == 0 ? end : std::min(endTime, end);
    every(1, [this] {
        for (Player* one : players()) {
            // From 198, energy rises to 200 and stays there; a full player gets no more updates.
            std::int64_t energy = std::min<std::int64_t>(maxEnergy, one->data.itto + energyPerSecond);
            if (!lent_.empty() && energy != one->data.itto) one->set(UPDATE_ITTO, energy);
        }
    });
}

void Battle::tellEnd(Player& one, std::int64_t end) {
    one.send(SC_BATTLE_END{activity, int(std::max<std::int64_t>(0, end - game.now()))});
}

void Battle::tellTimeLeft(Player& one) {
    if (hasBegun_) tellEnd(one, endTime);
}

void Battle::beginFor(Player& one) {
    // The start must come before tellEnd, because begin sets the endTime that is sent.
    if (!one.isBot() && !std::exchange(hasBegun_, true)) begin();
    tellEnd(one, endTime);
}

void Battle::onEnter(Player& one) {
    beginFor(one);
    auto lent = BattleDefine::WarSkillCnf(BattleDefine::MapType(one.where().place->row.maptype));
    lent_.assign(lent.begin(), lent.end());
    for (int skill : lent_) one.send(SC_PLAYER_UPDATE_SKILL_BUFF{skill, 1});
}

void Battle::onLeave(Player& one) {
    for (int skill : lent_) one.send(SC_PLAYER_DELETE_SKIL_BUFF{skill});
    if (one.data.itto != 0) one.set(UPDATE_ITTO, 0);
    // Back outside, the client counts down to the activity's end again, or gets 0 if it is closed.
    tellEnd(one, activityEnd(game, activity));
}

struct PlacesEarned {
    // By activity: the closing time of the opening in which the player last claimed a rank award.
    std::map<int, std::int64_t> openings;
    RECORD(openings)
};

bool Battle::hasClaimedRankAward(Player& one) const {
    auto* last = findIn(one.get<PlacesEarned>().openings, activity);
    // closingTime is the same for all battles of one opening, so a claim in an earlier battle
    // still matches.
    return last && *last == closingTime;
}

bool Battle::claimRankAward(Player& one) {
    if (hasClaimedRankAward(one)) {
        one.tell(textRankAwardClaimed);
        return false;
    }
    one.get<PlacesEarned>().openings[activity] = closingTime;
    return true;
}

void Battle::reviveDeadPlayers() {
    for (Player* one : players()) {
        if (one->isDead() && !one->isBot()) relive(*one, one->where());
    }
}

void Battle::sendHome(Player& one, std::string packet) {
    if (!one.isBot()) tellAtHome(one, std::move(packet));
    goHome(one);
}

// After a reconnect, the client has received the activity's closing time, but its panel needs the battle's end.
static void tellTimeLeftAfterReconnect(Player& player) {
    if (auto* battle = player.in<Battle>()) battle->tellTimeLeft(player);
}

static const Feature battles("battles", [](Game& game) {
    game.onEnter(tellTimeLeftAfterReconnect);
    game.ignore("CS_ACTIVITY_BATTLE_BUFF");  // no battle here puts buffs on the ground
});

}
