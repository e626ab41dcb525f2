#pragma once

#include "core/Kept.h"
#include "protocol/FriendProtocol.h"

// Another player in one of the lists.
struct FriendVo {
    PlayerId role_id{};
    std::string role_name;
    int career = 0, sex = 0, level = 0, headIcon = 0, vip = 0;
    std::int64_t offLineTime = 0;
    GuildId guild_id{};
    std::string guild_name;
    std::int64_t fight = 0;
    int platVipLv = 0;
    std::int64_t intimate = 0;
    bool isOnLine = false;
    std::int64_t chatTime = 0;  // of the last private message, on the device's clock

    void parseServerData(const FriendEntry& entry);
    void recentChatTime();  // sets chatTime to now
};
inline std::int64_t idOf(const FriendVo& player) { return std::int64_t(player.role_id); }  // for lists (core/ui/Fill.h)

// The player's friends, others' requests, recent private chats and the black list: friendInfo(). Changes
// raise events (FriendInterface.h). Pointers into a list are valid until it changes or is sorted.
class FriendInfo : public NewAtLogin {
public:
    using List = std::vector<FriendVo>;
    using Entries = std::vector<FriendEntry>;

    // For a new connection. After a lost one, clears only the friend requests, as they come again with the friends.
    void reset();

    // ---- requests to the server, whose answers change the lists
    bool isServerClose() const;  // the server has switched off friends
    void reqFriendList();
    void reqAddFriend(PlayerId);
    bool reqRespondAddFriend(PlayerId, int answer);  // FRIEND_ACCEPT or FRIEND_REFUSE
    bool reqDelFriend(PlayerId);
    void reqBlackList();
    void reqAddBlack(PlayerId);
    bool reqDelBlack(PlayerId);

    // ---- friends
    const List& getFriendList();  // players online first, then by VIP level, intimacy, level and power
    const FriendVo* getFriend(PlayerId) const;
    int getFriendNum() const { return int(friendList_.size()); }
    void initFriendList(const Entries&);
    void updateFriendList(const Entries&);
    void delFriend(PlayerId);
    void parseFriendONoffLine(const SC_FRIEND_ON_OFF&);
    void parseIntimateUpdate(PlayerId, std::int64_t intimate);

    // ---- the black list
    const List& getBlackList();  // sorted like the friends
    const FriendVo* getBlackVo(PlayerId) const;
    bool isInBlack(PlayerId id) const { return getBlackVo(id); }
    int getBlackNum() const { return int(blackList_.size()); }
    void initBlackList(const Entries&);
    void updateBlackList(const Entries&, bool endsFriendship = true);
    void delBlack(PlayerId);
    void clearBlackList() { blackList_.clear(); }  // raises no event

    // ---- partners of recent private chats. They were friends then, and stay listed when the friendship ends.
    const List& getRecentList();   // latest first
    void addRecentChat(PlayerId);  // raises no event
    void delRecentChat(PlayerId);

    // ---- friend requests of others
    const List& getApplyList() const { return applyList_; }  // in the order of their arrival
    bool hasNewFriendApply() const { return !applyList_.empty(); }
    void addApply(const FriendVo& asker, bool marksChat = true);
    void removeApply(PlayerId);

private:
    void friendChanged(const FriendVo&);

    List friendList_, blackList_, recentList_, applyList_;
};
