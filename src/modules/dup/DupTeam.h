#pragma once
// Teams of up to three for the team dungeons: what the player asks of the server, and their screens. The answers go
// into DupInfo.

#include "modules/dup/Dup.h"

namespace Dup {

void RequsetMutilPlayerDupInfo();
void RequsetMutilPlayerDupTeamListInfo(int dupId);
void RequsetMutilPlayerDupCreateTeam(int dupId);
void RequsetMutilPlayerDupApplyJoniTeam(int dupId, int teamId);
void RequsetMutilPlayerDupExitTeam();
void RequsetMutilPlayerDupKick(PlayerId playerId);
void RequsetMutilPlayerDupMyTeamInfo();
void SendMutilPlayerDupReadyState(bool ready);
inline void ExitMultiDupTeam() { RequsetMutilPlayerDupExitTeam(); }  // also when he begins an escort

inline bool canBeJoined(const DupTeam& team) { return team.eamerNum != team.maxTeamerNum && team.isRunning != 1; }
bool hasServedTheStory();       // the main quest asked for a dungeon, and he has passed it
bool quickJoinTeam(int dupId);  // the first listed team that can be; false: there is none
void updateMultiDupMatichState(int dupId, bool isMatching);

}

SCREEN(DupMultiPlayerUI, int level);  // the lobby, on the hardest dungeon of that level; 0: of the player's
SCREEN(DupMultiPlayerInviteUI, int dupId);
SCREEN(DupMultiPlayerAgreeUI);  // the invitations that he has got
SCREEN(dupRecruitChannelUI, int dupId);
SCREEN(MultiDupAwardTipUI, int dupId, WeakRef<DisplayObject> anchor);
SCREEN(DupMultPlyerTraceUI);
