/*
 * Supplies the page and title of two quest windows; the first also shrinks towards the quest title
 * on the main screen before it closes.
 */
#include "modules/task/ui/TaskWindowUI.h"

#include "core/ui/Button.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/task/ui/TaskConnentUI.h"
#include "modules/task/ui/TaskUI.h"

WindowData TaskWindowUI::getWindowData() {
    constexpr int textQuests = 100546;
    return {.page = pageKind<TaskConnentUI>("task/TaskConnentUISkin"), .name = lang(textQuests), .bg = {}};
}

void TaskWindowUI::build() {
    WindowUI::build();
    // Set after the base class's build(), so that no handler from there replaces this one.
    find<Button>("top/btnClose")->onClick = [this] { shrinkIntoTrace(); };
}

void TaskWindowUI::shrinkIntoTrace() {
    using namespace engine;
    constexpr float seconds = 0.2f;
    Panel* main = uiManager().getOpenedUI(Screen::BattleUI);
    DisplayObject* title = main ? main->find("lefttask/task/taskTitle") : nullptr;
    // Without the battle screen or its title there is no target, so the window closes at once.
    if (!title) return closeUI();
    if (DisplayObject* mask = uiManager().maskLayer(*this)) mask->setVisible(false);
    Vec2 there = title->convertToWorldSpace(title->topInner());
    // The call comes last in the sequence, so the window closes only after the 0.2 seconds of
    // movement.
    runAction(sequence(together(moveTo(seconds, there), scaleTo(seconds, 0.05f)), call([this] { closeUI(); })));
}

WindowData DailyTaskWindowUI::getWindowData() {
    constexpr int textDailyQuests = 100520;
    return {.page = pageKind<TaskUI>("task/TaskUISkin"), .name = lang(textDailyQuests), .bg = {}};
}
