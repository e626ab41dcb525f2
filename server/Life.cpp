#include "config/ItemDefine.h"
#include "config/ShopRow.h"
#include "config/SkillRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/mount/MountServer.h"
#include "qkgame/define/BattleDefine.h"
#include "server/World.h"

namespace server {

constexpr double secondsOfPeace = 5;
// percent of the maximum hit points that are healed each second
constexpr int percentAtPeace = 5, percentWhileHunting = 2;
constexpr int secondsPerJumpCharge = 10;

void heal(Actor& actor, std::int64_t hp) {
    std::int64_t healed = std::min(actor.data.maxHp, actor.data.hp + hp);
    if (!actor.isDead() && healed != actor.data.hp) actor.set(UPDATE_HP, healed);
}

void recover(Player& player) {
    Game& game = player.game;
    bool isAtPeace = game.timers.now() >= player.body->lastHurtAt + secondsOfPeace;
    int percent = isAtPeace ? percentAtPeace : player.currentPlay() ? 0 : percentWhileHunting;
    heal(player, player.data.maxHp * percent / 100 + specialAttributeOf(player, TYPE_XY));
    // Calls are a little more than a second apart, so there may be none in the second in which a charge is due.
    std::int64_t chargesDue = std::int64_t(game.timers.now()) / secondsPerJumpCharge;
    bool isDue = std::exchange(player.body->jumpChargesDue, chargesDue) != chargesDue;
    if (isDue && player.session && player.data.flash < BattleDefine::ROLE_JUMP_TIMES_MAX) player.add(UPDATE_FLASH, 1);
}

// ---- coming back to life

void relive(Player& player, Spot spot) {
    constexpr double secondsSpared = 10;
    Body& body = *player.body;
    if (spot.place == body.place) moveTo(player, spot.at);
    body.way.clear();
    body.enemy = ActorId::None;
    if (!player.isBot()) body.sparedUntil = player.game.timers.now() + secondsSpared;
    player.data.hp = player.data.maxHp;
    MapPoint at = MapPoint::of(body.at);
    player.send(SC_PLAYER_RELIVE{at.posX, at.posY, player.data.hp});
    if (body.isShown)
        body.place->tellAll(
            SC_MAP_PLAYER_RELIVE{.playerId = player.id, .x = at.posX, .y = at.posY, .hp = player.data.hp}, &player);
    if (spot.place != body.place) travel(player, spot);
}

// Takes a revival item from the player, or its price in gold. False: he has neither.
static bool payRelive(Player& player) {
    if (takeItem(player, ItemTId::Relive, 1)) return true;
    for (const ShopRow& row : conf::shop_data().rows()) {
        if (row.item_id == ItemTId::Relive && row.category_id == ShopTab::gold)
            return player.pay(UPDATE_GOLD, row.price);
    }
    return false;
}

static void onCSPlayerRelive(Player& player, const CS_PLAYER_RELIVE& request) {
    if (!player.isDead()) return;
    Play* play = player.currentPlay();
    double diedAt = player.body->diedAt,
           due = diedAt + (play ? play->reliveWait(BattleDefine::ReliveType(request.reliveType)) : 0);
    if (player.game.timers.now() < due) {  // handles the request again when the wait is over
        player.game.timers.addTimer([&player, request, diedAt] {
            if (player.body->diedAt == diedAt) player.ask(request);
        }, due - player.game.timers.now(), 1);
        return;
    }
    if (request.reliveType == BattleDefine::RELIVE_IN_PLACE) {
        if (payRelive(player)) return relive(player, player.where());
        player.sayError(texts::noGold);  // the player revives at the relive point instead
    }
    Place* place = player.body->place;
    relive(player, play ? play->reliveAt(player) : Spot{place, place->relivePoint(player)});
}

// ---- gathering

static void tellSing(Player& player, std::int64_t endTime,
                     BattleDefine::SingStopReason reason = BattleDefine::SING_STOP_REASON_OK,
                     int skill = BattleDefine::COLLECT_SKILL_ID) {
    player.body->place->tellAll(
        SC_BATTLE_SING{.actorId = player.actorId(), .skillId = skill, .endTime = endTime, .stopReason = reason});
}

// Dishes, boxes and other things have a skill of their own, whose text appears in the client's progress bar.
static int skillToGather(const Monster& thing) {
    return thing.row.skill.empty() ? BattleDefine::COLLECT_SKILL_ID : thing.row.skill.front();
}

void gather(Player& player, Monster& thing) {
    Body& body = *player.body;
    if (body.gatherTarget == thing.actorId()) return;
    // Some things aren't used up. If the player has had his share, damageAfterOnHurt() tells him, and returns 0.
    if (thing.remainsAfterGathering && damageAfterOnHurt(thing, player, thing.data.hp) == 0)
        return stopGathering(player);
    body.gatherTarget = thing.actorId();
    int skill = skillToGather(thing);
    double seconds = conf::skill().at(skill).sing_time / 1000.0;
    body.gatherEnd = player.game.timers.now() + seconds;
    std::int64_t end = player.game.now() + std::lround(seconds) + 1;  // a client's clock may be a second ahead
    tellSing(player, end, BattleDefine::SING_STOP_REASON_OK, skill);
}

void stopGathering(Player& player) {
    if (std::exchange(player.body->gatherTarget, ActorId::None) != ActorId::None)
        tellSing(player, 0, BattleDefine::SING_STOP_REASON_BREAK);
}

void updateGathering(Player& player) {
    Body& body = *player.body;
    if (body.gatherTarget == ActorId::None) return;
    Actor* thing = body.place->find(body.gatherTarget);
    if (!thing) return stopGathering(player);
    if (player.game.timers.now() < body.gatherEnd) return;
    if (damageAfterOnHurt(*thing, player, thing->data.hp) == 0) return stopGathering(player);
    body.gatherTarget = ActorId::None;
    tellSing(player, 0);
    thing->monster()->hurtBy.add(player, 1);
    handleDeath(*thing, player);
}

static const Feature life("life", [](Game& game) {
    game.on(onCSPlayerRelive);
    game.addCommand("relive", [](Player& player, const CommandArgs&) { relive(player, player.where()); });
});

}
