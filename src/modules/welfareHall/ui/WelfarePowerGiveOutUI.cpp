/*
 * Shows the hours at which stamina is handed out and lets the player claim it while the current
 * slot is open. The slot from WelfareHall::getCurShowData() decides between the claim button and
 * the countdown. refreshView() runs on opening, every second and on WelfarePowerGiveOutUpdate, and
 * take() sends the slot's id.
 */
#include "modules/welfareHall/ui/WelfarePowerGiveOutUI.h"

#include "core/utils/SharedTexts.h"
#include "core/utils/Time.h"
#include "modules/dup/Dup.h"
#include "modules/welfareHall/WelfareHallInfo.h"

constexpr int WELFARE_POWER_GIVE_OUT_LIMIT = 221;  // system_param: with this much stamina or more, none is handed out
static constexpr Color notYet{255, 255, 255}, now{0x72, 0xff, 0x4c}, over{0x8e, 0x8a, 0x7f};

// The start belongs to a slot and the end doesn't: with 12:00 to 14:00, the colour is now at
// 12:00:00 and over at 14:00:00. A slot running past midnight would not fit this comparison within
// one day.
static std::string getGetPowerTimeSlotStr() {
    ServerTime time = gameClock().getServerTime();
    std::int64_t second = Time::secondOfDay(time);
    std::string slots;
    for (const PhysicalRow& row : conf::send_physical_config().rows()) {
        const TimeOfDay &from = row.start_time, &to = row.end_time;
        std::string text = from.text() + "-" + to.text();
        Color color = second < from.seconds() ? notYet : second < to.seconds() ? now : over;
        slots += (slots.empty() ? "" : "<br/>") + std::string(getColorTxt(color, text));
    }
    return slots;
}

void WelfarePowerGiveOutUI::onShow() {
    slots->setHorizontalAlignment(engine::HAlign::centre);
    get->setString(lang(texts::claim));
    get->onClick = [this] { take(); };
    listen<Event::WelfarePowerGiveOutUpdate>(&WelfarePowerGiveOutUI::refreshView);
    every(1, [this] { refreshView(); });
    // The slot is worked out before the first drawing, which reads it.
    welfareInfo().powerGiveOutData.calCurShowData();
    refreshView();
}

void WelfarePowerGiveOutUI::refreshView() {
    constexpr int textNextIn = 89312, textHours = 89313, textStaminaGained = 89311;
    const PowerGiveOutSlot& slot = WelfareHall::getCurShowData();
    const PhysicalRow* row = conf::send_physical_config().find(slot.id);
    get->setVisible(slot.isCanGet);
    countdown->setVisible(!slot.isCanGet);
    countdown->setString(row ? lang(textNextIn, Time::getHMSByTime(double(slot.leftTime))) : "");
    slots->setString(lang(textHours, getGetPowerTimeSlotStr()));
    // Without a config row for the slot the countdown is blank, while the amount and the icon keep
    // what they showed before.
    if (!row) return;
    amount->setString(lang(textStaminaGained, row->item_num));
    power->show(Award{.itemTId = row->item_id, .cnt = row->item_num});
}

void WelfarePowerGiveOutUI::take() {
    constexpr int textFullOfPower = 89310;
    // While no stamina data is there, the limit can't be checked and the request goes out anyway.
    // Reaching the limit exactly is already refused.
    const std::optional<DupStamina>& stamina = Dup::getMultiDupStaminaInfo();
    if (stamina && stamina->currStamina >= conf::systemParam(WELFARE_POWER_GIVE_OUT_LIMIT))
        return refuse(textFullOfPower);
    network().sendMsg(CS_WELFARE_GET_POWER{WelfareHall::getCurShowData().id});
}
