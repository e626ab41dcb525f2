/*
 * Connects the inner arts to the rest of the client. Entering the game sends two requests, and the
 * replies and later packets are written into luoMoInfo(), which the badge and the item needs read
 * from. The feature at the end registers the handlers, and addWays() adds the places from which
 * the player can reach the window.
 */
#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"
#include "modules/item/Needed.h"
#include "modules/luomo/ui/LuoMoUI.h"
#include "modules/luomo/ui/LuoMoWindowUI.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/vip/Vip.h"

static void askForArts(const Event::EnterGameEnd&) {
    // Two requests, as the arts and their practice are separate packets with separate replies.
    network().sendMsg(CS_NEIGONG_INFO{});
    network().sendMsg(CS_NEIKUNG_PRACTICE_INFO{});
}

// Books that are in the bag already are offered when the inner arts open.
static void onFuncOpenUpdate(const Event::OpenCertainFunc& opened) {
    // The event comes for any function that opens; only this one concerns the books.
    if (opened.functionId != CHAR_LUOMO) return;
    // Each book goes out as its own event for quick use, so several books give several offers.
    for (const BagUnit* book : Bag::getItemByFunId(CHAR_LUOMO)) eventBus().dispatch(Event::ItemFastUse{{*book}});
}

static void onGuideWantsWindow(const Event::GuideWantsWindow& guide) {
    // The other half of the entry in addWays() that ties this guide to the window.
    if (guide.guideId == GUIDE_ID::LUOMO_GUIDE) uiManager().openUI(Screen::LuoMoWindowUI);
}

static void announceHalo(const Event::HaloSkillUpdate& change) {
    constexpr int textShines = 70319;
    constexpr Color haloColor{143, 227, 181};
    // Without a previous skill there is no change to announce, so the message is left out.
    if (!change.preSkillId) return;
    // The name comes from the current skill in the skill book, not from the event, so the book
    // must be up to date before the event is sent.
    const std::string& name = getSkillConfig(master().skills().curHaloSkillId).name;
    commonUI().showCenterMsg(lang(textShines, name), haloColor, BattleUIInterface::getTipsPos());
}

static void onSCNeigongInfo(const SC_NEIGONG_INFO& info) { luoMoInfo().initInfo(info); }
static void onSCNeigongLingwu(const SC_NEIGONG_LINGWU& packet) { luoMoInfo().setActiveList(packet.taken); }
static void onSCNeigongAtt(const SC_NEIGONG_ATT& attributes) { luoMoInfo().updateAttrInfo(attributes); }
static void onSCNeigongSwitch(const SC_NEIGONG_SWITCH& worn) {
    // Nothing is stored here; the step is only passed on to those who listen for the event.
    eventBus().dispatch(Event::LuoMoUseCallbackEvent{worn.step});
}

static void onSCNeikungPracticeInfo(const SC_NEIKUNG_PRACTICE_INFO& info) {
    // The full reply replaces both the list and the spirit. The two packets below change just one
    // of them: a single step's entry, or the spirit.
    luoMoInfo().setPracticeInfoList(info.list);
    luoMoInfo().setPracticeSpritNum(info.spirit);
}
static void onSCNeikungPractice(const SC_NEIKUNG_PRACTICE& level) {
    luoMoInfo().setPracticeInfoListItem(level.step, level.times);
}
static void onSCNeikungPracticeValue(const SC_NEIKUNG_PRACTICE_VALUE& packet) {
    luoMoInfo().setPracticeSpritNum(packet.spirit);
}
static void onSCNeikungPracticeAtt(const SC_NEIKUNG_PRACTICE_ATT& gained) { luoMoInfo().updateStepAttrInfo(gained); }

PageKind LuoMo::page() { return pageKind<LuoMoUI>("luomo/luomoCharSkin"); }

static Item::NeededCount neededPills(int itemTId) {
    // The practice state is looked up at the time of the call, so the count follows the latest
    // packets.
    return conf::neededForBreaks(itemTId, [](int art) { return luoMoInfo().getPracticeInfoByStep(art); });
}

static void addWays(Client& client) {
    client.uiManager.add<LuoMoWindowUI>(Screen::LuoMoWindowUI, {.layout = WindowUI::layout, .isFullScreen = true});
    GuideInterface::addIntroducedWindow(GUIDE_ID::LUOMO_GUIDE, Screen::LuoMoWindowUI);
    badges()
        .add<Event::LuoMoInfoRefresh, Event::LuoMoLingWu, Event::LuoMoZhulingCallbackEvent,
             Event::LuoMoInfoZhulingMaterialRefresh, Event::BagRefresh, Event::VipStateChange>("romo",
                                                                                               LuoMo::checkRedNotice);
    hud().addButton(FUNCBTNDEFINE::CHAR_LUOMO, {.open = LuoMo::openLuomo});
    // Uses the same key as the badge above, so the two names must stay equal.
    hud().addStronger(StrongerCheck::luomo, "romo");
    // Ways to gain an item and use codes are separate registers: 30 appears in both, but each
    // entry stands for itself. The arguments are ignored, because every way opens the same window.
    for (int way : {21, 30}) gainWays().add(way, [](int) { LuoMo::openLuomo(); });
    for (int code : {30, 31}) useCodes().add(code, [](const BagUnit&) { LuoMo::openLuomo(); });
}

static const Feature luomo("luomo", [](Client& client) {
    // hear() takes events of the client, on() packets of the server. The parameter type of each
    // handler selects what it receives.
    client.hear(onGuideWantsWindow);
    client.hear(askForArts);
    client.hear(announceHalo);
    client.hear(onFuncOpenUpdate);
    client.on(onSCNeigongInfo);
    client.on(onSCNeigongLingwu);
    client.on(onSCNeigongSwitch);
    client.on(onSCNeigongAtt);
    client.on(onSCNeikungPracticeInfo);
    client.on(onSCNeikungPractice);
    client.on(onSCNeikungPracticeValue);
    client.on(onSCNeikungPracticeAtt);
    addWays(client);
    Item::addNeed(neededPills);
    // These two packets have no handler here, so they are named as ignored.
    for (const char* unused : {"SC_NEIGONG_AWARD", "SC_NEIGONG_ERROR"}) client.network.ignore(unused);
});
