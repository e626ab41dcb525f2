#pragma once
// The client's data of the player's guild, and the list of all guilds: kept<GuildInfo>(). Most changes raise an
// event (Guild.h). Pointers into a list are valid until it changes.

#include "config/GuildRow.h"
#include "core/Kept.h"
#include "modules/guild/GuildDefine.h"

#include <map>
#include <memory>
#include <set>

// The player's own guild, or one of the list, which has less data.
struct GuildVo {
    GuildId id{};
    std::string name;
    int lv = 0, curNum = 0, maxNum = 0;
    std::int64_t fighting = 0;
    int rank = 0;               // only known for the player's own guild
    std::int64_t donation = 0;  // the guild's funds; only known for the player's own guild
    PlayerId mastId{};
    std::string mastName;
    int campId = 0;  // the guild's faction; only known for guilds in the list
    std::string bulletin;
};

struct GuildMemberVo : GuildMemberEntry {
    std::int64_t todayContribute = 0;
};

struct GuildBossVo {
    GuildBossPanel panel{.itemTid = 1, .curBossTid = 352, .nextBossTid = 351};
    int callNormalState = 0, callSuperState = 0;  // 0: can be called; else the text that says why not
    int rankedBoss = 0;                           // the beast of damageRank; 0: none
    std::vector<GuildBossDamage> damageRank;
    std::optional<GuildBossKind> called;  // the beast that the player has called, until the server answers
};

class GuildInfo : public NewAtLogin {
public:
    using Members = std::vector<GuildMemberVo>;

    void reset();  // for a new connection: clears the level, and after a new login everything

    // ---- the player's own guild
    bool getHasGuild() const;
    int getLvl() const { return lvl_; }
    std::int64_t getReputationVal() const { return reputation_; }
    const GuildVo& getSelfGuildVo() const { return selfGuild_; }
    const std::string& getBulltinStr() const { return bulletin_; }
    std::int64_t getEnterGuildTime() const { return enterGuildTime_; }
    std::int64_t getGuildHomeCD() const;                 // seconds until the player may enter the home of a new guild
    const GuildLevelRow* getGuildLvVo(int level) const;  // nullptr: beyond the highest level
    const GuildLevelRow* getCurGuildLvVo() const { return getGuildLvVo(lvl_); }
    const GuildLevelRow* getNextGuildLvVo() const { return getGuildLvVo(lvl_ + 1); }
    bool getIsAttackingCity() const { return isInSiege_(); }  // the guild attacks or defends in a running siege
    void provideSiege(Call<bool()> isInSiege) { isInSiege_ = std::move(isInSiege); }

    bool parseSelfGuildData(const OwnGuild&);  // true: the player has just joined or founded it
    void parseSelfGuildInfo(const GuildDetails&);
    void setReputationVal(std::int64_t value);
    void setBulltinStr(const std::string& text);
    void leave();  // the player has no guild any more

    bool getAutoAccept() const { return autoAccept_; }
    void setAutoAccept(bool accepts);   // sends the setting to the server if it has changed
    void takeAutoAccept(bool accepts);  // from the server
    bool getIsGetedWelfare() const { return isWelfareTaken_; }
    void setIsGetedWelfare(bool taken);
    void requestWelfare();

    bool isJustFounded = false;  // the founder hasn't yet decided whether applicants are accepted automatically

    // ---- members
    const GuildMemberVo* getMemberVo(PlayerId) const;
    Members getMemberList() const;             // members online first, then by position
    Members getTodayDonateMemberList() const;  // all, by donations
    Members getHistroyDonateMemberList() const;
    int getMemberNum() const { return int(members_.size()); }
    int getCurOnlineMemberNum() const;
    int getPositionNum(int position) const;
    int getTodayRemainderDel() const;  // how many members may still be removed today

    void beginMemberList();  // the server is about to send the whole list
    void parseSelfGuildMember(const GuildMemberEntry&);
    void delGuildMember(PlayerId);
    void parseDonateLog(const GuildDonation&);
    void resetTodayDonateLog();

    // ---- applicants
    // in the order of their arrival
    const std::vector<GuildApplicant>& getApplyMyGuildList() const { return applicants_; }
    void parseApplyMyGuildData(const GuildApplicant&);
    void delApplyMyGuildData(PlayerId);
    void rmAllApplyMyGuild();

    // ---- all guilds, in the server's order. Entries of pages that haven't arrived are nullptr.
    using GuildList = std::vector<std::shared_ptr<GuildVo>>;
    const GuildList& getGuildVoList() const { return guilds_; }
    int getCurGuildListPage() const { return page_; }
    int getMaxGuildListPage() const { return maxPage_; }
    void parseGuildListData(const SC_GUILD_LIST&);
    void setOthersBulletin(GuildId, const std::string& text);
    void requestNextPage(int flag) const;

    // ---- the player's applications and invitations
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

    // ---- impeaching a master who is absent
    enum class ImpeachState { mayBegin = 1, nothing, begunByPlayer, hasSupported, maySupport };
    ImpeachState getTanheBtnState() const;
    const GuildMemberVo* getTanHeSender() const { return getMemberVo(impeachment_.senderId); }
    std::string getRemainderTanheTime() const;
    void parseTanHeInfoMsg(const GuildImpeachment&);

    // ---- guild skills
    bool hasGuildSkillCanLevup() const;      // the player's highest skill can rise
    bool hasGuildSkillCanLevup1() const;     // any of the player's skills can rise
    int getGuildSkillCanUpgradeIdx() const;  // index of the first skill that can rise; 0: also if there is none
    std::int64_t getGuildAllSkillFight() const;
    void updateSkillDot();

    GuildBossVo boss;

private:
    void setId(GuildId);
    void setposition(int position);
    void setLvl(int level);
    void applyMyGuildListUpdate();  // the list of applicants has changed
    bool rmInvitationData(GuildId);
    bool getCanTanhe() const;
    void updateImpeachState();
    GuildMemberVo* memberOf(PlayerId);

    int lvl_ = 0;
    GuildVo selfGuild_;
    std::int64_t reputation_ = 0, exitGuildTime_ = 0, enterGuildTime_ = 0;
    std::string bulletin_;
    bool autoAccept_ = false, isWelfareTaken_ = false, asksForWelfare_ = false;
    bool isKnownToHaveNone_ = false;  // the server has said that the player has no guild
    int kickedToday_ = 0;

    Members members_;
    Call<bool()> isInSiege_ = [] { return false; };
    bool hasOldMembers_ = false;  // members_ is from before a lost connection
    PlayerId masterId_{};
    std::vector<GuildApplicant> applicants_;
    GuildList guilds_;
    std::map<GuildId, std::shared_ptr<GuildVo>> guildsById_;
    int page_ = 1, maxPage_ = 1;
    std::map<GuildId, std::int64_t> ownApplications_;
    std::vector<GuildInvitation> invitations_;
    std::set<GuildFlag> flags_;
    GuildImpeachment impeachment_;
};

GuildInfo& guildInfo();
