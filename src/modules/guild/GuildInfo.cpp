/*
 * Turns the server's guild data into what windows read: the player's guild, members, applicants,
 * red dots, impeachment, and the pages of all guilds. Parsed data goes into the fields, then an
 * event tells listeners to read it again. The player's guild id, name and position live in the
 * master's attributes and the rest here, so setId and leave keep both in step. The id has to be
 * set before steps that ask getHasGuild, and the level before steps that look up its row.
 */
#include "modules/guild/GuildInfo.h"

#include "config/AwardRow.h"
#include "config/BuffRow.h"
#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/guild/Guild.h"
#include "modules/item/Award.h"
#include "modules/master/BuffBook.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountEvents.h"
#include "protocol/PlayerProtocol.h"

GuildInfo& guildInfo() { return kept<GuildInfo>(); }

static std::int64_t serverNow() { return gameClock().getServerTime().seconds; }

static void raise(auto event) { eventBus().dispatch(event); }

// The level drops to 0 on a reconnect too, so that setLvl, which returns early on an equal level,
// runs in full when the server names the level again. The old members stay until beginMemberList.
void GuildInfo::reset() {
    lvl_ = 0;
    hasOldMembers_ = master().login().isReconnecting();
    if (hasOldMembers_) return;  // the player may be reading the list of members, or of other guilds
    GuildInfo fresh;
    // The siege callback comes from outside through provideSiege. Without this move the default
    // would take its place and getIsAttackingCity would answer false.
    fresh.isInSiege_ = std::move(isInSiege_);
    *this = std::move(fresh);
    raise(Event::GuildListChange{});
}

// ---- the player's own guild

bool GuildInfo::getHasGuild() const { return master().attributes().guildId != GuildId::None; }

// An exit time of 0 means no wait. With an exit at 1000 and the clock at 5000, 1000 + 14400 - 5000
// = 10400 seconds remain.
std::int64_t GuildInfo::getGuildHomeCD() const {
    if (exitGuildTime_ == 0) return 0;
    return std::max<std::int64_t>(exitGuildTime_ + GuildDefine::REENTRY_WAIT - serverNow(), 0);
}

const GuildLevelRow* GuildInfo::getGuildLvVo(int level) const { return conf::guild_config().find(level); }

// After a login isKnownToHaveNone_ is false, so the first message about a guild the player already
// had returns false. Only after leave() has run does a guild count as joined.
bool GuildInfo::parseSelfGuildData(const OwnGuild& data) {
    // also true if a guild has accepted the player while the connection was lost
    bool joins = isKnownToHaveNone_ && data.id != GuildId::None;
    // This comes after the line above because setId changes isKnownToHaveNone_, and before the
    // welfare, whose red dot is set only if the player has a guild.
    setId(data.id);
    setposition(data.position);
    master().attributes().guildName = data.name;
    setLvl(data.lv);
    setIsGetedWelfare(data.isGetedWelfare > 0);
    exitGuildTime_ = data.exitGuildTime;
    enterGuildTime_ = data.enterGuildTime;
    raise(Event::SelfGuildInfoChange{});
    return joins;
}

void GuildInfo::setId(GuildId id) {
    if (id == GuildId::None) return leave();
    isKnownToHaveNone_ = false;
    master().attributes().guildId = id;
    // selfGuild_.id outlives a lost connection, so a guild that changed meanwhile is noticed here.
    // It has to be compared before the next line overwrites it.
    bool isAnother = selfGuild_.id != GuildId::None && selfGuild_.id != id;
    selfGuild_.id = id;
    if (isAnother) raise(Event::GuildLeft{});
}

// Keeps the invitations, the list of all guilds and exitGuildTime_, on which the wait for the next
// home depends. Called again without a guild, it raises neither GuildLeft nor GuildDissolution.
void GuildInfo::leave() {
    isKnownToHaveNone_ = true;
    PlayerData& player = master().attributes();
    // Both ids are read before they are cleared below. GuildLeft is raised if either still named a
    // guild, GuildDissolution only if the attributes did.
    bool hadOne = std::exchange(player.guildId, GuildId::None) != GuildId::None;
    bool hadOneBeforeReconnect = selfGuild_.id != GuildId::None;
    player.guildName.clear();
    setposition(GUILD_POSITION_NONE);
    setLvl(0);
    selfGuild_ = {};
    members_.clear();
    masterId_ = PlayerId::None;
    applicants_.clear();
    impeachment_ = {};
    boss = {};
    bulletin_.clear();
    reputation_ = enterGuildTime_ = kickedToday_ = 0;
    isWelfareTaken_ = asksForWelfare_ = isJustFounded = false;
    setAutoAccept(false);
    clearFlagValue();
    if (hadOne || hadOneBeforeReconnect) raise(Event::GuildLeft{});
    if (hadOne) raise(Event::GuildDissolution{});
}

void GuildInfo::setposition(int position) {
    if (master().attributes().guildPosition != position) {
        master().attributes().guildPosition = position;
        raise(Event::GuildPositionChange{});
    }
}

// Only the client knows this buff.
static void showLevelBuff(const GuildLevelRow* level) {
    ActorId self = ActorId(master().attributes().playerId);
    // The buffs of all levels are looked for, since the previous level isn't known here: reset may
    // have zeroed it.
    for (const GuildLevelRow& row : conf::guild_config().rows()) {
        if (master().buffs().getBuffInfoByBuffId(row.buff_show)) master().buffs().removeBuff(row.buff_show, self);
    }
    if (!level) return;
    BuffData buff{.buffId = level->buff_show, .attackerId = self};
    const BuffRow* row = conf::buff_data().find(level->buff_show);
    // Types and values are paired by index up to the end of the shorter list, so three values with
    // two types give two entries. Without a buff row the buff is added with no values.
    for (std::size_t i = 0; row && i < std::min(level->buff_attr.size(), row->valuetypelist.size()); ++i) {
        buff.valueList.push_back({AttrKey(row->valuetypelist[i]), level->buff_attr[i], 1});
    }
    master().buffs().addBuff(buff);
}

// lvl_ is stored first because getCurGuildLvVo and the skill check read it. Level 0 removes the
// old buff without adding one if the table has no such row.
void GuildInfo::setLvl(int level) {
    if (lvl_ == level) return;
    lvl_ = level;
    raise(Event::GuildLvlChange{});
    showLevelBuff(getCurGuildLvVo());
    updateSkillDot();
}

void GuildInfo::parseSelfGuildInfo(const GuildDetails& data) {
    // Details of any guild but the player's current one are dropped, such as an answer that
    // arrives after a change of guild.
    if (data.id != master().attributes().guildId) return;
    selfGuild_.id = data.id;
    selfGuild_.name = data.name;
    selfGuild_.lv = data.lv;
    selfGuild_.curNum = data.num;
    selfGuild_.maxNum = data.maxNum;
    selfGuild_.fighting = data.fighting;
    selfGuild_.rank = data.rank;
    selfGuild_.donation = data.contribute;
    selfGuild_.mastId = data.mastId;
    selfGuild_.mastName = GuildUtil::delNameS(data.mastName);
    // If the packet has no entry for the kicks, the earlier count stays.
    for (const GuildNumber& limit : data.dayLimit) {
        if (limit.key == GUILD_DAY_KICKS) kickedToday_ = int(limit.value);
    }
    setReputationVal(data.guildFame);
    raise(Event::SelfGuildInfoChange{});
}

void GuildInfo::setReputationVal(std::int64_t value) {
    if (reputation_ != value) {
        reputation_ = value;
        raise(Event::GuildReputationChange{});
    }
}

void GuildInfo::setBulltinStr(const std::string& text) {
    if (bulletin_ != text) {
        bulletin_ = text;
        raise(Event::GuildBulltinChange{});
    }
}

// The comparison needs the old value, so it comes before takeAutoAccept. A value from the server
// goes straight to takeAutoAccept and isn't sent back.
void GuildInfo::setAutoAccept(bool accepts) {
    if (autoAccept_ != accepts)
        network().sendMsg(CS_GUILD_OPTION{GUILD_OPTION_AUTO_ACCEPT, accepts ? GUILD_OPTION_ON : GUILD_OPTION_OFF});
    takeAutoAccept(accepts);
}

void GuildInfo::takeAutoAccept(bool accepts) {
    autoAccept_ = accepts;
    raise(Event::GuildAutoacceptChange{});
}

void GuildInfo::requestWelfare() {
    asksForWelfare_ = true;
    network().sendMsg(CS_GUILD_AWARD{});
}

void GuildInfo::setIsGetedWelfare(bool taken) {
    // The awards are shown only after requestWelfare, and once, as the exchange clears the
    // request. If taken is false, && stops before the exchange and the request stays pending.
    if (taken && std::exchange(asksForWelfare_, false)) {
        const GuildLevelRow* level = getCurGuildLvVo();
        Awards welfare = level ? conf::awardsOf(level->award_id) : Awards();
        if (!welfare.empty()) showAwards({.awards = welfare});
    }
    isWelfareTaken_ = taken;
    if (getHasGuild()) setFlagValue(GUILD_FLAG_REWARD, !taken);
}

// ---- members

GuildMemberVo* GuildInfo::memberOf(PlayerId id) { return findIn(members_, id, &GuildMemberVo::id); }
const GuildMemberVo* GuildInfo::getMemberVo(PlayerId id) const { return findIn(members_, id, &GuildMemberVo::id); }

// Sorts a copy, so members_ keeps its order. The order is descending, and members with equal keys
// stay in the order of members_.
static GuildInfo::Members sortedBy(GuildInfo::Members members, auto key) {
    std::ranges::stable_sort(members, std::greater(), key);
    return members;
}

GuildInfo::Members GuildInfo::getMemberList() const {
    return sortedBy(members_, [](const GuildMemberVo& one) {
        // Negating the position puts low numbers first: 1 and 3 become -1 and -3, and -1 is the
        // greater.
        return std::tuple(one.isOnline, -one.position, one.contribute, one.fighting);
    });
}

GuildInfo::Members GuildInfo::getTodayDonateMemberList() const {
    return sortedBy(members_, [](const GuildMemberVo& one) {
        return std::tuple(one.todayContribute, one.contribute, one.fighting);
    });
}

GuildInfo::Members GuildInfo::getHistroyDonateMemberList() const {
    return sortedBy(members_,
                    [](const GuildMemberVo& one) { return std::tuple(one.contribute, -one.position, one.fighting); });
}

int GuildInfo::getCurOnlineMemberNum() const {
    return int(std::ranges::count_if(members_, [](const GuildMemberVo& one) { return one.isOnline > 0; }));
}

int GuildInfo::getPositionNum(int position) const {
    return int(std::ranges::count(members_, position, &GuildMemberVo::position));
}

// With a kick_num of 5 and 2 members removed, 3 are left. Without a row for the level the answer
// is 0.
int GuildInfo::getTodayRemainderDel() const {
    const GuildLevelRow* level = getCurGuildLvVo();
    return level ? std::max(level->kick_num - kickedToday_, 0) : 0;
}

// After a reconnect the old members stay readable until the new list begins, and are dropped once.
// Otherwise nothing is cleared, and parseSelfGuildMember merges the entries by id.
void GuildInfo::beginMemberList() {
    if (std::exchange(hasOldMembers_, false)) members_.clear();
}

void GuildInfo::parseSelfGuildMember(const GuildMemberEntry& data) {
    GuildMemberVo* known = memberOf(data.id);
    GuildMemberVo& member = known ? *known : members_.emplace_back();
    // Only the part that the server sends is assigned, so todayContribute, which comes from the
    // donation log, survives the update.
    static_cast<GuildMemberEntry&>(member) = data;
    member.name = GuildUtil::delNameS(data.name);
    // masterId_ is learnt from the members and changes together with selfGuild_. getCanTanhe uses
    // it to find the master.
    if (member.position == GUILD_POSITION_MAST && masterId_ != member.id) {
        masterId_ = selfGuild_.mastId = member.id;
        selfGuild_.mastName = member.name;
        raise(Event::GuildMasterChange{});
    }
    if (known) raise(Event::GuildMemberUpdate{data.id});
    else raise(Event::GuildMemberAdd{});
    // Whoever is a member now can't be an applicant any longer.
    delApplyMyGuildData(data.id);
}

void GuildInfo::delGuildMember(PlayerId id) {
    std::erase_if(members_, [id](const GuildMemberVo& one) { return one.id == id; });
    raise(Event::GuildMemberDelete{id});
}

// The number replaces today's total and isn't added to it. A donation by someone who isn't in
// members_ is dropped, so the members have to be parsed first.
void GuildInfo::parseDonateLog(const GuildDonation& data) {
    GuildMemberVo* member = memberOf(data.id);
    if (!member) return;
    member->todayContribute = data.num;
    raise(Event::GuildDonateLogChange{});
}

void GuildInfo::resetTodayDonateLog() {
    for (GuildMemberVo& member : members_) member.todayContribute = 0;
    raise(Event::GuildDonateLogChange{});
}

// ---- applicants

void GuildInfo::applyMyGuildListUpdate() {
    setFlagValue(GUILD_FLAG_REQUEST_LIST, !applicants_.empty());
    raise(Event::GuildApplyMyguildUpdate{});
}

void GuildInfo::parseApplyMyGuildData(const GuildApplicant& data) {
    // A repeated application updates its entry in place, so the applicant keeps the same place in
    // the list.
    GuildApplicant* known = findIn(applicants_, data.id, &GuildApplicant::id);
    GuildApplicant& applicant = known ? *known : applicants_.emplace_back();
    applicant = data;
    applicant.name = GuildUtil::delNameS(data.name);
    applyMyGuildListUpdate();
}

// This runs for every member parsed, so listeners are told only if an applicant was really
// removed.
void GuildInfo::delApplyMyGuildData(PlayerId id) {
    if (std::erase_if(applicants_, [id](const GuildApplicant& one) { return one.id == id; })) applyMyGuildListUpdate();
}

void GuildInfo::rmAllApplyMyGuild() {
    applicants_.clear();
    applyMyGuildListUpdate();
}

// ---- all guilds

void GuildInfo::parseGuildListData(const SC_GUILD_LIST& packet) {
    constexpr std::size_t rows = GuildDefine::GUILD_LIST_PAGENUM;
    constexpr int maxPages = 1000;
    // The page number determines the size of guilds_, so it is checked before anything changes.
    // The limit keeps the list to 10000 slots, and a page below 1 would give an index before the
    // first slot.
    if (packet.page < 1 || packet.page > maxPages) return;
    page_ = packet.page;
    maxPage_ = packet.maxPage;
    // Page 3 fills slots 20 to 29. If it arrives before page 2, the resize leaves slots 10 to 19
    // as nullptr.
    std::size_t first = std::size_t(page_ - 1) * rows;
    if (guilds_.size() < first + rows) guilds_.resize(first + rows);
    // The slots are emptied first, so that a page that has become shorter keeps no guilds from its
    // earlier state.
    std::fill_n(guilds_.begin() + std::ptrdiff_t(first), rows, nullptr);
    for (std::size_t i = 0; i < packet.list.size() && i < rows; ++i) {
        const GuildEntry& entry = packet.list[i];
        // There is one object per guild, so a guild that has moved to another page is the same
        // object in both slots. Its bulletin is carried over when the other data is replaced.
        std::shared_ptr<GuildVo>& guild = guildsById_[entry.id];
        if (!guild) guild = std::make_shared<GuildVo>();
        *guild = {.id = entry.id,
                  .name = entry.name,
                  .lv = entry.lv,
                  .curNum = entry.memberNum,
                  .maxNum = entry.maxNum,
                  .fighting = entry.fighting,
                  .mastId = entry.mastId,
                  .mastName = GuildUtil::delNameS(entry.masterName),
                  .campId = entry.campId,
                  .bulletin = guild->bulletin};
        guilds_[first + i] = guild;
    }
    raise(Event::GuildListChange{page_, maxPage_});
}

// The text is dropped if no page has brought this guild yet, but the event is raised either way.
void GuildInfo::setOthersBulletin(GuildId id, const std::string& text) {
    if (auto* guild = findIn(guildsById_, id)) guild->bulletin = text;
    raise(Event::GuildOthersBulltin{id});
}

// Counts from the page received last, so a second call before the answer asks for the same page
// again.
void GuildInfo::requestNextPage(int flag) const {
    if (page_ < maxPage_) network().sendMsg(CS_GUILD_LIST{page_ + 1, flag});
}

// ---- the player's applications and invitations

void GuildInfo::parseInvitationData(const GuildInvitation& invitation) {
    // A repeated invitation from the same guild is dropped without an event, and so is any
    // invitation while the player has a guild.
    if (getHasGuild() || contains(invitations_, invitation.id, &GuildInvitation::id)) return;
    invitations_.push_back(invitation);
    raise(Event::GuildInviteChange{});
}

void GuildInfo::clearInvationData() {
    invitations_.clear();
    raise(Event::GuildInviteChange{});
}

bool GuildInfo::rmInvitationData(GuildId id) {
    if (!std::erase_if(invitations_, [id](const GuildInvitation& one) { return one.id == id; })) return false;
    raise(Event::GuildInviteChange{});
    if (invitations_.empty()) uiManager().closeUI(Screen::GuildInvitationListUI);
    return true;
}

void GuildInfo::onReqAgreeInvite(GuildId id) {
    // The invitation is removed only if sendMsg reports success, so after a failure the player can
    // try again.
    if (network().sendMsg(CS_GUILD_AGREE_INVITE{id})) rmInvitationData(id);
}

void GuildInfo::onReqRefuseInvite(GuildId id) {
    // Here the removal comes first. It tells whether the invitation was still there, so a second
    // click sends nothing.
    if (rmInvitationData(id)) network().sendMsg(CS_REFUSE_INVITE_GUILD{id});
}

// ---- red dots

void GuildInfo::setFlagValue(GuildFlag flag, bool on) {
    // insert and erase report whether the set really changed. UpdateStrong depends on that, while
    // GuildFlagValueChange is raised each time.
    bool changes = on ? flags_.insert(flag).second : flags_.erase(flag) > 0;
    raise(Event::GuildFlagValueChange{});
    if (changes) raise(Event::UpdateStrong{});
}

void GuildInfo::clearFlagValue() {
    flags_.clear();
    raise(Event::GuildFlagValueChange{});
}

// ---- impeaching a master who is absent

void GuildInfo::parseTanHeInfoMsg(const GuildImpeachment& data) {
    impeachment_ = data;
    updateImpeachState();
}

void GuildInfo::updateImpeachState() {
    setFlagValue(GUILD_FLAG_IMPEACH, getTanheBtnState() == ImpeachState::maySupport);
    raise(Event::GuildTanHeInfoUpdate{});
}

// False as long as the master isn't among the members, for example before the list has arrived.
bool GuildInfo::getCanTanhe() const {
    const GuildMemberVo* leader = getMemberVo(masterId_);
    return leader && !leader->isOnline && serverNow() - leader->lastOnlineTime >= GuildDefine::ABSENCE_TO_IMPEACH;
}

// The sender is tested before the supporters, so a player who began the impeachment gets
// begunByPlayer even if the list names them too.
GuildInfo::ImpeachState GuildInfo::getTanheBtnState() const {
    const PlayerData& player = master().attributes();
    if (player.guildPosition == GUILD_POSITION_MAST) return ImpeachState::nothing;
    if (impeachment_.senderId == PlayerId::None) {
        return getCanTanhe() ? ImpeachState::mayBegin : ImpeachState::nothing;
    }
    if (impeachment_.senderId == player.playerId) return ImpeachState::begunByPlayer;
    bool hasSupported = contains(impeachment_.list, player.playerId);
    return hasSupported ? ImpeachState::hasSupported : ImpeachState::maySupport;
}

// Hours are rounded down and minutes up: 7199 seconds give 1 hour, 3599 give 60 minutes and 1
// gives 1 minute. A time that has passed gives 0 minutes.
std::string GuildInfo::getRemainderTanheTime() const {
    constexpr int textHours = 50617, textMinutes = 50618;
    if (impeachment_.endTime == 0) return "";
    std::int64_t left = std::max<std::int64_t>(impeachment_.endTime - serverNow(), 0);
    if (left >= 3600) return std::to_string(left / 3600) + lang(textHours);
    return std::to_string((left + 59) / 60) + lang(textMinutes);
}

// ---- guild skills

static bool canRaise(const GuildInfo& info, const SkillRow& skill) {
    // The requirements stand in the row of the level to be reached, hence the + 1. An unlearnt
    // skill has level 0 and needs row 1; at the highest level there is no next row and the answer
    // is false.
    const GuildSkillUpRow* next = GuildUtil::getGuildSkillUpgrade(skill.id, GuildUtil::learntLevel(skill) + 1);
    return next && info.getLvl() >= next->guild_level && master().attributes().guildDonate >= next->guild_donate;
}

bool GuildInfo::hasGuildSkillCanLevup() const {
    // The list needs a name because the iterator found below points into it.
    std::vector<const SkillRow*> skills = GuildUtil::getGuildSkillList();
    auto leading =
        std::ranges::max_element(skills, {}, [](const SkillRow* skill) { return GuildUtil::learntLevel(*skill); });
    return leading != skills.end() && canRaise(*this, **leading);
}

bool GuildInfo::hasGuildSkillCanLevup1() const {
    return std::ranges::any_of(GuildUtil::getGuildSkillList(),
                               [this](const SkillRow* skill) { return canRaise(*this, *skill); });
}

// hasGuildSkillCanLevup1 tells a real index 0 from the 0 that means none.
int GuildInfo::getGuildSkillCanUpgradeIdx() const {
    std::vector<const SkillRow*> skills = GuildUtil::getGuildSkillList();
    auto first = std::ranges::find_if(skills, [this](const SkillRow* skill) { return canRaise(*this, *skill); });
    return first == skills.end() ? 0 : int(first - skills.begin());
}

std::int64_t GuildInfo::getGuildAllSkillFight() const {
    std::int64_t sum = 0;
    for (const SkillRow* skill : GuildUtil::getGuildSkillList()) {
        int level = GuildUtil::learntLevel(*skill);
        // Skills that aren't learnt, or whose level has no text, add nothing to the sum.
        const SkillLevelText* text = level > 0 ? GuildUtil::getGuildSkillCfg(skill->id, level) : nullptr;
        if (text) sum += text->fight;
    }
    return sum;
}

// The answer also depends on the player's donations and learnt levels, so it has to be called
// after those change, not just after a new guild level. Without a guild level the dot isn't
// touched.
void GuildInfo::updateSkillDot() {
    if (lvl_ > 0) setFlagValue(GUILD_FLAG_SKILL, hasGuildSkillCanLevup());
}
