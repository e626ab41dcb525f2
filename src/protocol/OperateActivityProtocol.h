#pragma once
// Activities that the server configures while the game runs. It sends the configuration of all activities, and then a
// packet with data for each one, by its kind. Features that handle one kind hear Event::OperateActivityCnfUpdate.

#include "core/net/Packet.h"
#include "protocol/Answers.h"
#include "protocol/AreaDefine.h"
#include "protocol/Award.h"
#include "protocol/RewardState.h"

enum class ACTIVITY_TYPE : int {
    CLIENT,  // an activity that only the client knows; never sent
    ACC_RECHARGE,
    ACC_CONSUME,
    DAILYLOTTERY,
    DOUBLE,
    SPECIAL_DROP,
    SPECIAL_CONVERT,      // shown in the festival's window
    SPECIAL_LOGIN_AWARD,  // shown in the festival's window
    WORLD_BOSS,
    YANHUA = 17,
};

enum ACTIVITY_STATUS : int { ACTIVITY_STATUS_CLOSE, ACTIVITY_STATUS_PRE, ACTIVITY_STATUS_OPEN, ACTIVITY_STATUS_END };

// The appearance of an activity's page, sent as a JSON object. Fields may be missing, or have numbers instead of texts.
struct ActivityDesc {
    std::string ui_template;  // the page that shows the activity
    std::string view_desc, view_desc1, view_desc2, view_desc4;
    std::string main_back_image, main_back_image1, main_back_image2;  // file names
    std::string recharge_button_show;                                 // "1": shown
    RECORD(ui_template, view_desc, view_desc1, view_desc2, view_desc4, main_back_image, main_back_image1,
           main_back_image2, recharge_button_show)
};

struct ActivityCnfEntry {
    int id = 0;
    ACTIVITY_TYPE activity_type{};
    ACTIVITY_STATUS status{};
    std::string name;
    std::int64_t end_time = 0, show_end_time = 0;  // show_end_time: when its page disappears
    std::string uiDesc;                            // an ActivityDesc
    RECORD(id, activity_type, status, name, end_time, show_end_time, uiDesc)
};
struct SC_ADMIN_ACTIVITY_CNF {
    std::vector<ActivityCnfEntry> activity_cnf;
    RECORD(activity_cnf)
};
struct SC_ADMIN_ACTIVITY_STATUS_UPDATE {
    int activityId = 0;
    ACTIVITY_STATUS status{};
    RECORD(activityId, status)
};

// ---- Awards for a spent or recharged amount of gold
struct AwardTier {
    int id = 0;
    RewardState status{};
    std::int64_t cond_data = 0;  // gold that earns the award
    Awards item_list;
    RECORD(id, status, cond_data, item_list)
};
struct SC_ADMIN_ACTIVITY_2 {
    int activityId = 0;
    std::int64_t parm = 0;  // gold spent or recharged so far
    std::vector<AwardTier> awardList;
    RECORD(activityId, parm, awardList)
};
struct SC_UPDATE_ACTIVITY_2_GOLD {
    int activityId = 0;
    std::int64_t parm = 0;
    RECORD(activityId, parm)
};
struct SC_UPDATE_AWARD_STATUS {
    int activityId = 0;
    std::vector<RewardStatus> list;  // only the changed awards
    RECORD(activityId, list)
};
struct CS_GET_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int activityId = 0, awardId = 0;
    RECORD(activityId, awardId)
};
struct SC_GET_AWARD {
    int activityId = 0, awardId = 0;
    RECORD(activityId, awardId)
};

// ---- Double rewards, in changing areas
struct DoubleActivityRecord {
    int index = 0;
    AreaDefine area_index{};
    std::string list_desc, item_title;
    std::int64_t list_time_start = 0, list_time_end = 0;
    RECORD(index, area_index, list_desc, item_title, list_time_start, list_time_end)
};
struct SC_DOUBLE_ACTIVITY_CFG {
    int activityId = 0;
    std::vector<DoubleActivityRecord> list;
    RECORD(activityId, list)
};
struct DoubledArea {
    AreaDefine area_index{};
    RECORD(area_index)
};
struct SC_DOUBLE_ACTIVITY_UPDATE {
    int activityId = 0;
    std::vector<DoubledArea> list;  // all areas with double rewards now
    RECORD(activityId, list)
};

// ---- Signing in
enum SignInState : int { SIGN_IN_ACTIVITY_REWARD_GET, SIGN_IN_ACTIVITY_REWARD_GOT };  // claimable, claimed
struct SignInDay {
    int index = 0;
    SignInState state{};
    Awards award;
    RECORD(index, state, award)
};
struct SC_SIGN_IN_ACTIVITY_CFG {
    int activityId = 0;
    std::vector<SignInDay> list;  // the last one is the award for signing in on all days
    int sign_in_day = 0;          // days with a sign-in
    int today_id = 0;             // today's position in the list, from 1
    RECORD(activityId, list, sign_in_day, today_id)
};
struct CS_SIGN_IN_GET_REWARD {
    static constexpr PacketKind packetKind = ONCE;
    int activityId = 0, place = 0;
    RECORD(activityId, place)
};
struct SC_SIGN_IN_GET_REWARD {
    Refused result{};
    int activityId = 0, place = 0;
    SignInState state{};
    RECORD(result, activityId, place, state)
};

// ---- Items that drop only during the activity
struct SC_ADMIN_ACTIVITY_5 {
    int activityId = 0;
    Awards dropItems;
    std::vector<AreaDefine> areas;
    RECORD(activityId, dropItems, areas)
};

// ---- Exchanges: up to four items for one
struct ExchangeGroup {
    Awards source;
    Award target;  // each group has a different target
    int remainTimes = 0;
    RECORD(source, target, remainTimes)
};
struct SC_ADMIN_ACTIVITY_6 {
    int activityId = 0;
    std::vector<ExchangeGroup> itemGroup;
    RECORD(activityId, itemGroup)
};
struct CS_EXCHANGE_ACTIVITY_6 {
    static constexpr PacketKind packetKind = SPENDS;
    int activityId = 0, targetItemTId = 0;
    RECORD(activityId, targetItemTId)
};
struct ExchangesLeft {
    int targetItemTId = 0, remainTimes = 0;
    RECORD(targetItemTId, remainTimes)
};
struct SC_EXCHANGE_ACTIVITY_6 {
    int activityId = 0;
    std::vector<ExchangesLeft> list;
    RECORD(activityId, list)
};

// ---- Bargains: a few each day, after the opening week
struct RushGood {
    int id = 0, item_id = 0;
    int step = 0, streng_lv = 0;
    int min_num = 1;  // items per purchase
    std::int64_t show_price = 0, price = 0;
    int limit_num = 0;           // purchases per day
    std::int64_t item_time = 0;  // when the bought item expires; 0: never
    RECORD(id, item_id, step, streng_lv, min_num, show_price, price, limit_num, item_time)
};
struct RushBought {
    int id = 0, num = 0;
    RECORD(id, num)
};
struct CS_RUSH_GOODS_LIST {
    RECORD()
};
struct SC_RUSH_GOODS_LIST {
    std::vector<RushGood> list;
    RECORD(list)
};
struct SC_RUSH_GOODS_INFO {
    std::vector<RushBought> list;
    RECORD(list)
};
struct CS_RUSH_GOODS {
    static constexpr PacketKind packetKind = SPENDS;
    int id = 0;
    RECORD(id)
};
struct SC_RUSH_GOODS {
    int id = 0, num = 0;  // the goods, and how many the player has bought today
    RECORD(id, num)
};
