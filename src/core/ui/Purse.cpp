#include "core/ui/Purse.h"

static constexpr CoinKind kinds[] = {
    {"gold", "qk.img.money01", "元宝"},          {"bindGold", "qk.img.money02", "绑定元宝"},
    {"fame", "qk.img.money3", "声望"},           {"honor", "qk.img.money4", "荣誉"},
    {"feats", "qk.img.money5", "功勋"},          {"lilian", "qk.img.money6", "历练"},
    {"guildDonate", "qk.img.money8", "帮贡"},    {"exploration", "qk.img.money11", "传说礼券"},
    {"treasureMap", "qk.img.money15", "寻宝图"}, {"jungong", "qk.img.money12", "军功"},
    {"prestige", "qk.img.money19", "威望"},
};

const CoinKind* Purse::find(std::string_view kind) {
    for (const CoinKind& known : kinds)
        if (known.kind == kind) return &known;
    return nullptr;
}
