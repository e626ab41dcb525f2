/*
 * Shows the tower one chapter per page, with buttons to sweep and to open the ranking. The pager
 * calls updatePage() whenever a page needs drawing, and its scroll events update the arrows. News
 * from the server leads to refresh(), which redraws the page and decides whether to stay on it.
 * The guides run last in onShow(), because they need a page that is already drawn.
 */
#include "modules/dupPages/tower/DupStressUI.h"

#include "core/SystemEvents.h"
#include "core/net/Network.h"
#include "modules/dupPages/tower/FloorView.h"
#include "modules/operateActivity/OperateActivity.h"

static constexpr int textSweepAll = 70177, textRanking = 130203;
static constexpr std::size_t floorsPerChapter = 4;  // the last floor has a chest

static const StressDupInfo& tower() { return dupInfo().stressDupIfo; }

static FloorView& floorOf(Control& slot, std::size_t index) {
    return rowOf<FloorView>(*slot.getChild("item" + std::to_string(index + 1)));
}

void DupStressUI::build() {
    paintBehind(*bg, "ui/qk/qkjpg/qk.jpg.skill01.jpg");
    auto drawPage = [this](Control& slot, int chapter) { updatePage(slot, chapter); };
    dupPage_ = DupPage::createPage(*model, tower().getChapterCount(), drawPage);
    dupPage_->on<Event::ScrollEvent>([this](auto&) { showArrows(); });
    // The pager is added to the parent after the arrows and would otherwise cover them.
    rewardLeft->setZOrder(10);
    rightAwwow->setZOrder(10);
    rewardLeft->onClick = [this] { dupPage_->jumpOnePageByAnima(dupPage_->getCurrPageIndex() - 1); };
    rightAwwow->onClick = [this] { dupPage_->jumpOnePageByAnima(dupPage_->getCurrPageIndex() + 1); };

    resetNotice->setString(lang(DupText::resetsDaily));
    sweep->setString(lang(textSweepAll));
    sweep->onClick = [] { network().sendMsg(CS_DUP_STRESS_SWEEP{}); };
    rank->setString(lang(textRanking));
    rank->onClick = [] { uiManager().openUI(Screen::DupStressRankUI); };
}

void DupStressUI::onShow() {
    // Makes refresh() see a new chapter, so that the page opens at the one reached and not where
    // the player last looked.
    reached_ = 0;
    refresh();
    listen<Event::StressDupRefresh, Event::Disconnect, Event::OperateActivityDoubleUpdate>(&DupStressUI::refresh);
    if (guideInfo().checkInGuide(GUIDE_ID::DUP_STRESS_GUIDE, 1)) after(0.5, [this] { checkNewGuide(); });
    checkPoolGuide();
}

void DupStressUI::onHide() { guidedDup_ = 0; }

// If the player is looking at another chapter, that one stays until he reaches a new chapter.
void DupStressUI::refresh() {
    // If the player looks at chapter 1 while 2 is reached, a refresh stays at 1; once 3 is
    // reached, it jumps to 3. Staying also goes through jumpItem(), as that redraws the floors.
    int before = std::exchange(reached_, tower().curChapterId);
    dupPage_->jumpItem(before == reached_ ? dupPage_->getCurrPageIndex() : reached_);
    // Dungeon 0 means that nothing can be swept. The button then still answers a tap, with the
    // reason.
    bool canSweep = tower().sweepDupId != 0;
    if (canSweep) enable(*sweep);
    else disable(*sweep, [] { refuse(lang(DupText::nothingToSweep), Color::RED); });
    commonUI().setRedDot(*sweep, canSweep);
}

void DupStressUI::updatePage(Control& slot, int chapter) {
    const std::vector<TowerFloor>& floors = tower().getChapter(chapter);
    // Goes through all four views even if the chapter is shorter, because the slot may have shown
    // a longer one before.
    for (std::size_t i = 0; i < floorsPerChapter; ++i) {
        FloorView& view = floorOf(slot, i);
        view.self->setVisible(i < floors.size());
        if (i >= floors.size()) continue;
        view.show(floors[i], i + 1 == floorsPerChapter);
        view.enter = [this](int dupId) { Dup::RequsetJoinDup(dupId, dupId == guidedDup_); };
        // The arrow may belong to another chapter that this slot has shown before.
        Control* arrow = GuideInterface::getGuideArrow(view.fight.get());
        if (arrow) arrow->setVisible(floors[i].state == FloorState::current);
    }
}

void DupStressUI::showArrows() {
    rewardLeft->setVisible(!dupPage_->isLeft());
    // Page 0 means that nothing is shown. isLeft() covers that case, but isRight() doesn't if
    // there are chapters.
    rightAwwow->setVisible(!dupPage_->isRight() && dupPage_->getCurrPageIndex() != 0);
}

void DupStressUI::checkNewGuide() {
    Control* first = dupPage_->getItem(1);
    // The first chapter has a node only while the current page is near it; otherwise this guide is
    // left out.
    if (!first) return;
    if (!tower().getChapter(1).empty()) guidedDup_ = tower().getChapter(1).front().dupId;
    floorOf(*first, 0).self->setZOrder(10);
    guide::showStep(GUIDE_ID::DUP_STRESS_GUIDE, 2, *floorOf(*first, 0).fight);
}

void DupStressUI::checkPoolGuide() {
    int chapter = dupPage_->getCurrPageIndex();
    if (!takePoolGuiding(GUIDE_ID::DUP_STRESS_GUIDE, 2) || chapter == 0) return;
    const std::vector<TowerFloor>& floors = tower().getChapter(chapter);
    for (std::size_t i = 0; i < std::min(floors.size(), floorsPerChapter); ++i) {
        // The arrow goes to the first floor that can be entered, and the return ends the search
        // there.
        if (!Dup::isDupCanEnter(DupType::STRESS, floors[i].dupId)) continue;
        FloorView& view = floorOf(*dupPage_->getItem(chapter), i);
        view.self->setZOrder(99);
        return GuideInterface::createGuideArrow(*view.fight, lang(DupText::tapToFight), GUIDE_ARROW_DIR::RIGHT);
    }
}
