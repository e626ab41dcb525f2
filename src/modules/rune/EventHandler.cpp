/*
 * Ties the client's rune state to server messages, game events and the interface. The panel
 * message and an accepted put write slots into the kept RuneInfo. These messages, and changes to
 * the bag, the level or the opened functions, then ask for a new red dot check, which runs a
 * moment later and reports through RefreshAllAworr. Slots are requested on entering the game and
 * emptied on the way back to the login, so the next character doesn't start with the last one's
 * runes.
 */
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Badges.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/rune/RuneInfo.h"
#include "modules/rune/ui/RuneOverView.h"
#include "modules/rune/ui/RuneResultUI.h"
#include "modules/rune/ui/RuneUI.h"

static constexpr int runeUseCode = 1000, runeGainWay = 139;

// Wants exactly two numbers. The whole slot is replaced, so attributes and binding fall back to
// their defaults.
static void parseArgument(const std::string& cell, RuneSlot& slot) {
    std::vector<int> numbers;
    parseCell(cell, numbers);
    require(numbers.size() == 2, "wants a rune and its place: 32010001,1");
    slot = {.id = numbers[0], .pos = numbers[1]};
}

static void askForSlots(const Event::EnterGameStart&) { network().sendMsg(CS_RUNE_PANEL{}); }

static void resetSlotData(const Event::BackLogin&) {
    RuneInfo& info = kept<RuneInfo>();
    // The position must survive the reset, since slot `pos` is kept at index pos - 1 and its
    // readers take the number from the slot itself.
    for (RuneSlot& slot : info.runeData) slot = {.pos = slot.pos};
    info.isRed.reset();
}

// A rune that left the bag may have been better than a worn one.
static void onItemsGone(const Event::BagDel&) { RuneInterface::refreshRedState(); }

// The player's new level may open a slot, or let him use a rune in the bag.
static void onLevelChange(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::level)) RuneInterface::refreshRedState();
}

static void onFunctionOpen(const Event::OpenCertainFunc&) { RuneInterface::refreshRedState(); }

// Offers the new runes for open slots.
static void onRunesGained(const Event::BagAddUnit& gain) {
    std::vector<BagUnit> runes;
    bool isAny = false;
    for (const BagUnit& unit : gain.unitList) {
        const ItemRow& item = Item::getItemConfig(unit.itemTId);
        if (!Item::isRune(item)) continue;
        // A rune for a closed slot still counts here: it refreshes the red dots but isn't offered.
        isAny = true;
        if (RuneInterface::isHoleFunctionOpen(item.subtype)) runes.push_back(unit);
    }
    if (!isAny) return;
    RuneInterface::refreshRedState();
    // The check requested above hasn't run yet, so listeners still read the old bits now.
    // findBetterRunes sends the event again once the bits are new.
    eventBus().dispatch(Event::RefreshAllAworr{});
    if (FuncOpen::checkSysFuncOpen(RUNE)) eventBus().dispatch(Event::ItemFastUse{runes});
}

static void onSCRunePanel(const SC_RUNE_PANEL& panel) {
    for (const RuneSlot& slot : panel.slots) kept<RuneInfo>().setSlot(slot);
    RuneInterface::refreshRedState();
    eventBus().dispatch(Event::RefreshRuneSlot{});
}

static void onSCRunePut(const SC_RUNE_PUT& put) {
    // A refusal leaves the kept slot as it was; listeners learn of it from the null pointer.
    if (put.result != Refused::no) return eventBus().dispatch(Event::RunePutResult{nullptr});
    kept<RuneInfo>().setSlot(put.slot);
    RuneInterface::refreshRedState();
    // The pointer leads into the kept slots, not to a copy, so a later message for the same
    // position changes what it shows.
    eventBus().dispatch(Event::RunePutResult{RuneInterface::getSlotByPos(put.slot.pos)});
}

static const Feature rune("rune", [](Client& client) {
    client.uiManager.add<RuneWindowUI>(Screen::RuneWindowUI, {.layout = WindowUI::layout, .isFullScreen = true}, 0);
    GuideInterface::addIntroducedWindow(GUIDE_ID::RUNE_GUIDE, Screen::RuneWindowUI);
    const RuneSlot gained{.id = 32010001, .pos = 1};
    client.uiManager.add<RuneResultUI>(
        Screen::RuneResultUI,
        {.foreground = Foreground::presentation, .layout = "rune/RuneResultSkin", .isPlayAudio = false}, gained,
        {140, 520});
    client.uiManager.add<RuneOverView>(Screen::RuneOverView,
                                       {.foreground = Foreground::presentation, .layout = "rune/RuneOverviewUISkin"});
    hud().addButton(FUNCBTNDEFINE::RUNE, {.open = [] { RuneInterface::openRuneUI(); }});
    hud().addStronger(StrongerCheck::rune, "rune");
    badges().add<Event::RefreshAllAworr>("rune", RuneInterface::checkRedPoint);
    gainWays().add(runeGainWay, [](int) { RuneInterface::openRuneUI(); });
    // An item's subtype is its slot position, so using a rune in the bag opens the window at the
    // slot it fits.
    useCodes().add(runeUseCode,
                   [](const BagUnit& unit) { RuneInterface::openRuneUI(conf::item_data().at(unit.itemTId).subtype); });
    client.on(onSCRunePanel);
    client.on(onSCRunePut);
    client.hear(askForSlots);
    client.hear(resetSlotData);
    client.hear(onLevelChange);
    client.hear(onFunctionOpen);
    client.hear(onItemsGone);
    client.hear(onRunesGained);
});
