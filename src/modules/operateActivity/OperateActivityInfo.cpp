/*
 * Keeps the client's picture of the activities that the server describes, one record per id. A
 * record is filled by its configuration and, separately, by data for its kind, and the hall's list
 * leaves it out until both have come. Closing an activity erases its record, so both must arrive
 * again after it is reopened. The red dots and the double rewards are worked out from the records
 * at each question and stored nowhere. The bargains stand apart from the records, in rushGoods.
 */
#include "modules/operateActivity/OperateActivityInfo.h"

#include "core/utils/Time.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"
#include "platform/base/Json.h"

// ---- one activity

const SignInDay* OperateActivityRecord::signInDay(int place) const {
    // Places count from 1, the vector from 0. The signed std::ssize makes a place such as -5 fail
    // the test instead of passing as a huge number.
    bool isThere = place >= 1 && place <= std::ssize(activity_data);
    return isThere ? &activity_data[std::size_t(place - 1)] : nullptr;
}

bool OperateActivityRecord::isDoubled(AreaDefine area) const {
    return double_activity_list && contains(*double_activity_list, area, &DoubledArea::area_index);
}

bool canExchange(const ExchangeGroup& group) {
    bool isOffered = group.remainTimes > 0 && Item::stillNeeded(group.target.itemTId) != 0;
    return isOffered && std::ranges::all_of(group.source, [](const Award& wanted) {
        return Bag::getCntByItemTId(wanted.itemTId) >= wanted.cnt;
    });
}

// ---- the configuration

static std::string textOf(const Value& field) {
    // A template given as 2 or as "2" ends up as the same text.
    return field.isNumber() ? std::to_string(field.whole()) : field.text();
}

// Fields of a wrong type count as missing, and a damaged description as empty.
static ActivityDesc describedBy(const std::string& json) {
    std::string error;
    // An empty description isn't parsed, so it gives no warning.
    Value given = json.empty() ? Value() : parseJson(json, &error);
    if (!error.empty()) warnOnce("the description of an activity: " + error);
    ActivityDesc desc;
    eachField(desc, [&](std::string_view name, auto& field) { field = textOf(given[name]); });
    return desc;
}

void OperateActivityInfo::configure(const ActivityCnfEntry& entry) {
    // Finds the record or makes one. Data that came before the configuration stays in it.
    OperateActivityRecord& record = activityData_[entry.id];
    record.cnf = entry;
    for (std::int64_t* time : {&record.cnf.end_time, &record.cnf.show_end_time}) *time = Time::clampedTime(*time);
    record.uiDesc = describedBy(entry.uiDesc);
    record.isConfigured = true;
}

void OperateActivityInfo::setStatus(int id, ACTIVITY_STATUS status) {
    auto known = activityData_.find(id);
    if (known == activityData_.end()) return;
    // Statuses outside PRE to END, other than CLOSE, are ignored.
    if (status == ACTIVITY_STATUS_CLOSE) activityData_.erase(known);
    else if (status >= ACTIVITY_STATUS_PRE && status <= ACTIVITY_STATUS_END) known->second.cnf.status = status;
}

const OperateActivityRecord* OperateActivityInfo::getActivityData(int id) const { return findIn(activityData_, id); }

std::vector<const OperateActivityRecord*> OperateActivityInfo::getActivityList() const {
    static constexpr ACTIVITY_TYPE elsewhere[] = {ACTIVITY_TYPE::DAILYLOTTERY, ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD,
                                                  ACTIVITY_TYPE::ACC_RECHARGE, ACTIVITY_TYPE::SPECIAL_CONVERT};
    std::vector<const OperateActivityRecord*> list;
    for (const auto& [id, record] : activityData_) {
        bool isOn = record.isReady() && record.cnf.status != ACTIVITY_STATUS_CLOSE;
        if (isOn && !contains(elsewhere, record.cnf.activity_type)) list.push_back(&record);
    }
    return list;
}

int OperateActivityInfo::bossHuntId() const {
    int last = 0;
    for (const auto& [id, record] : activityData_) {
        // The map is sorted by id, so the greatest id wins if there are several.
        if (record.cnf.activity_type == ACTIVITY_TYPE::WORLD_BOSS) last = id;
    }
    return last;
}

bool OperateActivityInfo::bHadDoubleInfo(AreaDefine area) const {
    return std::ranges::any_of(activityData_, [area](const auto& activity) {
        return activity.second.cnf.activity_type == ACTIVITY_TYPE::DOUBLE && activity.second.isDoubled(area);
    });
}

// ---- red dots

bool OperateActivityInfo::checkRedTemplate2(int id) const {
    const OperateActivityRecord* record = getActivityData(id);
    return record && contains(record->awardList, REWARD_STATE_GET, &AwardTier::status);
}

bool OperateActivityInfo::checkRedTemplate4(int id) const {
    const OperateActivityRecord* record = getActivityData(id);
    // The last entry is the bonus, not a day. With seven days and a bonus, today_id 8 has no award
    // of its own and gives no dot. The test for an empty list must come before back() below.
    if (!record || record->activity_data.empty() || record->today_id >= std::ssize(record->activity_data)) return false;
    const SignInDay* today = record->signInDay(record->today_id);
    bool isBonusThere = record->activity_data.back().state == SIGN_IN_ACTIVITY_REWARD_GET;
    // With eight entries the bonus is due at sign_in_day 7. A today_id below 1 gives no day, hence
    // the null test.
    return (record->isSignInBonusDue() && isBonusThere) || (today && today->state == SIGN_IN_ACTIVITY_REWARD_GET);
}

bool OperateActivityInfo::checkRedTemplate6(int id) const {
    const OperateActivityRecord* record = getActivityData(id);
    return record && std::ranges::any_of(record->itemGroup, canExchange);
}

bool OperateActivityInfo::checkRedTemplate7() const {
    // An empty list counts as sold out, so there is no dot before the goods arrive.
    bool isAnyLeft =
        !std::ranges::all_of(rushGoods.list, [&](const RushGood& good) { return rushGoods.isSoldOut(good); });
    return rushGoods.noShowedRed && isAnyLeft;
}

// ---- bargains

bool RushGoods::isSoldOut(const RushGood& good) const {
    auto* bought = findIn(myList, good.id, &RushBought::id);
    return bought && bought->num >= good.limit_num;
}

std::vector<RushGood> RushGoods::inOrder() const {
    std::vector<RushGood> goods = list;
    // False sorts before true: if good 1 is sold out, goods 1, 2, 3 become 2, 3, 1.
    std::ranges::sort(goods, {}, [this](const RushGood& good) { return std::pair(isSoldOut(good), good.id); });
    return goods;
}
