/*
 * Runs the bots' side of a play in the capital and checks the players' level. takeIdleBot() picks
 * a bot for both forms of sendBotTo(); only the form for a thing also records an errand. From
 * onBegin() on, followErrands() moves each errand forward once a second: the bot walks up, gathers
 * for a while, then takes the thing. onEnd() releases the bots and drops unfinished errands.
 */
#include "server/TownPlay.h"

#include "config/ActivityRow.h"
#include "config/SkillRow.h"
#include "core/utils/SharedTexts.h"
#include "qkgame/define/BattleDefine.h"
#include "server/World.h"

namespace server {

constexpr std::size_t maxSentBots = 12;
constexpr int minLevel = 30;  // for the town's activities
constexpr float nearEnough = 130;
constexpr double secondsToTake = 3;

static Place& capital(Game& game) { return world(game).place(game, BattleDefine::MAP_ID_CAPITAL, nullptr); }

Spot TownPlay::townSpot(Vec2 inPicture) {
    Place& place = capital(game);
    return {&place, place.onGrid(inPicture)};
}

static int joinLevelOf(int activity) { return conf::activity_all().at(activity).join_level; }

bool TownPlay::mayTakePart(const Player& player) const { return player.data.level >= joinLevelOf(activity); }

bool TownPlay::mayTakePartOrSay(Player& player) const {
    if (mayTakePart(player)) return true;
    player.sayError(texts::opensAtLevel, {std::to_string(joinLevelOf(activity))});
    return false;
}

std::vector<Player*> TownPlay::townVisitors() { return capital(game).watchers(); }

void TownPlay::onBegin() {
    every(1, [this] { followErrands(); });
}

void TownPlay::onEnd() {
    for (Player* bot : sentBots_) bot->body->isSent = false;  // the bot roams again
    sentBots_.clear();
    errands_.clear();
}

// Prefers a bot that is already in town.
Player* TownPlay::takeIdleBot() {
    // With nobody watching the town no bot is sent, and front() below needs at least one visitor.
    std::vector<Player*> visitors = townVisitors();
    if (!game.lively || visitors.empty()) return nullptr;
    auto isBusy = [this](Player* one) { return contains(errands_, one, &Errand::bot); };
    Place& place = capital(game);
    Player* idle = nullptr;
    for (Player* one : freeBots(*visitors.front(), minLevel)) {
        if (one->isDead() || isBusy(one)) continue;
        bool wasSent = contains(sentBots_, one);
        // Bots stay in sentBots_ until onEnd(), so the limit counts different bots, not errands.
        // With 12 sent, a new one is skipped, but an idle one of the 12 can be taken again.
        if (!wasSent && sentBots_.size() >= maxSentBots) continue;
        if (!idle || (one->body->place == &place && idle->body->place != &place)) idle = one;
        if (idle->body->place == &place) break;
    }
    if (idle && !contains(sentBots_, idle)) sentBots_.push_back(idle);
    return idle;
}

void TownPlay::sendBotTo(Spot spot) {
    if (Player* bot = takeIdleBot()) bot->sendTo(spot);
}

void TownPlay::sendBotTo(Monster& thing) {
    Player* bot = takeIdleBot();
    if (!bot) return;
    bot->sendTo(thing.where());
    bot->body->isPeaceful = true;
    errands_.push_back({bot, thing.actorId()});
}

void TownPlay::followErrands() {
    // The list is emptied first, so an errand added while follow() runs can't disturb this loop.
    // follow() changes the copy, which is then put back with its new takesAt.
    for (Errand errand : std::exchange(errands_, {})) {
        if (follow(errand)) errands_.push_back(errand);
    }
}

bool TownPlay::follow(Errand& errand) {
    Place& place = capital(game);
    double now = game.timers.now();
    Actor* thing = place.find(errand.thing);
    Player& bot = *errand.bot;
    // The thing is looked up by its id each time, as somebody else may have taken it since the
    // last call.
    if (!thing || thing->body->isGone || bot.currentPlay() || bot.body->place != &place) return false;
    if (errand.takesAt == 0) {
        if ((bot.body->at - thing->body->at).length() > nearEnough) return true;
        // takesAt is in the time of game.timers, while endTime in the packet is in that of
        // game.now(); the two mustn't be mixed.
        errand.takesAt = now + secondsToTake;
        place.tellAll(SC_BATTLE_SING{.actorId = bot.actorId(),
                                     .skillId = BattleDefine::COLLECT_SKILL_ID,
                                     .endTime = game.now() + std::int64_t(secondsToTake),
                                     .stopReason = BattleDefine::SING_STOP_REASON_OK});
        return true;
    }
    // If gathering began at 100, takesAt is 103: the calls before that only wait, and the first
    // one from 103 on takes the thing.
    if (now < errand.takesAt) return true;
    place.tellAll(SC_BATTLE_SING{.actorId = bot.actorId(),
                                 .skillId = BattleDefine::COLLECT_SKILL_ID,
                                 .stopReason = BattleDefine::SING_STOP_REASON_OK});
    // The bot is entered in hurtBy before handleDeath() runs, as he never struck the thing.
    thing->monster()->hurtBy.add(bot, 1);
    handleDeath(*thing, bot);
    return false;
}

}
