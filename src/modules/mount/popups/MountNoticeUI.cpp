/*
 * Shows one card at a time for growth lines that can try their next step. A line passes from
 * pending_ to the end of shownLines_ when its card appears; closing a card shows the waiting line
 * or, if there is none, hides the panel. Bag changes can end the current card, or replace or drop
 * the waiting line.
 */
#include "modules/mount/popups/MountNoticeUI.h"

#include "core/Platform.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"

void MountNoticeUI::build() {
    anchored = true;
    close->adjustTouchBox(10, 10, 30, 40);
    close->onClick = [this] { dismiss(); };
    use->onClick = [this] {
        // Must come before dismiss, which may append the waiting line and so change back().
        MountLogic::openMountUI(shownLines_.back());
        dismiss();
    };
}

void MountNoticeUI::onShow(MountType line) {
    listen(&MountNoticeUI::onBagRefresh);
    pending_ = line;
    showNext();
}

void MountNoticeUI::onHide() {
    // The closure holds the lines and not the panel. Until it runs, their showNotice stays false
    // and they can't be announced again; the exchange also leaves an empty list for the next
    // opening.
    auto endCoolDown = [lines = std::exchange(shownLines_, {})] {
        for (MountType line : lines) mountInfo()[line].showNotice = true;
    };
    timers().addTimer(endCoolDown, MountDefine::MountDeltyTimne, 1);
}

void MountNoticeUI::showNext() {
    constexpr int textCanStepUp = 86704;
    // Needs a waiting line: onShow sets one, and dismiss checks for it.
    const MountKind& kind = MountDefine::kindOf(*std::exchange(pending_, {}));
    shownLines_.push_back(kind.sType);
    mountInfo()[kind.sType].showNotice = false;
    txttitle->setString(lang(textCanStepUp, lang(kind.name)));
    icon->setIcon(kind.allUseTId);

    // The card mustn't cover a fight for long. The red dot stays when it closes.
    constexpr int secondsToDecide = 20;
    setCountdown(*use, secondsToDecide, [this](int left) {
        if (left == 0) dismiss();
    });
}

void MountNoticeUI::dismiss() {
    if (pending_) showNext();
    else closeUI();
}

// ---- when the bag changes

static bool isMaterialOf(const BagUnit& unit, MountType line) {
    return MountDefine::kindOf(line).isStepProp(unit.itemTId);
}

static bool spendsOf(const Event::BagRefresh& change, MountType line) {
    return std::ranges::any_of(change.unitList,
                               [=](const ChangedUnit& unit) { return unit.deltaCnt < 0 && isMaterialOf(unit, line); });
}

// True if the notice must be updated: the shown or the waiting line has lost material, a line's material is used up, or
// no line waits and there is material for a new one.
bool MountNoticeUI::concernsNotice(const Event::BagRefresh& change) const {
    auto lineOf = [](const BagUnit& unit) { return MountLogic::checkMountTypeByItemTid(unit.itemTId); };
    // shownLines_ is never empty while a card is shown, so back() is valid here.
    if (spendsOf(change, shownLines_.back()) || std::ranges::any_of(change.deleteUnitList, lineOf)) return true;
    if (pending_) return spendsOf(change, *pending_);
    return std::ranges::any_of(change.unitList,
                               [&](const BagUnit& unit) { return lineOf(unit) && !wasShown(lineOf(unit)->sType); });
}

void MountNoticeUI::onBagRefresh(const Event::BagRefresh& change) {
    if (!concernsNotice(change)) return;
    MountType shown = shownLines_.back();
    bool isUsedUp =
        std::ranges::any_of(change.deleteUnitList, [=](const BagUnit& unit) { return isMaterialOf(unit, shown); });
    // The current card has lost its basis, so the waiting line gets its turn without being checked
    // again.
    if (isUsedUp || spendsOf(change, shown)) return dismiss();

    std::optional<MountType> ready = MountLogic::checkMountStepState(change.unitList.empty() ? nullptr : &change);
    bool isNews = ready && !wasShown(*ready) && mountInfo()[*ready].showNotice;
    // A change that only deletes units can keep the waiting line but not bring in another. If A
    // waits and B is now the ready one, nothing waits any more.
    pending_ = isNews && (!change.unitList.empty() || ready == pending_) ? ready : std::nullopt;
    bool spends = std::ranges::any_of(change.unitList, [](const ChangedUnit& unit) { return unit.deltaCnt < 0; });
    // Reached when material of a line other than the shown one was spent, or another changed unit
    // shrank, and no line is left to wait.
    if (!pending_ && spends) closeUI();
}
