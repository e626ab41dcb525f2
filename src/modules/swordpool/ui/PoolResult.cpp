/*
 * Presents a gained pool level in a result window. celebratePoolLevel() queues a pop-up, and
 * show() checks the conditions again when its turn comes, then takes the stored levelUp and opens
 * the window with what resultOf() builds. If show() declines, levelUp stays stored, so a later
 * call can queue it again.
 */
#include "modules/swordpool/ui/PoolResult.h"

#include "core/ui/PopUps.h"
#include "core/utils/Lang.h"
#include "modules/item/AwardList.h"
#include "modules/mount/MountResults.h"
#include "modules/swordpool/ui/PoolWords.h"
#include "modules/swordpool/ui/SwordPoolPage.h"
#include "modules/swordpool/ui/SwordPoolUI.h"
#include "qkgame/model/util/MapTypeUtil.h"

// The heading names the sword pool, because the window may open long after the level was reached.
static ResultShowParams resultOf(const PoolLevelUp& rise) {
    constexpr int textAtLevel = 50156003;
    // The level must have a configuration row with at least one model, since the last model is
    // displayed.
    const PoolLevelRow& row = *SwordPoolInfo::getSPConfig(rise.level);
    Awards rewards;
    // Each level's list is earned by leaving that level: a rise from 3 to 5 collects the lists of
    // 3 and 4, not of 5. Equal items are merged below.
    for (int level = rise.from; level < rise.level; ++level) {
        const Awards& ofLevel = SwordPoolInfo::getSPConfig(level)->award_list;
        rewards.insert(rewards.end(), ofLevel.begin(), ofLevel.end());
    }
    // The gain is today's power less the power before the rise, so 1200 now and 1000 before show
    // as 200.
    ResultShowParams params{.titleNameRes = "qk.type.advancedsuccess02",
                            .modelNameRes = swordNamePicture(int(row.model.size())),
                            .effect = {.id = row.model.back()},
                            .curPower = poolInfo().getPower(),
                            .upPower = poolInfo().getPower() - rise.powerBefore,
                            .rewards = mergeSame(rewards),
                            .funcId = SWORD_POOL,
                            .attList = std::vector<ResultAttribute>(),
                            .heading = lang(textAtLevel, rise.level)};
    for (const EquipAttrib& attribute : attributesOfLevel(row)) {
        params.attList->push_back({poolAttributeName(attribute.type), poolAttributeValue(attribute)});
    }
    return params;
}

static void show() {
    SwordPoolInfo& pool = kept<SwordPoolInfo>();
    auto* window = uiManager().opened<SwordPoolUI>();
    SwordPoolPage* page = window ? window->page() : nullptr;
    // levelUp may be empty by now if an earlier pop-up in the queue has already shown it.
    if (!pool.levelUp || MapTypeUtil::isInDup() || (page && page->delaysLevelUp())) return;
    // Emptied before the window opens, so that one rise is shown only once.
    PoolLevelUp rise = *std::exchange(pool.levelUp, {});
    if (page) page->updateAfterLevelup(rise.from);
    uiManager().openUI(Screen::MountUpResultUI, resultOf(rise));
}

// If the pool's window isn't open, waits until no window is open: the pool is filled by activities in other windows.
void celebratePoolLevel() {
    if (!kept<SwordPoolInfo>().levelUp) return;
    timers().addTimer([] {
        // Evaluated when the timer fires, so it reflects the windows open then, not at the call.
        Foreground max = uiManager().isUIOpened(Screen::SwordPoolUI) ? Foreground::window : Foreground::world;
        popUps().add({.kind = "poolLevel", .turn = Turn::award, .max = max, .show = show});
    }, 0, 1);
}
