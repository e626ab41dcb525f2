// The packets with the player's state in each kind of dungeon.

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/ui/DupUI.h"

namespace Dup {

static constexpr int textCheered = 65042;

// Sends the events in the order in which they are listed, each without data. Events that carry
// values go through dispatch directly. Handlers store the new state first and tell afterwards, so
// that listeners read the new values.
template <class... Events> static void tell() { (eventBus().dispatch(Events{}), ...); }

// The content of the packet isn't used; its arrival alone is the signal to refresh.
static void onSCDupPageState(const SC_DUP_PAGE_STATE&) { tell<Event::AllDupInfoRefresh>(); }

// ---- story and VIP

static void onSCDupStoryInfo(const SC_DUP_STORY_INFO& story) {
    record().storyDupInfo = story;
    // Counts the open dungeons, plus one if wipe is 1. Three open dungeons and wipe 1 give 4; with
    // any other value of wipe they give 3.
    record().storyTimes = int(std::ranges::count(story.dupList, DupState::open, &StoryDup::state)) + (story.wipe == 1);
    tell<Event::DupStateUpdate, Event::DupRedDotUpdate, Event::StoryDupRefresh>();
}

static void onSCDupVipInfo(const SC_DUP_VIP_INFO& packet) {
    // Stores the new list and keeps the old one, which is needed to see what has changed.
    std::vector<VipDup> before = std::exchange(record().vipDupInfo, packet.list);
    auto hasChanged = [&](const VipDup& now) {
        return std::ranges::any_of(before, [&](auto& old) { return old.dupId == now.dupId && old.state != now.state; });
    };
    // The page is refreshed for the first list, or when a dungeon of the old list has another
    // state now. A dungeon that the old list lacks doesn't count as a change. The events below are
    // sent in either case.
    if (before.empty() || std::ranges::any_of(packet.list, hasChanged)) tell<Event::VipDupRefresh>();
    dupInfo().refreshAllDupNotice();
    tell<Event::DupRedDotUpdate, Event::DupStateUpdate>();
}

// ---- advance

static std::vector<std::vector<AdvanceDup>> groupedByKind(const std::vector<AdvanceDup>& list) {
    auto rowOf = [](const AdvanceDup& dup) { return conf::duplicate().find(dup.dupId); };
    std::vector<std::vector<AdvanceDup>> groups;
    for (const AdvanceDup& dup : list) {
        // Skips dungeons without a row and those with level_step 0. The code below uses rowOf
        // without checking for null and relies on this line.
        if (!rowOf(dup) || rowOf(dup)->level_step == 0) continue;
        // The type of a group is read from its first dungeon. That is possible because a group is
        // created with one dungeon and is never empty. Types A, B, A become the groups {A, A} and
        // {B}.
        auto* group = findIn(groups, rowOf(dup)->type, [&](auto& one) { return rowOf(one.front())->type; });
        if (!group) groups.push_back({dup});
        else group->push_back(dup);
    }
    // This sort must come before the next one, which takes the enter_lev of each group's first
    // dungeon, now the one with the lowest level_step. Dungeons with equal steps keep the order of
    // the packet.
    for (auto& group : groups) std::ranges::stable_sort(group, {}, [&](auto& dup) { return rowOf(dup)->level_step; });
    std::ranges::stable_sort(groups, {}, [&](auto& group) { return rowOf(group.front())->enter_lev; });
    return groups;
}

// The first list causes a full refresh. Later ones send only the dungeons whose stars or sweep
// differ, so a page can update single entries. The change is sent even if it is empty, and a
// dungeon that wasn't in the old list isn't part of it.
static void updateAdvanceDupInfo(const std::vector<AdvanceDup>& list) {
    record().advanceDupInfoList = groupedByKind(list);
    std::vector<AdvanceDup> before = std::exchange(record().advanceDupInfo, list);
    if (before.empty()) return tell<Event::AdvanceDupRefresh>();
    Event::AdvanceDupChange change;
    for (const AdvanceDup& now : list) {
        auto* old = findIn(before, now.dupId, &AdvanceDup::dupId);
        bool differs = old && (old->starLevel != now.starLevel || old->sweep != now.sweep);
        if (differs) change.data.push_back(now);
    }
    eventBus().dispatch(change);
}

static void onSCDupAdvanceBuyCount(const SC_DUP_ADVANCE_BUY_COUNT& attempts) {
    record().advanceTimes = attempts.times;
    record().advanceResetTimes = attempts.resetTimes;
    // The red dot follows from the attempts left, so it is set wherever they are set.
    record().advanceRedDot = attempts.times > 0;
    tell<Event::DupStateUpdate, Event::DupAdvanceRefreshTime>();
}

static void onSCDupAdvanceInfo(const SC_DUP_ADVANCE_INFO& packet) {
    updateAdvanceDupInfo(packet.list);
    // Passes the attempts on as if they had come in their own packet, so both packets update the
    // record and send the events in the same way.
    onSCDupAdvanceBuyCount({packet.times, packet.resetTimes});
}

// ---- tower

static void onSCDupStressChapter(const SC_DUP_STRESS_CHAPTER& packet) {
    record().stressDupIfo.updateData(packet);
    tell<Event::StressDupRefresh, Event::DupRedDotUpdate, Event::DupStateUpdate>();
}

// The rank isn't kept in the record: it reaches only those who listen at this moment.
static void onSCDupStressRank(const SC_DUP_STRESS_RANK& packet) {
    eventBus().dispatch(Event::StressDupRankInfo{packet.player, packet.rank, packet.dupNo});
}

// ---- experience

static void onSCDupExpInfo(const SC_DUP_EXP_INFO& packet) {
    record().expDupInfo.updateExpInfo(packet);
    tell<Event::DupRedDotUpdate, Event::DupStateUpdate, Event::RefreshDupExpTime>();
}

static void onSCDupExpAwardInfo(const SC_DUP_EXP_AWARD_INFO& packet) {
    ExpDupInfo& exp = record().expDupInfo;
    exp.rewardDupID = packet.rewardDupID;
    exp.rewardCurDupID = packet.rewardCurDupID;
    exp.rewardList = packet.list;
    // A stored copy of what getHasAward() says. It must be set again after each change to the list
    // of rewards, as the next handler does too.
    record().ExpDupAwardState = exp.getHasAward();
    tell<Event::ExpDupReward, Event::DupRedDotUpdate>();
}

static void onSCDupExpGetAward(const SC_DUP_EXP_GET_AWARD& taken) {
    // A refused claim leaves the record as it is.
    if (taken.result != Refused::no) return;
    ExpDupInfo& exp = record().expDupInfo;
    // Marks the wave as taken without waiting for a new list. The flag is computed after this, or
    // it would still count the wave just claimed.
    exp.updateAwardInfoByWave(taken.wave, GuildDupAwardState::alreadyGet);
    record().ExpDupAwardState = exp.getHasAward();
    eventBus().dispatch(Event::GetExpAwardSuccess{taken.wave});
    tell<Event::DupRedDotUpdate>();
}

static void onSCDupExpGetAwardAll(const SC_DUP_EXP_GET_AWARD_ALL& taken) {
    // The rewards are shown only while the dungeon window is open and has the experience page.
    auto* window = uiManager().opened<DupUI>();
    if (window && window->getCom("DupExpUI")) ShowGetAllAward(taken.rewards);
}

// ---- guild

static void onSCGuildExpInfo(const SC_GUILD_EXP_INFO& packet) {
    record().guildDupInfo.updateDupData(packet.state);
    tell<Event::GuildRedDot>();
}

static void onSCGuildExpAwardInfo(const SC_GUILD_EXP_AWARD_INFO& packet) {
    record().guildDupInfo.awardList = packet.list;
    tell<Event::GuildRedDot>();
}

static void onSCGuildExpGetAward(const SC_GUILD_EXP_GET_AWARD& taken) { ShowGetAllAward(taken.awards); }

static void onSCGuildDupOnekeyReward(const SC_GUILD_DUP_ONEKEY_REWARD& taken) {
    Awards all;
    // Joins the gifts into one list for a single popup. An item that occurs in two gifts stays as
    // two entries.
    for (const GuildDupReward& gift : taken.list) all.insert(all.end(), gift.awardList.begin(), gift.awardList.end());
    ShowGetAllAward(all);
}

static void onSCGuildTopPlayerInfo(const SC_GUILD_TOP_PLAYER_INFO& packet) {
    record().guildDupInfo.TopPlayerInfo = packet.player;
    tell<Event::GuildDupTopRefresh>();
}

static void onSCDupGuildExpAddSupport(const SC_DUP_GUILD_EXP_ADD_SUPPORT& cheer) {
    if (cheer.result != Granted::yes) return;
    // The answer arrives in onSCGuildTopPlayerInfo, which refreshes the page once more. The cheer
    // itself is recorded at once, so the first refresh below already shows it.
    network().sendMsg(CS_GUILD_TOP_PLAYER_INFO{});
    record().guildDupInfo.cheerState = CheerType::alreadyCheer;
    say(textCheered);
    tell<Event::GuildDupTopRefresh>();
}

// ---- couples

static void onSCDupMarryInfo(const SC_DUP_MARRY_INFO& attempts) {
    // The attempts aren't stored in the record; the event carries them to the page.
    eventBus().dispatch(Event::YingYuanDupInfoRefresh{attempts.leftTimes, attempts.vipBuyTimes});
}

static void onSCDupMarryInvite(const SC_DUP_MARRY_INVITE& invitation) {
    eventBus().dispatch(Event::YingYuanDupInvite{invitation.dupId});
}

// A handler is given without the name of its packet, which follows from the type of its parameter.
// A new handler has no effect until it is added here.
void addKindHandlers(Client& client) {
    client.on(onSCDupPageState);
    client.on(onSCDupStoryInfo);
    client.on(onSCDupVipInfo);
    client.on(onSCDupAdvanceInfo);
    client.on(onSCDupAdvanceBuyCount);
    client.on(onSCDupStressChapter);
    client.on(onSCDupStressRank);
    client.on(onSCDupExpInfo);
    client.on(onSCDupExpAwardInfo);
    client.on(onSCDupExpGetAward);
    client.on(onSCDupExpGetAwardAll);
    client.on(onSCGuildExpInfo);
    client.on(onSCGuildExpAwardInfo);
    client.on(onSCGuildExpGetAward);
    client.on(onSCGuildDupOnekeyReward);
    client.on(onSCGuildTopPlayerInfo);
    client.on(onSCDupGuildExpAddSupport);
    client.on(onSCDupMarryInfo);
    client.on(onSCDupMarryInvite);
}

}
