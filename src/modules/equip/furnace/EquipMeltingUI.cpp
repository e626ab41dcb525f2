/*
 * Shows the runes in the bag and smelts them in the furnace, one by a tap or all plain ones by the
 * button. Both ways lead through `askToSmelt`, which asks first if a rune is worth keeping, to
 * `smelt`, which sends the request and starts the flight into the furnace. `burning_` holds the
 * runes on their way: they are drawn as empty cells and aren't offered again. While it isn't
 * empty, new furnace data isn't displayed yet, so that the level doesn't change before the runes
 * have arrived.
 */
#include "modules/equip/furnace/EquipMeltingUI.h"

#include "config/EquipRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/equip/EquipInfo.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"
#include "modules/rune/Rune.h"

static constexpr int textRunesInBag = 130224, textSmeltAll = 130225, textSmeltRules = 86706;
static constexpr int textExpGained = 100195, textFurnaceAtTop = 100196, textOnlyGoodRunes = 100976, textNoRunes = 14010;
static constexpr int runesInARow = 3;

void EquipMeltingUI::build() {
    title->setString(lang(textRunesInBag));
    btnMelting->setString(lang(textSmeltAll));
    btnMelting->onClick = [this] { smeltAll(); };
    btnDesc->onClick = [this] { showHelp(lang(texts::rules), lang(textSmeltRules), btnDesc.get()); };
    furnace_.build();
}

void EquipMeltingUI::onShow() {
    network().sendMsg(CS_MELTING_INFO{});
    listen<Event::EquipMeltingRefreshDataEvent>(&EquipMeltingUI::onMeltingData);
    listen<Event::BagRefresh>([this](const auto&) { reload(); });
    // The answer may never come now, so the runes stop counting as burning and can be shown and
    // smelted again.
    listen<Event::Disconnect>([this](const auto&) { burning_.clear(); });
    furnace_.takeState();
    openFrameEvent();
    reload();
    int order = 0;
    for (ItemGrid* cell : cellsInSight()) {
        if (cell->isValid()) actItemShowWithDelay_FadeTo(*cell, ++order, 0.02f, 0.05f);
    }
}

void EquipMeltingUI::onHide() {
    closeFrameEvent();
    burning_.clear();
}

// Adds the progress in the current step to the limits of the steps up to it, so that the total
// keeps growing when a step is completed. With limits of 100 and 200 for ids 1 and 2, step 2 and
// value 30 give 330.
static std::int64_t allExpOf(const SC_MELTING_INFO& furnace) {
    std::int64_t exp = std::clamp<std::int64_t>(furnace.value, 0, INT32_MAX);
    for (const SmeltRow& row : conf::smelt().rows()) {
        if (row.id <= furnace.step) exp += row.upperlimit;
    }
    return exp;
}

void EquipMeltingUI::onMeltingData() {
    std::int64_t exp = allExpOf(kept<EquipInfo>().meltingInfo);
    // The first packet only sets the starting point, as there is nothing to compare with. When
    // `smelt` calls this again for the same data, the difference is 0 and no message appears.
    if (knownExp_ && exp > *knownExp_) say(textExpGained, exp - *knownExp_);
    knownExp_ = exp;
    if (burning_.empty() && !furnace_.isRising()) furnace_.takeState();
    showButton();
}

// ---- the runes

// Empty cells fill the visible part.
void EquipMeltingUI::reload() {
    struct Cell : Bound {
        Child<ItemGrid> grid{this, "."};
    };
    std::vector<BagUnit> runes;
    for (const BagUnit* rune : Bag::getRuneItems()) runes.push_back(*rune);
    auto rowsInView = std::size_t(tbList->getContentSize().height / tbList->rowStep());
    // Rounds up to whole rows and fills at least the view. With 4 rows in view, 7 runes need 3
    // rows and get 4 * 3 = 12 cells, and 14 runes get 15. The added units have item id 0, which
    // `showRune` leaves empty.
    runes.resize(std::max(rowsInView, (runes.size() + runesInARow - 1) / runesInARow) * runesInARow);
    fill(*tbList, runes, [this](Cell& cell, const BagUnit& rune, int) { showRune(*cell.grid, rune); },
         {.jumpToTop = false, .columns = runesInARow, .cell = "good"});
    showButton();
}

void EquipMeltingUI::showRune(ItemGrid& cell, const BagUnit& rune) {
    cell.clearGrid();
    // Cells are reused, so the old tap must go too, or an empty cell would smelt the rune it
    // showed before.
    cell.onTap = {};
    if (rune.itemId == 0 || burning_.contains(rune.itemId)) return;
    cell.setIcon(rune.itemTId, 1, rune.step, rune.strength);
    cell.setItemId(rune.itemId);
    cell.onTap = [this, itemId = rune.itemId] { smeltOne(itemId); };
}

std::vector<ItemGrid*> EquipMeltingUI::cellsInSight() const {
    std::vector<ItemGrid*> cells;
    for (const Ref<DisplayObject>& row : tbList->getAllItems()) {
        static_cast<Control&>(*row).eachChild([&](DisplayObject& child) {
            if (auto* cell = dynamic_cast<ItemGrid*>(&child)) cells.push_back(cell);
        });
    }
    return cells;
}

std::vector<std::int64_t> EquipMeltingUI::plainRunes() const {
    std::vector<std::int64_t> itemIds;
    for (const BagUnit* rune : Bag::getRuneItems()) {
        // Runes that are already burning are left out, so that a second tap on the button doesn't
        // send them again.
        bool isWanted = EquipInterface::isPlainRune(rune->itemTId) && !burning_.contains(rune->itemId);
        if (isWanted) itemIds.push_back(rune->itemId);
    }
    return itemIds;
}

void EquipMeltingUI::showButton() {
    if (!plainRunes().empty() && !EquipInterface::checkIsMaxStep()) {
        enable(*btnMelting);
        if (!btnMelting->getChild("melting")) addBtnEffect(*btnMelting, effects::fightLight)->setName("melting");
    } else {
        btnMelting->removeChildByName("melting");
        disable(*btnMelting, [this] { smeltAll(); });  // a tap says why it can't be used
    }
}

// ---- smelting

void EquipMeltingUI::smeltOne(std::int64_t itemId) {
    if (EquipInterface::checkIsMaxStep()) return refuse(textFurnaceAtTop);
    askToSmelt({itemId});
}

void EquipMeltingUI::smeltAll() {
    if (EquipInterface::checkIsMaxStep()) return refuse(textFurnaceAtTop);
    std::vector<std::int64_t> itemIds = plainRunes();
    if (itemIds.empty()) return refuse(Bag::getRuneItems().empty() ? textNoRunes : textOnlyGoodRunes);
    askToSmelt(itemIds);
}

static bool isWorthKeeping(std::int64_t itemId) {
    const BagUnit* rune = Bag::getBagUnitByItemId(itemId);
    // A plain rune counts as well if it is worth wearing. A rune that has left the bag doesn't,
    // and so causes no question.
    return rune && (!EquipInterface::isPlainRune(rune->itemTId) || RuneInterface::isWorthWearing(*rune));
}

// Smelting can't be undone: if one of the runes is worth keeping, the player must confirm.
void EquipMeltingUI::askToSmelt(const std::vector<std::int64_t>& itemIds) {
    constexpr int textSure = 50122005;
    if (std::ranges::none_of(itemIds, isWorthKeeping)) return smelt(itemIds);
    // The question holds only as long as all these runes are in the bag. The ids are captured by
    // value, because the dialog outlives this call.
    showTips(scope(), {.text = lang(textSure), .validWhileSame = [itemIds] {
        return std::ranges::all_of(itemIds, Bag::getBagUnitByItemId);
    }, .confirm = [this, itemIds] { smelt(itemIds); }});
}

void EquipMeltingUI::smelt(const std::vector<std::int64_t>& itemIds) {
    constexpr float flightSeconds = 0.5f;
    if (!network().sendMsg(CS_MELTING{itemIds})) return;
    audioEngineManager().playEffect(Sound::EQUIP_MELTING);
    burning_.insert(itemIds.begin(), itemIds.end());
    // The flights must start before the refresh below, because `showRune` then clears the cells of
    // burning runes.
    for (ItemGrid* cell : cellsInSight()) {
        if (!burning_.contains(cell->getItemId())) continue;
        createAutoreleaseEffect(*cell, effects::usedUp)->setScale(0.5f);
        cell->moveIconFading(furnace_.mouth());
    }
    tbList->refreshAllItems();
    auto onHandled = [self = WeakRef<EquipMeltingUI>(this), itemIds] {
        if (!self || self->burning_.empty()) return;  // the page was closed, or the connection lost
        for (std::int64_t itemId : itemIds) self->burning_.erase(itemId);
        self->onMeltingData();
        self->reload();  // shows refused runes again
    };
    // Even a quick answer waits for the half second of the flight. Only then does the furnace
    // flare up, and the runes are released once the request has been handled.
    after(flightSeconds, [this, onHandled] {
        furnace_.flareUp();
        network().whenHandled(onHandled);
    });
}
