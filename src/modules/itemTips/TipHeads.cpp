/*
 * Turns a unit and its config row into the texts of a tip: a head with name, type line and
 * requirement line, and for a rune the rows with its score and attributes. headOf starts from
 * lines that suit an ordinary item and replaces two of them for growth-line equipment, while
 * plainHeadOfLineEquip builds its head in one go. Nothing is kept between calls.
 */
#include "modules/itemTips/TipHeads.h"

#include "config/GrowthLineRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/ui/Rt.h"
#include "modules/item/Item.h"
#include "modules/mount/MountLogic.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "modules/rune/Rune.h"

static constexpr int textInColor = 69528, textKind = 130440, textNeeds = 86659;
static constexpr int textStep = 132424, textLineNeeds = 132425, textSoManySteps = 132602;
static constexpr int textKindIs = 69514, textLineIsReady = 69542, textLineIsBehind = 69543;
static constexpr int textScoreTitle = 93003, textScore = 92999, textRuneAttributes = 93002, textMaximum = 93001;
static constexpr int stepsPerBigStep = 6;

// ---- the head

std::string Tip::requirementOfLine(int itemType, int step) {
    const StepLimitRow* limit = conf::advanced_step_limit().find(step);
    // The division drops the remainder: a row with step 13 gives 1 + 13 / 6 = 3. Without a row the
    // step itself serves as the big step.
    int bigStep = limit ? 1 + limit->step / stepsPerBigStep : step;
    std::string title = MountLogic::getMountTipsTitleString(itemType, bigStep);
    // Without a title of its own, the big step is described by the name of the equipment type and
    // the number.
    return title.empty() ? MountLogic::getStrByEquipType(itemType) + lang(textSoManySteps, bigStep) : title;
}

TipHead Tip::headOf(const BagUnit& unit) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    int color = Item::getShownColor(item.id, unit.step, unit.strength);
    std::string name = Item::isGrowthLineEquip(item) ? equipQualityWord(color) + item.name : item.name;
    TipHead head{.unit = unit,
                 .name = lang(textInColor, colorCode(color), rt::plain(name)),
                 .typeLine = labelled(textKind, rt::plain(item.itemkind)),
                 .lvLine = labelled(textNeeds, rt::plain(item.usecon)),
                 .notDestroyable = item.destroyable == 0};
    if (!Item::isGrowthLineEquip(item)) return head;
    // At step 0 there is no step to name, so the quality fills both lines. If that is empty too,
    // the lines from the item's row stay.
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
    int needs = MountLogic::checkCanWear(unit) ? textLineIsReady : textLineIsBehind;
    return {.unit = unit,
            .name = nameOfLineEquip(unit),
            .typeLine = richLang(textKindIs, item.itemkind),
            .lvLine = richLang(needs, MountLogic::getStrByEquipType(item.type), unit.step)};
}

// ---- runes

static TipRow runeAttributeRow(const RuneAttribute& line) {
    // Only a `good` of exactly 1 gets the picture for 3; other values get the one for 0.
    std::string star = rt::picture(starPictureOf(line.good == 1 ? 3 : 0), Tip::smallPicture);
    // A key without attribute config gets a single text, with no maximum beside it.
    if (!attCnf(line.key)) return {star + Tip::attributeText({line.key, line.value})};
    // The value text must have at least one character, because substr(1) throws on an empty
    // string.
    std::string max = Public::getAttVal(line.key, line.maxvalue).substr(1);  // without its plus sign
    return {star + Public::getAttName(line.key, line.skill) + " " +
                rt::color(Tip::goodInk, Public::getAttVal(line.key, line.value)),
            rt::color(Tip::dimInk, lang(textMaximum, max))};
}

TipRows Tip::runeRows(const BagUnit& rune, const BagUnit* rival) {
    // Without a rival its score equals the rune's own, so the comparison below draws no arrow,
    // just as for a tie.
    std::int64_t score = RuneInterface::getRuneSorce(rune),
                 rivalScore = rival ? RuneInterface::getRuneSorce(*rival) : score;
    std::string scoreText = rt::color(goodInk, lang(textScore, score));
    if (score != rivalScore)
        scoreText += rt::picture(score > rivalScore ? "qk.img.rise01" : "qk.img.rise02", smallPicture);
    TipRows rows{title(textScoreTitle), {scoreText}, title(textRuneAttributes)};
    for (const RuneAttribute& line : rune.rune) rows.push_back(runeAttributeRow(line));
    return rows;
}
