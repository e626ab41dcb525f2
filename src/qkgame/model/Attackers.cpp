/*
 * Keeps a list of the players who lately hit the main player, the latest first. noteHits() takes
 * each reported attack, moves the attacker to the front and restarts one timer for the whole list;
 * when that runs out, forgetAll() empties it. Listeners learn of changes by events, and
 * toHitBack() picks a target from the list.
 */
#include "qkgame/model/Attackers.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace Attackers {

static constexpr double secondsToForget = 10;  // after the last hit of any of them

namespace {

struct State : NewAtLogin {
    std::vector<ActorId> attackers;
    Scope untilForgotten;
};

}

static State& state() { return kept<State>(); }

const std::vector<ActorId>& all() { return state().attackers; }
bool isAttacker(ActorId player) { return contains(all(), player); }

ActorId toHitBack() {
    constexpr float near = 400;  // others have fled, or revived at home
    const MainPlayerVo* hero = sceneModel().getMainPlayer();
    for (ActorId id : all()) {
        // An attacker who isn't in the scene any more has no record and is passed over.
        const PlayerVo* one = sceneModel().getPlayer(id);
        bool isNear = hero && one && Math::distance(hero->getPosition(), one->getPosition()) < near;
        if (isNear && AttackRules::mayAttack(*one)) return id;
    }
    return ActorId::None;
}

static void forgetAll() {
    // Cleared before the event, so that listeners already see an empty list.
    state().attackers.clear();
    eventBus().dispatch(Event::PK_MODEL_CHANGE{});
}

// The first one hit is the target. The others only stand near it.
static bool isAimedAtMe(const std::vector<SkillResult>& results) {
    if (results.empty() || results[0].targetId != actorId(master().attributes().playerId)) return false;
    // A result that heals him is no attack.
    return !contains(results[0].hurtList, BattleDefine::BATTLE_HURT_TYPE_CURE, &Hurt::hurtType);
}

void noteHits(ActorId attacker, const std::vector<SkillResult>& results) {
    const PlayerVo* player = sceneModel().getPlayer(attacker);
    if (!player || player->isMainPlayer() || !isAimedAtMe(results)) return;
    std::vector<ActorId>& attackers = state().attackers;
    // Must be read before the erase(), which would empty the list when its only attacker strikes
    // again.
    bool isFirst = attackers.empty();
    bool isNew = std::erase(attackers, attacker) == 0;
    attackers.insert(attackers.begin(), attacker);
    // One timer serves all: if A hits at second 0 and B at second 8, both are forgotten at second
    // 18.
    state().untilForgotten.end();
    timers().after(state().untilForgotten, secondsToForget, forgetAll);
    if (isNew) eventBus().dispatch(Event::PK_MODEL_CHANGE{});
    eventBus().dispatch(Event::MainPlayerIsHit{attacker, isFirst});
}

}
