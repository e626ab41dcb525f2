#pragma once
// What equipment is worth. The server works it out, and its answers are kept until the next login. A screen looks a
// piece up, shows what there is, and looks again, without asking, when one of the two events comes.

#include "modules/master/OutlastsLoss.h"
#include "protocol/ItemProtocol.h"

#include <map>
#include <tuple>

namespace Event {
// Of the player's own equipment.
struct RoleEquipDetail {
    const EquipDetail& detail;
};
// Of any other.
struct OtherEquipDetail {
    const EquipDetail& detail;
};

// How the server answered at the forge.
struct EquipStrengthOKEvent {};
struct EquipStrengthFailEvent {};
struct EquipStrengthStopAutoEvent {};
struct RefreshEquipRefrine {
    int ipos, itype;  // the worn piece, and the kind of refining
};
}

// moduleInfo<ItemInfo>()
class ItemInfo : public OutlastsLoss<ItemInfo> {
public:
    const EquipDetail* getRoleEquipCache(const BagUnit& unit, int level) const;
    void setRoleEquipCache(const EquipDetail& detail);
    const EquipDetail* getOtherEquipCache(const BagUnit& unit, BagType bagType) const;
    void setOtherEquipCache(const EquipDetail& detail);

private:
    // Both begin with template, step and strength. Then come the wearer's level, stones and refining; or the level of
    // refinement, the pile and its container.
    using RoleKey = std::tuple<int, int, int, int, std::vector<int>, std::map<int, int>>;
    using OtherKey = std::tuple<int, int, int, int, std::int64_t, BagType>;
    std::map<RoleKey, EquipDetail> roleEquipCache_;
    std::map<OtherKey, EquipDetail> otherEquipCache_;
};

namespace Item {

// nullptr: it isn't known yet, and with `request` the server is asked. Level 0 is the player's own.
const EquipDetail* getRoleEquipCache(const BagUnit& unit, BagType bagType = BagType::EQUIP, int level = 0,
                                     bool request = true);
const EquipDetail* getOtherEquipCache(const BagUnit& unit, BagType bagType, bool request = true);
// Whichever of the two it is; other things have none.
const EquipDetail* getEquipDetail(const BagUnit& unit, BagType bagType, int level = 0, bool request = true);

}
