/*
 * Connects the atlas to the client: packets, screens, the badge, the HUD button and the ways to
 * gain cards. Each packet is first stored in atlasInfo() and only then announced by events,
 * because the listeners read the store and not the packet. The cards are requested when entering
 * the game has finished; later packets and level changes keep the badge up to date.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/atlas/Atlas.h"
#include "modules/atlas/AtlasInfo.h"
#include "modules/atlas/ui/AtlasAttrUI.h"
#include "modules/atlas/ui/AtlasListView.h"
#include "modules/atlas/ui/AtlasPlaceListUI.h"
#include "modules/atlas/ui/AtlasWindowUI.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/item/Needed.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/task/Task.h"
#include "modules/task/TaskInfo.h"

static void askForCards(const Event::EnterGameEnd&) { network().sendMsg(CS_ATLAS_DATA{}); }

static void onSCAtlasData(const SC_ATLAS_DATA& data) {
    atlasInfo().updateData(data.cardList);
    eventBus().dispatch(Event::AtlasUIRefresh{});
    // Sent even if the list of upgradable cards is the same as before; listeners can ask
    // isUpListChange().
    eventBus().dispatch(Event::AtlasUpdateRedIcon{});
}

static void onSCAtlasUpdatenum(const SC_ATLAS_UPDATENUM& data) {
    atlasInfo().updateAtlasNum(data.numList);
    eventBus().dispatch(Event::AtlasUIUpdateNum{});
    eventBus().dispatch(Event::AtlasUpdateRedIcon{});
}

// At a new level, older cards may become upgradable.
static void onLevelChange(const Event::PlayerDataUpdate& update) {
    // An empty packet changes no count, but it recomputes the upgradable cards with the new level
    // and sends both events.
    if (update.changed(&PlayerData::level)) onSCAtlasUpdatenum({});
}

static void onSCAtlasAttri(const SC_ATLAS_ATTRI& sum) {
    atlasInfo().updateProAndPower(sum);
    eventBus().dispatch(Event::AtlasUIUpdateProAndPower{});
}

static void openAtlas() { uiManager().openUI(Screen::AtlasWindowUI); }

// Goes to a card's monster if a map has it, otherwise to any monsters of the player's level.
static bool goFighting(const ItemRow* wanted) {
    constexpr int textNowhereToFight = 86305;
    // A card from a dungeon has no home on a map, so it isn't hunted here but leads to the
    // monsters of the player's level, as does a call without an item.
    bool isOfKnownHome = wanted && wanted->type == ATLAS && Atlas::homeOfCard(wanted->id);
    if (isOfKnownHome) return huntCard(conf::atlas_data().at(wanted->id));
    Gate gate = Gate()
                    .when(std::not_fn(EscortState::inConvoyOrGuard), texts::notWhileEscorting)
                    .when(TaskInfo::hasMonsterOnHookConfig, textNowhereToFight);
    // The hero sets off only if both conditions hold; otherwise the gate says which one failed.
    return gate.checkOrSay() && TaskLogic::gotoMonsterOnHook();
}

static Item::NeededCount neededCards(int itemTId) {
    const AtlasRow* row = conf::atlas_data().find(itemTId);
    // An item that is no card needs nothing from the atlas, so the count stays empty.
    if (!row) return {};
    const AtlasCard& own = atlasInfo().getCard(itemTId);
    return row->neededCopies(own.level, own.num);
}

static const Feature atlas("atlas", [](Client& client) {
    client.hear(askForCards);
    client.hear(onLevelChange);
    client.on(onSCAtlasData);
    client.on(onSCAtlasUpdatenum);
    client.on(onSCAtlasAttri);
    client.uiManager.add<AtlasWindowUI>(Screen::AtlasWindowUI,
                                        {.layout = FrameSmallTabUI::layout, .isFullScreen = true});
    client.uiManager.add<AtlasAttrUI>(Screen::AtlasAttrUI, {.foreground = Foreground::presentation});
    client.uiManager.add<AtlasPlaceListUI>(Screen::AtlasPlaceListUI, {.foreground = Foreground::presentation}, YeWai);
    client.uiManager.add<AtlasListView>(Screen::AtlasListView, {}, YeWai, 1);
    // The badge reads the list when the event arrives, so the list must be rebuilt before the
    // event is sent.
    badges().add<Event::AtlasUpdateRedIcon>("photo", [] { return !atlasInfo().getCanLevelupList().empty(); });
    hud().addButton(FUNCBTNDEFINE::PHOTO, {.open = openAtlas});
    hud().addStronger(StrongerCheck::atlas, "photo");
    gainWays().add(137, [](int) { openAtlas(); });
    gainWays().addForItem(105, goFighting);
    Item::addNeed(neededCards);
});
