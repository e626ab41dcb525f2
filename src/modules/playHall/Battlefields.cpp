#include "modules/playHall/Battlefields.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "core/net/Network.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/engine/Store.h"
#include "protocol/NoticeProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/FightDefine.h"

Battlefields& battlefields() { return kept<Battlefields>(); }

const Battlefield* Battlefields::find(BattleDefine::MapType map) const { return findIn(all_, map, &Battlefield::map); }

// ---- restoring the mount and the attack mode

static bool isRiding() { return sceneProxy().getPlayerRideState() != BattleDefine::ROLE_RIDE_STATE_DOWN; }

static std::string modeKey() {
    return "player" + std::to_string(std::uint64_t(master().attributes().playerId)) + "_modeBeforeBattle";
}

static void setPkMode(std::int64_t mode) { network().sendMsg(CS_PLAYER_CHANGE_PK_MODE{int(mode)}); }

void Battlefields::noteRiding() {
    if (!wasRiding_) wasRiding_ = isRiding();
}

// The player's own mode is stored on disk until the battle is over, because the client must restore
// it. After a login in the middle of a battle, the current mode is the battle's, so it doesn't replace the stored one.
void Battlefields::setBattleMode(int mode) {
    if (!store().has(modeKey())) store().setInteger(modeKey(), master().attributes().pkMode);
    store().flush();
    setPkMode(mode);
}

// The connection may break before the server has changed the mode. So the stored mode is kept until the change is
// confirmed, and the next map or login tries again.
void Battlefields::restoreMode() {
    if (!store().has(modeKey())) return;
    std::int64_t own = store().getInteger(modeKey());
    if (master().attributes().pkMode == own) forgetMode();
    else setPkMode(own);
}

void Battlefields::forgetMode() {
    if (isInside_ || !store().has(modeKey())) return;
    store().remove(modeKey());
    store().flush();
}

// ---- entering and leaving

static void makeRoom(const Battlefield& battlefield) {
    BattleUIInterface::hideTask();
    if (battlefield.hidesPkMode) BattleUIInterface::hidePkmode();
    BattleUIInterface::hideRightBtns();
    BattleUIInterface::switchButton(HudCorner::skills, Motion::none);
}

static void explain(const Battlefield& battlefield) {
    if (!battlefield.hasRules || PlayHall::getBattleFieldIsEnteredCurDayFromXML(battlefield.activity)) return;
    PlayHall::setBattleFieldEnteredCurDayToXML(battlefield.activity);
    uiManager().openUI(Screen::BattleFieldRulesUI, battlefield.activity);
}

void Battlefields::onSetOut(const Event::MapChangeBegin& change) {
    if (!isOpenWorld(change.oldMapType) || isOpenWorld(change.mapType)) return;
    wasRiding_.reset();
    noteRiding();
    const Battlefield* there = find(change.mapType);
    if (there && there->isOnFoot) sceneProxy().playerDownRide();
}

void Battlefields::enter(const Battlefield& battlefield) {
    if (!wasRiding_) noteRiding();  // onSetOut was missed, as the connection was lost
    isInside_ = true;
    current_ = battlefield.map;
    kept<Openings>().set(battlefield.activity, Openings::Notice::seen);  // no notice is needed after the battle
    makeRoom(battlefield);
    if (battlefield.pkMode) setBattleMode(*battlefield.pkMode);
    if (!BattleDefine::WarSkillCnf(battlefield.map).empty())
        uiManager().openUI(Screen::WarSkillUI, int(battlefield.map));
    battlefield.enter();
    // Auto-fight that began outside has other targets, or none: it starts again with the battlefield's.
    bool isForHere = onHook().getTargetMonTid() > 0 && pursuits().current();
    if (onHook().getIsAutoBattle() && !isForHere) onHook().startHookByCondition();
    explain(battlefield);
}

void Battlefields::leave(std::optional<BattleDefine::MapType> next) {
    isInside_ = false;
    const Battlefield &left = *find(current_), *there = next ? find(*next) : nullptr;
    isNextMap_ = there && there->activity == left.activity;
    left.leave();
    uiManager().closeUI(Screen::WarSkillUI);
    if (isNextMap_) return;
    BattleUIInterface::showTask();
    if (left.hidesPkMode) BattleUIInterface::showPkmode();
}

void Battlefields::onMapChange(const Event::MapChange& change) {
    if (change.isReturn) return;
    isNextMap_ = false;
    if (isInside_ && change.oldMapType == current_) leave(change.mapType);
    bool isOpenNow = isOpenWorld(change.mapType), wasOpenBefore = isOpenWorld(change.oldMapType);
    if (wasOpenBefore && !isOpenNow && !wasRiding_) noteRiding();  // onSetOut was missed, as the connection was lost
}

void Battlefields::onArrive(BattleDefine::MapType map) {
    const Battlefield* battlefield = find(map);
    if (!battlefield) restoreMode();
    else if (!isInside_) enter(*battlefield);  // not after a reconnect
}

void Battlefields::onLanded() {
    if (!isOpenWorld(sceneProxy().getCurMapType())) return;
    if (std::exchange(wasRiding_, {}).value_or(false) && !isRiding()) sceneProxy().playerUpRide();
}

void Battlefields::onTitleScreen() {
    if (isInside_) leave({});
    wasRiding_.reset();
}

void Battlefields::onMainScreen() {
    if (isInside_) makeRoom(*find(current_));
}
