/*
 * Connects the forge to the rest of the client: server answers, red dots, links from other
 * windows, and the rules for what the player still needs. Packet handlers mostly turn answers into
 * events, and keep data just for the furnace. A red dot travels in a circle: a change of the bag
 * or worn items calls notifyEquipRedPointUpdate, this sends an EquipUIRedEvent for each page, and
 * the handler here refreshes the badge of the same name, which has isPageRed as its condition. The
 * Feature at the end registers everything.
 */
#include "config/DressTipRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/dup/DupEvents.h"
#include "modules/equip/EquipInfo.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/GainWays.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"
#include "modules/master/PlayerDataUpdate.h"

// ---- packets

static void onSCPutStone(const SC_PUT_STONE&) { eventBus().dispatch(Event::RefreshStone{}); }
static void onSCStoneUp(const SC_STONE_UP&) { eventBus().dispatch(Event::RefreshStone{}); }

static void onSCEquipStep(const SC_EQUIP_STEP& packet) {
    // The event goes out on success alone. A lack of materials is told to the player; other
    // results pass silently.
    if (packet.result == ForgeResult::ok) eventBus().dispatch(Event::EquipStepCallbackEvent{packet.equipTid});
    else if (packet.result == ForgeResult::tooFewMaterials) refuse(texts::noMaterial);
}

static void onSCGemSyn(const SC_GEM_SYN&) { eventBus().dispatch(Event::GemSyn{}); }

static void onSCItemNormalCompose(const SC_ITEM_NORMAL_COMPOSE& packet) {
    // Success sends the same event as onSCGemSyn, so listeners needn't know which of the two
    // requests was answered.
    if (packet.result == ForgeResult::ok) eventBus().dispatch(Event::GemSyn{});
    else eventBus().dispatch(Event::ComposeRefused{});
}

static void onSCItemCompose(const SC_ITEM_COMPOSE& packet) {
    if (packet.ok == ForgeResult::ok) eventBus().dispatch(Event::ItemCompose{});
    else eventBus().dispatch(Event::ComposeRefused{});
}

static void onSCMeltingInfo(const SC_MELTING_INFO& packet) {
    // Must be stored before the two calls below: the melting page's dot depends on the step in
    // meltingInfo through checkIsMaxStep.
    kept<EquipInfo>().meltingInfo = packet;
    eventBus().dispatch(Event::EquipMeltingRefreshDataEvent{});
    EquipInterface::notifyPageRed(EquipPage::melting);
}

static void onSCMelting(const SC_MELTING& packet) {
    // This answer supplies just the delta. The request below brings the furnace's data, and
    // onSCMeltingInfo then updates the page and its dot.
    kept<EquipInfo>().meltingInfo.delta = packet.delta;
    network().sendMsg(CS_MELTING_INFO{});
}

static void onSCEquipRefine(const SC_EQUIP_REFINE& packet) {
    constexpr int textRefineFailed = 50122006;
    if (packet.result == Granted::yes) eventBus().dispatch(Event::RefreshEquipRefrine{packet.pos, packet.refineType});
    else say(textRefineFailed);  // 精炼失败
    // Runs after success and failure alike.
    EquipInterface::notifyPageRed(EquipPage::refine);
}

// Drops the furnace data and the recorded refining slots. Otherwise slots opened by one character
// would stay open for the next, because getRefineSlotState never removes any.
static void onBackLogin(const Event::BackLogin&) { kept<EquipInfo>() = {}; }

// ---- red dots. Each action at the forge changes the bag or the worn items, and those events update the dots.

template <class AnEvent> static void updateRedDots(const AnEvent&) { EquipInterface::notifyEquipRedPointUpdate(); }

static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    // Level and VIP level are the two refining requirements that come from the player's data. The
    // third, the tower's floor, is covered by StressDupRefresh in addRedDots.
    bool mayOpenSlot = update.changed(&PlayerData::level) || update.changed(&PlayerData::vip);
    if (mayOpenSlot) EquipInterface::notifyPageRed(EquipPage::refine);
}

// The event's bRed isn't used here, as the badge has its own condition.
static void onEquipUIRedEvent(const Event::EquipUIRedEvent& dot) { badges().refresh(dot.pageName); }

static void addRedDots(Client& client) {
    client.hear(updateRedDots<Event::BagDataIni>);
    client.hear(updateRedDots<Event::BagRefresh>);
    client.hear(updateRedDots<Event::RoleEquipUpdate>);
    client.hear(updateRedDots<Event::FuncOpenListInited>);
    client.hear(updateRedDots<Event::OpenCertainFunc>);
    client.hear(updateRedDots<Event::StressDupRefresh>);
    client.hear(onPlayerDataUpdate);
    client.hear(onEquipUIRedEvent);
    for (const EquipDefine::ForgePage& page : EquipDefine::COMPONENT_LIST) {
        // The lambda outlives the loop. It may hold a reference because page is an element of
        // COMPONENT_LIST, which exists as long as the program.
        badges().add<>(page.pageName, [&page] { return EquipInterface::isPageRed(page.pageName); });
        hud().addBadge(FUNCBTNDEFINE::FORGE, page.pageName);
    }
    // Composing is the one forge page without an entry here.
    hud().addStronger(StrongerCheck::equipStrength, EquipPage::strength);
    hud().addStronger(StrongerCheck::equipRefine, EquipPage::refine);
    hud().addStronger(StrongerCheck::equipStone, EquipPage::stone);
    hud().addStronger(StrongerCheck::equipStep, EquipPage::step);
    hud().addStronger(StrongerCheck::equipMelting, EquipPage::melting);
}

// ---- links to the forge

static void addLinks() {
    using namespace EquipPage;
    // Use codes and gain ways are numbered separately: strength is 3 in both, but step is 47 as a
    // code and 57 as a way.
    constexpr std::pair<int, const char*> codes[] = {{3, strength}, {24, stone}, {47, step}};
    constexpr std::pair<int, const char*> ways[] = {{3, strength}, {42, melting}, {43, refine},
                                                    {44, compose}, {57, step},    {74, stone}};
    // Captures page by value, since the loop variable is gone when the link is used.
    for (auto [code, page] : codes) useCodes().add(code, [page](const BagUnit&) { EquipInterface::openEquipUI(page); });
    // Not in the table above because it also passes on the used item, as the one to compose.
    useCodes().add(127, [](const BagUnit& material) { EquipInterface::openEquipUI(compose, material.itemTId); });
    gainWays().addForItem(75, [](const ItemRow* product) {
        // Without a product, the page opens with no item chosen.
        return EquipInterface::openEquipUI(compose, product ? std::optional(tradedAs(product->id)) : std::nullopt);
    });
    for (auto [way, page] : ways) gainWays().add(way, [page](int) { return EquipInterface::openEquipUI(page); });
    hud().addButton(FUNCBTNDEFINE::FORGE, {.open = [] { EquipInterface::openEquipUI(); }});
}

static int wornTIdAt(int pos) {
    // 0 stands for an empty place, so the needed functions get an id in either case and look it up
    // with find, which copes with a missing row.
    const BagUnit* piece = Bag::getItemByPos(BagType::EQUIP, pos);
    return piece ? piece->itemTId : 0;
}

static const Feature equip("equip", [](Client& client) {
    // The three rules can stand side by side because each returns no value for items outside its
    // concern. They read the worn items at the time of the question, so a change of equipment
    // needs no new registration.
    Item::addNeed([](int itemTId) { return EquipDefine::neededBlueprints(itemTId, wornTIdAt); });
    Item::addNeed([](int itemTId) { return EquipDefine::neededFragments(itemTId, wornTIdAt); });
    Item::addNeed([](int itemTId) { return EquipDefine::neededPieces(itemTId, wornTIdAt); });
    client.on(onSCPutStone);
    client.on(onSCStoneUp);
    client.on(onSCEquipStep);
    client.on(onSCGemSyn);
    client.on(onSCItemNormalCompose);
    client.on(onSCItemCompose);
    client.on(onSCMeltingInfo);
    client.on(onSCMelting);
    client.on(onSCEquipRefine);
    client.hear(onBackLogin);
    // The badges must get their conditions from here, as the handlers above merely announce
    // changes.
    addRedDots(client);
    addLinks();
});
