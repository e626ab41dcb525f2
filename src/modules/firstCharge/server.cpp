// The first recharge brings a gift. From the day after its claim, each day has two gifts for recharges on that day.

#include "config/FirstChargeRow.h"
#include "modules/chat/ChatServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/firstCharge/FirstChargeDefine.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/mount/MountServer.h"
#include "protocol/FirstChargeProtocol.h"
#include "server/Awards.h"
#include "server/Calendar.h"
#include "server/Deeds.h"

namespace server {

static constexpr int textMail = 50128001, textMailBody = 50128002;
static constexpr std::int64_t goldForFirstDaily = 60,
                              goldForSecondDaily = 300;  // gold to recharge in a day for each gift

struct ChargeGifts {
    bool isGiftTaken = false;  // the first recharge's gift
    std::int64_t since = 0;    // the day of its claim; 0: an earlier day than `day`
    // The player's last day online, the gold that he recharged on it, and the gifts that he took.
    std::int64_t day = 0, paid = 0;
    bool isFirstTaken = false, isSecondTaken = false;
    int dayOfGifts = 0;  // of the week, from 1; 0: not chosen yet
    RECORD(isGiftTaken, since, day, paid, isFirstTaken, isSecondTaken, dayOfGifts)

    bool isDaily() const { return isGiftTaken && since < day; }
    bool canTakeFirst() const { return isDaily() && !isFirstTaken && paid >= goldForFirstDaily; }
    bool canTakeSecond() const { return isDaily() && !isSecondTaken && paid >= goldForSecondDaily; }
};

// Each day of the week improves a growth line. If the player has finished it, he gets the gifts of the next one.
static int chooseDay(Player& player, int openDay) {
    constexpr int days = int(std::size(lineOfDay));
    const int today = (openDay - 1) % days;
    for (int later = 0; later < days; ++later) {
        int day = (today + later) % days;
        if (lineOf(player, lineOfDay[day]).step < MountDefine::kindOf(lineOfDay[day]).lastStep()) return day + 1;
    }
    return today + 1;
}

static Awards firstDailyGift(Player& player, int openDay) {
    const DayPayRow* row = conf::dayPayOf(openDay, player.data.level);
    return row ? toAwards(row->pay10(player.get<ChargeGifts>().dayOfGifts)) : Awards();
}
static Awards secondDailyGift(Player& player, int openDay) {
    const DayPayRow* row = conf::dayPayOf(openDay, player.data.level);
    return row ? toAwards(row->pay99(player.get<ChargeGifts>().dayOfGifts)) : Awards();
}

// Gifts that were earned on an earlier day and not claimed are mailed.
static ChargeGifts& giftsOf(Player& player) {
    ChargeGifts& gifts = player.get<ChargeGifts>();
    int daysAgo = daysSince(player.game, gifts.day), openDay = player.game.openDay() - daysAgo;
    if (gifts.dayOfGifts == 0) gifts.dayOfGifts = chooseDay(player, std::max(openDay, 1));
    if (daysAgo == 0) return gifts;
    Awards left;
    if (gifts.canTakeFirst()) left = firstDailyGift(player, openDay);
    if (gifts.canTakeSecond()) std::ranges::copy(secondDailyGift(player, openDay), std::back_inserter(left));
    mailWhatIsLeft(player, textMail, textMailBody, left);
    gifts.day = player.game.today();
    gifts.since = 0;
    gifts.paid = 0;
    gifts.isFirstTaken = gifts.isSecondTaken = false;
    gifts.dayOfGifts = chooseDay(player, player.game.openDay());
    return gifts;
}

static FirstChargeState stateOf(bool isTaken, bool canTake) {
    return isTaken ? FIRST_CHARGE_STATE_GOT : canTake ? FIRST_CHARGE_STATE_GET : FIRST_CHARGE_STATE_NO;
}

static void tellGifts(Player& player) {
    const ChargeGifts& gifts = giftsOf(player);
    if (!isOpen(player, FIRSTCHARGEGIFT)) return;
    SC_CHARGE_AWARD_INFO info{.phase = FIRST_CHARGE_PHASE_FIRST,
                              .day = gifts.dayOfGifts,
                              .charge_num = int(std::min<std::int64_t>(gifts.paid, 1'000'000'000))};
    if (gifts.isDaily()) {
        info.phase = FIRST_CHARGE_PHASE_DAY;
        info.first_status = stateOf(gifts.isFirstTaken, gifts.canTakeFirst());
        info.acc_status = stateOf(gifts.isSecondTaken, gifts.canTakeSecond());
    } else {
        info.first_status = info.acc_status = stateOf(gifts.isGiftTaken, player.data.allCharge > 0);
    }
    player.send(info);
}

static void onCSGetChargeAward(Player& player, const CS_GET_CHARGE_AWARD& claim) {
    ChargeGifts& gifts = giftsOf(player);
    int openDay = player.game.openDay();
    if (!gifts.isGiftTaken && player.data.allCharge > 0) {
        gifts.isGiftTaken = true;
        gifts.since = gifts.day;
        grant(player, wearBetterPieces(player, toAwards(conf::first_pay_data().at(1).award)), BagSource::FIRST_PAY);
    } else if (claim.award == FIRST_CHARGE_SELECT_PAGE_FIRST && gifts.canTakeFirst()) {
        gifts.isFirstTaken = true;
        grant(player, firstDailyGift(player, openDay), BagSource::FIRST_PAY);
    } else if (claim.award == FIRST_CHARGE_SELECT_PAGE_REPEATED && gifts.canTakeSecond()) {
        gifts.isSecondTaken = true;
        grant(player, secondDailyGift(player, openDay), BagSource::FIRST_PAY);
    }
    tellGifts(player);
}

static void onDeed(Player& player, const Deed& deed) {
    if (deed.what == Did::recharge) giftsOf(player).paid += deed.amount;
    if (deed.what == Did::recharge || (deed.what == Did::open && deed.target == FIRSTCHARGEGIFT)) tellGifts(player);
}

static const Feature firstCharge("firstCharge", [](Game& game) {
    game.on(onCSGetChargeAward);
    game.onDeed(onDeed);
    game.onEnter(tellGifts);
    game.onNewDay(tellGifts);
});

}
