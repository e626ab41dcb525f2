/*
 * Lists the systems that the player can improve now and leads to the one tapped. getLevelUpList()
 * finds them through the checks and badges registered with the HUD. onShow() empties rows_, so
 * that the first refresh() sizes, fills and places the panel; later calls, which come from
 * SpecialButtons, leave its size and place alone. Closing the menu updates the get-stronger button
 * in turn.
 */
#include "modules/battleScene/controls/StrongerGuideUI.h"

#include "core/dialogs/Popup.h"
#include "core/ui/Badges.h"
#include "core/ui/Pieces.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/controls/SpecialButtons.h"
#include "modules/battleScene/frame/CornerSwitch.h"
#include "modules/item/GainWays.h"

static constexpr float TOP_SPACE = 10, BOTTOM_SPACE = 10, emptyHeight = 50;
static constexpr float maxRowsInSight = 4.5f;  // half a row shows that there are more

std::vector<const PromoteRow*> StrongerGuideDefine::getLevelUpList() {
    std::vector<const PromoteRow*> rows;
    for (const auto& [check, badge] : hud().stronger) {
        const PromoteRow* row = conf::promote().find(int(check));
        // A check without a row in the table is left out, even if its badge is on.
        if (row && badges().isOn({badge})) rows.push_back(row);
    }
    // Rows with equal `sort` keep the order in which the HUD lists their checks.
    std::ranges::stable_sort(rows, {}, &PromoteRow::sort);
    return rows;
}

struct StrongerGuideUI::Row : Bound {
    Child<Button> callBtn{this, "."};
    Child<Label> btnTxt{this, "btnTxt"};
};

void StrongerGuideUI::onShow(WeakRef<DisplayObject> anchor) {
    anchor_ = std::move(anchor);
    listen<Event::HudCornerSwitch>([this](auto&) { closeUI(); });  // the switch hides the get-stronger button
    // Empty rows make refresh() treat the next call as the first one.
    rows_.clear();
    refresh();
}

// While the menu is open, no row moves, or the player could tap the wrong one. Entries that can't be improved any more
// leave a gap, and new ones are added at the end.
void StrongerGuideUI::refresh() {
    const std::vector<const PromoteRow*> now = StrongerGuideDefine::getLevelUpList();
    // Must be read before the loop adds rows. If the menu opened empty, the next refresh still
    // counts as the first and fits the panel again.
    const bool isFirst = rows_.empty();
    for (const PromoteRow* system : now) {
        if (!contains(rows_, system)) rows_.push_back(system);
    }
    // Looks at what can be improved now, not at rows_, which may still hold hidden entries.
    titleTxt->setVisible(now.empty());
    if (isFirst) fitTo(int(rows_.size()));
    fill(*guideList, rows_, [this, now](Row& row, const PromoteRow* const& system, int) {
        row.callBtn->setVisible(contains(now, system));
        row.btnTxt->setString(lang(system->language_id));
        row.callBtn->onClick = [this, way = system->type] {
            closeUI();
            gainWays().go(way);
        };
    }, {.jumpToTop = isFirst});
    if (!isFirst) return;
    // The button is held weakly and may be gone by now.
    if (!anchor_) return placeBeside(*panel, nullptr);
    placeInWindow(*panel, anchor_->convertToWorldSpace({0, 0}) - Vec2{panel->getContentSize().width, 30});
}

void StrongerGuideUI::fitTo(int rows) {
    float inSight = std::min(float(rows), maxRowsInSight);
    // Two rows need two heights and one interval; ten rows get 4.5 heights and 3.5 intervals. Zero
    // is a case of its own, as the formula would give a negative height.
    float listHeight = rows == 0 ? 0 : inSight * guideList->model()->height + (inSight - 1) * ListView::ITEM_INTERVAL;
    // Without rows the spaces add up to 20, so the minimum of 50 applies.
    Size size{panel->getContentSize().width, std::max(emptyHeight, listHeight + TOP_SPACE + BOTTOM_SPACE)};
    guideList->setVisible(rows > 0);
    guideList->setItemInterval(ListView::ITEM_INTERVAL);
    guideList->setTopInterval(0);
    guideList->setBottomInterval(0);
    if (rows > 0) guideList->setContentSize({guideList->getContentSize().width, listHeight});
    panel->setContentSize(size);
    fitBackground(*bg, size);
}

void StrongerGuideUI::onHide() {
    if (auto* buttons = hudPiece<SpecialButtons>()) buttons->updateStrongerGuideButton();
}
