#pragma once
// What the rest of the client asks about the main player: what he is doing, where he stands, whether he may fly, which
// skill comes next, where a jump would land. Before he is in the world, each answer is false, 0 or none.

#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

#include <optional>

class BaseSo;

namespace MainPlayerStateUtil {

// ---- what he does
int getPlayerState();  // of StateConsts::States; -1 without a figure
bool getPlayerIsIdle();
bool getPlayerIsMove();
bool getPlayerIsJump();
bool getPlayerIsAttack();
bool getPlayerIsFly();
bool getPlayerIsRush();
bool getPlayerIsJumpPoint();
bool getPlayerIsFlyShoes();
bool getPlayerIsGather();
bool getPlayerIsDizzy();
bool getPlayerIsDied();
bool getPlayerIsJumpClassfyState();  // off the ground: a jump now is a second jump
bool getPlayerIsRideChanging();
bool getPlayerIsChangingMap();
bool getPlayerIsHooking();
bool getPlayerIsAutoFinding();

// ---- how he fares
bool getPlayerIsChangingFigure();
bool getPlayerHasHorse();
bool getPlayerIsInPkState();
bool getPlayerIsRedNameState();
bool getPlayerIsConvoying();
std::int64_t getPlayerHp();

// ---- where he is
Vec2 getPlayerPosition();
Vec2 getPositionInScene();  // in the window
Vec2 getCollectPositionInScreen();
bool getPlayerIsInSafeArea();
bool getPlayerIsInSwimArea();
bool getPlayerIsInShoalArea();
bool getPlayerTalkToNpc(int mapId, int npcId);  // he is near enough

// ---- his target and his skills
BaseSo* getPlayerTargetSo();
ActorId getPlayerTargetId();
Vec2 getTargetPosition();
bool isTargetLive();
bool getPlayerSkillIsCd(int skillId);
bool getPlayerSkillCanUse(int skillId);
std::optional<int> getPlayerCurSkillId();  // the first of auto-fight's, or of his changed figure's, that is ready

// ---- flying shoes. A refusal is said in the middle of the screen where `showMessage` asks for it.
bool getPlayerVipCanFly();
bool getPlayerCanFly(int targetMapId = 0, bool showMessage = false);
bool getPlayerCanFlyMap(Vec2 to, std::optional<int> mapId = {}, bool showMessage = true, bool freePass = false);

// ---- where the jump button takes him
Vec2 getPlayerJumpPointByPt(Vec2 towards);
Vec2 getPlayerJumpPointByDir();
Vec2 getPlayerJumpPointByDirVector(Vec2 vector);

}
