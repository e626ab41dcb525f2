/*
 * Shows the award of a submitted quest: a branch quest lists its items, a main quest lets them fly
 * to the bag one after another, and other types show nothing here.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/base/Stage.h"
#include "core/ui/Flights.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/item/Award.h"
#include "modules/master/Bag.h"
#include "modules/task/Task.h"
#include "modules/task/ui/TaskSubmitUI.h"

namespace TaskLogic {

bool isFlySubmitAward(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    return item && itemTId != EXP_ITEM_TID && itemTId != ItemTId::LuomoPart && item->type != EQUIP_ROLE &&
           !Bag::isTooFullFor(itemTId);
}

static void flyOneByOne(const Awards& awards, Vec2 from) {
    constexpr float apart = 0.1f;
    Panel* screen = uiManager().getOpenedUI(Screen::BattleUI);
    if (!screen) return;
    float wait = 0;
    for (const Award& award : awards) {
        auto fly = [award, from] { flyItemToBag(award.itemTId, award.cnt, from); };
        // The wait grows for skipped awards too: if the second of three can't fly, the others
        // start at 0 and 0.2 seconds.
        if (isFlySubmitAward(award.itemTId)) screen->delayCall(fly, wait);
        wait += apart;
    }
}

void flySubmitAwardCenter(const TaskAccept& handedIn) {
    flyOneByOne(handedIn.awardList, {stage().width() / 2, stage().height() / 2});
}

void flySubmitAward(const TaskAccept& handedIn) {
    TaskType type = conf::task().at(handedIn.taskId).type;
    if (type == TaskType::TYPE_BRANCH) return showAwards({.awards = handedIn.awardList});
    if (type != TaskType::TYPE_MAIN) return;
    // onSCTaskSubmit closes the dialog only after this call, so it can still be open here.
    // Otherwise the items start from the middle of the stage.
    if (auto* dialog = uiManager().opened<TaskSubmitUI>()) dialog->flyAward();
    else flySubmitAwardCenter(handedIn);
}

}
