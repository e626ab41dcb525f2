#pragma once
// The server's data about dungeons, and the client's notes on the present run.

#include "core/Kept.h"
#include "modules/dup/DupKindInfo.h"
#include "modules/master/KeptOnReconnect.h"

#include <optional>

// An award of a dungeon, as previews show it.
struct DupAward : Award {
    bool isDrop = false;  // its count stays when the other awards are doubled
};
using DupAwards = std::vector<DupAward>;

using DupInvitation = SC_MUTIL_DUP_INVITED;

struct DupStamina : MultiDupStamina {
    int oldStamina = 0;  // the value before the last change if that was an increase; otherwise the present one
};

// The latest won advance dungeon. Its result is shown after the player has drawn a card.
struct AdvanceResult {
    DupType dupType{};
    int dupId = 0;
    DupAwardGroups award;
};

// The present run and team: the part that is reset when the connection is lost.
struct DupSession {
    // ---- the run
    bool dupComplete = false;  // the server has reported the victory
    bool dupDoNext = false;    // the player goes on to the tower's next floor
    bool isGuideDup = false;   // a guide or a quest has led the player in
    int dupExpEndWave = 0;     // the quest asks for this wave, and the run ends after it; 0: none
    ExpDupInfo expDupInfo;

    // ---- teams
    int teamListOf = 0;                                 // the dungeon whose teams were last requested
    std::vector<DupTeam> teamList;                      // of that dungeon
    std::vector<DupTeamMember> multiDupTeamPlayerList;  // the player's team, the leader first; empty: none
    SC_DUP_MUTIL_CROSS_TRACE multiDupCondition;         // the goals of the team's run
    bool MultiContinue = false;                         // the player wants another run
    bool isContinumJoinTeam = true;                     // false: joining a team for the next run has failed

protected:
    int dupId_ = 0;
};

class DupInfo : public DupSession, public KeptOnReconnect<DupInfo> {
public:
    void clearData() { static_cast<DupSession&>(*this) = {}; }

    // ---- the dungeon that the player is in; 0: none
    int getDupId() const { return dupId_; }
    void setDupId(int dupId, bool isGuided);        // called on arrival; also clears the drops
    void refreshDropItemData(const Awards& drops);  // adds these
    const Awards& getDropItemByDupId() const { return tempDropList_; }

    // ---- a dungeon's present awards, as previews show them
    DupAwards getStoryAwardList(int dupId) const;
    DupAwards getMulitAwardList(int dupId) const;
    DupAwards getAdvanceAwardList(int dupId) const;
    DupAwards getStressAwardInfo(int dupId) const;
    DupAwards getVipAwardList(int dupId) const;

    DupState getVipDupState(int dupId) const;  // open if it isn't listed
    bool checkVipDupRed() const;
    void refreshAllDupNotice() const;  // sends Event::DupDataRecv if the data of any kind have arrived

    bool isShowMatchingState() const { return !multiDupTeamPlayerList.empty(); }  // the player is in a team
    bool isDupMultiLeader() const;

    bool hasUnclaimedResult = false;  // its awards are shown, but not claimed yet
    int floorAfterReconnect = 0;      // of the tower; 0: the player wasn't going on when the connection was lost

    // The oldest first; kept when the connection is lost, as the teams still wait.
    std::vector<DupInvitation> newInviteList;

    // ---- story, VIP and advance dungeons
    std::optional<SC_DUP_STORY_INFO> storyDupInfo;
    int storyTimes = 0;  // story dungeons that can be fought, plus 1 if any can be swept
    std::vector<VipDup> vipDupInfo;
    std::vector<AdvanceDup> advanceDupInfo;       // as the server lists them
    int advanceTimes = 0, advanceResetTimes = 0;  // attempts left, and bought today
    bool advanceRedDot = true, vipRedDot = true;  // off: the red dot is hidden in any case

    // ---- other dungeons
    bool ExpDupAwardState = false;  // a gift can be claimed
    StressDupInfo stressDupIfo;
    GuildDupInfo guildDupInfo;
    std::vector<MultiDup> MulteDupInfo;  // team dungeons, sorted by id
    int passDupNum = 0;                  // today's runs in team dungeons

    std::vector<std::vector<AdvanceDup>> advanceDupInfoList;  // by kind; in each, the easiest first
    AdvanceResult advanceResultInfo;
    std::optional<DupStamina> MulteDupStaminaInfo;  // none until the server has sent it

private:
    Awards tempDropList_;  // the drops so far
};

// Only the packet handlers and the course of a run change it, through record() in DupLogic.h.
inline const DupInfo& dupInfo() { return kept<DupInfo>(); }

// Adds to the entry of the same item, if there is one.
void addByItem(Awards& list, const Award& more);
