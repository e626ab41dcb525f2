/*
 * Decides what happens to things that have just come into the bag. onBagAddUnit first asks the
 * server to use the automatic ones, then takes out the costumes of gifts, and handles the rest by
 * the source of the gain. What paramList holds depends on that source: a flag, a quest or a point
 * on the map. Runes and cards get steps of their own besides the one for the source.
 */
#include "modules/item/Gains.h"

#include "config/DressTipRow.h"
#include "config/ItemRow.h"
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/game/MapConsts.h"
#include "core/ui/Messages.h"
#include "modules/camp/Camp.h"
#include "modules/chat/MailBatch.h"
#include "modules/dup/Dup.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/FastUse.h"
#include "modules/item/Item.h"
#include "modules/item/ItemDefine.h"
#include "modules/master/Master.h"
#include "modules/rune/Rune.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Task.h"
#include "qkgame/SceneEvents.h"

static constexpr int textBossAward = 242, textRollAward = 6002, textGainedCard = 71027;

using GainParams = std::vector<std::int64_t>;

static std::int64_t paramAt(const GainParams& params, std::size_t place) {
    // A missing parameter reads as 0, so callers can test a flag or a coordinate without checking
    // the length first.
    return place < params.size() ? params[place] : 0;
}

// ---- before anything is shown

static void mergerItemUse(const Event::BagAddUnit& gain) {
    std::map<int, std::int64_t> counts;
    for (const BagUnit& unit : gain.unitList) {
        // Adds up the units of one template, so stacks of 3 and 4 become a single request for 7.
        // Units without a positive itemId are left out.
        if (unit.itemId > 0 && Item::getItemConfig(unit.itemTId).is_autouse == 1) counts[unit.itemTId] += unit.cnt;
    }
    using enum BagSource;
    bool hasDropped = gain.source == DROP || gain.source == WORLD_BOSS || gain.source == SIEGE_WAR;
    for (auto [itemTId, count] : counts) network().sendMsg(CS_USE_BY_TID{itemTId, count, hasDropped ? 1 : 0});
}

static bool isGiftFashion(int itemTId) {
    return std::ranges::any_of(conf::dress_gift_cfg().rows(), [itemTId](const DressGiftRow& gift) {
        // A costume counts as a gift's if it is in the list for either sex, whatever the player's
        // own sex is.
        return std::ranges::count(gift.man_award, itemTId, &Award::itemTId) > 0 ||
               std::ranges::count(gift.woman_award, itemTId, &Award::itemTId) > 0;
    });
}

std::vector<BagUnit> Item::siftGiftFashionItem(std::vector<BagUnit> units) {
    std::vector<BagUnit> others;
    for (BagUnit& unit : units) {
        // Each costume goes out in an event of its own. Sifting the same list twice would
        // therefore offer the costumes twice.
        if (isGiftFashion(unit.itemTId)) eventBus().dispatch(Event::ItemFastUse{{unit}});
        else others.push_back(std::move(unit));
    }
    return others;
}

static void offerRunes(const std::vector<BagUnit>& units) {
    std::vector<BagUnit> runes;
    for (const BagUnit& unit : units) {
        const ItemRow& item = Item::getItemConfig(unit.itemTId);
        if (!Item::isRune(item)) continue;
        // Only runes whose hole is open are offered, but the red state is refreshed for each rune
        // that came.
        if (RuneInterface::isHoleFunctionOpen(item.subtype)) runes.push_back(unit);
        RuneInterface::refreshRedState();
        eventBus().dispatch(Event::RefreshAllAworr{});
    }
    // The list can be empty here, so listeners to ItemFastUse must accept one without units.
    if (FuncOpen::checkSysFuncOpen(RUNE)) eventBus().dispatch(Event::ItemFastUse{runes});
}

// ---- showing

static void showInWindow(Awards awards) {
    // The mail and quest functions rely on this check, as they may pass an empty list.
    if (!awards.empty()) showAwards({.awards = std::move(awards)});
}

static void showAtTop(const std::vector<BagUnit>& units, int title) {
    uiManager().openUI(Screen::ItemAwardUI2, {.units = toAwards(units), .title = lang(title), .flyToBag = true});
}

static void dropOnMap(const std::vector<BagUnit>& units, Vec2 point) {
    Event::AddSceneDrops drops{.targetPoint = point};
    for (const BagUnit& unit : units) drops.list.push_back({unit.itemTId, unit.cnt});
    eventBus().dispatch(drops);
}

static void showDungeonAward(const std::vector<BagUnit>& units) {
    std::optional<int> dungeon = Dup::getDupIdByMapId(master().getCurMapId());
    // On a map without a dungeon, the kind is looked up for dungeon 0. Kinds other than STRESS and
    // EXP show nothing here.
    DupType kind = Dup::getDupType(dungeon.value_or(0));
    if (kind == DupType::STRESS) dropOnMap(units, sceneProxy().getDupBossPt());
    if (kind == DupType::EXP) showInWindow(toAwards(units));
}

static void showMailAward(const Awards& awards) {
    MailBatch& batch = untilConnect<MailBatch>();
    // While the mail flag is set, awards go into the batch and only what insertMailList gives back
    // is shown. If it gives nothing back, the empty list opens no window.
    showInWindow(batch.getMailFlag() ? batch.insertMailList(awards).value_or(Awards()) : awards);
}

// The quest, then pairs of an item and its count that are only to be shown.
static void showTaskAward(Awards awards, const GainParams& params) {
    if (params.empty()) return;
    Task::onAwardInBag(int(params[0]));
    // {301, 7, 50, 8, 2} is quest 301 with 50 of item 7 and 2 of item 8. Without the last number,
    // item 8 has no count and the loop ends before it. Pairs with an unknown item are skipped.
    for (std::size_t i = 1; i + 1 < params.size(); i += 2) {
        if (conf::item_data().find(params[i])) awards.push_back({int(params[i]), params[i + 1]});
    }
    showInWindow(std::move(awards));
}

// Sources that only show what came.
static void showBySource(BagSource source, const GainParams& params, const std::vector<BagUnit>& units) {
    // Read for all sources, but it is a place only for those that drop things on the map.
    Vec2 point{float(paramAt(params, 1)), float(paramAt(params, 2))};
    using enum BagSource;
    switch (source) {
    case USE_ITEM:
    case GIFT:
    case CDKEY_GIFT:
    case CAMP_JOIN_AWARD:
    case SOURCE_FASHION_ERRO: return showInWindow(toAwards(units));
    case VIP:
        if (paramAt(params, 0) == 1) showInWindow(toAwards(units));
        return;
    case WORLD_BOSS: return showAtTop(units, textBossAward);
    case ROLL: return showAtTop(units, textRollAward);
    case PASS_DUP: return showDungeonAward(units);
    case DROP:
        // Missing coordinates read as 0, so this test also covers a list that is too short. The
        // two sources below check the length instead and accept a coordinate of 0.
        if (point.x > 0 && point.y > 0) dropOnMap(units, point);
        return;
    case SIEGE_WAR:
        if (paramAt(params, 0) == 1 && params.size() >= 3) dropOnMap(units, point);
        return;
    case SOURCE_JG_DROP:
        if (params.size() >= 3) dropOnMap(units, point);
        return;
    case GM:
    case COLLECT:
    case CONVOY:
    case SHOP_BUY:
    case FIRST_PAY:
    case MONTH_CARD_WELFARE:
    case PVPPT: return eventBus().dispatch(Event::ItemFastUse{units});
    case BF_TRI: return Camp::onFlyToBag();
    default: return;
    }
}

static void tellOfCards(const std::vector<BagUnit>& units) {
    const SceneRow* map = conf::scene().find(master().getCurMapId());
    // No card messages on maps of this type. On a map without a row, the cards are still reported.
    if (map && map->maptype == BattleDefine::MAP_TYPE_CROSS_MUL_DUPLICATE) return;
    for (const BagUnit& unit : units) {
        const ItemRow& item = Item::getItemConfig(unit.itemTId);
        // Cards with is_autouse 1 are passed over, since mergerItemUse deals with those.
        if (item.type != ATLAS || item.is_autouse == 1) continue;
        showMsg(richLang(textGainedCard, Item::colorName(item.id, item.name), unit.cnt));
    }
}

void Item::onBagAddUnit(const Event::BagAddUnit& gain) {
    // Works on the full list, before the costumes are taken out.
    mergerItemUse(gain);
    std::vector<BagUnit> units = siftGiftFashionItem(gain.unitList);

    // Mails, quests and boxes wait for their award, even where nothing of it is left to show.
    if (gain.source == BagSource::MAIL) showMailAward(toAwards(units));
    if (gain.source == BagSource::SUBMIT_TASK) showTaskAward(toAwards(units), gain.paramList);
    if (gain.source == BagSource::CHEST) eventBus().dispatch(Event::HeavenBoxUpdate{});
    // Past this point, the steps can count on at least one unit. Without this, showAtTop would
    // open its screen for an empty list.
    if (units.empty()) return;

    offerRunes(units);
    // MAIL, SUBMIT_TASK and CHEST fall to the default there, so their awards aren't shown a second
    // time.
    showBySource(gain.source, gain.paramList, units);
    tellOfCards(units);
}
