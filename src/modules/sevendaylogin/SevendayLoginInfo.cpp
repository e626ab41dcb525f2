/*
 * Keeps the state of each login day and answers questions about it for the screen, the button and
 * the badge. initSevendayLoginList() replaces the record with each list from the server and
 * reports changes by events; the other methods only read. The awards themselves come from the
 * config tables.
 */
#include "modules/sevendaylogin/SevendayLoginInfo.h"

#include "config/AwardRow.h"
#include "config/DressRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// At most one award is taken at a time. A list with too few days means that all awards are taken.
void SevendayLoginInfo::initSevendayLoginList(std::vector<LoginDay> list) {
    // Days out of range go first, so that they neither count in the size test below nor get into
    // the record.
    std::erase_if(list, [](const LoginDay& one) { return one.day < 1 || one.day > TOTAL_DAYS; });
    auto* taken = findIf(list, [this](const LoginDay& one) {
        return one.state == LoginDayState::taken && getState(one.day) == LoginDayState::ready;
    });
    // This goes out before SevenDayLoginStateChange, on which the screen moves to another day. For
    // the first list, getState() still gives toCome, so nothing flies.
    if (taken) eventBus().dispatch(Event::SevenDayLoginFlyAward{taken->day});
    std::map<int, LoginDayState> before = std::exchange(states_, {});
    for (const LoginDay& one : list) states_[one.day] = one.state;
    if (list.size() < TOTAL_DAYS) {
        states_.clear();
        for (int day = 1; day <= TOTAL_DAYS; ++day) states_[day] = LoginDayState::taken;
    }
    // A list that changes nothing sends no event, so the screen isn't redrawn for it.
    if (states_ != before) eventBus().dispatch(Event::SevenDayLoginStateChange{});
}

LoginDayState SevendayLoginInfo::getState(int day) const { return valueIn(states_, day, LoginDayState::toCome); }

bool SevendayLoginInfo::isClose() const {
    return std::ranges::all_of(states_, [](const auto& day) { return day.second == LoginDayState::taken; });
}

bool SevendayLoginInfo::isServerClose() const { return master().isClosedEntry(ENTRY_SEVEN_DAY_LOGIN); }

static bool isReady(const std::pair<const int, LoginDayState>& day) { return day.second == LoginDayState::ready; }

bool SevendayLoginInfo::checkHasAwardCanGet() const {
    return FuncOpen::checkSysFuncOpen(SEVENDAYLOGIN) && !isServerClose() && std::ranges::any_of(states_, isReady);
}

std::pair<bool, bool> SevendayLoginInfo::checkLeftRightHasRewardCanGet(int day) const {
    auto anyReady = [&](int way) {
        // For day 2, the left side checks 1, 7 and 6, the right side 3, 4 and 5.
        for (int i = 1; i <= TOTAL_DAYS / 2; ++i) {
            if (getState(dayAfter(day, way * i)) == LoginDayState::ready) return true;
        }
        return false;
    };
    return {anyReady(-1), anyReady(1)};
}

int SevendayLoginInfo::firstCanGetIndex() const {
    // The map is sorted by day, so this is the earliest ready one. With none ready, the login days
    // decide: 9 of them give day 7.
    auto* first = findIf(states_, isReady);
    return first ? first->first : std::clamp(master().getLoginDays(), 1, TOTAL_DAYS);
}

int SevendayLoginInfo::getSelectedDayAfterGetReward() const {
    auto* next = findIf(states_, [](const auto& day) { return day.second != LoginDayState::taken; });
    return next ? next->first : TOTAL_DAYS;
}

int SevendayLoginInfo::getLastCanGetIndex() const {
    int last = 1;
    // The days come in ascending order, so the last match wins: taken, ready, toCome gives 2.
    for (auto [day, state] : states_) {
        if (state != LoginDayState::toCome) last = day;
    }
    return last;
}

const SevenDaysRow* SevendayLoginInfo::row(int day) { return sevenDaysRow(master().getMergeDays() > 0, day); }

// A costume counts as the other sex's if a suit of that sex lists it. One that is in no suit is
// kept.
static bool isForOtherSex(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item || item->type != DRESS) return false;
    return std::ranges::any_of(conf::dress_suit().rows(), [&](const DressSuitRow& suit) {
        return suit.sex != master().attributes().sex && contains(suit.dress_id_list, itemTId);
    });
}

Awards SevendayLoginInfo::getAwardList(int day) {
    const SevenDaysRow* wanted = row(day);
    Awards awards = wanted ? conf::awardsOf(wanted->award) : Awards();
    std::erase_if(awards, [](const Award& one) { return isForOtherSex(one.itemTId); });
    return awards;
}
