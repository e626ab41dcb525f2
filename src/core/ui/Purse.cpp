/*
 * Ties the key of each currency to its icon and the id of its name, in one fixed table that find()
 * searches by key.
 */
#include "core/ui/Purse.h"

static constexpr CoinKind kinds[] = {
    {"gold", "qk.img.money01", 50101001},         // 元宝
    {"bindGold", "qk.img.money02", 50101002},     // 绑元
    {"fame", "qk.img.money3", 50101003},          // 声望
    {"honor", "qk.img.money4", 50101004},         // 荣誉
    {"feats", "qk.img.money5", 50101005},         // 功勋
    {"lilian", "qk.img.money6", 50101006},        // 历练
    {"guildDonate", "qk.img.money8", 50101007},   // 帮贡
    {"exploration", "qk.img.money11", 50101008},  // 传说礼券
    {"treasureMap", "qk.img.money15", 50101009},  // 寻宝图
    {"jungong", "qk.img.money12", 50101010},      // 军功
    {"prestige", "qk.img.money19", 50101011},     // 威望
};

// The result points into the table, so callers may keep it and needn't free it.
const CoinKind* Purse::find(std::string_view kind) { return findIn(kinds, kind, &CoinKind::kind); }
