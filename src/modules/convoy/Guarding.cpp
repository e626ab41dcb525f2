// Who guards another's escort walks along by himself, until he goes his own way. The button of his bar, and whoever has
// ended a fight on the way, bring him back to her.

#include "core/Client.h"
#include "core/base/UserAction.h"
#include "core/utils/Math.h"
#include "modules/convoy/ConvoyInfo.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/ConvoyProtocol.h"
#include "qkgame/model/vo/ActorVo.h"

namespace {

struct Guard {
    PlayerId owner{};          // whose lady it is
    std::int64_t askedAt = 0;  // where the owner is
    Scope scope;
};

}

static Guard& guard() { return untilConnect<Guard>(); }

// The server knows the way to an owner who is out of sight, also to another map.
static void askForOwner() {
    constexpr int patience = 3;
    std::int64_t now = gameClock().getServerTime().seconds;
    if (now < guard().askedAt + patience) return;
    guard().askedAt = now;
    network().sendMsg(CS_CONVOY_FLY{});
}

static void keepUp() {
    constexpr float beside = 90, tooFar = 200;
    std::optional<Vec2> here = sceneProxy().getPlayerPosition();
    if (master().state().virtualRockerWorking) return Convoy::stopFollowing();
    if (!here || !sceneProxy().getPlayerIsWait() || sceneProxy().playerIsChangeMapIng()) return;
    if (onHook().getIsAutoBattle()) return;
    const ActorVo* owner = sceneProxy().getRoleByRoleId(actorId(guard().owner));
    if (!owner) askForOwner();
    else if (Math::distance(*here, owner->getPosition()) > tooFar)
        sceneProxy().playerMoveTo({}, owner->getPosition(), {.radius = beside, .fly = false});
}

static void leaveOwner(const Event::PlayerMoveToStart&) {
    if (UserAction::isCurrent()) Convoy::stopFollowing();
}

void Convoy::followOwner(PlayerId owner) {
    constexpr double step = 0.5;
    guard().owner = owner;
    guard().scope.end();
    timers().every(guard().scope, step, keepUp);
    eventBus().listen(guard().scope, leaveOwner);
}

void Convoy::followOwner() { followOwner(guard().owner); }
void Convoy::stopFollowing() { guard().scope.end(); }
