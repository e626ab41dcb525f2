/*
 * Keeps four lists of players in step with the server and raises events when they change. The req
 * methods only send packets; the lists change later, when the answers arrive through the init,
 * update and delete methods. The lists depend on each other: a new friend or black list entry
 * removes that player's pending request, and a change to a friend is copied to the recent chats.
 * The getters of friends, black list and recent chats sort in place, so even reading a list can
 * move its entries.
 */
#include "modules/friend/FriendInfo.h"

#include "core/Client.h"
#include "core/game/Chat.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/friend/FriendInterface.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// Leaves chatTime alone, as the server's entry has none. A known friend therefore keeps it through
// an update.
void FriendVo::parseServerData(const FriendEntry& entry) {
    role_id = entry.roleId;
    role_name = entry.name;
    career = entry.career;
    sex = entry.sex;
    level = entry.lv;
    headIcon = entry.headIcon;
    vip = entry.vip;
    offLineTime = entry.time;
    guild_id = entry.guildid;
    guild_name = entry.guildname;
    fight = entry.fight;
    platVipLv = entry.platVipLv;
    intimate = entry.intimate;
    isOnLine = entry.onLine == 1;
}

void FriendVo::recentChatTime() { chatTime = client().clock.deviceTime().seconds; }

// ---- for all lists

static bool removeFrom(FriendInfo::List& list, PlayerId id) {
    // Tells whether anything was removed, so that callers raise their event only for a real
    // change.
    return std::erase_if(list, [id](const FriendVo& one) { return one.role_id == id; }) > 0;
}

static FriendInfo::List listOf(const FriendInfo::Entries& entries) {
    FriendInfo::List list;
    for (const FriendEntry& entry : entries) {
        // Of several entries with the same id, the first one counts.
        if (!contains(list, entry.roleId, &FriendVo::role_id)) list.emplace_back().parseServerData(entry);
    }
    return list;
}

static const FriendInfo::List& sorted(FriendInfo::List& list) {
    // Compares the fields from left to right, larger first: an online player with VIP level 0
    // comes before an offline one with level 9, and intimacy matters only between equal VIP
    // levels. Players equal in all five keep their order, so the list doesn't jump between calls.
    std::ranges::stable_sort(list, std::greater(), [](const FriendVo& one) {
        return std::tuple(one.isOnLine, one.vip, one.intimate, one.level, one.fight);
    });
    return list;
}

void FriendInfo::reset() {
    // Neither branch raises an event. The second one also forgets the recent chats, which no
    // request here brings back.
    if (master().login().isReconnecting()) applyList_.clear();
    else *this = {};
}

// ---- requests

bool FriendInfo::isServerClose() const { return master().isClosedEntry(ENTRY_FRIEND); }

void FriendInfo::reqAddFriend(PlayerId id) {
    if (isServerClose()) return refuse(texts::functionNotOpen);
    if (isInBlack(id)) return refuse(FriendDefine::textIsOnBlackList);
    // A request to oneself is dropped without a message.
    if (id != master().attributes().playerId) network().sendMsg(CS_FRIEND_ADD_REQUEST{id});
}

void FriendInfo::reqAddBlack(PlayerId id) {
    if (isServerClose()) return refuse(texts::functionNotOpen);
    if (id == master().attributes().playerId) return;
    // Checked here because the server's answer isn't needed to know it; the player gets the text
    // at once.
    if (isInBlack(id)) return refuse(FriendDefine::textIsOnBlackList);
    network().sendMsg(CS_BLACK_ADD{id});
}

void FriendInfo::reqFriendList() { network().sendMsg(CS_FRIEND_LIST{}); }
bool FriendInfo::reqRespondAddFriend(PlayerId id, int answer) {
    return network().sendMsg(CS_FRIEND_ADD_REPLY{id, answer});
}
bool FriendInfo::reqDelFriend(PlayerId id) { return network().sendMsg(CS_FRIEND_DEL{id}); }
void FriendInfo::reqBlackList() { network().sendMsg(CS_BLACK_LIST{}); }
bool FriendInfo::reqDelBlack(PlayerId id) { return network().sendMsg(CS_BLACK_DEL{id}); }

// ---- friends

const FriendInfo::List& FriendInfo::getFriendList() { return sorted(friendList_); }

const FriendVo* FriendInfo::getFriend(PlayerId id) const { return findIn(friendList_, id, &FriendVo::role_id); }

void FriendInfo::initFriendList(const Entries& entries) {
    // Entries made here start with chatTime 0, even for friends who had one before.
    friendList_ = listOf(entries);
    eventBus().dispatch(Event::FriendListInit{});
}

void FriendInfo::updateFriendList(const Entries& entries) {
    for (const FriendEntry& entry : entries) {
        if (FriendVo* known = findIn(friendList_, entry.roleId, &FriendVo::role_id)) {
            known->parseServerData(entry);
            friendChanged(*known);
            continue;
        }
        friendList_.emplace_back().parseServerData(entry);
        // The friendship settles a pending request from this player. It goes before the event, so
        // that listeners to FriendAdd find the request list already up to date.
        removeApply(entry.roleId);
        eventBus().dispatch(Event::FriendAdd{entry.roleId});
    }
}

void FriendInfo::delFriend(PlayerId id) {
    if (removeFrom(friendList_, id)) eventBus().dispatch(Event::FriendRemove{id});
}

void FriendInfo::parseFriendONoffLine(const SC_FRIEND_ON_OFF& news) {
    // News about a player who isn't in the list is ignored, as there is no entry to change.
    FriendVo* known = findIn(friendList_, news.id, &FriendVo::role_id);
    if (!known) return;
    known->isOnLine = news.type == 1;
    friendChanged(*known);
}

void FriendInfo::parseIntimateUpdate(PlayerId id, std::int64_t intimate) {
    FriendVo* known = findIn(friendList_, id, &FriendVo::role_id);
    if (!known) return;
    known->intimate = intimate;
    friendChanged(*known);
}

// The recent chats hold copies, not references, so each change to a friend has to be carried over
// here. The event comes last, when both lists agree.
void FriendInfo::friendChanged(const FriendVo& changed) {
    if (FriendVo* recent = findIn(recentList_, changed.role_id, &FriendVo::role_id)) {
        std::int64_t chatTime = recent->chatTime;  // `changed` may lack it after a reconnect
        *recent = changed;
        recent->chatTime = chatTime;
    }
    eventBus().dispatch(Event::FriendDataChange{changed.role_id});
}

// ---- the black list

const FriendInfo::List& FriendInfo::getBlackList() { return sorted(blackList_); }

const FriendVo* FriendInfo::getBlackVo(PlayerId id) const { return findIn(blackList_, id, &FriendVo::role_id); }

void FriendInfo::initBlackList(const Entries& entries) {
    blackList_ = listOf(entries);
    eventBus().dispatch(Event::BlackListInit{});
}

void FriendInfo::updateBlackList(const Entries& entries, bool endsFriendship) {
    for (const FriendEntry& entry : entries) {
        if (FriendVo* known = findIn(blackList_, entry.roleId, &FriendVo::role_id)) {
            known->parseServerData(entry);
            eventBus().dispatch(Event::BlackDataChange{entry.roleId});
            continue;
        }
        blackList_.emplace_back().parseServerData(entry);
        // Ends the friendship before BlackAdd goes out, so its listeners no longer find the player
        // among the friends. Listeners to FriendRemove already find him on the black list.
        if (endsFriendship) delFriend(entry.roleId);
        removeApply(entry.roleId);
        eventBus().dispatch(Event::BlackAdd{entry.roleId});
    }
}

void FriendInfo::delBlack(PlayerId id) {
    if (removeFrom(blackList_, id)) eventBus().dispatch(Event::BlackRemove{id});
}

// ---- recent private chats

const FriendInfo::List& FriendInfo::getRecentList() {
    // Entries with the same second keep their order, which leaves the one that addRecentChat put
    // in front first.
    std::ranges::stable_sort(recentList_, std::greater(), &FriendVo::chatTime);
    return recentList_;
}

void FriendInfo::addRecentChat(PlayerId id) {
    FriendVo* known = findIn(friendList_, id, &FriendVo::role_id);
    if (!known) return;
    // Sets the time on the friend's own entry first, so that the copy below carries it.
    known->recentChatTime();
    // Removing the old copy keeps one entry per player: after chats with A, B and A again, the
    // list is A, B.
    removeFrom(recentList_, id);
    recentList_.insert(recentList_.begin(), *known);
}

void FriendInfo::delRecentChat(PlayerId id) {
    if (removeFrom(recentList_, id)) eventBus().dispatch(Event::FriendRecentRemove{id});
}

// ---- friend requests of others

void FriendInfo::addApply(const FriendVo& asker, bool marksChat) {
    // A repeated request changes nothing and raises no event; the data of the first one stays.
    if (contains(applyList_, asker.role_id, &FriendVo::role_id)) return;
    applyList_.push_back(asker);
    if (marksChat) eventBus().dispatch(Event::newMessageNotice{});
    eventBus().dispatch(Event::FriendApplyAdd{asker});
    eventBus().dispatch(Event::FriendNewIcon{true});
}

void FriendInfo::removeApply(PlayerId id) {
    if (!removeFrom(applyList_, id)) return;
    eventBus().dispatch(Event::FriendApplyRemove{id});
    // The icon goes off with the last request only: of two requests, removing the first raises
    // just FriendApplyRemove.
    if (applyList_.empty()) eventBus().dispatch(Event::FriendNewIcon{false});
}
