/*
 * Fills the small panels that show a piece: its cell and name, or its main attribute and power.
 * The details come from a lookup that may have nothing yet, so PieceInfo::show first calls
 * showUnknown to put every field in a neutral state, then overwrites what is known.
 */
#include "modules/mount/equipment/PiecePanels.h"

#include "config/ItemRow.h"
#include "core/utils/Common.h"
#include "core/utils/Lang.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/Tips.h"
#include "modules/item/tips/TipRows.h"

static constexpr int textPiecePower = 50146011;
static constexpr const char* unknownValue = "?????";

// The table separates the ways with commas, the text with Chinese commas.
std::string waysOf(const ItemRow& item) {
    std::string ways;
    for (const std::string& way : Common::split(item.getdes, ",")) ways += (ways.empty() ? "" : "、") + way;
    return ways;
}

void setVisible(std::initializer_list<DisplayObject*> nodes, bool on) {
    for (DisplayObject* node : nodes) node->setVisible(on);
}

void PieceHolder::show(const BagUnit* piece, BagType bagType) {
    // Clearing comes before the null check, so an empty holder keeps neither the old icon nor the
    // old tap handler.
    icon->clearGrid();
    icon->onTap = {};
    name->setString(piece ? Tip::nameOfLineEquip(*piece) : "");
    if (!piece) return;
    icon->setIcon(piece->itemTId, 1, piece->step, piece->strength);
    // The handler keeps its own copy of the piece, because the pointer need not outlive this call.
    icon->onTap = [unit = *piece, bagType] { Item::showEquipTip({.unit = unit, .bagType = bagType}); };
}

// With a first base value of 120 and a first strength value of 30 this gives 150. An empty list or
// a missing detail counts as 0.
static std::int64_t mainValue(const EquipDetail* detail) {
    auto first = [](const EquipAttributes& all) { return all.empty() ? 0 : all.front().value; };
    return detail ? first(detail->baseAttr) + first(detail->strengthAttr) : 0;
}

void PieceInfo::showUnknown(const std::string& heading, const LinePieceView& view) {
    title->setString(heading);
    attrName->setString(view.attrName.empty() ? unknownValue : view.attrName);
    fightName->setString(lang(textPiecePower));
    attrValue->setString(unknownValue);
    fight->setString(unknownValue);
    setVisible({attrUp.get(), fightUp.get()}, false);
}

void PieceInfo::show(const std::string& heading, const LinePieceView& view, BagType bagType, const BagUnit* now) {
    const EquipDetail* detail = Item::knownOtherEquip(view.unit, bagType);
    const EquipDetail* detailNow = now ? Item::knownOtherEquip(*now, bagType) : nullptr;
    showUnknown(heading, view);
    attrValue->setString(detail ? std::to_string(mainValue(detail)) : "");
    fight->setString(detail ? detail->power : view.unit.power);
    // A rise needs the details of both pieces; otherwise both rises stay hidden, as showUnknown
    // left them.
    if (!detail || !detailNow) return;
    setVisible({attrUp.get(), fightUp.get()}, true);
    attrRise->setString(mainValue(detail) - mainValue(detailNow));
    fightRise->setString(detail->power - now->power);
}
