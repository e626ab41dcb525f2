/*
 * Turns the data of items and equipment into the markup and rows that tips show. Small helpers
 * make the texts for names, colours, attributes, stars and dates, and the row builders combine
 * them, with a title row before the rows it heads. equipRows() joins the blocks for a whole piece:
 * growth-line equipment and other equipment take different branches, and the length decides
 * whether empty blocks are left out. Nothing here keeps state between calls.
 */
#include "modules/item/tips/TipRows.h"

#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/ui/Rt.h"
#include "core/utils/Clock.h"
#include "modules/item/Item.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"

#include <fmt/format.h>

static constexpr int textNameStepStrength = 69525, textNameStep = 69526;
static constexpr int textValidUntil = 69501, textDateAndTime = 100080, textHours = 86658;
static constexpr int textBase = 235, textGrowsWithStep = 89323, textQuality = 86654, textStrength = 69523;
static constexpr int textNotStrengthened = 132605, textStones = 69520, textRefinement = 89320, textRefined = 100311;
static constexpr int textLevel = 130441, textExperience = 50137013;

static constexpr int starsInARow = 5;
// attribute 36 has the picture of refining kind 1, 37 that of kind 2 ...
static constexpr int firstRefineKindKey = 36;

// ---- pieces of text

std::string Tip::colorCode(int color) {
    Color rgb = qualityOf(color).color;
    // Two digits for each part, padded with zero, or the code would get too short: 241, 207, 134
    // becomes #f1cf86, and a part of 5 becomes 05.
    return fmt::format("#{:02x}{:02x}{:02x}", rgb.r, rgb.g, rgb.b);
}

std::string Tip::labelled(int title, const std::string& value) { return rt::color(dimInk, lang(title)) + "  " + value; }

// A key without an entry shows its number instead of a name.
std::string Tip::attributeName(int key) { return attCnf(key) ? Public::getAttName(key) : std::to_string(key); }

std::string Tip::attributeText(const EquipAttribute& attribute) {
    return attributeName(attribute.key) + "  " + rt::color(goodInk, "+" + std::to_string(attribute.value));
}

std::string Tip::stars(int strength) {
    // Strength 7 is tier 1 with 2 ahead: two stars of tier 2, then three of tier 1. At 10 nothing
    // is ahead, and the row is five stars of tier 2.
    int tier = strength / starsInARow, ahead = strength % starsInARow;
    std::string row;
    for (int star = 1; star <= starsInARow; ++star) row += rt::picture(starPictureOf(star <= ahead ? tier + 1 : tier));
    return row;
}

std::string Tip::expiry(std::int64_t validTime) {
    engine::DateTime until = gameClock().dateTime(validTime);
    // validTime may be a moment or a length of time in seconds. Read as a date, a length of less
    // than a year falls into 1970, so it is shown in whole hours instead: 7200 gives 2, and 5400
    // gives 1.
    if (until.year <= 1970) return lang(textValidUntil, lang(textHours, validTime / 3600));
    auto two = [](int number) { return fmt::format("{:02}", number); };
    return lang(textValidUntil, lang(textDateAndTime, until.year, until.month, until.day, two(until.hour),
                                     two(until.min), two(until.sec)));
}

std::string Tip::nameOfLineEquip(const BagUnit& unit) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    std::string color = colorCode(Item::getShownColor(item.id, unit.step, unit.strength));
    std::string name = rt::plain(colorTitle(Item::getItemColor(item.id, unit.step, unit.strength)) + item.name);
    return lang(unit.strength > 0 ? textNameStepStrength : textNameStep, color, name, unit.step, unit.strength);
}

// ---- rows

void Tip::append(TipRows& rows, TipRows more) { rows.insert(rows.end(), more.begin(), more.end()); }

TipRow Tip::title(int text, std::string right) { return {lang(text), std::move(right), true}; }

TipRows Tip::description(int titleText, const std::string& markup) { return {title(titleText), {markup}}; }

std::string Tip::descriptionOf(const ItemRow& item, std::int64_t count) {
    if (item.id != EXP_ITEM_TID) return rt::plain(item.itemdes);
    bool isSoMuch = count > 1;  // a single point stands for experience in general
    return isSoMuch ? rt::plain(strArgSub(item.itemdes, count)) : lang(textExperience);
}

TipRows Tip::mainAttributeRows(const EquipDetail& detail) {
    TipRows rows;
    // Unlike equipRows(), this takes just the first base attribute and the first strengthened one.
    // The second block, stars included, is left out while its value is 0.
    if (!detail.baseAttr.empty()) rows = {title(textBase), {Tip::attributeText(detail.baseAttr[0])}};
    if (!detail.strengthAttr.empty() && detail.strengthAttr[0].value > 0) {
        rows.push_back(title(textStrength, stars(detail.strength)));
        rows.push_back({Tip::attributeText(detail.strengthAttr[0])});
    }
    return rows;
}

// The attack, defence and life from stones, each with the last stone that adds to it.
TipRows Tip::stoneRows(const std::vector<int>& holes) {
    TipRows rows{title(textStones)};
    for (int key : {ATK, DEF, MHP}) {
        EquipAttribute sum{key, 0};
        std::string name;
        for (int hole : holes) {
            const StoneRow* stone = Item::getStoneAttr(hole);
            // Of each stone just the first attribute counts, and holes without a stone are
            // skipped. Two attack stones of 10 and 20 give +30 with the name of the second. An
            // attribute without stones still gets its row, with +0.
            if (!stone || stone->attrib.empty() || stone->attrib[0].type != key) continue;
            sum.value += stone->attrib[0].value;
            name = Item::colorName(hole, "[" + Item::getItemName(hole) + "]");
        }
        rows.push_back({Tip::attributeText(sum), name});
    }
    return rows;
}

// Unused kinds show the attributes that they would raise.
static TipRows refineKindRows(const EquipDetail& detail) {
    TipRows rows{Tip::title(textRefinement)};
    for (int kind = 1; const EquipRefineRow& row : conf::equip_refine_cfg().rows()) {
        EquipAttributes attributes;
        // Zeros stand in for a kind that the piece does not have; the search after this loop
        // replaces them with the real values if it does.
        for (const EquipAttrib& attrib : row.attrib) attributes.push_back({attrib.type, 0});
        if (auto* done = findIn(detail.refineAttr, kind, &RefineDetail::refineType)) attributes = done->refineAttr;
        // The kind is advanced here, so this has to run once for each row and after the search
        // above. Kind 1 gives 36 + 1 - 1 = 36.
        std::optional<AttCnf> look = attCnf(firstRefineKindKey + kind++ - 1);
        std::string text =
            look ? rt::picture("qk.img.Stone" + std::to_string(look->type), Tip::smallPicture) : Markup();
        for (auto one = attributes.rbegin(); one != attributes.rend(); ++one) text += "  " + Tip::attributeText(*one);
        rows.push_back({text});
    }
    return rows;
}

static TipRows refinedRows(const EquipDetail& detail) {
    if (detail.refineAttr.size() <= 1) return {};  // intended: a piece refined in one kind only shows it in EquipTipUI
    TipRows rows{Tip::title(textRefined)};
    for (const RefineDetail& refining : detail.refineAttr) {
        for (const EquipAttribute& attribute : refining.refineAttr) rows.push_back({Tip::attributeText(attribute)});
    }
    return rows;
}

static TipRows strengthRows(const EquipDetail& detail, bool ofLine, Tip::Length length) {
    const EquipAttributes& attributes = detail.strengthAttr;
    std::string stars = ofLine ? "" : Tip::stars(detail.strength);
    if (attributes.empty()) {
        if (length == Tip::Length::brief) return {};
        return {Tip::title(textQuality, stars), {rt::color(Tip::dimInk, lang(textNotStrengthened, detail.step))}};
    }
    TipRows rows{Tip::title(ofLine ? textQuality : textStrength, stars)};
    for (std::size_t i = 0; i < attributes.size(); ++i) {
        // Growth lines get two columns: odd places go to the right of the row just added, so 3
        // attributes make two rows. Place 0 adds a row of its own first, so the title's right side
        // is not overwritten.
        if (ofLine && i % 2 == 1) rows.back().right = Tip::attributeText(attributes[i]);
        else rows.push_back({Tip::attributeText(attributes[i])});
    }
    return rows;
}

// Only equipment of growth lines has these.
static TipRows refinementRows(const EquipDetail& detail, Tip::Length length) {
    // A brief tip drops the empty block; a whole one keeps the title even with no rows under it.
    if (detail.refinement_attr.empty() && length == Tip::Length::brief) return {};
    TipRows rows{Tip::title(textRefinement)};
    // The level stands beside each attribute, and a maximum below 0 is shown as 0.
    std::string level = fmt::format("({} {}/{})", lang(textLevel), detail.refinement_lv,
                                    std::max(0, Item::getEquipRefinementMaxLvByStep(detail.step)));
    for (const EquipAttribute& attribute : detail.refinement_attr) {
        rows.push_back({Tip::attributeText(attribute), rt::color(Tip::goodInk, level)});
    }
    return rows;
}

TipRows Tip::equipRows(const EquipDetail& detail, Length length) {
    bool ofLine = Item::isGrowthLineEquip(Item::getItemConfig(detail.itemTId));
    TipRows rows;
    if (!detail.baseAttr.empty()) rows.push_back(title(textBase));
    for (const EquipAttribute& attribute : detail.baseAttr) {
        rows.push_back(
            {Tip::attributeText(attribute), ofLine ? rt::color(Tip::dimInk, lang(textGrowsWithStep)) : Markup()});
    }
    append(rows, strengthRows(detail, ofLine, length));
    if (ofLine) {
        append(rows, refinementRows(detail, length));
    } else {
        // A list of holes may hold no stone at all, so it is not enough that the list has entries:
        // getStoneAttr has to find one.
        bool hasStone = std::ranges::any_of(detail.stone, [](int hole) { return Item::getStoneAttr(hole); });
        // A whole tip shows the three stone rows even when no stone is set, and below them the
        // refining kinds, done or not.
        if (hasStone || length == Length::whole) append(rows, stoneRows(detail.stone));
        append(rows, length == Length::whole ? refineKindRows(detail) : refinedRows(detail));
    }
    return rows;
}
