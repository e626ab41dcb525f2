/*
 * Runs two screens: the page of the war with its hours and the button to enter, and the rules
 * sorted by chapter. showState draws the button when the page is shown and again when activity
 * data arrives. It shares whyNot with onGo, so the look of the button and the answer to a tap rest
 * on the same conditions; onGo adds checks of where the player is and whether he is escorting. In
 * the rules, both opening and tapping a chapter go through choose, which redraws list, picture and
 * text from page_.
 */
#include "modules/union/ui/UnionBattleUI.h"

#include "config/ActivityRow.h"
#include "config/UnionRow.h"
#include "core/Layouts.h"
#include "core/base/UserAction.h"
#include "core/ui/Badges.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/guide/Guide.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/union/ui/UnionMapUI.h"
#include "qkgame/model/util/MapTypeUtil.h"

static const ActivityRow& warRow() { return conf::activity_all().at(ACTIVITY_ID::UNION_BATTLE); }
static bool isWarOn() { return playHallInfo().hasBegun(ACTIVITY_ID::UNION_BATTLE); }

void UnionBattleUI::build() {
    constexpr int textOpenLevel = 71001, textOpenHours = 71002, textWeekdays = 134095;
    lblDes->setString(lang(textOpenLevel));
    lblTime1Des->setString(lang(textOpenHours));
    lblTime2Des->setString(lang(textWeekdays));
    btnGo->onClick = [this] { onGo(); };
    // The disabled button runs the same handler, so that a tap on it tells the player why he can't
    // enter.
    btnGo->onDisableClick = [this](Button&) { onGo(); };
    btnHelp->onClick = [this] { openHelp(Union::UNION_HELP_POS, btnHelp.get()); };
    btnRank->onClick = [] { uiManager().openUI(Screen::UnionRankHallUI, ""); };
    btnAward->onClick = [] { uiManager().openUI(Screen::UnionTaskWindowUI); };
    badges().bind(*btnAward, {"unionTask"});
}

void UnionBattleUI::onShow() {
    // The map is made at the first showing and then kept, as onHide merely hides it.
    if (!land_) {
        land_ = mid->add(create<UnionMapUI>(loadLayout(std::string("ui/") + UnionMapUI::layout)));
        land_->setName("land");
        land_->setContentSize(UnionMapUI::size);
        land_->setAnchorPoint(0.5f, 0.5f);
        land_->setPosition(mid->centerInner());
    }
    // The cast is valid because land_ is created above as a UnionMapUI and nowhere else.
    land_->show({}, [](Panel& land, const std::any&) { static_cast<UnionMapUI&>(land).onShow(); });
    lblLevel->setString(lang(texts::level, warRow().join_level));
    lblTime1->setString(warRow().open_note);
    constexpr std::string_view everyDay = "1-7";  // isn't shown, as the text of the hours already says it
    // A copy, as the text is changed and the row belongs to the config. "1#5" becomes "1-5" and is
    // shown; "1#7" becomes "1-7", which hides the days and their heading.
    std::string days = warRow().open_week;
    std::ranges::replace(days, '#', '-');
    lblTime2->setString(days);
    for (Label* label : {&*lblTime2Des, &*lblTime2}) label->setVisible(days != everyDay);
    listen<Event::ActivityDataRefresh>([this](auto&) { showState(); });
    showState();
}

void UnionBattleUI::onHide() {
    if (land_) land_->hide();
}

// An empty result means that the player may enter. The unlock check comes first, so a player who
// lacks it reads that reason even when the war isn't on.
static PlayHall::Refusal whyNot() {
    constexpr int textNotOpen = 134114;
    if (PlayHall::Refusal refusal = PlayHall::whyNotUnlocked(ACTIVITY_ID::UNION_BATTLE)) return refusal;
    if (!isWarOn()) return lang(textNotOpen);
    return {};
}

void UnionBattleUI::showState() {
    // Inside the war the button stays active without asking whyNot, since there it just closes the
    // window.
    bool mayGo = MapTypeUtil::isInUnionBattleMap() || !whyNot();
    btnGo->setState(mayGo ? Button::UI_BUTTON_NORMAL : Button::UI_BUTTON_DISABLE);
    showBtnEffect(*btnGo, effects::fightLight, mayGo);
}

// The first check that fails gives the message, so the order decides what the player reads: on a
// special map, with the war not yet begun, he is told about the map. The request is sent after the
// last check has passed.
void UnionBattleUI::onGo() {
    constexpr int textNotFromHere = 15503, textEscorting = 134115;
    if (MapTypeUtil::isInUnionBattleMap()) return uiManager().closeUI(Screen::UnionUI);
    if (!MapTypeUtil::isInNormalMap()) return refuse(textNotFromHere);
    if (EscortState::inConvoying()) return refuse(textEscorting);
    if (PlayHall::Refusal refusal = whyNot()) return refuse(*refusal);
    Union::reqEnterUnionBattle();
}

// ---- the rules

namespace {

struct Chapter : Bound {
    Child<Button> row{this, "."};
    Child<DisplayObject> chosen{this, "chosen"};
    Child<Label> lblName{this, "lblName"};
};

}

void UnionBattleHelpUI::build() {
    btnClose->onClick = [this] {
        shrink();
        // The tracking panel listens for this and runs checkGuide, so the guide can go on once the
        // rules are closed.
        eventBus().dispatch(Event::UIGuideMsg{});
    };
}

// Rules that open automatically also close automatically, unless the player chooses a chapter: he is reading.
void UnionBattleHelpUI::onShow(Union::HelpPage page, const WeakRef<DisplayObject>& anchor) {
    constexpr int secondsToRead = 10;
    choose(page);
    growFrom(anchor);
    if (UserAction::isCurrent()) return;
    // At 0 the handler of the button itself is called, so an automatic close also dispatches the
    // guide event.
    setCountdown(*btnClose, secondsToRead, [this](int left) {
        if (left == 0) btnClose->onClick();
    });
}

void UnionBattleHelpUI::choose(int page) {
    // An unknown page falls back to UNION_HELP_POS, which must have a row, because at() below
    // needs one.
    page_ = conf::gvg_raiders_cfg().find(page) ? page : Union::UNION_HELP_POS;
    fill(*tbList, conf::gvg_raiders_cfg().rows(), [this](Chapter& chapter, const GvgRaidersRow& row, int) {
        chapter.lblName->setString(lang(row.name));
        chapter.chosen->setVisible(row.id == page_);
        chapter.lblName->setFontColor(ink::ofTab(row.id == page_));
        chapter.row->onClick = [this, id = row.id] {
            // The player is reading now, so the automatic close is called off before the chapter
            // changes.
            stopCountdown(*btnClose);
            choose(id);
        };
    }, {.jumpToTop = false});
    const GvgRaidersRow& shown = conf::gvg_raiders_cfg().at(page_);
    // Without this, the pictures of earlier chapters would pile up under the new one.
    picture->removeAllChildren();
    picture->add(Image::createWithFile("picture", shown.jpg))->setContentSize(picture->getContentSize());
    lblInfo->setString(richLang(shown.info));
}
