#pragma once

#include "core/utils/Conf.h"
#include "protocol/AreaDefine.h"
#include "protocol/Award.h"

enum class ACTIVITY_TYPE : int;

// ---- Bargains
struct RushGoodsRow {
    int id = 0;
    int item_id = 0, min_num = 1;  // min_num: items per purchase
    std::int64_t show_price = 0, price = 0;
    int limit_num = 0;
    static constexpr std::int64_t tonight = -1;
    std::int64_t item_time = 0;  // when the bought item expires; tonight: at the next midnight, 0: never
    std::string zhekou_icon;     // the picture of the discount: zhe5 is half the price
    RECORD(id, item_id, min_num, show_price, price, limit_num, item_time, zhekou_icon)
};

// ---- The stand-in's activities. Each runs for seven days and then starts again. The client receives these columns;
// ui_template to recharge_button_show describe its page.
struct OperateActivityRow {
    int id = 0;
    ACTIVITY_TYPE activity_type{};
    std::string name, ui_template;
    std::string view_desc, view_desc1, view_desc2, view_desc4;
    std::string main_back_image, main_back_image1, main_back_image2, recharge_button_show;
    RECORD(id, activity_type, name, ui_template, view_desc, view_desc1, view_desc2, view_desc4, main_back_image,
           main_back_image1, main_back_image2, recharge_button_show)
};

struct OperateTierRow {  // the award for spending `gold` during the activity
    int id = 0;
    std::int64_t gold = 0;
    Awards award;
    RECORD(id, gold, award)
};
struct OperateDoubleRow {
    int id = 0;
    int day = 0;  // day of the activity, from 1
    int start_hour = 0, end_hour = 24;
    AreaDefine area{};
    std::string title, desc;
    RECORD(id, day, start_hour, end_hour, area, title, desc)
};
struct OperateSignInRow {
    int id = 0;  // the day; the last row is for signing in on all days
    Awards award;
    RECORD(id, award)
};
struct OperateExchangeRow {
    int id = 0;
    Awards source;
    int target = 0, cnt = 1;
    int times = 0;
    RECORD(id, source, target, cnt, times)
};

namespace conf {
const Table<RushGoodsRow>& rush_goods_data();
const Table<OperateActivityRow>& operate_activity();
const Table<OperateTierRow>& operate_tier();
const Table<OperateDoubleRow>& operate_double();
const Table<OperateSignInRow>& operate_sign_in();
const Table<OperateExchangeRow>& operate_exchange();
}
