#pragma once
// Attributes and power of equipment. The server computes them, and its answers are stored until the next login. A
// screen asks for a piece and shows what is known. When one of the two events arrives, it asks again, without a new
// request to the server.

#include "modules/master/KeptOnReconnect.h"
#include "protocol/ItemProtocol.h"

#include <map>
#include <tuple>

namespace Event {
// For the player's own equipment.
struct RoleEquipDetail {
    const EquipDetail& detail;
};
// For equipment of growth lines.
struct OtherEquipDetail {
    const EquipDetail& detail;
};

// The server's answers to strengthening and refining.
struct EquipStrengthOKEvent {};
struct EquipStrengthFailEvent {};
struct EquipStrengthStopAutoEvent {};
struct RefreshEquipRefrine {
    int ipos, itype;  // the place of the worn piece, and the kind of refining
};
}

// moduleInfo<ItemInfo>()
class ItemInfo : public KeptOnReconnect<ItemInfo> {
public:
    const EquipDetail* getRoleEquipCache(const BagUnit& unit, int level) const;
    void setRoleEquipCache(const EquipDetail& detail);
    const EquipDetail* getOtherEquipCache(const BagUnit& unit, BagType bagType) const;
    void setOtherEquipCache(const EquipDetail& detail);

private:
    // Both start with template, step and strength. RoleKey continues with the wearer's level, stones and refinings;
    // OtherKey with the level of refinement, the pile and its container.
    using RoleKey = std::tuple<int, int, int, int, std::vector<int>, std::map<int, int>>;
    using OtherKey = std::tuple<int, int, int, int, std::int64_t, BagType>;
    std::map<RoleKey, EquipDetail> roleEquipCache_;
    std::map<OtherKey, EquipDetail> otherEquipCache_;
};

namespace Item {

// nullptr: not known yet; with `request` the server is asked. Level 0: the player's own.
const EquipDetail* getRoleEquipCache(const BagUnit& unit, BagType bagType = BagType::EQUIP, int level = 0,
                                     bool request = true);
const EquipDetail* getOtherEquipCache(const BagUnit& unit, BagType bagType, bool request = true);
// For both kinds of equipment. Other items have no details.
const EquipDetail* getEquipDetail(const BagUnit& unit, BagType bagType, int level = 0, bool request = true);

}
