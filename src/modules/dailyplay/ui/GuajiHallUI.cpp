/*
 * Gives ActivityHallUI the parts special to multiple experience and wraps the page in a window.
 * While the hours are on, the button leads straight to go() and on to the monsters.
 */
#include "modules/dailyplay/ui/GuajiHallUI.h"

#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/dailyplay/DailyPlay.h"
#include "modules/dailyplay/ui/ActivityHallUI.h"
#include "modules/task/Task.h"

static constexpr int textMultiExp = 100419, textGoAnyway = 6306;
static constexpr int timetableRow = 12;

namespace {

class GuajiHallUI : public ActivityHallUI {
public:
    explicit GuajiHallUI(Skin skin) : ActivityHallUI(std::move(skin), ACTIVITY_ID::MULTIPLE_EXP_ONHOOK, timetableRow) {}

private:
    bool isOpen() override { return DailyPlay::isMultiExpActivityOpen(); }
    void onTapWhileClosed() override {
        // Outside the hours a tap asks first. Confirming runs the same go() as the lit button, so
        // the player can still leave for the monsters.
        showTips(scope(), {.text = lang(textGoAnyway), .validWhileSame = [this] {
            return isOpen();
        }, .title = lang(texts::hint), .key = "guaji", .confirm = [this] { go(); }});
    }
    void goToActivity() override { TaskLogic::gotoMonsterOnHook(); }
};

}

WindowData GuajiHallWindowUI::getWindowData() {
    return {.page = pageKind<GuajiHallUI>("dailyplay/GuajiHallUISkin"),
            .name = lang(textMultiExp),
            .bg = "map/102/training.jpg"};
}
