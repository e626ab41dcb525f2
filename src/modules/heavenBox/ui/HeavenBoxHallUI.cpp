/*
 * Supplies the hall's window with its page, name and background. The page hands the first
 * activity's id and a timetable row to its base class, and answers the base's questions through
 * HeavenBoxInterface: whether it is open, and where a tap leads.
 */
#include "modules/heavenBox/ui/HeavenBoxHallUI.h"

#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/dailyplay/ui/ActivityHallUI.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/playHall/PlayHallDefine.h"

static constexpr int textHeavenBoxes = 105176;
static constexpr int timetableRow = 1;

namespace {

class HeavenBoxHallUI : public ActivityHallUI {
public:
    explicit HeavenBoxHallUI(Skin skin) : ActivityHallUI(std::move(skin), ACTIVITY_ID::HEAVENBOX, timetableRow) {}

private:
    bool isOpen() override { return HeavenBoxInterface::checkInOpenTime(); }
    // While closed a tap only gets this message; the trip isn't tried.
    void onTapWhileClosed() override { refuse(texts::activityNotOpen); }
    void goToActivity() override { HeavenBoxInterface::gotoHeavenBox(); }
};

}

WindowData HeavenBoxHallWindowUI::getWindowData() {
    return {.page = pageKind<HeavenBoxHallUI>("dailyplay/HeavenBoxHallUISkin"),
            .name = lang(textHeavenBoxes),
            .bg = "map/103/boxes.jpg"};
}
