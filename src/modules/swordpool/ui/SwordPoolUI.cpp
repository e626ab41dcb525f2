#include "modules/swordpool/ui/SwordPoolUI.h"

#include "core/utils/Lang.h"
#include "modules/guide/GuideInterface.h"
#include "modules/power/Power.h"
#include "modules/swordpool/SwordPool.h"
#include "modules/swordpool/ui/SwordPoolPage.h"
#include "modules/task/Task.h"
#include "modules/task/TaskInfo.h"

SwordPoolPage* SwordPoolUI::page() const { return static_cast<SwordPoolPage*>(getChildUI()); }

WindowData SwordPoolUI::getWindowData() {
    constexpr int textTitle = 130803;
    return {.page = pageKind<SwordPoolPage>("swordpool/SwordPoolSkin"),
            .name = lang(textTitle),
            .bg = "ui/jpg/swordpool.jpg"};
}

void SwordPoolUI::build() {
    WindowUI::build();
    close->onClick = [this] { onClose(); };
}

void SwordPoolUI::addEvents() { listen<Event::CloseSwordPoolUI>(&SwordPoolUI::onClose); }

// Removes the arrow at the main quest, and lets the next one appear there.
void SwordPoolUI::onClose() {
    taskInfo().allowGuide();
    eventBus().dispatch(Event::StopMainTaskGuide{});
    closeUI();
}

// Ends a guide that led here, even if the player ignored it: the main quest waits for its end.
static void endPoolGuide() {
    GuideInfo& guide = guideInfo();
    int guideId = guide.getCurGuideStep().guideId;
    if (guideId != GUIDE_ID::SWORDPOOL_GUIDE && guideId != GUIDE_ID::SWORDPOOL_TASK_GUIDE) return;
    guide.setCurGuideStep(GUIDE_ID::OVER_GUIDE);
    if (guideId == GUIDE_ID::SWORDPOOL_GUIDE) GuideInterface::continueRunTask();
}

void SwordPoolUI::onHide() {
    WindowUI::onHide();
    Power::setIsPowerPause(false);
    endPoolGuide();
}
