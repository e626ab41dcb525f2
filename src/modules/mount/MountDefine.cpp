/*
 * Answers questions about a growth line by joining its fixed row in TAB_LIST with the
 * configuration tables. The row names the step table and the parameter with the number of big
 * steps; from these come the last step, the limits for pills and the messages about them. Lookups
 * by number or name lead back to the same rows.
 */
#include "modules/mount/MountDefine.h"

#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "core/utils/Lang.h"
#include "modules/funcOpen/Gate.h"
#include "modules/mount/MountInfo.h"

// The position comes from the distance between addresses, so kindOf() has to return the element of
// TAB_LIST itself and not a copy. TYPE_FQ gives 2, though its number is 5.
int MountKind::order() const { return int(&MountDefine::kindOf(sType) - MountDefine::TAB_LIST) + 1; }
int MountKind::maxStep() const { return conf::systemParam(maxStepParam); }
int MountKind::lastStep() const { return maxStep() * MountDefine::STEPS_OF_BIG_STEP; }
std::int64_t MountKind::worthOfFiner() const { return conf::gift_data().at(finerTId()).fix_award.front().cnt; }
bool MountKind::isOpen() const { return Gate().func(function).entry(entry).ok(); }

std::optional<std::int64_t> MountKind::needed(int itemTId, int step, int aptitudePills, int growthPills) const {
    constexpr int raisesALine = 22;  // the effect that raises the line in effect_param1
    // The last step's row holds the final totals, so the result for a pill doesn't depend on the
    // current step: a total of 30 with 12 taken leaves 18.
    const StepRow& last = conf::steps(stepTable).at(lastStep());
    if (itemTId == last.apti_tid) return last.apti_num - aptitudePills;
    if (itemTId == last.inner_alchemy_tid) return last.inner_alchemy_num - growthPills;
    const ItemRow* item = conf::item_data().find(itemTId);
    bool isStepPill = item && item->effect == raisesALine && item->effect_param1 == sType;
    bool isOver = step >= last.id && (isStepPill || isStepProp(itemTId));
    return isOver ? std::optional<std::int64_t>(0) : std::nullopt;
}

// If a later big step allows more pills, the message says so.
int MountKind::textOfFull(int pillTId, int taken) const {
    struct Texts {
        int untilNextStep, forGood;
    };
    constexpr Texts ofAptitude{21072, 21074}, ofGrowth{21073, 21075};
    const Texts& texts = pillTId == conf::steps(stepTable).at(lastStep()).apti_tid ? ofAptitude : ofGrowth;
    // Step 0 is a filler, as the branches for pills don't read it. The count is passed twice
    // because each branch reads only its own. With a final total of 30, taken = 30 means full for
    // good, and 10 means full until a later step.
    return needed(pillTId, 0, taken, taken) == 0 ? texts.forGood : texts.untilNextStep;
}

const MountKind* MountDefine::findKind(std::string_view funStr) { return findIn(TAB_LIST, funStr, &MountKind::funStr); }

const MountKind& MountDefine::kindOf(MountType type) {
    const MountKind* kind = findKind(type);
    if (!kind) fail("no growth line " + std::to_string(type));
    return *kind;
}

std::string MountDefine::bigStepName(int bigStep) {
    constexpr int textFirst = 14033, textEleventh = 133270;  // 一阶, 十一阶
    // The texts are numbered in two runs: big step 10 is 14042, and 11 starts again at 133270.
    // Anything below 1 gets the first name.
    return lang(bigStep <= 10 ? textFirst + std::max(bigStep, 1) - 1 : textEleventh + bigStep - 11);
}

std::vector<MountDefine::StepOffer> MountDefine::DrupCommandDefine() {
    std::vector<StepOffer> offers;
    for (const MountKind& kind : TAB_LIST) {
        for (Mount::Pill pill : {Mount::USE_PILL_TYPE_ZZ, Mount::USE_PILL_TYPE_CZ}) {
            int step = MountInfo::getPillOpenStep(kind.sType, pill);
            if (const StepRow* row = MountInfo::getMountConfig(kind.sType, step)) {
                offers.push_back({MountInfo::pillOf(*row, pill).itemTId, kind.sType, step});
            }
        }
    }
    return offers;
}
