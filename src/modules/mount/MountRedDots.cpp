/*
 * Decides whether a growth line offers the player something to do, which is what its red dot
 * shows. checkPageNotice joins the separate checks for material, skills, pills, equipment and
 * illusions. They read the line's state, the config tables and the bag anew at each call, so no
 * result has to be kept up to date here. Apart from that, checkUseLeveupDrup offers items from the
 * bag that suit a certain step.
 */
#include "config/ItemRow.h"
#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"

// 0 means that the player hasn't learned the skill; nextLevelOf relies on this to rule such skills
// out.
int MountInfo::skillLevelOf(int skillId) {
    auto* skill = findIn(master().skills().skillList, skillId);
    return skill ? skill->skillLevel : 0;
}

// nullptr: the player can't raise the skill.
static const SkillUpRow* nextLevelOf(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    int level = MountInfo::skillLevelOf(skillId);
    // With a max_lv of 10, a skill at level 9 gets the row of level 10, while levels 0 and 10 get
    // nothing.
    bool canStillRise = skill && !MountInfo::isStepSkill(skillId) && level > 0 && level < skill->max_lv;
    return canStillRise ? conf::skillUp(skillId, level + 1) : nullptr;
}

bool MountInfo::canAffordNextLevel(int skillId) {
    const SkillUpRow* next = nextLevelOf(skillId);
    // The price of a level stands in the row of the level to be reached, not in that of the
    // current one.
    return next && Bag::getCntByItemTId(next->item_id) >= next->item_num;
}

// Only the highest of the skills that the player can raise counts.
bool MountInfo::checkSkillCanUp(MountType type) const {
    std::pair<int, bool> best{0, false};
    for (int skill : getShowSkillsByType(type)) {
        // The pair compares levels first, and on equal levels an affordable skill wins. With an
        // unaffordable skill at level 5 and an affordable one at level 3, {5, false} stays and
        // there is no notice.
        if (nextLevelOf(skill)) best = std::max(best, {skillLevelOf(skill), canAffordNextLevel(skill)});
    }
    return best.second;
}

bool MountInfo::canTakePill(MountType type, Mount::Pill pill) const {
    const StepRow* row = currentRow(type);
    PillLimit limit = row ? pillOf(*row, pill) : PillLimit{};
    return limit.max > (*this)[type].pillsUsed(pill) && Bag::getCntByItemTId(limit.itemTId) > 0;
}

static bool hasUseForEquipment(const MountKind& kind) {
    for (const auto& [place, templates] : Item::getItemsByType(kind.equipType)) {
        if (Mount::hasMountEquipUse(templates.front())) return true;
    }
    return false;
}

std::int64_t MountInfo::ownedMaterial(MountType type) {
    const MountKind& kind = MountDefine::kindOf(type);
    // Finer material is converted into ordinary units: if one is worth 10, then 7 ordinary and 2
    // finer pieces count as 27.
    return Bag::getCntByItemTId(kind.allUseTId) + Bag::getCntByItemTId(kind.finerTId()) * kind.worthOfFiner();
}

bool MountInfo::checkPageNotice(MountType type) const {
    const MountKind& kind = MountDefine::kindOf(type);
    const StepRow* row = currentRow(type);
    if (!row || !FuncOpen::checkSysFuncOpen(kind.function)) return false;
    bool canTry = row->id < kind.lastStep() && ownedMaterial(type) >= row->material_num;
    return canTry || checkSkillCanUp(type) || canTakePill(type, Mount::USE_PILL_TYPE_ZZ) ||
           canTakePill(type, Mount::USE_PILL_TYPE_CZ) || hasUseForEquipment(kind) || lineLooks().hasSomethingToDo(type);
}

void MountInfo::checkUseLeveupDrup(MountType type, int step) const {
    for (const MountDefine::StepOffer& offer : MountDefine::DrupCommandDefine()) {
        // The step must match exactly, so an offer for a lower step isn't made up for later.
        if (offer.funStr != type || offer.lv != step) continue;
        for (std::int64_t pile : Bag::getItemIdByItemTId(offer.itemTId)) {
            eventBus().dispatch(Event::ItemFastUse{{*Bag::getBagUnitByItemId(pile)}, true});
        }
    }
}
