#pragma once
// What the client knows of dungeons between packets: moduleInfo<DupInfo>(). The handlers and the functions of Dup.h
// write it; screens read it.

#include "core/Kept.h"
#include "modules/dup/DupKindInfo.h"
#include "modules/master/OutlastsLoss.h"

#include <map>
#include <optional>

// One thing that a dungeon gives, as previews show it.
struct DupAward : Award {
    bool isDrop = false;  // never shown doubled
};
using DupAwards = std::vector<DupAward>;

using DupInvitation = SC_MUTIL_DUP_INVITED;

struct DupStamina : MultiDupStamina {
    int oldStamina = 0;  // before the last rise; else the same as now
};

// The last won advance dungeon, whose result is shown after the cards.
struct AdvanceResult {
    DupType dupType{};
    int dupId = 0;
    DupAwardGroups award;
};

// Of a kind of advance dungeon.
struct AdvanceNewMark {
    int index = 1;      // so many of its difficulties were open when they were last counted
    bool isNew = true;  // the player hasn't looked at it since
};

// A dungeon into which he wants to go. When he arrives there it is the one that he is in; a refusal, or any other map,
// drops it.
struct DupRequest {
    int dupId = 0;          // 0: none
    bool isGuided = false;  // a guide or his quest leads him there, and not into its lobby afterwards
};

// What he is at: the part of the record that a lost connection ends.
struct DupSession {
    DupRequest wish;
    int guideLeadsTo = 0;  // a dungeon whose button a guide points at

    // ---- the run
    bool dupComplete = false;  // the server has called it won
    bool dupDoNext = false;    // the player goes on to the tower's next floor
    bool isGuideDup = false;   // a guide has led him in
    int dupExpEndWave = 0;     // his quest asks for this wave, and the run ends after it; 0: none

    ExpDupInfo expDupInfo;
    bool ExpDupSweepState = false;

    // ---- teams
    std::vector<DupTeam> teamList;                      // of the dungeon that was last asked for
    std::vector<DupTeamMember> multiDupTeamPlayerList;  // his own team, the leader first; empty: he is in none
    SC_DUP_MUTIL_CROSS_TRACE multiDupCondition;         // the last that was told
    bool MultiContinue = false;                         // he wants another run
    bool isContinumJoinTeam = true;                     // for another run he may join a listed team
    int meltingTicks = 0;                               // seconds since melting was last thought of

protected:
    int dupId_ = 0;
};

class DupInfo : public DupSession, public OutlastsLoss<DupInfo> {
public:
    void clearData() { static_cast<DupSession&>(*this) = {}; }

    // ---- the dungeon that the player is in; 0: none
    int getDupId() const { return dupId_; }
    void setDupId(int dupId);  // he has arrived there. It forgets the wish, and the drops, too
    void refreshDropItemData(const Awards& drops);
    Awards getDropItemByDupId(std::optional<int> dupId = {}) const;

    // ---- what a dungeon gives now: the first time, or again
    DupAwards getStoryAwardList(int dupId) const;
    DupAwards getMulitAwardList(int dupId) const;
    DupAwards getAdvanceAwardList(int dupId) const;
    DupAwards getStressAwardInfo(int dupId) const;
    DupAwards getVipAwardList(int dupId) const;

    DupState getVipDupState(int dupId) const;  // one that isn't listed counts as open
    bool checkVipDupRed() const;
    void refreshAllDupNotice() const;  // Event::DupDataRecv, if any kind's data have come

    bool isShowMatchingState() const { return !multiDupTeamPlayerList.empty(); }  // he is in a team
    bool isDupMultiLeader() const;                                                // and leads it
    void addNewInvite(const DupInvitation& invitation);  // in place of the same player's last one
    void removeOneInvite(int teamId);
    void setMultiDupStaminaInfo(const MultiDupStamina& stamina);

    bool hasReadResult = false;  // and not taken its awards yet

    std::vector<DupInvitation> newInviteList;  // the oldest first. Their teams wait on while the connection is lost

    // ---- story, VIP and advance dungeons
    std::optional<SC_DUP_STORY_INFO> storyDupInfo;
    int storyTimes = 0;  // those that can be fought, and one for a sweep
    std::vector<VipDup> vipDupInfo;
    std::vector<AdvanceDup> advanceDupInfo;       // as the server lists them
    int advanceTimes = 0, advanceResetTimes = 0;  // attempts left, and bought today
    std::map<DupType, AdvanceNewMark> advanceDupNewInfo;
    bool advanceRedDot = true, vipRedDot = true;  // off: without one, whatever else would bring it

    // ---- the others
    bool ExpDupAwardState = false;  // a gift waits
    StressDupInfo stressDupIfo;
    GuildDupInfo guildDupInfo;
    std::vector<MultiDup> MulteDupInfo;  // team dungeons, by their ids
    int passDupNum = 0;                  // their runs of today

    std::vector<std::vector<AdvanceDup>> advanceDupInfoList;  // by kind, the easiest first in each
    AdvanceResult advanceResultInfo;
    std::optional<DupStamina> MulteDupStaminaInfo;  // none until the server has told
    std::optional<double> lastPushTime;             // when more power last led to a push

private:
    std::map<int, Awards> tempDropList_;  // by dungeon
};

inline DupInfo& dupInfo() { return moduleInfo<DupInfo>(); }

void addByItem(Awards& list, const Award& more);  // to the count of the same item, whatever its step; else at the end
