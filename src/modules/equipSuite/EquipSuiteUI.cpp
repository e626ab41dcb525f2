/*
 * Fills a window with the current bonus of a set, the next one, the gains between them and a
 * costume to be won. onShow collects the worn pieces, gets the step they reach from Suites, and
 * passes the levels on to the groups, showGains and showReward; a part without a level is hidden.
 * closeGaps has to run last, because it reads which parts are visible. The painted power numbers
 * are made in build, before a group is first shown.
 */
#include "modules/equipSuite/EquipSuiteUI.h"

#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/FightNumber.h"
#include "core/utils/ColorText.h"
#include "modules/item/Item.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textCurrentSet = 69552, textNextSet = 70147, textActive = 84805, textInColor = 69528;
static constexpr int textColorSet = 84816, textStoneSet = 84817, textStrengthSet = 84818;
static constexpr int textSoManyStones = 84819, textAllOfStrength = 84820;
static constexpr int textPurpleReward = 84814, textOrangeReward = 84815;
static constexpr int blue = 2, purple = 3, orange = 4, red = 5;

// A count that is not named takes the text for the whole body: red with 6 pieces gives 100192, red
// with 8 gives 84824. A quality without a text gives an empty string.
static std::string getEquipTipsLang(int color, int pieces) {
    constexpr int textAllBlue = 84801;
    switch (color) {
    case blue: return lang(textAllBlue);                                        // 全身蓝色装备
    case purple: return lang(pieces == 4 ? 84802 : 84822);                      // 4 件, 全身
    case orange: return lang(pieces == 4 ? 84803 : 84823);                      // 4 件, 全身
    case red: return lang(pieces == 4 ? 84804 : pieces == 6 ? 100192 : 84824);  // 4 件, 6 件, 全身
    default: return {};
    }
}

static std::string conditionOf(EquipSuiteType type, const SuiteLevel& level) {
    if (type == EquipSuiteType::stone) return lang(textSoManyStones, level.needcount, level.need);
    if (type == EquipSuiteType::strength) return lang(textAllOfStrength, level.need);
    // For this type, need is a quality and needcount the number of pieces; for strength sets only
    // need appears in the text.
    return getEquipTipsLang(level.need, level.needcount);
}

static std::string suiteAttrName(int key) {
    constexpr int textAttack = 301, textDefence = 302, textLife = 303;
    // Any key other than attack and defence is shown as life.
    return lang(key == UPDATE_ATTACK ? textAttack : key == UPDATE_DEFENSE ? textDefence : textLife);
}

struct EquipSuiteUI::Group : Bound {
    Child<Label> lblTitle{this, "lblTitle"}, lblPower{this, "lblPower"};
    Child<RichText> rtSuitState{this, "rtSuitState"};
    Child<Label> types[3]{{this, "lblAttrType1"}, {this, "lblAttrType2"}, {this, "lblAttrType3"}};
    Child<Label> values[3]{{this, "lblAttrValue1"}, {this, "lblAttrValue2"}, {this, "lblAttrValue3"}};
    FightEffect power;

    void show(const SuiteLevel& level, const std::string& state) {
        rtSuitState->setString(state);
        power.setString(level.fight);
        for (std::size_t i = 0; i < std::size(types); ++i) {
            // There are three pairs of labels. Unused ones are emptied, so that nothing stays from
            // a level shown before; attributes beyond the third are not shown.
            bool exists = i < level.attrib.size();
            types[i]->setString(exists ? suiteAttrName(level.attrib[i].type) : "");
            values[i]->setString(exists ? std::to_string(level.attrib[i].value) : "");
        }
    }
};

void EquipSuiteUI::build() {
    tips->touchEnabled = false;
    for (auto [node, title] : {std::pair(curGroup.get(), textCurrentSet), {nextGroup.get(), textNextSet}}) {
        Group& group = rowOf<Group>(*node);
        group.lblTitle->setString(lang(title));
        // onShow gets this same group through rowOf again, and Group::show then writes to the
        // number made here.
        group.power = createFightEffectWithAdjustCenter(*group.lblPower, 0.8f);
    }
}

static std::optional<SuiteLevel> nextWithCostume(EquipSuiteType type, int step) {
    // The step is raised before the lookup, so the level already reached is never offered: from
    // step 2 the search begins at 3. It ends at the first step that has no level.
    while (std::optional<SuiteLevel> level = Suites::levelOf(type, ++step)) {
        if (level->costume) return level;
    }
    return {};
}

void EquipSuiteUI::onShow(EquipSuiteType type) {
    std::vector<BagUnit> worn;
    for (const auto& [pos, piece] : Bag::getBagByType(BagType::EQUIP)) worn.push_back(piece);
    int step = Suites::stepOf(type, worn);
    // Either level can be missing, so each use below tests for it first.
    std::optional<SuiteLevel> now = Suites::levelOf(type, step), next = Suites::levelOf(type, step + 1);

    lblTitle->setString(lang(type == EquipSuiteType::stone      ? textStoneSet
                             : type == EquipSuiteType::strength ? textStrengthSet
                                                                : textColorSet));
    curGroup->setVisible(now.has_value());
    nextGroup->setVisible(next.has_value());
    if (now) rowOf<Group>(*curGroup).show(*now, conditionOf(type, *now) + lang(textActive));
    if (next) {
        // If the next level needs 4 pieces and 3 meet its demand, this gives 3/4, shown in red
        // after the condition.
        std::string progress =
            std::to_string(Suites::countFor(type, next->need, worn)) + "/" + std::to_string(next->needcount);
        rowOf<Group>(*nextGroup)
            .show(*next, conditionOf(type, *next) + "<font color = '#ff0000'>(" + progress + ")</font>");
        showGains(now, *next);
    }
    showReward(nextWithCostume(type, step));
    closeGaps();
}

void EquipSuiteUI::showGains(const std::optional<SuiteLevel>& now, const SuiteLevel& next) {
    // Without a current level the gain is the whole value: a next power of 500 shows +500, but
    // +200 if the current one is 300.
    lblPowerDt->setString("+" + std::to_string(next.fight - (now ? now->fight : 0)));
    for (std::size_t i = 0; i < std::size(lblAttrValueDt); ++i) {
        // Attributes are paired by their place in the list, not by type, so both levels must name
        // them in the same order.
        std::int64_t before = now && i < now->attrib.size() ? now->attrib[i].value : 0;
        lblAttrValueDt[i]->setString(i < next.attrib.size() ? "+" + std::to_string(next.attrib[i].value - before) : "");
    }
}

void EquipSuiteUI::showReward(const std::optional<SuiteLevel>& level) {
    rtExtReward->setVisible(level.has_value());
    // Past this line the level is known to exist, so it can be read without another test.
    if (!rtExtReward->isVisible()) return;
    std::string forWhat = level->need == purple   ? lang(textPurpleReward)
                          : level->need == orange ? lang(textOrangeReward)
                                                  : "";
    // The costume is first turned into the item for the player's own sex, so that colour and name
    // both belong to the item shown.
    int costume = Item::itemForOwnSex(level->costume);
    Color color = Item::getQualityStyle(costume).color;
    std::string channels = std::to_string(color.r) + "," + std::to_string(color.g) + "," + std::to_string(color.b);
    rtExtReward->setString(forWhat + richLang(textInColor, channels, "[" + Item::getItemName(costume) + "]"));
}

// Closes the gaps of hidden parts, and centres the rest.
void EquipSuiteUI::closeGaps() {
    constexpr float gap = 28;
    float withoutCurrent = curGroup->isVisible() ? 0 : curGroup->getSkin()->height + gap;
    // The gap of 28 is counted only with the current group. For heights of 150, 180 and 40 with
    // only that group hidden, the next group and the reward rise by 178, the background shrinks by
    // 178, and the whole moves by -89. If only the reward is hidden, the cut is 40.
    float withoutNext = nextGroup->isVisible() ? 0 : nextGroup->getSkin()->height;
    float cut = withoutCurrent + withoutNext + (rtExtReward->isVisible() ? 0 : rtExtReward->getSkin()->height);
    // A part moves only by the change since the last call, and one not yet in lifted_ starts from
    // 0. After a lift of 178, a show that needs none moves it by -178, back to its place in the
    // layout.
    auto lift = [this](DisplayObject& part, float by) { part.setPositionYAdd(by - std::exchange(lifted_[&part], by)); };
    lift(*nextGroup, withoutCurrent);
    lift(*rtExtReward, withoutCurrent + withoutNext);
    lift(*bgsize, cut);
    lift(*tips, -cut / 2);
    // The height is taken from the layout, not from the present size, so showing the window again
    // does not shrink the background further.
    bgsize->setContentSize({bgsize->getSkin()->width, bgsize->getSkin()->height - cut});
}

static const Feature equipSuite("equipSuite", [](Client& client) {
    // The last argument is the one for onShow: the set by quality.
    client.uiManager.add<EquipSuiteUI>(
        Screen::EquipSuiteUI, {.foreground = Foreground::presentation, .layout = "equipSuite/EquipSuitTipSkin"},
        EquipSuiteType::color);
});
