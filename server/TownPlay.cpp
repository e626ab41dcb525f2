#include "server/TownPlay.h"

#include "config/SkillRow.h"
#include "qkgame/define/BattleDefine.h"
#include "server/World.h"

namespace server {

constexpr std::size_t mostInvited = 12;
constexpr int leastLevel = 30;  // who may enter the town's activities
constexpr float nearEnough = 130;
constexpr double secondsToTake = 3;

static Place& capital(Game& game) { return world(game).place(game, BattleDefine::MAP_ID_CAPITAL, nullptr); }

Spot TownPlay::inTown(Vec2 inPicture) {
    Place& place = capital(game);
    return {&place, place.onGrid(inPicture)};
}

std::vector<Player*> TownPlay::townsfolk() {
    std::vector<Player*> folk = capital(game).watchers();
    std::erase_if(folk, [](Player* player) { return !player->session; });
    return folk;
}

void TownPlay::onBegin() {
    every(1, [this] { followErrands(); });
}

void TownPlay::onEnd() {
    for (Player* resident : invited_) resident->body->isSent = false;  // he roams again
    invited_.clear();
    errands_.clear();
}

// One who is in town already, rather than one who has to come.
Player* TownPlay::idleResident() {
    std::vector<Player*> folk = townsfolk();
    if (!game.lively || folk.empty()) return nullptr;
    auto isBusy = [this](Player* one) { return std::ranges::count(errands_, one, &Errand::resident) > 0; };
    Place& place = capital(game);
    Player* idle = nullptr;
    for (Player* one : freeResidents(*folk.front(), leastLevel)) {
        if (one->isDead() || isBusy(one)) continue;
        bool isInvited = std::ranges::count(invited_, one) > 0;
        if (!isInvited && invited_.size() >= mostInvited) continue;
        if (!idle || (one->body->place == &place && idle->body->place != &place)) idle = one;
        if (idle->body->place == &place) break;
    }
    if (idle && !std::ranges::count(invited_, idle)) invited_.push_back(idle);
    return idle;
}

void TownPlay::inviteTo(Spot spot) {
    if (Player* resident = idleResident()) resident->head(spot);
}

void TownPlay::inviteTo(Monster& thing) {
    Player* resident = idleResident();
    if (!resident) return;
    resident->head(thing.where());
    resident->body->isPeaceful = true;
    errands_.push_back({resident, thing.actorId()});
}

void TownPlay::followErrands() {
    Place& place = capital(game);
    double now = game.timers.now();
    std::erase_if(errands_, [&](Errand& errand) {
        Actor* thing = place.find(errand.thing);
        Player& resident = *errand.resident;
        if (!thing || thing->body->isGone || resident.play() || resident.body->place != &place) return true;
        if (errand.takesAt == 0) {
            if ((resident.body->at - thing->body->at).length() > nearEnough) return false;
            errand.takesAt = now + secondsToTake;
            place.tellAll(SC_BATTLE_SING{resident.actorId(), BattleDefine::COLLECT_SKILL_ID,
                                         game.now() + std::int64_t(secondsToTake), BattleDefine::SING_STOP_REASON_OK});
            return false;
        }
        if (now < errand.takesAt) return false;
        place.tellAll(
            SC_BATTLE_SING{resident.actorId(), BattleDefine::COLLECT_SKILL_ID, 0, BattleDefine::SING_STOP_REASON_OK});
        thing->monster()->hurtBy.add(resident, 1);
        tellDeath(*thing, resident);
        return true;
    });
}

}
