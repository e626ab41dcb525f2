/*
 * Draws the award boxes along a progress bar and handles opening them. build() connects the taps
 * once, and refresh() redraws everything from poolInfo(). A tap reaches onBox(), which opens a
 * pop-up with the contents; its button leads to take(), which sends the request and starts a
 * flying effect that ends in the page's onSpark(). The window may close in between, so the later
 * callbacks look up the page again or hold a weak reference to it.
 */
#include "modules/swordpool/ui/PoolBoxes.h"

#include "core/net/Network.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/Tips.h"
#include "modules/swordpool/ui/SwordPoolPage.h"

#include <fmt/format.h>

static constexpr int middleBox = 3;
static constexpr const char* colours[] = {"green", "blue", "purple", "orange", "red"};

// Decides both the red dot and whether the pop-up gets a button for taking the award, so the two
// always agree.
static bool canTake(const PoolBoxRow& row) {
    return !poolInfo().isTaken(row.id) && poolInfo().liveness.liveness >= row.value;
}

void PoolBoxes::build() {
    bind(page_, "swordpool");
    for (const PoolBoxRow& row : conf::romo_award_cfg().rows()) {
        box(row.id).getChild<Label>("lblCnt")->setString(row.value);
        // The handler keeps a reference to the row, so the configuration's rows must stay in place
        // as long as the box can be tapped.
        onTap(box(row.id), [this, &row] { onBox(row); });
    }
}

Control& PoolBoxes::box(int id) const { return *bottom->getChild<Control>("item" + std::to_string(id)); }

// The boxes have equal parts of the bar, however many points each one needs.
static double percentFilled(int liveness) {
    // Needs rows in ascending order of value. With five rows of which the first two need 20 and 60
    // points, each share is 20%, so 30 points give 20 + 20 * (30 - 20) / (60 - 20) = 25%. From the
    // last value on, the bar stays full.
    const std::vector<PoolBoxRow>& rows = conf::romo_award_cfg().rows();
    const double share = 100.0 / double(rows.size());
    double filled = 0;
    int before = 0;
    for (const PoolBoxRow& row : rows) {
        if (liveness < row.value) return filled + share * double(liveness - before) / double(row.value - before);
        filled += share;
        before = row.value;
    }
    return filled;
}

void PoolBoxes::refresh(bool animated) {
    constexpr float fillTime = 0.5f;
    int liveness = poolInfo().liveness.liveness;
    lblNumber->setString(liveness);
    progress->progressTo(animated ? fillTime : 0, percentFilled(liveness));
    for (const PoolBoxRow& row : conf::romo_award_cfg().rows()) {
        bool isTaken = poolInfo().isTaken(row.id);
        // Ids count from 1, hence the subtraction: box 1 uses "qk.img.chestgreen2" until it is
        // taken and "qk.img.chestgreen1" afterwards.
        std::string picture = fmt::format("qk.img.chest{}{}", colours[(row.id - 1) % 5], isTaken ? 1 : 2);
        box(row.id).getChild<Image>("imgBox")->setSpriteFrameByName(picture);
        box(row.id).getChild("geted")->setVisible(isTaken);
        commonUI().setRedDot(box(row.id), canTake(row));
    }
    showExtra(conf::romo_award_cfg().at(middleBox), *preshow3);
    showExtra(conf::romo_award_cfg().at(PoolBoxRow::last), *preshow5);
}

// ---- the additional item of the last box. If there are two, the other one is in the middle box.

static const PoolExtraRow* extraOf(const PoolBoxRow& row) {
    const std::vector<int>& ids = poolInfo().liveness.extIdList;
    // The highest id goes to the last box. With ids {4, 9} the last box gets 9 and the middle one
    // 4; with {9} alone the middle box gets nothing. Callers must expect null.
    if (row.id == PoolBoxRow::last && !ids.empty()) return conf::romo_extra_cfg().find(std::ranges::max(ids));
    return row.id == middleBox && ids.size() > 1 ? conf::romo_extra_cfg().find(std::ranges::min(ids)) : nullptr;
}

void PoolBoxes::showExtra(const PoolBoxRow& row, Control& place) {
    constexpr float size = 0.9f;
    const PoolExtraRow* extra = poolInfo().isTaken(row.id) ? nullptr : extraOf(row);
    auto& model = *place.getChild<Control>("model");
    place.setVisible(extra);
    // A figure that is already there is kept, so repeated refreshes don't stack several on one
    // place.
    if (!extra || model.getChild("effect")) return;
    auto figure = model.add(EffectManager::createEffectById("effect", extra->modle_id));
    figure->setPosition(extra->x, extra->y);
    figure->setScale(size);
    figure->playAnimation(Loop::yes);
    onTap(place, [itemTId = extra->item_id] { Item::showItemTipUI(itemTId); });
}

// ---- opening them

void PoolBoxes::onBox(const PoolBoxRow& row) {
    constexpr int textTitle = 84008, textNeeds = 105118, textTake = 100315;
    ItemAward award{.units = row.award, .title = lang(textTitle), .tip = lang(textNeeds, row.value)};
    // The extra item is listed for a taken box too, although showExtra() no longer displays it
    // then.
    if (const PoolExtraRow* extra = extraOf(row)) award.units.push_back({extra->item_id, extra->item_num});
    if (canTake(row)) {
        award.flyToBag = true;
        award.notOnlyOkFly = false;
        // Looks for the page when the button is pressed. If the page is gone, the request is still
        // sent, just without the flying effect.
        award.okBtn = AwardButton{lang(textTake), [&row] {
            auto* window = uiManager().opened<SwordPoolUI>();
            if (window && window->page()) window->page()->boxes.take(row);
            else network().sendMsg(CS_ROMO_LIVENESS_AWARD{row.id});
        }};
    }
    // Clearing the flag keeps closeContents() from closing the award screen after this pop-up has
    // gone.
    award.closeCallback = [page = WeakRef<SwordPoolPage>(&page_)] {
        if (!page) return;
        page->boxes.showsContents_ = false;
        if (!page->delaysLevelUp()) page->boxes.guide();  // the box wasn't taken
    };
    uiManager().openUI(Screen::ItemAwardUI, award);
    showsContents_ = true;
}

// The pop-up must close with the window.
void PoolBoxes::closeContents() {
    // Other awards use the same screen, so it is closed only while it shows a box.
    if (showsContents_) uiManager().closeUI(Screen::ItemAwardUI);
}

void PoolBoxes::take(const PoolBoxRow& row) {
    // The page starts waiting only after a successful send; otherwise no effect would fly and
    // onSpark() would not be called from here.
    if (!network().sendMsg(CS_ROMO_LIVENESS_AWARD{row.id})) return;
    page_.awaitSpark();
    Control& target = page_.vessel.window();
    flyEffect(box(row.id).convertToWorldSpace(box(row.id).centerInner()),
              target.convertToWorldSpace(target.centerInner()), [] {
        auto* window = uiManager().opened<SwordPoolUI>();
        if (window && window->page()) window->page()->onSpark();
    });
}

void PoolBoxes::guide() {
    constexpr int textTakeIt = 105119;
    // Arrows are removed from all boxes first, so that one taken since the last call doesn't keep
    // its arrow.
    for (const PoolBoxRow& row : conf::romo_award_cfg().rows()) GuideInterface::removeGuideArrow(&box(row.id));
    // Zero means that no box can be taken.
    if (int open = poolInfo().firstBoxToTake()) {
        box(open).setZOrder(999);
        GuideInterface::createGuideArrow(box(open), lang(textTakeIt), GUIDE_ARROW_DIR::TOP);
    }
}
