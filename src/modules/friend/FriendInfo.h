#pragma once

#include "protocol/Ids.h"

#include <string>
#include <vector>

// Another player in one of the lists.
struct FriendVo {
    PlayerId role_id{};
    std::string role_name;
    int sex = 0, level = 0, headIcon = 0, vip = 0;
    std::string guild_name;
    std::int64_t intimate = 0, fight = 0;
    bool isOnLine = false;
};

// Friends, those who ask to be, and the black list: moduleInfo<FriendInfo>()
// Least answer: no server keeps them, so the lists stay empty and nothing can be asked about them.
struct FriendInfo {
    std::vector<FriendVo> friendList, applyList, blackList;

    const std::vector<FriendVo>& getFriendList() { return friendList; }
    const std::vector<FriendVo>& getApplyList() { return applyList; }
    const std::vector<FriendVo>& getBlackList() { return blackList; }
    bool isInBlack(PlayerId id) const { return std::ranges::count(blackList, id, &FriendVo::role_id) > 0; }

    void reqRespondAddFriend(PlayerId, int /*answer*/) {}  // 1 accepts, 0 refuses
    void removeApply(PlayerId) {}
    void reqDelBlack(PlayerId) {}
    void delBlack(PlayerId) {}
};
