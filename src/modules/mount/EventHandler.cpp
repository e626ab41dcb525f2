/*
 * Connects the growth lines to the rest of the client. Packets from the server are written into
 * mountInfo(), and events tell the windows about results they have to show. On entering the game
 * the open lines are requested, and their answers fill mountInfo(), which the badges, the item
 * needs and the world's needs read when they are asked. The feature at the end registers all
 * handlers, badges and links.
 */
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/SayCode.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/GainWays.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountEquip.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/MountResults.h"
#include "modules/public/PublicDefine.h"
#include "qkgame/WorldNeeds.h"

static void onGuideWantsWindow(const Event::GuideWantsWindow& guide) {
    // The guide is given up if its window can't be opened; other guides are left alone.
    if (guide.guideId == GUIDE_ID::MOUNT_GUIDE2 && !MountLogic::openMountUI(TYPE_ZQ)) GuideInterface::giveUp();
}

// ---- packets about the lines

static void onSCStepData(const SC_STEP_DATA& packet) { mountInfo().initDataAtGameStar(packet.list); }

// Offers the strongest piece in the bag for each equipment slot of the line, if it beats the worn one.
static void offerPieces(const MountKind& kind) {
    for (const auto& [place, templates] : Item::getItemsByType(kind.equipType)) {
        Bag::Units better = Bag::getItemByTypeAndSubType(kind.equipType, place);
        // With nothing worn in the place, no piece is dropped.
        if (const BagUnit* worn = Bag::getItemByPos(kind.bagType, place))
            std::erase_if(better, [&](const BagUnit* piece) { return !Mount::isStronger(*piece, *worn); });
        if (better.empty()) continue;
        // Power alone decides among the remaining pieces. If a piece of step 3 with power 900 and
        // one of step 2 with power 1000 both beat the worn one, the second is offered.
        eventBus().dispatch(Event::ItemFastUse{{*std::ranges::max(better, {}, &BagUnit::power)}});
    }
}

// Only from a line's first packet on is it known which pieces it can wear.
static void onSCAdvancedInfo(const SC_ADVANCED_INFO& packet) {
    const MountKind* kind = MountDefine::findKind(packet.funType);
    // Has to be read before setMountTypeInfo stores the packet, since step 0 marks a line without
    // data. For an unknown type kind is null and isFirst false, so kind isn't used below.
    bool isFirst = kind && mountInfo()[kind->sType].step == 0;
    mountInfo().setMountTypeInfo(packet);
    if (isFirst && kind->isOpen()) offerPieces(*kind);
}

static void onSCAdvancedStep(const SC_ADVANCED_STEP& packet) { mountInfo().updateStepData(packet); }
static void onSCAdvancedAttr(const SC_ADVANCED_ATTR& packet) { mountInfo().setMountTypeAttr(packet); }

static void onSCAdvancedUseNeidan(const SC_ADVANCED_USE_NEIDAN& packet) {
    constexpr int textTookGrowthPills = 69812;
    // An unknown type must not be used as an index into mountInfo().
    if (!MountDefine::findKind(packet.funType)) return;
    // The packet brings the total, not the number just taken, so the old total is needed: from 3
    // to 8, the message says 5.
    std::int64_t before = mountInfo()[MountType(packet.funType)].usecz_times;
    mountInfo().updateNedianTimes(packet.funType, packet.times);
    say(textTookGrowthPills, packet.times - before);  // 服用了 {0} 颗成长丹
}

static void onSCAdvancedUseApti(const SC_ADVANCED_USE_APTI& packet) {
    constexpr int textTookAptitudePills = 69813;
    if (!MountDefine::findKind(packet.funType)) return;
    // As with the growth pills, the old total has to be read before the update replaces it.
    std::int64_t before = mountInfo()[MountType(packet.funType)].usezz_times;
    mountInfo().updateAptiTimes(packet.funType, packet.times);
    say(textTookAptitudePills, packet.times - before);  // 服用了 {0} 颗资质丹
}

static void onSCAdvancedFigure(const SC_ADVANCED_FIGURE& packet) {
    constexpr int textChanged = 69814;
    if (!MountDefine::findKind(packet.funType)) return;
    // Compared before the new figure is stored; afterwards the two would be equal and the message
    // would never appear.
    bool isNew = mountInfo()[MountType(packet.funType)].figure != packet.figure;
    mountInfo().setMountFigureID(packet.funType, packet.figure);
    // The figure is stored in any case, but the message appears only if one of the two windows
    // where figures are seen is on top.
    bool isWatching =
        uiManager().isUIOnTopByName(Screen::MountUI.name) || uiManager().isUIOnTopByName(Screen::IllusionWindowUI.name);
    if (isNew && isWatching) commonUI().showCenterMsg(lang(textChanged), {0, 255, 0});
}

static void onSCAdvancedError(const SC_ADVANCED_ERROR& error) {
    constexpr int textNoGold = 18096;
    // For missing material the arguments are the item's template and the number. With fewer than
    // two arguments, or an unknown template, there is no text about the item.
    const ItemRow* item = error.args.size() >= 2 ? conf::item_data().find(error.args[0]) : nullptr;
    if (error.code == ITEM_NOT_ENOUGH && item) {
        refuse(lang(texts::noMaterial) + item->name + "*" + std::to_string(error.args[1]));
    }
    if (error.code == GOLD_NOT_ENOUGH) refuse(textNoGold);
    // Sent for every error, also one without a message, so that whoever waits for the step learns
    // that it failed.
    eventBus().dispatch(Event::MountStepRefused{});
}

// ---- equipment of the lines

static void onSCGrowthEquipStep(const SC_GROWTH_EQUIP_STEP& packet) {
    if (packet.code != 0) return sayCode(packet.code);
    // The packet must hold the piece before and after the step; with another number of entries
    // there is nothing to compare.
    if (packet.pair.size() != 2) return;
    const EquipDetail &before = packet.pair[0], &after = packet.pair[1];
    // Only these four values are filled in; the other fields of the unit keep their defaults.
    BagUnit piece{.itemId = after.itemId, .itemTId = after.itemTId, .strength = after.strength, .step = after.step};
    eventBus().dispatch(Event::MountEquipStepRefresh{0, piece});
    // The result window is for a risen step. An answer with an unchanged step still refreshes the
    // piece.
    if (after.step > before.step) uiManager().openUI(Screen::EquipStepUPResultUI, {.steppedUp = after});
    // The cache is filled before the event goes out, so a listener that reads it finds the piece
    // after its step.
    kept<ItemInfo>().setOtherEquipCache(after);
    eventBus().dispatch(Event::OtherEquipDetail{after});
}

static void onSCGrowthEquipRefine(const SC_GROWTH_EQUIP_REFINE& packet) {
    // Success returns here, so the code's message and the refusal below belong to failures only.
    if (packet.code == 0) return eventBus().dispatch(Event::MountEquipRefineRefresh{packet.result});
    sayCode(packet.code);
    eventBus().dispatch(Event::MountEquipRefineRefused{});
}

static void onSCMountEquipStep(const SC_MOUNT_EQUIP_STEP& packet) {
    // Unlike the answer for a growth piece, this one brings no unit, so the event goes out with
    // its defaults.
    if (packet.result == Granted::yes) eventBus().dispatch(Event::MountEquipStepRefresh{});
    else eventBus().dispatch(Event::MountEquipStepRefused{});
}

static void onSCMountEquipStrength(const SC_MOUNT_EQUIP_STRENGTH& packet) {
    eventBus().dispatch(Event::MountEquipStrengthRefresh{packet.result});
}

// ---- entering the game

static void onEnterGameStart(const Event::EnterGameStart& entry) {
    // A reconnect keeps the data. The lines that aren't requested again then would otherwise stay
    // empty, and the others would count as new and offer their pieces once more.
    if (!entry.isRelogin) mountInfo().clearData();
}

// After a reconnect only the first six lines are requested again.
static void onEnterGameRequire(const Event::EnterGameEnd& entry) {
    constexpr int askedAgain = 6;
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        // Lines whose function isn't open yet are skipped both times. After a reconnect a line
        // with order 6 is still requested, one with order 7 isn't.
        if (!FuncOpen::checkSysFuncOpen(kind.function) || (entry.isRelogin && kind.order() > askedAgain)) continue;
        network().sendMsg(CS_ADVANCED_INFO{kind.sType});
        // Ends up as the last line requested in the order of TAB_LIST. A reconnect leaves the
        // value alone.
        if (!entry.isRelogin) mountInfo().LastRequestInfo = kind.sType;
    }
    // Reset after a reconnect too, so that a flag set before the connection broke doesn't stay on.
    mountInfo().isLevelUpgrading = false;
}

// ---- badges and links

static void addRedDots() {
    // All these badges depend on the same events: changes to the lines, the bag, the worn
    // equipment, the skills or the pills taken.
    auto add = [](const char* name, Call<bool()> isOn) {
        badges()
            .add<Event::MountRedNotice, Event::BagRefresh, Event::BagDataIni, Event::EquipUpdate,
                 Event::RoleSkillUpdate, Event::MountUIUpdateAptiTimes, Event::MountUIUpdateNeidianTimes>(name, isOn);
    };
    add("pet", MountLogic::mountNotice);  // for the window with all lines
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        // The check runs long after this loop, so it refers to the entry in TAB_LIST itself, which
        // has to outlive the badges.
        add(kind.funStr, [&kind] { return mountInfo().checkPageNotice(kind.sType); });
    }
    using enum StrongerCheck;
    // Links these checks to the badges added above, by the same funStr. A line missing here still
    // has its badge.
    for (auto [check, type] : {std::pair(horse, TYPE_ZQ),
                               {faBao, TYPE_FQ},
                               {pet, TYPE_LC},
                               {wing, TYPE_XY},
                               {shenBin, TYPE_SB},
                               {petWeapon, TYPE_LW},
                               {petHorse, TYPE_LQ}}) {
        hud().addStronger(check, MountDefine::kindOf(type).funStr);
    }
}

static void addWaysFromItems() {
    constexpr int wearCode = 62;
    // Several codes can lead to one line: 36 and 132 both open TYPE_LQ.
    constexpr std::pair<int, MountType> pageCodes[] = {
        {1, TYPE_FQ},   {2, TYPE_ZQ},  {4, TYPE_XY},   {5, TYPE_SB},  {6, TYPE_LW},   {7, TYPE_LC},  {36, TYPE_LQ},
        {132, TYPE_LQ}, {43, TYPE_LY}, {133, TYPE_LY}, {49, TYPE_LM}, {134, TYPE_LM}, {57, TYPE_TG}, {135, TYPE_TG}};
    // The type is captured by value, because the loop's variables are gone when an item is used.
    for (auto [code, type] : pageCodes) useCodes().add(code, [type](const BagUnit&) { MountLogic::openMountUI(type); });
    useCodes().add(wearCode, MountLogic::openMountEquipUI);
    // The gain way to a growth line has the number of the line's function.
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        gainWays().add(kind.function, [&kind](int) { MountLogic::openMountUI(kind.sType); });
    }
}

static Item::NeededCount neededForLines(int itemTId) {
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        const LineState& line = mountInfo()[kind.sType];
        // The first line in TAB_LIST that needs the item answers, judged by its current step and
        // the pills it has taken; later lines aren't asked.
        if (auto needed = kind.needed(itemTId, line.step, line.usezz_times, line.usecz_times)) return needed;
    }
    return {};
}

static const Feature mount("mount", [](Client& client) {
    Item::addNeed(neededForLines);
    client.on(onSCStepData);
    client.on(onSCAdvancedInfo);
    client.on(onSCAdvancedStep);
    client.on(onSCAdvancedAttr);
    client.on(onSCAdvancedUseNeidan);
    client.on(onSCAdvancedUseApti);
    client.on(onSCAdvancedFigure);
    client.on(onSCAdvancedError);
    client.on(onSCGrowthEquipStep);
    client.on(onSCGrowthEquipRefine);
    client.on(onSCMountEquipStep);
    client.on(onSCMountEquipStrength);
    client.hear(onEnterGameStart);
    client.hear(onGuideWantsWindow);
    client.hear(onEnterGameRequire);
    // These functions read the step at each call, so they follow later packets although they are
    // set only once.
    worldNeeds().petStep = [] { return mountInfo()[TYPE_LC].step; };
    worldNeeds().mountFigureStep = [] {
        int step = MountLogic::getMountFigureStep(TYPE_ZQ);
        // A step of 0 is passed on as no value, so it isn't mistaken for a real step.
        return step > 0 ? std::optional(step) : std::nullopt;
    };
    addRedDots();
    addWaysFromItems();
});
