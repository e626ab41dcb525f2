/*
 * The server's side of illusions: it stores which ones a player has and their stars, adds their
 * attributes to the player's sum, and answers the packets that list, describe, activate and
 * upgrade them. The stars are reached through starsOf() alone, which returns the stored map
 * itself, so changes to it last. Activating and upgrading follow one order: check, pay, change the
 * star, send the grant and then the detail, refresh the attributes.
 */
#include "config/IllusionRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/illusion/IllusionServer.h"
#include "modules/item/NeededServer.h"
#include "modules/mount/MountServer.h"
#include "protocol/IllusionProtocol.h"
#include "server/Fight.h"

namespace server {

// Also the divisor in attributesOf(), so another value changes what each star is worth.
constexpr int topStar = 5;

struct Illusions {
    std::map<int, int> stars;  // by illusion; only active ones
    RECORD(stars)
};

// Limits the stars, because old saves may have too many.
static std::map<int, int>& starsOf(Player& player) {
    // The key alone makes an illusion active, even with star 0. Ask with contains() first, since
    // operator[] would add a missing one.
    std::map<int, int>& stars = player.get<Illusions>().stars;
    for (auto& [id, star] : stars) star = std::min(star, topStar);
    return stars;
}

static LineAttributes attributesOf(const IllusionRow& row, int star) {
    LineAttributes list;
    // Each star adds a fifth of the base value: 60 becomes 72 at star 1 and 120 at star 5. The
    // multiplication must come first, because star / topStar alone is 0 for integers below the
    // top.
    for (auto [type, value] : row.attr_list) list.push_back({type, value + value * star / topStar});
    return list;
}

static void addIllusions(Player& player, Attributes& sum) {
    for (auto [id, star] : starsOf(player)) {
        // Stored ids that the table no longer has are skipped and add nothing.
        if (const IllusionRow* row = conf::illusion_active_cfg().find(id))
            addTo(sum, toAttributes(attributesOf(*row, star)));
    }
}

bool ownsIllusionFigure(Player& player, MountType type, int figure) {
    return std::ranges::any_of(conf::illusion_active_cfg().rows(), [&](const IllusionRow& row) {
        return row.type == type && row.figure == figure && starsOf(player).contains(row.id);
    });
}

// ---- packets

static void onCSIllusionInfo(Player& player, const CS_ILLUSION_INFO& request) {
    SC_ILLUSION_INFO info{request.type, {}};
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        if (request.type != 0 && request.type != kind.sType) continue;
        // Added even if no illusion follows, so that the client replaces its list for this line
        // with an empty one.
        IllusionsOfLine& line = info.list.emplace_back(IllusionsOfLine{kind.sType, {}});
        for (auto [id, star] : starsOf(player)) {
            const IllusionRow* row = conf::illusion_active_cfg().find(id);
            if (row && row->type == kind.sType) line.entries.push_back({id, star, topStar});
        }
    }
    player.send(info);
}

static void sendDetail(Player& player, const IllusionRow& row) {
    int star = valueIn(starsOf(player), row.id);
    SC_ILLUSION_DETAIL detail{.type = row.type,
                              .id = row.id,
                              .starLevel = star,
                              .maxStarLevel = topStar,
                              .attribute = attributesOf(row, star)};
    detail.fight = fightPowerOf(toAttributes(detail.attribute));
    if (star < topStar) {
        detail.addAttribute = attributesOf(row, star + 1);
        // Must be computed before the loop below, while addAttribute still holds the full values
        // of the next star. The loop then leaves the differences: 72 at star 1 less 60 at star 0
        // gives 12. Both lists come from the same attr_list, so their indices match. At the top
        // star the gains are left unset.
        detail.addFight = fightPowerOf(toAttributes(detail.addAttribute)) - detail.fight;
        for (std::size_t i = 0; i < detail.attribute.size(); ++i) {
            detail.addAttribute[i].value -= detail.attribute[i].value;
        }
    }
    player.send(detail);
}

// nullptr: the illusion or its growth line isn't open to the player.
static const IllusionRow* openRow(Player& player, int type, int id) {
    const IllusionRow* row = conf::illusion_active_cfg().find(id);
    const MountKind* kind = MountDefine::findKind(type);
    // The type in the request must be the row's own, and both the function and the growth line
    // must be open.
    bool isOpenToHim = row && kind && row->type == type && isOpen(player, ILLUSION) && isOpen(player, kind->function);
    return isOpenToHim ? row : nullptr;
}

static void onCSIllusionDetail(Player& player, const CS_ILLUSION_DETAIL& request) {
    const IllusionRow* row = conf::illusion_active_cfg().find(request.id);
    // Needs just a matching row, not openRow(), so an illusion can be looked at before it is
    // available.
    if (row && row->type == request.type) sendDetail(player, *row);
}

// ---- activating, upgrading

static bool pay(Player& player, const std::vector<EquipMaterial>& materials) {
    return takeItems(player, toAwards(materials));
}

static bool payOrCheckStep(Player& player, const IllusionRow& row) {
    // Materials are taken here, whereas a step is compared and costs nothing. Because of the
    // payment, this must be the last check before the grant.
    if (row.condition == IllusionRow::ACTIVE_CONDITION_TYPE_MATERIAL) return pay(player, row.material_list);
    return lineOf(player, MountType(row.type)).step >= row.step_limit;
}

static void onCSActiveIllusion(Player& player, const CS_ACTIVE_ILLUSION& request) {
    const IllusionRow* row = openRow(player, request.type, request.id);
    // Asked before paying, so a repeated request costs nothing.
    if (!row || starsOf(player).contains(row->id)) return;
    if (!payOrCheckStep(player, *row)) return player.sayError(texts::noMaterial);
    starsOf(player)[row->id] = 0;
    // The grant goes before the detail: the client creates its entry on the grant, and the detail
    // fills in the stars of an existing entry only.
    player.send(SC_ACTIVE_ILLUSION{row->type, row->id, Granted::yes});
    sendDetail(player, *row);
    refreshAttributes(player);
}

static void onCSIllusionUpStar(Player& player, const CS_ILLUSION_UP_STAR& request) {
    const IllusionRow* row = openRow(player, request.type, request.id);
    if (!row || !starsOf(player).contains(row->id)) return;
    // A reference into the stored map, so the increment below is the change that lasts. The check
    // above ensures that [] doesn't add an entry.
    int& star = starsOf(player)[row->id];
    auto* next = findIf(conf::illusion_star_cfg().rows(),
                        [&](const IllusionStarRow& one) { return one.illusion_id == row->id && one.star == star + 1; });
    // Both cases end before the payment, so no material is lost at the top star or where the table
    // has no next one.
    if (star >= topStar || !next) return;
    if (!pay(player, next->material_list)) return player.sayError(texts::noMaterial);
    ++star;
    player.send(SC_ILLUSION_UP_STAR{row->type, row->id, Granted::yes});
    sendDetail(player, *row);
    refreshAttributes(player);
}

static Item::NeededCount neededIllusion(Player& player, const DressTipRow& look) {
    return starsOf(player).contains(look.award) ? 0 : 1;
}

static Item::NeededCount neededJade(Player& player, int itemTId) {
    const std::map<int, int>& stars = starsOf(player);
    return conf::neededForStars(itemTId, [&stars](int illusionId) { return valueIn(stars, illusionId); });
}

static const Feature illusion("illusion", [](Game& game) {
    game.on(onCSIllusionInfo);
    game.on(onCSIllusionDetail);
    game.on(onCSActiveIllusion);
    game.on(onCSIllusionUpStar);
    game.onAttributes(addIllusions);
    onNeed(game, DressTipRow::illusion, neededIllusion);
    onNeed(game, neededJade);
});

}
