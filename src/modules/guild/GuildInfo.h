#pragma once
// The player's guild, as the server tells of it, and the list of all others: moduleInfo<GuildInfo>(). Each change
// raises its event (Guild.h). Pointers into a list hold until it changes.

#include "config/GuildRow.h"
#include "modules/guild/GuildDefine.h"

#include <map>
#include <memory>
#include <set>

// A guild: his own, or one of the list, of which the server tells less.
struct GuildVo {
    GuildId id{};
    std::string name;
    int lv = 0, curNum = 0, maxNum = 0;
    std::int64_t fighting = 0;
    int rank = 0;               // only of his own
    std::int64_t donation = 0;  // its funds; likewise
    PlayerId mastId{};
    std::string mastName;
    int campId = 0;  // its faction; only in the list
    std::string bulletin;
};

struct GuildMemberVo : GuildMemberEntry {
    std::int64_t todayContribute = 0;
};

struct GuildBossVo {
    GuildBossPanel panel{.itemTid = 1, .curBossTid = 352, .nextBossTid = 351};
    int callNormalState = 0, callSuperState = 0;  // 0: it may be summoned; else the text that says why not
    int fought = 0;                               // of which the ranking tells
    std::vector<GuildBossDamage> damageRank;
    std::optional<GuildBossKind> called;  // by him, and the server hasn't answered
};

class GuildInfo {
public:
    using Members = std::vector<GuildMemberVo>;

    void reset();  // a new connection: lists and level come anew, all else stays until then

    // ---- the player's own guild
    bool getHasGuild() const;
    int getLvl() const { return lvl_; }
    std::int64_t getReputationVal() const { return reputation_; }
    const GuildVo& getSelfGuildVo() const { return selfGuild_; }
    const std::string& getBulltinStr() const { return bulletin_; }
    std::int64_t getEnterGuildTime() const { return enterGuildTime_; }
    std::int64_t getGuildHomeCD() const;                 // seconds until he may enter the home of a new guild
    const GuildLevelRow* getGuildLvVo(int level) const;  // nullptr: beyond the highest
    const GuildLevelRow* getCurGuildLvVo() const { return getGuildLvVo(lvl_); }
    const GuildLevelRow* getNextGuildLvVo() const { return getGuildLvVo(lvl_ + 1); }
    bool getIsAttackingCity() const { return isInSiege(); }
    Call<bool()> isInSiege = [] { return false; };  // it takes part in one that runs: modules/attackCity tells

    bool parseSelfGuildData(const OwnGuild&);  // true: he has just joined or founded it
    void parseSelfGuildInfo(const GuildDetails&);
    void setReputationVal(std::int64_t value);
    void setBulltinStr(const std::string& text);
    void leave();  // he has none any more, however that came

    bool getAutoAccept() const { return autoAccept_; }
    void setAutoAccept(bool accepts);  // asks the server if that is new
    bool getIsGetedWelfare() const { return hasWelfare_; }
    void setIsGetedWelfare(bool taken);
    void requestWelfare();

    bool isJustFounded = false;  // he hasn't looked yet at who may join by himself

    // ---- its members
    const GuildMemberVo* getMemberVo(PlayerId) const;  // nullptr: he is none
    Members getMemberList() const;                     // who is online first, then by position
    Members getTodayDonateMemberList() const;
    Members getHistroyDonateMemberList() const;
    int getMemberNum() const { return int(members_.size()); }
    int getCurOnlineMemberNum() const;
    int getPositionNum(int position) const;
    int getTodayRemainderDel() const;  // how many may still be sent away today

    void beginMemberList();  // the server is about to tell them all
    void parseSelfGuildMember(const GuildMemberEntry&);
    void delGuildMember(PlayerId);
    void parseDonateLog(const GuildDonation&);
    void resetTodayDonateLog();

    // ---- who wants to join it
    const std::vector<GuildApplicant>& getApplyMyGuildList() const { return applicants_; }  // as they came
    void parseApplyMyGuildData(const GuildApplicant&);
    void delApplyMyGuildData(PlayerId);
    void rmAllApplyMyGuild();

    // ---- all guilds, in the server's order; a place whose page hasn't come is nullptr
    using GuildList = std::vector<std::shared_ptr<GuildVo>>;
    const GuildList& getGuildVoList() const { return guilds_; }
    int getCurGuildListPage() const { return page_; }
    int getMaxGuildListPage() const { return maxPage_; }
    void parseGuildListData(const SC_GUILD_LIST&);
    void setOthersBulletin(GuildId, const std::string& text);
    void requestNextPage(int flag) const;  // if there is one

    // ---- where he has applied, and who has invited him
    bool hasAppliedTo(GuildId id) const { return ownApplications_.contains(id); }
    void parseSelfApplyGuild(const GuildSelfApply& apply) { ownApplications_[apply.id] = apply.time; }
    void resetSelfApply() { ownApplications_.clear(); }
    const std::vector<GuildInvitation>& getInvitationList() const { return invitations_; }
    bool needInvitationIcon() const { return !getHasGuild() && !invitations_.empty(); }
    void parseInvitationData(const GuildInvitation&);
    void clearInvationData();
    void onReqAgreeInvite(GuildId);
    void onReqRefuseInvite(GuildId);

    // ---- red dots
    void setFlagValue(GuildFlag, bool on);
    bool getFlagValue(GuildFlag flag) const { return flags_.contains(flag); }
    bool hasFlagValue() const { return !flags_.empty(); }
    void clearFlagValue();

    // ---- impeaching a master who stays away
    enum class ImpeachState { mayBegin = 1, nothing, begunByHim, seconded, maySecond };
    ImpeachState getTanheBtnState() const;
    const GuildMemberVo* getTanHeSender() const { return getMemberVo(impeachment_.senderId); }
    std::string getRemainderTanheTime() const;
    void parseTanHeInfoMsg(const GuildImpeachment&);

    // ---- guild skills
    bool hasGuildSkillCanLevup() const;      // the one that he has raised most
    bool hasGuildSkillCanLevup1() const;     // any of them
    int getGuildSkillCanUpgradeIdx() const;  // the first such, counted from 0; 0: none
    std::int64_t getGuildAllSkillFight() const;
    void watchSkills();  // lights their red dot

    GuildBossVo boss;

private:
    void setId(GuildId);
    void setposition(int position);
    void setLvl(int level);
    void applyMyGuildListUpdate();
    bool rmInvitationData(GuildId);
    bool getCanTanhe() const;
    void updateImpeachState();
    GuildMemberVo* memberOf(PlayerId);

    int lvl_ = 0;
    GuildVo selfGuild_;
    std::int64_t reputation_ = 0, exitGuildTime_ = 0, enterGuildTime_ = 0;
    std::string bulletin_;
    bool autoAccept_ = false, hasWelfare_ = false, asksForWelfare_ = false;
    bool isKnownToHaveNone_ = false;  // the server has told that he is in no guild
    int kickedToday_ = 0;

    Members members_;
    bool hasOldMembers_ = false;  // told before the connection was lost
    PlayerId masterId_{};
    std::vector<GuildApplicant> applicants_;
    GuildList guilds_;
    std::map<GuildId, std::shared_ptr<GuildVo>> guildsById_;
    int page_ = 0, maxPage_ = 0;
    std::map<GuildId, std::int64_t> ownApplications_;
    std::vector<GuildInvitation> invitations_;
    std::set<GuildFlag> flags_;
    GuildImpeachment impeachment_;
};

GuildInfo& guildInfo();
