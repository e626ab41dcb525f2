/*
 * Runs a window with a step page and a strength page for the pieces worn in one line's places.
 * onShow derives the line and the place from an item, loads the pieces into
 * curEquipCombinationData and chooses a page. Choosing a page or a place, and changes of the bag
 * or equipment, end in refreshUI, which reloads the pieces and redraws the open page, the slots
 * and the marks on the tabs. It returns at once while either page is busy, so a change of page or
 * place has to call stopPages first.
 */
#include "modules/mount/equipment/MountEquipUI.h"

#include "config/ItemRow.h"
#include "core/SystemEvents.h"
#include "core/base/Shader.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"

#include <ranges>

static constexpr float cellAppearStep = 0.05f, cellAppearSeconds = 0.2f;

struct MountEquipUI::Slot : Bound {
    Child<Control> slot{this, "."};
    Child<ItemGrid> icon{this, "icon"};
    Child<Label> name{this, "name"};
    Child<DisplayObject> choose{this, "choose"};
};

static bool canStepUp(const LinePieceViews& views) {
    return views[MOUNT_EQUIP_CUR_ID].stepState == EquipStepState::CAN_UP;
}

static bool isInState(const LinePieceViews& views, EquipStrengthState state) {
    return views[MOUNT_EQUIP_CUR_ID].refineState == state;
}

// Any page number other than the step page is taken for the strength page.
static bool isPageClosed(int page) {
    return master().isClosedEntry(page == MOUNT_EQUIP_PAN_STEP ? ENTRY_MOUNT_EQUIP_STEP : ENTRY_MOUNT_EQUIP_STRENGTH);
}

MountEquipUI::Slot& MountEquipUI::slotAt(int place) const {
    return rowOf<Slot>(*slots->getChild("slot" + std::to_string(place)));
}

RadioButton& MountEquipUI::tabOf(int page) const {
    return *funBtns->getChild<RadioButton>("btn" + std::to_string(page));
}

// The pointer leads into curEquipCombinationData, which refreshUI replaces, so don't keep it
// across a refresh.
const LinePieceViews* MountEquipUI::views() const { return findIn(curEquipCombinationData, place_); }

void MountEquipUI::build() {
    step_.build();
    strength_.build();
    // Both positions are remembered because showTabs moves the strength tab.
    firstTabX_ = tabOf(MOUNT_EQUIP_PAN_STEP).getPosition().x;
    secondTabX_ = tabOf(MOUNT_EQUIP_PAN_STRENGTH).getPosition().x;
    close->onClick = [this] { closeUI(); };
    for (int page : {MOUNT_EQUIP_PAN_STEP, MOUNT_EQUIP_PAN_STRENGTH}) tabOf(page).setData(page);
    funBtns->onChange = [this](RadioButton& tab) {
        // choosePage sets curEquipPanId before it selects the tab, so a change reported because of
        // that selection ends here instead of starting over.
        if (tab.getData<int>() != curEquipPanId) choosePage(tab.getData<int>());
    };
    for (int place = 1; place <= MountDefine::EQUIP_ICON_NUM; ++place) {
        // The slot around the icon handles the tap, so the icon must not take the touch.
        slotAt(place).icon->setTouchable(false);
        onTap(*slotAt(place).slot, [this, place] { choosePlace(place); });
    }
}

void MountEquipUI::onShow(int page, int itemTId) {
    std::optional<MountType> line = MountLogic::getTypeStrByEquipID(itemTId);
    // An item that belongs to no line leaves nothing to show.
    if (!line) return closeUI();
    kind_ = &MountDefine::kindOf(*line);
    place_ = Item::getItemConfig(itemTId).subtype;
    curEquipCombinationData = MountEquip::getEquipDataByBagType(kind_->bagType);
    bool isAPage = page == MOUNT_EQUIP_PAN_STEP || page == MOUNT_EQUIP_PAN_STRENGTH;
    // A valid page from the caller comes first, then a page where something can be done, and last
    // the page that was open before.
    curEquipPanId = isAPage ? page : pageWithWork().value_or(curEquipPanId);
    // Both page numbers added up, minus the current one, give the other page. It may be closed as
    // well, which closedEntryUpdate at the end deals with.
    if (isPageClosed(curEquipPanId)) curEquipPanId = MOUNT_EQUIP_PAN_STEP + MOUNT_EQUIP_PAN_STRENGTH - curEquipPanId;

    for (int place = 1; place <= MountDefine::EQUIP_ICON_NUM; ++place) {
        actItemShowWithDelay_FadeTo(*slotAt(place).slot, place, cellAppearStep, cellAppearSeconds);
    }
    addListeners();
    openFrameEvent();
    choosePage(curEquipPanId);
    // Places the tabs, and closes the window again with a message if the chosen page isn't open
    // either.
    closedEntryUpdate();
}

void MountEquipUI::addListeners() {
    listen<Event::BagRefresh, Event::EquipUpdate>(&MountEquipUI::refreshUI);
    listen<Event::ClosedEntryUpdate>(&MountEquipUI::closedEntryUpdate);
    listen<Event::Disconnect>(&MountEquipUI::stopPages);
    listen<Event::MountEquipStepRefresh>([this](const auto&) { step_.celebrate(); });
    listen<Event::MountEquipStepRefused>([this](const auto&) {
        // The page has to stop first, because refreshUI would return at once while it is busy.
        step_.stop();
        refreshUI();
    });
    listen<Event::MountEquipStrengthRefresh>([this](const auto& answer) { strength_.onResult(answer.result); });
    listen<Event::OtherEquipDetail>([this](const auto&) {
        // Details can arrive while a page is busy. The panels are therefore refreshed directly,
        // not through refreshUI.
        step_.refreshPanels();
        strength_.refreshPanels();
    });
}

void MountEquipUI::onHide() { stopPages(); }

void MountEquipUI::stopPages() {
    step_.stop();
    strength_.resetProgressTimer();
}

void MountEquipUI::refreshUI() {
    if (step_.isBusy() || strength_.isBusy()) return;
    curEquipCombinationData = MountEquip::getEquipDataByBagType(kind_->bagType);
    step_.root->setVisible(curEquipPanId == MOUNT_EQUIP_PAN_STEP);
    strength_.root->setVisible(curEquipPanId == MOUNT_EQUIP_PAN_STRENGTH);
    if (curEquipPanId == MOUNT_EQUIP_PAN_STEP) step_.refreshEquipStepUI();
    else strength_.refreshEquipStrengthUI();
    refreshListView();
    refreshListState();
}

// ---- the tabs

std::optional<int> MountEquipUI::pageWithWork() const {
    // Stepping up takes precedence over strengthening. An empty result means that neither is
    // possible for the worn pieces.
    auto worn = curEquipCombinationData | std::views::values;
    auto canBeStrengthened = [](const LinePieceViews& views) {
        // TOO_LITTLE counts as well here, while refreshListState marks CAN_UP alone. The window
        // can therefore open on the strength page without a mark on its tab.
        return isInState(views, EquipStrengthState::TOO_LITTLE) || isInState(views, EquipStrengthState::CAN_UP);
    };
    if (std::ranges::any_of(worn, canStepUp)) return MOUNT_EQUIP_PAN_STEP;
    if (std::ranges::any_of(worn, canBeStrengthened)) return MOUNT_EQUIP_PAN_STRENGTH;
    return {};
}

void MountEquipUI::choosePage(int page) {
    curEquipPanId = page;
    funBtns->unSelectAll();
    tabOf(page).setSelected(true);
    // Without this, a page that is still busy would keep refreshUI from drawing the new one.
    stopPages();
    refreshUI();
}

void MountEquipUI::showTabs() {
    for (int page : {MOUNT_EQUIP_PAN_STEP, MOUNT_EQUIP_PAN_STRENGTH}) tabOf(page).setVisible(!isPageClosed(page));
    // If the step tab is hidden, the strength tab moves into its place, so that no gap remains.
    tabOf(MOUNT_EQUIP_PAN_STRENGTH).setPositionX(isPageClosed(MOUNT_EQUIP_PAN_STEP) ? firstTabX_ : secondTabX_);
}

void MountEquipUI::closedEntryUpdate() {
    showTabs();
    if (!isPageClosed(curEquipPanId)) return;
    closeUI();
    say(texts::functionNotOpenYet);
}

// ---- the places

void MountEquipUI::refreshListView() {
    for (const auto& [place, templates] : Item::getItemsByType(kind_->equipType)) {
        // The window has slots for places 1 to EQUIP_ICON_NUM only, and slotAt needs one that
        // exists.
        if (place < 1 || place > MountDefine::EQUIP_ICON_NUM) continue;
        Slot& slot = slotAt(place);
        const BagUnit* worn = Bag::getItemByPos(kind_->bagType, place);
        // Where nothing is worn, the first template of the place stands in, with its name and a
        // grey icon.
        slot.name->setString(Item::getItemName(worn ? worn->itemTId : templates.front()));
        slot.choose->setVisible(place == place_);
        if (worn) {
            slot.icon->setIcon(worn->itemTId, 1, worn->step, worn->strength);
            // Removes the grey that an earlier refresh may have left while the place was empty.
            slot.icon->shader();
        } else {
            slot.icon->setIcon(templates.front());
            slot.icon->shader(Shader::SHADER_TYPE_GRAY);
        }
    }
}

// On the open page, arrows mark the places that can be improved.
void MountEquipUI::refreshListState() {
    for (int page : {MOUNT_EQUIP_PAN_STEP, MOUNT_EQUIP_PAN_STRENGTH}) {
        bool hasWork = false;
        for (int place = 1; place <= MountDefine::EQUIP_ICON_NUM; ++place) {
            auto* worn = findIn(curEquipCombinationData, place);
            bool isReady = worn && (page == MOUNT_EQUIP_PAN_STEP ? canStepUp(*worn)
                                                                 : isInState(*worn, EquipStrengthState::CAN_UP));
            // Readiness is worked out for both pages, because both tabs need their red dot, but
            // the slots show that of the open page alone.
            if (page == curEquipPanId) refreshLevelUpIconAct(*slotAt(place).icon, isReady);
            hasWork |= isReady;
        }
        commonUI().setRedDot(tabOf(page), hasWork);
    }
}

// Selects a piece. Its icon flies to the big cell, and the previous one's back to its slot.
void MountEquipUI::choosePlace(int place) {
    constexpr int textNothingThere = 50146005;
    // An empty place can't be selected, so a tap leaves the selection as it was.
    if (!curEquipCombinationData.contains(place)) return refuse(textNothingThere);
    if (place == place_) return;
    auto mainIcon = [this]() -> ItemGrid& {
        return curEquipPanId == MOUNT_EQUIP_PAN_STEP ? step_.mainIcon() : strength_.mainIcon();
    };
    // Has to run before place_ changes, since the icon returns to the slot of the old place.
    mainIcon().moveIconFading(*slotAt(place_).icon);
    place_ = place;
    stopPages();
    refreshUI();
    ItemGrid& target = mainIcon();
    // The big cell already holds the new piece after the refresh. It stays hidden until the flying
    // icon lands, or the piece would be seen twice.
    target.setIconVisible(false);
    slotAt(place).icon->moveIcon(target, [&target] { target.setIconVisible(true); });
}
