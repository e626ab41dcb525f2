#pragma once
// Attributes and power of equipment, from the server. The answers are kept until the next login. A screen looks a piece
// up, shows what is known, and looks again, without a request, when RoleEquipDetail or OtherEquipDetail arrives.

#include "modules/master/KeptOnReconnect.h"
#include "protocol/ItemProtocol.h"

#include <map>
#include <tuple>

namespace Event {
// For equipment that characters wear.
struct RoleEquipDetail {
    const EquipDetail& detail;
};
// For growth lines' equipment.
struct OtherEquipDetail {
    const EquipDetail& detail;
};

struct EquipStrengthOKEvent {};
struct EquipStrengthFailEvent {};
struct EquipStrengthStopAutoEvent {};
struct RefreshEquipRefrine {
    int ipos, itype;  // place of the worn piece, kind of refining
};
}

// kept<ItemInfo>()
class ItemInfo : public KeptOnReconnect<ItemInfo> {
public:
    const EquipDetail* getRoleEquipCache(const BagUnit& unit, int level) const;
    void setRoleEquipCache(const EquipDetail& detail);
    const EquipDetail* getOtherEquipCache(const BagUnit& unit, BagType bagType) const;
    void setOtherEquipCache(const EquipDetail& detail);

private:
    // Both keys start with template, step and strength. RoleKey continues with the wearer's level, stones and refining,
    // OtherKey with refinement_lv, itemId and the container.
    using RoleKey = std::tuple<int, int, int, int, std::vector<int>, std::map<int, int>>;
    using OtherKey = std::tuple<int, int, int, int, std::int64_t, BagType>;
    std::map<RoleKey, EquipDetail> roleEquipCache_;
    std::map<OtherKey, EquipDetail> otherEquipCache_;
};

namespace Item {

// nullptr while the details aren't known. `request` then asks the server for them. Level 0: the player's own.
const EquipDetail* getRoleEquipCache(const BagUnit& unit, BagType bagType = BagType::EQUIP, int level = 0,
                                     bool request = true);
const EquipDetail* getOtherEquipCache(const BagUnit& unit, BagType bagType, bool request = true);  // growth lines
// Without a request:
const EquipDetail* knownRoleEquip(const BagUnit& unit);
const EquipDetail* knownOtherEquip(const BagUnit& unit, BagType bagType);
// For both kinds of equipment. Other items have no details.
const EquipDetail* getEquipDetail(const BagUnit& unit, BagType bagType, int level = 0, bool request = true);

}
