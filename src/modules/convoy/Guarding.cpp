// The player guards a lady whom another player escorts: he follows her owner until he walks elsewhere himself. A fight
// only interrupts this. A button makes him follow again.

#include "core/Client.h"
#include "core/base/UserAction.h"
#include "core/utils/Math.h"
#include "modules/convoy/ConvoyInfo.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/ConvoyProtocol.h"
#include "qkgame/Pursuits.h"
#include "qkgame/model/vo/ActorVo.h"

namespace {

struct Guard : KeptOnReconnect<Guard> {
    PlayerId owner{};
    bool isFollowing = false;
    std::int64_t askedAt = 0;  // when the owner's position was last requested
    Scope scope;
};

}

static Guard& guard() { return kept<Guard>(); }

// If the owner is out of sight, the server takes the player to him, or says where he is.
static void askForOwner() {
    constexpr int secondsBetweenRequests = 3;
    std::int64_t now = gameClock().getServerTime().seconds;
    if (now < guard().askedAt + secondsBetweenRequests) return;
    guard().askedAt = now;
    network().sendMsg(CS_CONVOY_FLY{});
}

static void keepUp() {
    constexpr float beside = 90, tooFar = 200;
    std::optional<Vec2> here = sceneProxy().getPlayerPosition();
    if (master().state().virtualRockerWorking) return Convoy::stopFollowing();
    if (!EscortState::inGuarding()) return;  // the connection is lost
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
    guard().isFollowing = true;
    guard().scope.end();
    timers().every(guard().scope, step, keepUp);
    eventBus().listen(guard().scope, leaveOwner);
}

void Convoy::followOwner() { followOwner(guard().owner); }
void Convoy::stopFollowing() {
    guard().isFollowing = false;
    guard().scope.end();
}

void Convoy::endGuarding() {
    if (guard().isFollowing) pursuits().onManualControl();
    stopFollowing();
}
