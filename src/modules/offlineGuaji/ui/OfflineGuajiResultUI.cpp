/*
 * Shows what the character gained while offline, lets the player claim it, and may then offer a
 * card for more time. The first window draws from the report in offlineFight() and redraws when a
 * new one comes. Claiming sends a request, lets the item cells fly to the bag and closes the
 * window; if little time is left, the second window opens. That one refreshes as cards are used
 * and closes itself once no more time can be added.
 */
#include "modules/offlineGuaji/ui/OfflineGuajiResultUI.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/SceneRow.h"
#include "core/base/TapMeaning.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/Time.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/settings/Settings.h"

static constexpr int ballEffect = 71039, tenThousand = 10000, textBuy = 130840;

// Falls back to a static default report, so callers can read the fields without checking whether a
// report has come.
const SC_OFFLINE_MONSTER_INFO& OfflineGuajiResultUI::report() const {
    static const SC_OFFLINE_MONSTER_INFO none;
    return offlineFight().report ? *offlineFight().report : none;
}

bool OfflineGuajiResultUI::isEmpty() const { return report().rewardList.empty() && report().restGJTime <= 0; }

Awards OfflineGuajiResultUI::items() const {
    Awards items;
    for (const HangUpReward& reward : report().rewardList) {
        // Experience is left out because refreshUI() sums it for a label of its own.
        if (reward.itemId != EXP_ITEM_TID) items.push_back({reward.itemId, reward.cnt});
    }
    // Negating the colour puts higher colours first, and ties go by ascending id: ids 30, 10, 20
    // with colours 5, 3, 5 become 20, 30, 10.
    std::ranges::sort(items, {},
                      [](const Award& one) { return std::pair(-Item::getShownColor(one.itemTId, 0, 0), one.itemTId); });
    return items;
}

void OfflineGuajiResultUI::build() {
    constexpr int textNoTimeLeft = 105023, textUse = 84608;
    createEffect(*ball, ballEffect, "ball", Loop::yes);
    list->setDirection(ScrollDirection::horizontal);
    list->setBounceEnabled(false);
    txtEmpty->setString(lang(textNoTimeLeft));
    btnGet->setString(lang(texts::claim));
    btnUse->setString(lang(textUse));
    btnBuy->setString(lang(textBuy));
    btnGet->onClick = [this] { take(); };
    // Also runs when the pop-up's time is over. Without a connection, the report is shown again after the next login.
    close->onClick = [this] {
        if (network().isEnterGame) take();
        else closeUI();
    };
    // Using a card leaves the window open, whereas buying one opens the shop and closes it.
    btnUse->onClick = useOfflineCardOfBag;
    btnBuy->onClick = [this] {
        openOfflineCardShop();
        closeUI();
    };
}

void OfflineGuajiResultUI::onShow() {
    listen<Event::OfflineGuajiResult>(&OfflineGuajiResultUI::refreshUI);
    refreshUI();
}

static std::string inTenThousands(std::int64_t exp) {
    constexpr int textTenThousands = 130841;
    if (exp < tenThousand) return std::to_string(exp);
    // Adding half the divisor rounds to the nearest unit: 14999 gives 1 and 15000 gives 2.
    return lang(textTenThousands, (exp + tenThousand / 2) / tenThousand);  // {0}万
}

void OfflineGuajiResultUI::refreshUI() {
    constexpr int textWhere = 105022, textKills = 105021, textTimeLeft = 105019, textTimeAway = 105020,
                  textCards = 105030;
    std::int64_t gained = 0;
    for (const HangUpReward& reward : report().rewardList) gained += reward.itemId == EXP_ITEM_TID ? reward.cnt : 0;
    const SceneRow* scene = conf::scene().find(report().GJScene);
    // A negative time is shown as zero.
    auto hms = [](std::int64_t seconds) { return Time::getHMSByTime(double(std::max<std::int64_t>(0, seconds))); };
    exp->setString(inTenThousands(gained));
    place->setString(lang(textWhere, scene ? scene->name : lang(texts::none)));
    place->setVisible(report().GJKill > 0);
    kills->setString(lang(textKills, report().GJKill));
    restTime->setString(lang(textTimeLeft, hms(report().restGJTime)));
    time->setString(lang(textTimeAway, hms(report().GJTime)));
    cards->setString(lang(textCards, Bag::getCntByItemTId(OfflineGuaji::OFFLINE_ITEMTID)));

    // Also true if the report holds nothing but experience: the list is then empty, but the claim
    // button must still show. Without rewards, either the use or the buy button takes over.
    bool hasRewards = !report().rewardList.empty();
    reward->setVisible(hasRewards);
    btnGet->setVisible(hasRewards);
    btnUse->setVisible(!hasRewards && checkOfflineCardUsable());
    btnBuy->setVisible(!hasRewards && !checkOfflineCardUsable());
    txtEmpty->setVisible(isEmpty());
    if (isEmpty()) Settings::setSettings(SETTINGS_OFFLINE_UITIME, gameClock().getServerTime().seconds);

    struct Cell : Bound {
        Child<ItemGrid> grid{this, "grid"};
    };
    fill(*list, items(), [](Cell& cell, const Award& item, int) { cell.grid->show(item); },
         {.fade = 0.2f, .step = 0.05f});
}

void OfflineGuajiResultUI::take() {
    // If the request can't be sent, the window stays open with its rewards, so the player can try
    // again.
    if (!network().sendMsg(CS_OFFLINE_MONSTER_DRAW{})) return;
    std::vector<ItemGrid*> cells;
    for (const auto& item : list->getItems()) {
        cells.push_back(&*dynamic_cast<Control&>(*item).getChild<ItemGrid>("grid"));
    }
    // Must run before closeUI(), since the cells belong to this window's list.
    flyToBag(cells);
    // With an empty report the card buttons were already on show, so no second offer follows.
    bool offersCard = report().restGJTime < enoughSeconds && !isEmpty() && canGetMoreTime();
    closeUI();
    if (offersCard) uiManager().openUI(Screen::OfflineItemFastUseUI);
}

void OfflineItemFastUseUI::build() {
    constexpr int textUseNow = 111205;
    close->adjustTouchBox(40);
    close->onClick = [this] { closeUI(); };
    btnUse->setString(lang(textUseNow));
    btnBuy->setString(lang(textBuy));
    btnUse->onClick = useOfflineCardOfBag;
    btnBuy->onClick = [this] {
        openOfflineCardShop();
        closeUI();
    };
}

void OfflineItemFastUseUI::onShow() {
    // The bag decides which button shows, and the report changes the time left, so both events
    // matter.
    listen<Event::BagRefresh, Event::OfflineGuajiResult>(&OfflineItemFastUseUI::refresh);
    refresh();
}

void OfflineItemFastUseUI::refresh() {
    constexpr int textRest = 105026;
    // Checked at each refresh, so the window also closes after a card that fills up the time.
    if (offlineFight().checkGotOfflineTimeFull() || !canGetMoreTime()) return closeUI();
    icon->setIcon(OfflineGuaji::OFFLINE_ITEMTID);
    name->setString(Item::getItemConfig(OfflineGuaji::OFFLINE_ITEMTID).name);
    restTime->setString(lang(textRest, Time::getHMSByTime(double(offlineFight().restGJTime()))));
    // Each used card changes the time left. The button then counts as new, so a hurried tap doesn't use another card.
    setTapTarget(*btnUse, offlineFight().restGJTime());
    btnUse->setVisible(checkOfflineCardUsable());
    btnBuy->setVisible(!checkOfflineCardUsable());
}
