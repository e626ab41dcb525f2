/*
 * Works out what the welfare pages and their badges show from the state that the server sent:
 * sign-in days, online time, stamina hand-outs, missed plays and equipment exchanges. Most of it
 * is calculated on demand from the config and the clock. The current hand-out is kept instead, and
 * has to be recalculated by calCurShowData() as time passes. The list of missed plays is built
 * from one packet and sorted with the masks of another, so it stays unsorted until those are
 * known.
 */
#include "modules/welfareHall/WelfareHallInfo.h"

#include "core/utils/Clock.h"
#include "core/utils/Time.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"

// Days before totalDay count as signed, and totalDay itself only once its bonus is taken. With
// totalDay 5 and a state of 0, days 1 to 4 are signed and day 5 isn't.
bool MonthAwardInfo::checkDayNormalSigned(int day) const {
    return day < totalDay || (day == totalDay && dailyBonusState == 1);
}

bool MonthAwardInfo::checkAddUpAwardGeted(int day) const {
    // Day 1 is the lowest bit, so day 7 tests bit 6. The range check keeps the shift valid; other
    // days count as not taken.
    return day >= 1 && day <= 63 && (addUpAwardState >> (day - 1) & 1);
}

bool MonthAwardInfo::checkSignNewAwardExist() const {
    // The recharge bonus counts only for a player who has recharged. After these two, a chest that
    // has been reached but not taken is enough.
    if (dailyBonusState == 0 || (checkRecharged() && rechargeBonusState == 0)) return true;
    return std::ranges::any_of(conf::month_award_config().rows(), [this](const MonthAwardRow& row) {
        return !row.acc_award.empty() && row.id <= totalDay && !checkAddUpAwardGeted(row.id);
    });
}

std::int64_t OnlineWelfareInfo::getOnlineTime() const {
    // curOnlineTime is a moment on the server's clock, and accOnlineTime a number of seconds from
    // before it. With 1000 and 600, the result at 1300 is 900, and it grows without further
    // packets.
    return gameClock().getServerTime().seconds - curOnlineTime + accOnlineTime;
}

void OnlineWelfareInfo::getWelfareOnlineRet(int id) {
    if (!checkAwardGetted(id)) arrAwardId.push_back(id);
}

Claim OnlineWelfareInfo::claimOf(const OnlineAwardRow& row) const {
    if (checkAwardGetted(row.id)) return Claim::taken;
    // An award is ready in the very second that its time is reached.
    return row.time <= getOnlineTime() ? Claim::ready : Claim::notYet;
}

bool OnlineWelfareInfo::checkOnlineAwardCanGet() const {
    return std::ranges::any_of(conf::online_award().rows(),
                               [this](const OnlineAwardRow& row) { return claimOf(row) == Claim::ready; });
}

void PowerGiveOut::updatePowerGiveOutData(std::vector<PowerSlotState> states) {
    states_ = std::move(states);
    calCurShowData();
}

void PowerGiveOut::setPowerState(int id, int state) {
    if (auto* found = findIn(states_, id, &PowerSlotState::id)) found->state = state;
    calCurShowData();
}

const PowerGiveOutSlot& PowerGiveOut::calCurShowData() {
    PowerGiveOutSlot before = std::exchange(current_, slotNow());
    // After a long standby, the next hand-out may be open already: only its id differs.
    bool isNew = before.isCanGet != current_.isCanGet || before.id != current_.id;
    // current_ is replaced before this, so listeners read the new hand-out. A mere change of the
    // countdown dispatches nothing.
    if (isNew) eventBus().dispatch(Event::WelfarePowerGiveOutUpdate{});
    return current_;
}

PowerGiveOutSlot PowerGiveOut::slotNow() const {
    ServerTime now = gameClock().getServerTime();
    std::int64_t time = Time::secondOfDay(now);
    for (const PowerSlotState& slot : states_) {
        const PhysicalRow* row = conf::send_physical_config().find(slot.id);
        // Passes over hand-outs that are taken or over; the end itself no longer counts. The first
        // one left wins, so the server's order matters. For one from 12:00 to 14:00, 11:00 gives a
        // leftTime of 3600, and 13:00 gives a leftCanGetTime of 3600.
        if (!row || slot.state != 0 || time >= row->end_time.seconds()) continue;
        bool isOpen = time >= row->start_time.seconds();
        return {.id = slot.id,
                .isCanGet = isOpen,
                .leftTime = isOpen ? 0 : row->start_time.seconds() - time,
                .leftCanGetTime = isOpen ? row->end_time.seconds() - time : 0};
    }
    if (states_.empty() || conf::send_physical_config().rows().empty()) return {};
    const PhysicalRow& first = conf::send_physical_config().rows().front();
    // Nothing is left today, so this counts down to the first row's start tomorrow. At 22:00, with
    // a start at 12:00, leftTime is 14 hours, or 50400 seconds.
    return {.id = first.id, .leftTime = Time::onDay(now, first.start_time.seconds(), 1) - now, .isOverToday = true};
}

const PowerGiveOutSlot& WelfareHall::getCurShowData() { return welfareInfo().powerGiveOutData.getCurShowData(); }

bool ResFindBackInfo::isSet(int mask, int resId) {
    // Id 1 is the lowest bit: a mask of 5 holds ids 1 and 3. Ids outside 1 to 32 have no bit and
    // count as not set.
    return resId >= 1 && resId <= 32 && (std::uint32_t(mask) >> (resId - 1) & 1);
}

void ResFindBackInfo::updateFindBackResInfo(std::vector<ResFindBackEntry> list) {
    rows_.clear();
    for (ResFindBackEntry& entry : list) {
        if (conf::retrieve_cost_config().find(entry.resId)) rows_.push_back({std::move(entry), ResFindBack_Show});
        else warnOnce("no play " + std::to_string(entry.resId) + " to retrieve");
    }
    // Adds the configured plays that the server didn't list, so that they appear as well, marked
    // as not open or as having nothing to show.
    for (const RetrieveRow& row : conf::retrieve_cost_config().rows()) {
        if (contains(rows_, row.id, &ResFindBackRow::resId)) continue;
        bool isOpen = FuncOpen::checkSysFuncOpen(SYSFUNCDEFINE(row.module_id));
        rows_.push_back({{.resId = row.id}, isOpen ? ResFindBack_Not_Show : ResFindBack_Not_Open});
    }
    sort();
}

void ResFindBackInfo::updateFindBackResIds(int resIds, int joinedIds) {
    retrieved_ = resIds;
    joined_ = joinedIds;
    knowsMasks_ = true;
    sort();
}

void ResFindBackInfo::sort() {
    if (!knowsMasks_) return;
    std::ranges::sort(rows_, {}, [this](const ResFindBackRow& row) {
        int group = row.showType == ResFindBack_Show ? 0 : row.showType == ResFindBack_Not_Show ? 1 : 2;
        bool hasNotJoined = row.showType == ResFindBack_Not_Show && !isSet(joined_, row.resId);
        // False sorts before true, so within a group the joined plays come first, then those not
        // yet retrieved, then the lower id. If 2 is retrieved and 5 isn't, 5 comes before 2.
        return std::tuple(group, hasNotJoined, isRetrieved(row), row.resId);
    });
}

ResFindBackShow ResFindBackInfo::shownAs(const ResFindBackRow& row) const {
    return row.showType == ResFindBack_Not_Show && !isSet(joined_, row.resId) ? ResFindBack_Not_Joined : row.showType;
}

bool ResFindBackInfo::hasResFindBackNotic() const {
    // Before the masks arrive it isn't known what has been retrieved, so there is no badge yet.
    return knowsMasks_ && std::ranges::any_of(rows_, [this](const ResFindBackRow& row) { return canRetrieve(row); });
}

static bool hasFirst(const std::vector<int>& items, BagType type) {
    return !items.empty() && Bag::getItemByItemTId(items.front(), type);
}

bool hasPieceOf(const ItemExchangeRow& row) {
    // Any one of three is enough: the first bag_break item is in the bag, the first equip_break
    // item is among the equipment, or no more of the target is needed.
    const ExchangeTarget* piece = row.target();
    return hasFirst(row.bag_break, BagType::BAG) || hasFirst(row.equip_break, BagType::EQUIP) ||
           (piece && Item::stillNeeded(piece->item_id) == 0);
}

bool hasSourcesOf(const ItemExchangeRow& row) {
    // Each source must be there in full. A row without sources passes.
    return std::ranges::all_of(row.source_items, [](const ExchangeSource& source) {
        return Bag::getCntByItemTId(source.item_id) >= source.count;
    });
}

bool hasOrangeEquipExchange() {
    if (welfareInfo().orangeEquipExchangeTimes <= 0) return false;
    // One row is enough, if its piece is still missing and its sources suffice.
    return std::ranges::any_of(conf::item_exchange_cfg().rows(),
                               [](const ItemExchangeRow& row) { return !hasPieceOf(row) && hasSourcesOf(row); });
}
