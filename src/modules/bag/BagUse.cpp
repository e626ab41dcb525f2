/*
 * Decides what happens when the player uses or discards an item, and shows what the server
 * answers. A use starts with the item's id and ends in one of several ways: a page opens, a
 * question is asked, or a message goes to the server. Nothing in the bag is changed here; that is
 * left to the server's packets. Questions may stay open while the bag changes, so what they run
 * later holds ids and looks the pile up again instead of keeping pointers.
 */
#include "config/BuffRow.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/base/Stage.h"
#include "core/dialogs/TipsUI.h"
#include "core/game/BattleCodes.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagWindow.h"
#include "modules/bag/Gains.h"
#include "modules/bag/UseCheck.h"
#include "modules/dress/Dress.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/BuffBook.h"
#include "modules/master/Master.h"
#include "modules/mount/LineEquip.h"
#include "protocol/ItemProtocol.h"
#include "protocol/PlayerProtocol.h"

static constexpr int dressPageWay = 68;
static constexpr int textExpired = 212, textNoGuild = 21076, textCannotDiscard = 207;
static constexpr int textReallyUse = 84606, textUse = 84608;
static constexpr int textReallyDiscard = 239, textDiscard = 238, textConfirm = 12468;
static constexpr int textBuffLasts = 6226, textUsedSoMany = 69557, textUsed = 84609;

// Puts the piece on if the growth line wears none of its kind. Otherwise the line's page or its refining opens.
static void useLineEquip(const BagUnit& unit, const ItemRow& item) {
    if (!Gate().entry(ENTRY_MOUNT_EQUIP_STEP).checkOrSay()) return;
    const BagUnit* worn = Bag::getWornInPlaceOf(item);
    // The check is made in either case. With nothing worn it decides whether the piece is put on;
    // with a piece worn it chooses between the line's page and its refining.
    Bag::Usable usable = Bag::checkItemCanUseOrSay(unit, unit.cnt);
    if (!worn) {
        if (usable) Bag::useItem(unit, usable.count);
    } else if (usable) {
        Mount::openLineOf(item);
    } else {
        Mount::openRefiningOf(item);
    }
}

// Only a member of one of the two factions who is in no guild gets the question; the others are
// told why not. The message to the server goes out only on confirmation.
void Bag::showChangeCampTip(std::int64_t itemId) {
    using namespace BattleDefine;
    constexpr int textNoFaction = 100912, textLeaveGuildFirst = 100914, textChangeTo = 100916, textTitle = 100918;
    constexpr int textJustice = 100779, textEvil = 100780;
    const PlayerData& own = master().attributes();
    if (own.unionId != UNION_JUSTICE && own.unionId != UNION_EVIL) return refuse(textNoFaction);
    if (own.guildId != GuildId::None) return refuse(textLeaveGuildFirst);
    // The text names the faction that the player doesn't belong to: a member of justice is asked
    // about evil. Faction and guild are watched together because the question depends on both:
    // another faction would make the text wrong, and a guild would rule out the change.
    showTips(
        windowInFront,
        {.text = lang(textChangeTo, lang(own.unionId == UNION_JUSTICE ? textEvil : textJustice)), .validWhileSame = [] {
        return std::pair(master().attributes().unionId, master().attributes().guildId);
    }, .title = lang(textTitle), .confirm = [itemId] { network().sendMsg(CS_USE_BY_ID{itemId, 1}); }});
}

// The cases are tried from the special to the general, and the first that fits ends the matter, so
// their order counts. An id that is no longer in the bag does nothing.
void Bag::useItemById(std::int64_t itemId) {
    const BagUnit* found = getBagUnitByItemId(itemId);
    if (!found) return;
    // This is a copy because a pointer into the bag holds only until the next packet.
    const BagUnit unit = *found;
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    // Battle flags leave before any of the checks below, so their screen opens for an expired one
    // too.
    if (item.type == EQUIP_BETTLEFLAG) return void(uiManager().openUI(Screen::BattleFlagUI, itemId));
    // A growth line's piece with uicode 0 goes on instead. Unless a use code catches it, it is
    // checked like other items and then opens the line's page, without being put on from here.
    if (Item::isGrowthLineEquip(item) && item.uicode != 0) return useLineEquip(unit, item);
    // Such an item is finished here even if its page may not open; checkCanSkip() has then told
    // the player the reason.
    if (int code = useCodeOf(item)) {
        if (checkCanSkip(unit)) useCodes().open(code, unit);
        return;
    }

    Bag::Usable usable = Bag::checkItemCanUseOrSay(unit, unit.cnt);
    if (!usable) return;
    if (Item::isGrowthLineEquip(item)) Mount::openLineOf(item);
    else if (item.id == ITEM_CHANGE_CAMP) showChangeCampTip(itemId);
    else useItem(unit, usable.count);
}

bool Bag::checkCanSkip(const BagUnit& unit) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    Gate gate;
    // A funcid of 0 means that the item depends on no feature, so that condition is left out.
    if (item.funcid != 0) gate.func(SYSFUNCDEFINE(item.funcid));
    gate.when([&] { return !isExpired(unit); }, textExpired);
    // Items that aren't for guilds pass this condition in any case; a guild item needs a player
    // with a guild.
    gate.when([&] { return !isGuildItem(item.id) || master().attributes().guildId != GuildId::None; }, textNoGuild);
    return gate.checkOrSay();
}

static ValidWhileSame whileInBag(std::int64_t itemId) {
    // The id is kept, not a pointer, since the pile can vanish while the question is open. The
    // result turns from true to false at that moment.
    return [itemId] { return Bag::getBagUnitByItemId(itemId) != nullptr; };
}

// Expects that the checks have been made and that usableCount is their result. It doesn't look
// again at whether the item may be used.
void Bag::useItem(const BagUnit& unit, std::int64_t usableCount) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    if (Item::isGrowthLineEquip(item)) {
        // Wearing is a drag from the piece's position in the bag to the container of its type,
        // where the subtype is the position. The type must have such a container, as value() has
        // nothing to return otherwise.
        return void(network().sendMsg(CS_BAG_DRAG{.fromBag = BagType::BAG,
                                                  .fromPos = unit.pos,
                                                  .toBag = ItemType2BagType(item.type).value(),
                                                  .toPos = item.subtype}));
    }
    // This may run long after the call, once the question is answered, so it copies the ids.
    // Whether the costume is owned is tested only then: an owned one leads to its page and isn't
    // used up.
    auto useOne = [itemId = unit.itemId, itemTId = item.id] {
        if (Dress::owns(itemTId)) gainWays().go(dressPageWay, itemTId);
        else network().sendMsg(CS_USE_BY_ID{itemId, 1});
    };
    // The question of how many comes before needqurey: an item to which both apply gets only the
    // window for the count from here.
    if (asksHowMany(item, usableCount)) {
        uiManager().openUI(Screen::BagUseUI, unit.itemId, usableCount);
    } else if (item.needqurey == 1) {
        // 0 means that the item has no question of its own; the general one with its name is used
        // then.
        int ownQuestion = directStepUpQuestion(item.id);
        showTips(windowInFront, {.text = ownQuestion ? lang(ownQuestion) : richLang(textReallyUse, item.name),
                                 .validWhileSame = whileInBag(unit.itemId),
                                 .title = lang(textUse),
                                 .key = "UseItemQurey",
                                 .confirm = useOne,
                                 .yes = lang(texts::confirm),
                                 .no = lang(texts::cancel)});
    } else {
        useOne();
    }
}

// onSent runs only after the message has gone out, not when the item is missing, can't be
// destroyed or the player declines.
void Bag::discardItemById(std::int64_t itemId, Call<void()> onSent) {
    constexpr int textCancel = 931;
    const BagUnit* unit = getBagUnitByItemId(itemId);
    if (!unit) return;
    const ItemRow& item = Item::getItemConfig(unit->itemTId);
    if (item.destroyable == 0) return refuse(textCannotDiscard);
    // The message names the pile but no count, so the player must have seen how much he gives up.
    // If he was asked about 5 and there are 8 now, he is asked again with the new number; if 3 are
    // left, the discard goes through.
    auto discard = [itemId, onSent, shownCount = unit->cnt] {
        const BagUnit* pile = getBagUnitByItemId(itemId);
        // the pile has grown since the question
        if (pile && pile->cnt > shownCount) return discardItemById(itemId, onSent);
        network().sendMsg(CS_BAG_DELETE{BagType::BAG, itemId});
        onSent();
    };
    showTips(windowInFront, {.text = richLang(textReallyDiscard, Item::colorName(item.id, item.name), unit->cnt),
                             .validWhileSame = whileInBag(itemId),
                             .title = lang(textDiscard),
                             .confirm = discard,
                             .yes = lang(textConfirm),
                             .no = lang(textCancel)});
}

// ---- the server's answers

static void showBuffTime(int buffId) {
    const BuffData* buff = master().buffs().getBuffInfoByBuffId(buffId);
    const BuffRow* row = conf::buff_data().find(buffId);
    if (!buff || !row) return;
    // activeTime is the moment at which the buff ends, so the difference is what is left. With
    // 93780 seconds the text says 1 day, 2 hours and 3 minutes; remaining seconds aren't shown.
    Time::DHMS left = Time::getDHMSByTime(double(buff->activeTime - gameClock().getServerTime().seconds));
    say(textBuffLasts, row->name, left.days, left.hours, left.minutes);
}

// Shown above the window with the gift's contents.
static void showGiftOpened() {
    constexpr float aboveMiddle = 210;
    Vec2 middle{stage().width() / 2, stage().height() / 2};
    commonUI().showCenterMsg(lang(textUsed), CommonUI::messageColor, middle + Vec2{0, aboveMiddle});
}

// Chooses the message for a use that succeeded. The first case that fits wins, and several kinds
// of items stay silent.
static void onSCUseItemSuccess(const SC_USE_ITEM_SUCCESS& used) {
    const ItemRow* item = conf::item_data().find(used.itemTId);
    if (used.result != Granted::yes || !item) return;
    // These pills are recognised by a special value in minlv. Like the evil pill and items with
    // another uiid, they get no message here.
    bool isPill = item->minlv == APTITUDE_PILL_MINLV || item->minlv == GROWTH_PILL_MINLV;
    if (BagUICode(item->uiid) != BagUICode::ITEM || isPill || item->id == EVIL_PILL_TID) return;
    if (isExpBuffItem(item->id)) {
        showBuffTime(item->effect_param1);
    } else if (isFirework(item->id)) {
        uiManager().closeUI(Screen::BagUI);
        eventBus().dispatch(Event::FireworkLit{});
        say(textUsed);
    } else if (item->is_autouse == 1) {
        // This case stands before the gift box, so a box that is used automatically shows no
        // message either.
        return;
    } else if (item->type == GIFT_BOX) {
        showGiftOpened();
    } else {
        showMsg(richLang(textUsedSoMany, Item::colorName(item->id, item->name), used.count));
        say(textUsed);
    }
}

static void onSCUseGift(const SC_USE_GIFT& gift) {
    // The window gets only what the sift leaves; if that is nothing, it doesn't open.
    std::vector<BagUnit> units = Bag::siftGiftFashionItem(gift.units);
    if (!units.empty()) uiManager().openUI(Screen::ItemReceiveUI, toAwards(units), "");
}

static void onUseBagItem(const Event::UseBagItem& request) { Bag::useItemById(request.itemId); }

// The handlers above are static, so the server's answers and the event reach them only through
// these registrations.
static const Feature bagUse("bagUse", [](Client& client) {
    client.on(onSCUseItemSuccess);
    client.on(onSCUseGift);
    client.hear(onUseBagItem);
});
