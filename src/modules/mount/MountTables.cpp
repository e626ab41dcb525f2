/*
 * Answers questions about growth lines from the configuration tables: which figure a step shows,
 * at which step a skill or pill first appears, which advertisement fits the day and what a
 * finished big step opens. The lookups by line go from a MountType through MountDefine::kindOf to
 * that line's step table, then either find one row by its step or scan the rows for the first
 * match. No state is kept here: the player's attributes, the opening day and the line's step are
 * read anew at each call. A missing row ends in a null pointer, an empty optional or a stated
 * fallback value.
 */
#include "config/EffectRow.h"
#include "config/GrowthLineRow.h"
#include "config/SkillRow.h"
#include "core/ui/EffectManager.h"
#include "modules/master/Master.h"
#include "modules/mount/MountInfo.h"
#include "modules/shop/Advertisement.h"
#include "protocol/LoginProtocol.h"

static const std::vector<StepRow>& stepsOf(MountType type) {
    return conf::steps(MountDefine::kindOf(type).stepTable).rows();
}

// Scans in table order, so the result is the lowest step only while the table is sorted by step.
// Without a match it is a null pointer, which the callers have to test.
template <class Test> static const StepRow* firstStep(MountType type, Test holds) {
    return findIf(stepsOf(type), holds);
}

// A step outside the table gives a null pointer. getStepUpOpen relies on this when it asks for
// steps before the first one.
const StepRow* MountInfo::getMountConfig(MountType type, int step) {
    return conf::steps(MountDefine::kindOf(type).stepTable).find(step);
}

// ---- figures

const FigureRow* MountInfo::getModelData(MountType type, int step) {
    return getModelData(type, step, master().attributes().sex);
}

// Two lookups in a row: the step names a figure for the sex, and the figure table holds its data.
// If either is missing, the result is a null pointer. A sex other than SEX_MAN takes the woman's
// figure.
const FigureRow* MountInfo::getModelData(MountType type, int step, std::int64_t sex) {
    const StepRow* row = getMountConfig(type, step);
    return row ? conf::figure(MountDefine::kindOf(type).modelTable).find(row->figureFor(sex == SEX_MAN)) : nullptr;
}

int MountInfo::getModelIDByStep(MountType type, int step) {
    const StepRow* row = getMountConfig(type, step);
    return row ? row->figureFor(master().attributes().sex == SEX_MAN) : 0;
}

// Only rows without a figure_woman count, so a figure from a row that has one gives 0, just like
// an unknown figure.
int MountInfo::getStepByModelID(MountType type, int figure) {
    const StepRow* row =
        firstStep(type, [=](const StepRow& step) { return step.figure == figure && !step.figure_woman; });
    return row ? row->id : 0;
}

int MountInfo::getCurFunTypeFigure(MountType type) {
    return int(attribute(master().attributes(), MountDefine::kindOf(type).figureKey));
}

// The figure on display can belong to another step than the line's current one, so its step is
// looked up first, by either sex's figure. If no row has that figure, the current step decides.
int MountInfo::getFigureShowIndex(MountType type) const {
    int shown = getCurFunTypeFigure(type);
    const StepRow* row =
        firstStep(type, [=](const StepRow& step) { return step.figure == shown || step.figure_woman == shown; });
    return MountDefine::getBigStepByStep(row ? row->id : (*this)[type].step);
}

// If a placeholder replaces the effect, the placeholder's offsets are used, unless both have the same shape.
ModelOffsets MountInfo::getModelShowOffeset(int showId) {
    const EffectRow* effect = conf::effect().find(showId);
    // An effect without a row, or with silhouette 1, keeps its own id.
    int shown = effect && effect->silhouette != 1 ? EffectManager::getReplaceId(showId) : showId;
    ModelOffsets offsets;
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        // The search doesn't stop at a match, so if several rows share the id, the last one wins.
        // Without a match the offsets keep their defaults.
        for (const FigureRow& row : conf::figure(kind.modelTable).rows()) {
            if (row.show_id != shown) continue;
            offsets.stand = {row.uishow_offset_x.value_or(0), row.uishow_offset_y.value_or(0)};
            offsets.intro = {row.uishow2_offset_x.value_or(0), row.uishow2_offset_y.value_or(0)};
        }
    }
    return offsets;
}

// ---- skills and pills

std::vector<int> MountInfo::getShowSkillsByType(MountType type) {
    // Takes the list of the last step, so skills the player hasn't reached yet are included. The
    // test for an empty table has to come first, because back() needs at least one row.
    return stepsOf(type).empty() ? std::vector<int>() : stepsOf(type).back().skill;
}

// Searches by single step but answers in big steps. A skill that is in no row gives an empty
// optional.
std::optional<int> MountInfo::getSkillOpenBigStepByFunStr(int skillId, MountType type) {
    const StepRow* row = firstStep(type, [=](const StepRow& step) { return contains(step.skill, skillId); });
    return row ? std::optional(MountDefine::getBigStepByStep(row->id)) : std::nullopt;
}

// An unknown skill id counts as no step skill. Skills for which this is true are neither announced
// by newSkill nor counted in the line's attributes.
bool MountInfo::isStepSkill(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    return skill && (skill->genre == GENRE_PET || skill->genre == GENRE_ARTIFACT);
}

PillLimit MountInfo::pillOf(const StepRow& row, Mount::Pill pill) {
    if (pill == Mount::USE_PILL_TYPE_ZZ) return {row.apti_tid, row.apti_num};
    return {row.inner_alchemy_tid, row.inner_alchemy_num};
}

// A step counts only if it both names the pill's item and allows more than zero of it. Without
// such a step the result is 999 rather than 0, so a test whether the step has been reached fails
// for any lower step.
int MountInfo::getPillOpenStep(MountType type, Mount::Pill pill) {
    constexpr int never = 999;
    const StepRow* row = firstStep(type, [pill](const StepRow& step) {
        PillLimit limit = pillOf(step, pill);
        return limit.itemTId > 0 && limit.max > 0;
    });
    return row ? row->id : never;
}

// ---- recommendations, new things

bool MountInfo::checkJinjieRecommend(MountType type) {
    // A day without a row recommends nothing.
    const RecommendedLinesRow* today = conf::jinjie_tj().find(master().getOpenDays());
    return today && contains(today->type2, int(type));
}

const LineAdvertisementRow* MountInfo::getAdvertisement(MountType type) const {
    int step = (*this)[type].step;
    return firstAdvertisement(conf::advertisement_mount().rows(), [&](const LineAdvertisementRow& row) {
        bool isOfLine = row.mount_type == MountDefine::kindOf(type).funStr;
        // The day must match exactly, and lv_max itself is excluded: with lv_min 10 and lv_max 20,
        // a line at step 19 still matches and one at step 20 doesn't.
        return isOfLine && row.day == master().getOpenDays() && step >= row.lv_min && step < row.lv_max;
    });
}

// Finds the first skill that the later row has in addition, for example 3 when {1, 2} becomes {1,
// 2, 3}. If the list hasn't grown, nothing is reported, even if a skill was exchanged for another.
static std::optional<StepUpOpen> newSkill(const StepRow& now, const StepRow& before) {
    if (now.skill.size() <= before.skill.size()) return {};
    for (int skill : now.skill) {
        if (!MountInfo::isStepSkill(skill) && !contains(before.skill, skill)) return {{StepUpOpen::skill, skill}};
    }
    return {};
}

static std::optional<StepUpOpen> awardFor(const StepRow& finished) {
    for (const StepAward& award : finished.step_award) {
        if (award.isFor(master().attributes().sex))
            return {{StepUpOpen::award, award.itemTId, award.step, award.strength}};
    }
    return {};
}

// Names one thing that the big step containing this step opens. The checks run in order of
// precedence: a skill, the two pills, an award, a title. The first that applies hides the later
// ones.
std::optional<StepUpOpen> MountInfo::getStepUpOpen(MountType type, int step) {
    int bigStep = MountDefine::getBigStepByStep(step), first = MountDefine::getStepByBigStep(bigStep);
    bool isTop = bigStep >= MountDefine::kindOf(type).maxStep();
    const StepRow* now = getMountConfig(type, first);
    const StepRow* finished = getMountConfig(type, first - 1);
    // Normally the comparison is with the first step of the previous big step, at the top with the
    // step just before. If first is 21 and a big step has 10 steps, finished is step 20 and before
    // is step 11, or step 20 at the top.
    const StepRow* before = isTop ? finished : getMountConfig(type, first - MountDefine::STEPS_OF_BIG_STEP);
    if (!now || !finished || !before) return {};

    if (std::optional<StepUpOpen> skill = newSkill(*now, *before)) return skill;
    if (now->apti_num > 0 && before->apti_num == 0) return {{StepUpOpen::zz, now->apti_tid}};
    if (now->inner_alchemy_num > 0 && before->inner_alchemy_num == 0) return {{StepUpOpen::cz, now->inner_alchemy_tid}};
    // Awards belong to the step that was just completed, not to the new one. If there are awards
    // but none for the player's sex, the result is empty and the title isn't considered.
    if (!finished->step_award.empty()) return awardFor(*finished);
    if (!now->title_list.empty()) return {{StepUpOpen::title, now->title_list.front()}};
    return {};
}
