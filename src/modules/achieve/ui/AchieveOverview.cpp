/*
 * Fills the overview with the level, its attributes, the points and the claimed gold, all read
 * from achieveInfo(). refresh() is the entry for new data and may be called at any time after
 * build(). If points were gained, it starts countUp() from the stored earlier overview, and while
 * `counting_` is set, later calls leave level and points alone. The end of the count calls
 * refresh() again, which shows whatever has arrived meanwhile.
 */
#include "modules/achieve/ui/AchieveOverview.h"

#include "core/ui/Effects.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/achieve/AchieveInfo.h"

// A gain of 30 points is counted in 0.51 seconds; from 177 points on, the maximum of 3 seconds
// applies.
static constexpr float secondsPerPoint = 0.017f, maxCountSeconds = 3;
static constexpr int attributeLines = 3;

// `caption` and `number` are names of labels under `gain`, found at run time by labelIn(), so they
// must match the layout exactly. `text` is the caption's id for lang().
struct GoldOfCatalog {
    int catalog;
    const char *caption, *number;
    int text;
};
static constexpr GoldOfCatalog goldLines[] = {{TYPE_ACHIEVE_GROWN, "grow", "grwoNumber", 100907},
                                              {TYPE_ACHIEVE_TASK, "completeness", "completenessNumber", 100535},
                                              {TYPE_ACHIEVE_BATTLE, "achievement", "achievementNumber", 100909}};

static Label& labelIn(Control& parent, const std::string& name) { return *parent.getChild<Label>(name); }
static std::string outOf(std::int64_t part, std::int64_t whole) {
    return std::to_string(part) + "/" + std::to_string(whole);
}
// A total of 0 gives an empty bar instead of a division by zero.
static double percentOf(std::int64_t part, std::int64_t whole) {
    return whole > 0 ? 100.0 * double(part) / double(whole) : 0;
}

static std::string attributeName(AttrKey key) {
    constexpr int textAttack = 301, textDefence = 302, textLife = 303;
    if (key == UPDATE_ATTACK) return lang(textAttack);    // 攻击
    if (key == UPDATE_DEFENSE) return lang(textDefence);  // 防御
    if (key == UPDATE_MAX_HP) return lang(textLife);      // 气血
    return "";
}

void AchieveOverview::build() {
    constexpr int textBonus = 105168, textBoundGoldClaimed = 130080;
    propertyAdd->setString(lang(textBonus));         // 属性加成
    gainAdd->setString(lang(textBoundGoldClaimed));  // 已领绑元
    for (const GoldOfCatalog& line : goldLines) labelIn(*gain, line.caption).setString(lang(line.text));
}

void AchieveOverview::refresh() {
    AchieveInfo& info = achieveInfo();
    showAttributes();
    showGold();
    // A running count owns the level and the points. Writing them here would make the numbers
    // jump.
    if (counting_) return;
    if (info.overviewBeforeGain) {
        countUp(*info.overviewBeforeGain);
        // This follows countUp(), which has copied the earlier overview by then and no longer
        // depends on the stored one.
        return info.refreshViewComplete();
    }
    showLevel(info.overview.currentLv);
    // Below the highest level the server keeps the points under the threshold, so equality means
    // that no level follows. It must come after showLevel(), which writes level + 1 here.
    if (info.overview.curAttrExp >= info.overview.totalAttrExp) lv2->setString("");  // this is the highest level
    showPoints(info.overview.curAttrExp, info.overview.totalAttrExp);
}

void AchieveOverview::showAttributes() {
    const AchieveInfo& info = achieveInfo();
    std::vector<AchieveAttr> bonuses = info.getAttrNameValue();
    for (int line = 1; line <= std::min(attributeLines, int(bonuses.size())); ++line) {
        const AchieveAttr& bonus = bonuses[std::size_t(line - 1)];
        // Stays 0 if the next level's list lacks this attribute, which hides the arrow and the
        // next value below.
        std::int64_t next = 0;
        for (const AchieveAttr& coming : info.overview.nextAttrList) {
            if (coming.attrId == bonus.attrId) next = coming.attr;
        }
        std::string name = "attr" + std::to_string(line);
        labelIn(*propertyPanel, name).setString(attributeName(bonus.attrId));
        labelIn(*propertyPanel, name + "CurAdd").setString("+" + std::to_string(bonus.attr));
        labelIn(*propertyPanel, name + "NextAdd").setString("+" + std::to_string(next));
        for (const char* part : {"Arrow", "NextAdd"})  // at the highest level, nothing more comes
            labelIn(*propertyPanel, name + part).setVisible(next > bonus.attr);
    }
}

void AchieveOverview::showGold() {
    const AchieveInfo& info = achieveInfo();
    goldBar->setPercent(percentOf(info.getGotGoldNum(), info.getTypeGoldCount()));
    gold->setString(outOf(info.getGotGoldNum(), info.getTypeGoldCount()));
    for (const GoldOfCatalog& line : goldLines) {
        labelIn(*gain, line.number)
            .setString(outOf(info.getGotGoldNum(line.catalog), info.getTypeGoldCount(line.catalog)));
    }
}

void AchieveOverview::showLevel(int level) {
    lv1->setString(lang(texts::level, level));
    lv2->setString(lang(texts::level, std::int64_t(level) + 1));
}

void AchieveOverview::showPoints(std::int64_t reached, std::int64_t needed) {
    pointsBar->setPercent(percentOf(reached, needed));
    points->setString(outOf(reached, needed));
}

// When the count reaches the old level's maximum, the new level is shown.
void AchieveOverview::countUp(const SC_ACHIEVE_DATA& before) {
    SC_ACHIEVE_DATA now = achieveInfo().overview;
    double gained = double(now.curAttrExp) - double(before.curAttrExp);
    // Captures copies, because the action runs on after countUp() has returned. `crossed` keeps
    // its value between calls, hence `mutable`.
    auto step = [this, before, now, gained, crossed = false](float part) mutable {
        // The last call takes the exact total, so rounding cannot leave the count a point short.
        std::int64_t count = part >= 1 ? now.curAttrExp : std::int64_t(double(before.curAttrExp) + gained * part);
        // From 20/50 to 50/150, the count runs against 50 until it reaches 50, then level 2 and
        // the 150 appear. A gain of several levels goes straight to the final one, and the effect
        // plays once.
        if (count >= before.totalAttrExp && !std::exchange(crossed, true)) {
            showLevel(now.currentLv);
            if (now.currentLv > before.currentLv)
                createAutoreleaseEffect(*property, effects::levelUp, "playAttrLevelUpEffect34201");
        }
        showPoints(count, crossed ? now.totalAttrExp : before.totalAttrExp);
    };
    auto ended = [this] {
        // Must be cleared before refresh(), which would otherwise return early and leave the level
        // and points as they are.
        counting_ = nullptr;
        refresh();
    };
    showLevel(before.currentLv);
    showPoints(before.curAttrExp, before.totalAttrExp);
    // The lower bound keeps the duration above zero even if no points were gained.
    float seconds = std::clamp(float(gained) * secondsPerPoint, secondsPerPoint, maxCountSeconds);
    counting_ = property->runAction(engine::sequence(engine::progress(seconds, 0, 1, step), engine::call(ended)));
}
