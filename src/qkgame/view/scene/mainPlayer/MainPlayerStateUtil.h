#pragma once
// The main player's state. Before he is in the world, most answers are false, 0 or none.

#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

#include <optional>

namespace MainPlayerStateUtil {

// ---- actions
int getPlayerState();  // a StateConsts::States value; -1 without a figure
bool getPlayerIsJump();
bool getPlayerIsJumpClassfyState();  // also while getting on or off the mount: a jump now is a second jump
bool getPlayerIsChangingMap();
bool getPlayerIsAutoFinding();
bool getPlayerIsOnHisWay();  // also during a jump or flight, and before setting out

// ---- condition
bool getPlayerIsChangingFigure();  // is changed into another figure
bool getPlayerIsInPkState();
bool getPlayerIsRedNameState();
bool getPlayerIsConvoying();

// ---- position
Vec2 getPlayerPosition();
bool getPlayerIsInSafeArea();
bool getPlayerTalkToNpc(int mapId, int npcId);  // near enough to talk

// ---- target and skills
ActorId getPlayerTargetId();
bool getPlayerSkillIsCd(int skillId);
// The first ready skill: of those for auto-fight, or of those of the figure that the player is changed into.
std::optional<int> getPlayerCurSkillId();

// ---- flying shoes. A refusal is the number of a text, or 0 if it needs no message.
bool getPlayerVipCanFly();                          // by VIP level or with free flights
std::optional<int> whyNotFly(int targetMapId = 0);  // a first check, for any landing point
std::optional<int> whyNotFlyTo(Vec2 to, std::optional<int> mapId = {});

// ---- the jump button's landing point
Vec2 getPlayerJumpPointByPt(Vec2 towards);
Vec2 getPlayerJumpPointByDir();
Vec2 getPlayerJumpPointByDirVector(Vec2 vector);

}
