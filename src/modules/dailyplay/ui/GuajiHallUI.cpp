#include "modules/dailyplay/ui/GuajiHallUI.h"

#include "config/ActivityRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "modules/dailyplay/DailyPlay.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/playHall/PlayHall.h"
#include "modules/task/Task.h"

static constexpr int textMultiExp = 100419, textLevel = 12372, textGoAndFight = 84009, textRules = 12514;
static constexpr int textGoAnyway = 6306, textHint = 70553;
static constexpr int timetableRow = 12, fightLight = 34028;

namespace {

class GuajiHallUI : public Panel {
public:
    using Panel::Panel;
    void onShow(bool returnsToHall) { returnsToHall_ = returnsToHall; }

private:
    void build() override;
    void onHide() override;
    void go();

    Child<Label> txtOpenLv{this, "txtOpenLv"}, txtActivityTime{this, "txtActivityTime"};
    Child<Label> txtOpenTime{this, "txtOpenTime"}, txtRules{this, "txtRules"};
    Child<ItemGrid> grid1{this, "grid1"};
    Child<Button> btnHelp{this, "btnHelp"}, btnFight{this, "btnFight"};
    bool returnsToHall_ = false;
};

}

WindowData GuajiHallWindowUI::getWindowData() {
    return {.page = pageKind<GuajiHallUI>("dailyplay/GuajiHallUISkin"),
            .name = lang(textMultiExp),
            .bg = "ui/qk/qkjpg/qk.jpg.wubeiguaji.jpg"};
}

void GuajiHallUI::build() {
    const ActivityRow& row = conf::activity_all().at(ACTIVITY_ID::MULTIPLE_EXP_ONHOOK);
    txtOpenLv->setString(lang(textLevel, row.join_level));
    txtActivityTime->setString(row.open_note);
    txtOpenTime->setString(row.open_notetime);
    txtRules->setString(lang(row.activity_dec));
    if (!row.award_item.empty()) grid1->show(toAward(row.award_item.front()));
    btnHelp->onClick = [this] {
        showHelp(lang(textRules), lang(conf::time_table().at(timetableRow).describe), btnHelp.get());
    };

    btnFight->onClick = [this] { go(); };
    if (DailyPlay::isMultiExpActivityOpen()) {
        btnFight->setString(lang(textGoAndFight));
        addBtnEffect(*btnFight, fightLight);
        return;
    }
    btnFight->setString(row.ready_tip);
    disable(*btnFight, [page = WeakRef<GuajiHallUI>(this)] {
        showTips({.text = lang(textGoAnyway), .title = lang(textHint), .key = "guaji", .confirm = [page] {
            if (page) page->go();
        }});
    });
}

void GuajiHallUI::onHide() {
    if (std::exchange(returnsToHall_, false)) uiManager().openUI(Screen::PlayHallUI, "daily");
}

// He sets off into the world, which the hall would cover.
void GuajiHallUI::go() {
    returnsToHall_ = false;
    uiManager().closeUI(Screen::GuajiHallWindowUI);
    TaskLogic::gotoMonsterOnHook();
}
