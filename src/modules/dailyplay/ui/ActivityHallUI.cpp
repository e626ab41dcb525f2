/*
 * Fills a page about one activity from its table rows and keeps the fight button in step with
 * whether the activity is open. A tap on the lit button runs go(), which closes the window around
 * the page and then calls the subclass's goToActivity(). onHide() reopens the hall unless go() has
 * cleared returnsToHall_ first.
 */
#include "modules/dailyplay/ui/ActivityHallUI.h"

#include "config/ActivityRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"

static constexpr int textGoAndFight = 84009;

void ActivityHallUI::build() {
    const ActivityRow& row = conf::activity_all().at(activity_);
    txtOpenLv->setString(lang(texts::level, row.join_level));
    txtActivityTime->setString(row.open_note);
    txtOpenTime->setString(row.open_notetime);
    txtRules->setString(lang(row.activity_dec));
    showIn({grid1.get(), grid2.get(), grid3.get(), grid4.get(), grid5.get()}, row.award_item);
    btnHelp->onClick = [this] {
        showHelp(lang(texts::rules), lang(conf::time_table().at(rulesRow_).describe), btnHelp.get());
    };

    btnFight->onClick = [this] { go(); };
    showButton();
    listen<Event::ActivityDataRefresh>(&ActivityHallUI::showButton);
}

void ActivityHallUI::showButton() {
    bool isOn = isOpen();
    btnFight->setString(isOn ? lang(textGoAndFight) : conf::activity_all().at(activity_).ready_tip);
    showBtnEffect(*btnFight, effects::fightLight, isOn);
    if (isOn) enable(*btnFight);
    else disable(*btnFight, [this] { onTapWhileClosed(); });
}

void ActivityHallUI::onHide() {
    // The exchange clears the flag as it reads it, so one onShow() leads back to the hall at most
    // once.
    if (std::exchange(returnsToHall_, false)) uiManager().openUI(Screen::PlayHallUI, "daily");
}

// Closes this window without returning to the hall, which would cover the way to the activity.
void ActivityHallUI::go() {
    returnsToHall_ = false;
    kept<Openings>().markNoticeSeen(activity_);
    // Closing the window may drop the last other reference to this page, and goToActivity() still
    // needs it.
    Ref<ActivityHallUI> kept = this;
    for (DisplayObject* node = this; node; node = node->getParent()) {
        if (auto* window = dynamic_cast<WindowUI*>(node)) {
            window->closeUI();
            break;
        }
    }
    goToActivity();
}
