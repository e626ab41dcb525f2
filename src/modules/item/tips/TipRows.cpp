#include "modules/item/tips/TipRows.h"

#include "config/EquipTables.h"
#include "config/GrowthLineRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/ui/Rt.h"
#include "modules/item/Item.h"
#include "modules/mount/MountLogic.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "modules/rune/Rune.h"

#include <ctime>
#include <fmt/format.h>

static constexpr int textColoredName = 69528, textKind = 130440, textNeeds = 86659, textLevel = 130441;
static constexpr int textStep = 132424, textLineNeeds = 132425, textSoManySteps = 132602;
static constexpr int textNameStepStrength = 69525, textNameStep = 69526, textKindIs = 69514;
static constexpr int textLineIsReady = 69542, textLineIsBehind = 69543;
static constexpr int textValidUntil = 69501, textDate = 100080, textHours = 86658;
static constexpr int textBase = 235, textGrowsWithStep = 89323, textQuality = 86654, textStrength = 69523;
static constexpr int textNotStrengthened = 132605, textStones = 69520, textRefinement = 89320, textRefined = 100311;
static constexpr int textScoreTitle = 93003, textScore = 92999, textRuneAttributes = 93002, textAtMost = 93001;

static constexpr Color dimInk{182, 162, 133}, goodInk{99, 212, 113}, badInk{255, 99, 84};
static constexpr int starsInARow = 5, stepsOfABigStep = 6;
static constexpr int firstRefineKindKey = 36;  // the kinds of refining have attribute numbers for their pictures
static constexpr double smallPicture = 0.8;

// ---- pieces of text

std::string Tip::colorCode(int color) {
    Color rgb = qualityOf(color).color;
    return fmt::format("#{:02x}{:02x}{:02x}", rgb.r, rgb.g, rgb.b);
}

std::string Tip::labelled(int title, const std::string& value) { return rt::color(dimInk, lang(title)) + "  " + value; }

std::string Tip::attributeName(int key) { return attCnf(key) ? Public::getAttName(key) : std::to_string(key); }

static std::string attributeText(const EquipAttribute& attribute) {
    return Tip::attributeName(attribute.key) + "  " + rt::color(goodInk, "+" + std::to_string(attribute.value));
}

std::string Tip::stars(int strength) {
    int tier = strength / starsInARow, ahead = strength % starsInARow;
    std::string row;
    for (int star = 1; star <= starsInARow; ++star) row += rt::picture(starOfTier(star <= ahead ? tier + 1 : tier));
    return row;
}

std::string Tip::expiry(std::int64_t validTime) {
    std::time_t moment = validTime;
    std::tm local{};
    localtime_r(&moment, &local);
    int year = local.tm_year + 1900;
    if (year <= 1970) return lang(textValidUntil, lang(textHours, validTime / 3600));
    auto two = [](int number) { return fmt::format("{:02}", number); };
    return lang(textValidUntil, lang(textDate, year, local.tm_mon + 1, local.tm_mday, two(local.tm_hour),
                                     two(local.tm_min), two(local.tm_sec)));
}

// ---- the head

std::string Tip::requirementOfLine(int itemType, int step) {
    const StepLimitRow* limit = conf::advanced_step_limit().find(step);
    int bigStep = limit ? 1 + limit->step / stepsOfABigStep : step;
    std::string title = MountLogic::getMountTipsTitleString(itemType, bigStep);
    return title.empty() ? MountLogic::getStrByEquipType(itemType) + lang(textSoManySteps, bigStep) : title;
}

TipHead Tip::headOf(const BagUnit& unit) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    int color = Item::getShownColor(item.id, unit.step, unit.strength);
    std::string name = Item::isLineEquip(item) ? equipQualityWord(color) + item.name : item.name;
    TipHead head{.unit = unit,
                 .name = lang(textColoredName, colorCode(color), rt::plain(name)),
                 .typeLine = labelled(textKind, rt::plain(item.itemkind)),
                 .lvLine = labelled(textNeeds, rt::plain(item.usecon)),
                 .notDestroyable = item.destroyable == 0};
    if (!Item::isLineEquip(item)) return head;
    if (unit.step > 0) {
        std::string needs = requirementOfLine(item.type, unit.step);
        head.typeLine = labelled(textStep, lang(textSoManySteps, unit.step));
        head.lvLine =
            labelled(textLineNeeds, MountLogic::checkCanWear(unit) ? rt::plain(needs) : rt::color(badInk, needs));
    } else if (std::string quality = Item::getEquipQualityName(unit.step, unit.strength); !quality.empty()) {
        head.typeLine = labelled(textStep, quality);
        head.lvLine = labelled(textLineNeeds, quality);
    }
    return head;
}

TipHead Tip::plainHeadOfLineEquip(const BagUnit& unit) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    std::string color = colorCode(Item::getShownColor(item.id, unit.step, unit.strength));
    std::string name = rt::plain(colorTitle(Item::getItemColor(item.id, unit.step, unit.strength)) + item.name);
    int needs = MountLogic::checkCanWear(unit) ? textLineIsReady : textLineIsBehind;
    return {.unit = unit,
            .name =
                lang(unit.strength > 0 ? textNameStepStrength : textNameStep, color, name, unit.step, unit.strength),
            .typeLine = richLang(textKindIs, item.itemkind),
            .lvLine = richLang(needs, MountLogic::getStrByEquipType(item.type), unit.step)};
}

// ---- rows

void Tip::append(TipRows& rows, TipRows more) { rows.insert(rows.end(), more.begin(), more.end()); }

TipRow Tip::title(int text, std::string right) { return {lang(text), std::move(right), true}; }

TipRows Tip::description(int titleText, const std::string& markup) { return {title(titleText), {markup}}; }

std::string Tip::descriptionOf(const ItemRow& item, std::int64_t count) {
    return rt::plain(item.id == EXP_ITEM_TID ? strArgSub(item.itemdes, count) : item.itemdes);
}

static TipRow runeAttributeRow(const RuneAttribute& line) {
    std::string star = rt::picture(starOfTier(line.good == 1 ? 3 : 0), smallPicture);
    if (!attCnf(line.key)) return {star + attributeText({line.key, line.value})};
    std::string most = Public::getAttVal(line.key, line.maxvalue).substr(1);  // without its plus
    return {star + Public::getAttName(line.key, line.skill) + " " +
                rt::color(goodInk, Public::getAttVal(line.key, line.value)),
            rt::color(dimInk, lang(textAtMost, most))};
}

TipRows Tip::runeRows(const BagUnit& rune, const BagUnit* rival) {
    std::int64_t score = RuneInterface::getRuneSorce(rune),
                 rivals = rival ? RuneInterface::getRuneSorce(*rival) : score;
    std::string scoreText = rt::color(goodInk, lang(textScore, score));
    if (score != rivals) scoreText += rt::picture(score > rivals ? "qk.img.rise01" : "qk.img.rise02", smallPicture);
    TipRows rows{title(textScoreTitle), {scoreText}, title(textRuneAttributes)};
    for (const RuneAttribute& line : rune.rune) rows.push_back(runeAttributeRow(line));
    return rows;
}

TipRows Tip::mainAttributeRows(const EquipDetail& detail) {
    TipRows rows;
    if (!detail.baseAttr.empty()) rows = {title(textBase), {attributeText(detail.baseAttr[0])}};
    if (!detail.strengthAttr.empty() && detail.strengthAttr[0].value > 0) {
        rows.push_back(title(textStrength, stars(detail.strength)));
        rows.push_back({attributeText(detail.strengthAttr[0])});
    }
    return rows;
}

// What the stones give of attack, defence and life, each with the last stone that gives it.
TipRows Tip::stoneRows(const std::vector<int>& holes) {
    TipRows rows{title(textStones)};
    for (int key : {ATK, DEF, MHP}) {
        EquipAttribute sum{key, 0};
        std::string name;
        for (int hole : holes) {
            const StoneRow* stone = Item::getStoneAttr(hole);
            if (!stone || stone->attrib.empty() || stone->attrib[0].type != key) continue;
            sum.value += stone->attrib[0].value;
            name = Item::colorName(hole, "[" + Item::getItemName(hole) + "]");
        }
        rows.push_back({attributeText(sum), name});
    }
    return rows;
}

// A row for each kind of refining; those that the piece hasn't had show what they would raise.
static TipRows refineKindRows(const EquipDetail& detail) {
    TipRows rows{Tip::title(textRefinement)};
    for (int kind = 1; const EquipRefineRow& row : conf::equip_refine_cfg().rows()) {
        EquipAttributes attributes;
        for (const EquipAttrib& attrib : row.attrib) attributes.push_back({attrib.type, 0});
        auto done = std::ranges::find(detail.refineAttr, kind, &RefineDetail::refineType);
        if (done != detail.refineAttr.end()) attributes = done->refineAttr;
        std::optional<AttCnf> look = attCnf(firstRefineKindKey + kind++ - 1);
        std::string text = look ? rt::picture("qk.img.Stone" + std::to_string(look->type), smallPicture) : Markup();
        for (auto one = attributes.rbegin(); one != attributes.rend(); ++one) text += "  " + attributeText(*one);
        rows.push_back({text});
    }
    return rows;
}

static TipRows refinedRows(const EquipDetail& detail) {
    if (detail.refineAttr.size() <= 1) return {};
    TipRows rows{Tip::title(textRefined)};
    for (const RefineDetail& refining : detail.refineAttr) {
        for (const EquipAttribute& attribute : refining.refineAttr) rows.push_back({attributeText(attribute)});
    }
    return rows;
}

static TipRows strengthRows(const EquipDetail& detail, bool ofLine, Tip::Telling telling) {
    const EquipAttributes& attributes = detail.strengthAttr;
    std::string stars = ofLine ? "" : Tip::stars(detail.strength);
    if (attributes.empty()) {
        if (telling == Tip::Telling::brief) return {};
        return {Tip::title(textQuality, stars), {rt::color(dimInk, lang(textNotStrengthened, detail.step))}};
    }
    TipRows rows{Tip::title(ofLine ? textQuality : textStrength, stars)};
    for (std::size_t i = 0; i < attributes.size(); ++i) {
        if (ofLine && i % 2 == 1) rows.back().right = attributeText(attributes[i]);
        else rows.push_back({attributeText(attributes[i])});
    }
    return rows;
}

static TipRows refinementRows(const EquipDetail& detail, Tip::Telling telling) {
    if (detail.refinement_attr.empty() && telling == Tip::Telling::brief) return {};
    TipRows rows{Tip::title(textRefinement)};
    std::string level = fmt::format("({} {}/{})", lang(textLevel), detail.refinement_lv,
                                    std::max(0, Item::getEquipRefinementMaxLvByStep(detail.step)));
    for (const EquipAttribute& attribute : detail.refinement_attr) {
        rows.push_back({attributeText(attribute), rt::color(goodInk, level)});
    }
    return rows;
}

TipRows Tip::equipRows(const EquipDetail& detail, Telling telling) {
    bool ofLine = Item::isLineEquip(Item::getItemConfig(detail.itemTId));
    TipRows rows;
    if (!detail.baseAttr.empty()) rows.push_back(title(textBase));
    for (const EquipAttribute& attribute : detail.baseAttr) {
        rows.push_back({attributeText(attribute), ofLine ? rt::color(dimInk, lang(textGrowsWithStep)) : Markup()});
    }
    append(rows, strengthRows(detail, ofLine, telling));
    if (ofLine) {
        append(rows, refinementRows(detail, telling));
    } else {
        bool hasStone = std::ranges::any_of(detail.stone, [](int hole) { return Item::getStoneAttr(hole); });
        if (hasStone || telling == Telling::whole) append(rows, stoneRows(detail.stone));
        append(rows, telling == Telling::whole ? refineKindRows(detail) : refinedRows(detail));
    }
    return rows;
}
