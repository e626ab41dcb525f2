#pragma once
// The nine leaderboards, in the order of their tabs.

#include "modules/mount/MountDefine.h"
#include "protocol/RankProtocol.h"

// The tabs' numbers. PetArm is the pet itself.
enum class ViewRankType : int { Fight = 1, Lev, Horse, Faqi, PetArm, Wing, Shenbing, PetWeapon, pet_LQ };

struct RankKind {
    ViewRankType view;
    RankType type;
    int name;                       // the text on its tab
    int valueName;                  // the heading over the ranked values
    const char* tabPicture;         // the picture's name without its ending _nl or _dn
    std::optional<MountType> line;  // the ranked growth line; none: the players themselves

    bool isPlayerModelType() const { return !line; }
    bool isOpen() const;
    std::int64_t shownValue(std::int64_t value) const {
        return line ? MountDefine::getBigStepByStep(int(value)) : value;
    }
};

namespace RankDefine {

// clang-format off
inline constexpr RankKind RANK_LIST[] = {
    {ViewRankType::Fight,     RankType::Fight,     100486, 70904, "FrameTab.rankfight",   {}},
    {ViewRankType::Lev,       RankType::Lev,       100487, 70905, "FrameTab.ranklevel",   {}},
    {ViewRankType::Horse,     RankType::Horse,     100488, 70906, "FrameTab.rankstteed",  TYPE_ZQ},
    {ViewRankType::Faqi,      RankType::Faqi,      100489, 70906, "FrameTab.rankcimelia", TYPE_FQ},
    {ViewRankType::PetArm,    RankType::PetArm,    100490, 70906, "FrameTab.rankpet",     TYPE_LC},
    {ViewRankType::Wing,      RankType::Wing,      100491, 70906, "FrameTab.rankwings",   TYPE_XY},
    {ViewRankType::Shenbing,  RankType::Shenbing,  100492, 70906, "FrameTab.rankweapon",  TYPE_SB},
    {ViewRankType::PetWeapon, RankType::PetWeapon, 100493, 70906, "FrameTab.rankarms",    TYPE_LW},
    {ViewRankType::pet_LQ,    RankType::LingQi,    100768, 70906, "FrameTab.ranklingqi",  TYPE_LQ},
};
// clang-format on
constexpr int PageItemNum = 8;  // rows that are added at a time

inline const RankKind& kindOf(ViewRankType view) {  // an unknown number gives the first leaderboard
    auto* found = findIn(RANK_LIST, view, &RankKind::view);
    return found ? *found : RANK_LIST[0];
}
inline const RankKind* findKind(RankType type) { return findIn(RANK_LIST, type, &RankKind::type); }
std::vector<const RankKind*> getOpenedTabList();

}
