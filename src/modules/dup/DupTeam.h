#pragma once
// Teams of up to three for the team dungeons: the requests to the server, and their screens. The answers are kept in
// DupInfo.

#include "modules/dup/Dup.h"

namespace Dup {

void RequsetMutilPlayerDupInfo();
void RequsetMutilPlayerDupTeamListInfo(int dupId);
void listTeamsAnew(int dupId);  // forgets the listed teams, which may belong to another dungeon
void RequsetMutilPlayerDupCreateTeam(int dupId);
void RequsetMutilPlayerDupApplyJoniTeam(int dupId, int teamId);
void RequsetMutilPlayerDupExitTeam();
void leaveTeamAtOnce();  // doesn't wait for the server's answer
void RequsetMutilPlayerDupKick(PlayerId playerId);
void RequsetMutilPlayerDupMyTeamInfo();
void SendMutilPlayerDupReadyState(bool ready);
inline void ExitMultiDupTeam() { RequsetMutilPlayerDupExitTeam(); }

inline bool canBeJoined(const DupTeam& team) { return team.eamerNum != team.maxTeamerNum && team.isRunning != 1; }
bool hasPassedQuestDungeon();   // the player has just completed the main quest's dungeon
bool quickJoinTeam(int dupId);  // joins the first listed team that has a place; false: there is none
void updateMultiDupMatichState(int dupId, bool isMatching = false);
void removeOneInvite(int teamId);
void ignoreInvitations();

}

SCREEN(DupMultiPlayerUI, int level);  // opens at the hardest dungeon of that level; 0: the player's level
SCREEN(DupMultiPlayerInviteUI, int dupId);
SCREEN(DupMultiPlayerAgreeUI);  // received invitations
SCREEN(dupRecruitChannelUI, int dupId);
SCREEN(MultiDupAwardTipUI, int dupId, WeakRef<DisplayObject> anchor);
SCREEN(DupMultPlyerTraceUI);
