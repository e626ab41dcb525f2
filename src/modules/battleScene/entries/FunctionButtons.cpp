/*
 * Decides which function buttons the main screen shows and where they stand. build() connects
 * clicks and events; after that, initEntryPos() collects the open functions by row, hides the
 * buttons, then places and draws those that belong in a row. openList_ links the steps: placement,
 * isOffered() and the switch's red dot read it, so it has to be filled first. Places are computed
 * from coordinates in the layout's skins rather than from current positions, so a repeated run
 * gives the same result.
 */
#include "modules/battleScene/entries/FunctionButtons.h"

#include "core/Config.h"
#include "core/scene/MainScene.h"
#include "core/ui/Badges.h"
#include "core/ui/CommonUI.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/entries/ButtonFace.h"
#include "modules/battleScene/frame/CornerSwitch.h"
#include "modules/battleScene/frame/Placement.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/master/PlayerDataUpdate.h"

using Btn = FUNCBTNDEFINE;

// Indexed by the row that rowOf() gives. Two rows share a group, so their buttons are siblings in
// the layout.
static constexpr const char* groupOfRow[] = {"bottomright/entry", "topright/activity", "topright/activity",
                                             "topright/activity2", "topleft/activity"};
static constexpr float topRowStep = 80, rowStep = 75, thirdRowStep = 84, roomForBoss = 5, roomForBanner = 8;
static constexpr Vec2 intoSecondRow{roomForBanner, 84};  // the third row moves up if the second is empty

static constexpr Btn hiddenFromReview[] = {Btn::FIRSTCHARGEGIFT, Btn::POOL};
// While the skills hide these, the switch shows their red dots.
static constexpr Btn behindSwitch[] = {Btn::ROLE,  Btn::PET,   Btn::FORGE, Btn::RANK,
                                       Btn::GUILD, Btn::PHOTO, Btn::RUNE,  Btn::CHAR_LUOMO};

void FunctionButtons::build() {
    for (const BtnInfo& info : FuncOpenDefine::BTNINFOCNF()) {
        Button* button = node(info.finalPosIndex);
        if (!button) continue;
        makeHudButton(*button, [btnId = info.finalPosIndex] { openFunction(btnId); });
        button->adjustTouchBox(2, 2);
    }
    bag->adjustTouchBox(5, 5);
    badges().bind(*bag, {"bag"}, {-5, -5});
    mainScene()._bagIcon = bag.get();

    listen<Event::NotifyNewFuncOpen, Event::ClosedEntryUpdate, Event::HudButtonsChange>(&FunctionButtons::initEntryPos);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        // The pool's light can depend on the player's level, so a new level redraws this one
        // button without a new layout of the rows.
        if (update.changed(&PlayerData::level) && node(Btn::POOL)->isVisible())
            showButtonFace(*node(Btn::POOL), Btn::POOL);
    });
    listen<Event::HudCornerSwitch>(&FunctionButtons::updateSwitchRed);
    listen<Event::BadgeRefresh>([this](const Event::BadgeRefresh& badge) {
        // Without this exit, the refresh of "classify" requested below could trigger itself again.
        if (badge.name == "classify") return;
        updateSwitchRed();
        if (isOffered(Btn::CLASSIFY)) badges().refresh("classify");
    });
}

Button* FunctionButtons::node(Btn btnId) const {
    const BtnInfo* info = FuncOpenDefine::btnInfo(btnId);
    if (!info) return nullptr;
    std::string path = std::string(groupOfRow[*FuncOpenDefine::rowOf(btnId)]) + "/" + info->btnName;
    return screen().find<Button>(path);
}

bool FunctionButtons::isOffered(Btn btnId) const {
    return std::ranges::any_of(openList_, [&](const FuncButtons& row) { return contains(row, btnId); });
}

// ---- places

static bool isUnavailable(Btn btnId) {
    return !hud().buttons.contains(btnId) || (config().IsBanshu && contains(hiddenFromReview, btnId));
}

// Removes unavailable buttons, and only then folds the activity row.
void FunctionButtons::updateOpenList() {
    FuncOpenInfo& info = kept<FuncOpenInfo>();
    openList_ = info.getMainUIOpenFuncList();
    std::erase_if(openList_[ROW_ACTIVITY], isUnavailable);
    openList_[ROW_ACTIVITY] = info.refreshActivityClassfy(openList_[ROW_ACTIVITY]);
    for (FuncButtons& row : openList_) {
        // Folding returns a new activity row, so that row is filtered a second time here, along
        // with the first pass over the others.
        std::erase_if(row, isUnavailable);
        // The activity row keeps the order that folding gave it. The others are sorted by function
        // number, which placeInRow() relies on for the bottom row, and lose duplicates, which
        // would otherwise use up two places.
        if (&row == &openList_[ROW_ACTIVITY]) continue;
        std::ranges::sort(row);
        row.erase(std::unique(row.begin(), row.end()), row.end());
    }
}

void FunctionButtons::initEntryPos() {
    updateOpenList();
    // Hiding everything first also removes buttons whose function has left the rows since the last
    // run.
    for (const BtnInfo& info : FuncOpenDefine::BTNINFOCNF()) {
        if (Button* button = node(info.finalPosIndex)) button->setVisible(false);
    }
    for (FuncRow row : {ROW_BOTTOM, ROW_TOP, ROW_ACTIVITY, ROW_TOP3, ROW_TOP_LEFT}) {
        int placed = 0;
        for (Btn btnId : openList_[row]) {
            Button* button = node(btnId);
            // A button without a classification counts as 1 and stays in the row; other values
            // mean that it is folded away.
            bool folded = FuncOpenDefine::checkInClassify(btnId).value_or(1) != 1;
            if (!button || folded) continue;
            // The counter advances only for buttons that are really placed, so skipped ones leave
            // no gap.
            button->setPosition(placeInRow(row, btnId, placed++));
            button->setVisible(true);
            showButtonFace(*button, btnId);
        }
        if (row != ROW_ACTIVITY) continue;
        eventBus().dispatch(Event::RefreshFirstChargeShow{});
        // The offset is set in both cases, so the third row moves back as soon as the second has a
        // button again.
        Placement::of(*thirdRow).setOffset(Offset::emptyRow, placed == 0 ? intoSecondRow : Vec2{});
    }
    showpreshow->setVisible(!openList_[ROW_TOP].empty());
    updateSwitchRed();
}

Vec2 FunctionButtons::layoutPosition(Btn btnId) const {
    const Button* button = node(btnId);
    if (!button) fail("the main screen lacks the button of function " + std::to_string(int(btnId)));
    // The skin keeps the layout's coordinates, while the button's own position is overwritten by
    // initEntryPos().
    const Skin& record = button->getSkin();
    return {record->x, record->y};
}

Vec2 FunctionButtons::placeInRow(FuncRow row, Btn btnId, int before) const {
    // Rows grow to the left from the layout place of one fixed button. In the activity row, a
    // button with two before it stands 2 * 75 = 150 to the left of that place.
    auto leftOf = [&](Btn first, float step, float more = 0) {
        return layoutPosition(first) - Vec2{step * float(before) + more, 0};
    };
    switch (row) {
    // The extra room separates the boss from the others: with the boss offered, a button with one
    // before it stands 80 + 5 = 85 to the left.
    case ROW_TOP: return leftOf(Btn::BOSS, topRowStep, btnId != Btn::BOSS && isOffered(Btn::BOSS) ? roomForBoss : 0);
    case ROW_ACTIVITY: return leftOf(Btn::OPERATEACTIVITY, rowStep);
    case ROW_TOP3: return leftOf(Btn::PAY, thirdRowStep, roomForBanner);
    case ROW_TOP_LEFT: return leftOf(Btn::POOL, rowStep);
    case ROW_BOTTOM: break;
    }
    // The shop keeps its place, and the row's other buttons fill the rest.
    if (btnId == Btn::SHOP) return layoutPosition(Btn::SHOP);
    // Function numbers from 1 upwards serve as place numbers here, so without the shop the first
    // button takes the place of function 1.
    if (!isOffered(Btn::SHOP)) return layoutPosition(Btn(before + 1));
    // A button after the shop has the shop included in its count, one before it doesn't. Either
    // way, this is its rank among the other buttons, starting at 1.
    int others = btnId > Btn::SHOP ? before : before + 1;
    // Ranks from the shop's number on skip the shop's place. If the shop were number 5, rank 4
    // would take place 4 and rank 5 would take place 6.
    return layoutPosition(Btn(others < int(Btn::SHOP) ? others : others + 1));
}

// ---- the switch, and other features' access

void FunctionButtons::updateSwitchRed() {
    // A function that isn't offered has no button to lead to, so its badge is left out.
    bool waits = std::ranges::any_of(behindSwitch, [this](Btn btnId) { return isOffered(btnId) && hasRedDot(btnId); });
    commonUI().setRedDot(*switchButton, waits && BattleUIInterface::isSwitchSkill(), -5, -5);
}

Control* BattleUIInterface::getButton(Btn btnId) {
    // The result is null while the main screen's buttons don't exist, and also if the layout lacks
    // this one.
    auto* buttons = hudPiece<FunctionButtons>();
    return buttons ? buttons->node(btnId) : nullptr;
}

Control* BattleUIInterface::getBagButton() {
    auto* buttons = hudPiece<FunctionButtons>();
    return buttons ? &buttons->bagButton() : nullptr;
}

Control* BattleUIInterface::getCharButton() { return getButton(Btn::ROLE); }
Control* BattleUIInterface::getFirstRechargeIcon() { return getButton(Btn::FIRSTCHARGEGIFT); }
