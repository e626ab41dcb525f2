/*
 * Turns the current slot into a fixed end time and counts down to it every second; an empty end
 * time blanks the label.
 */
#include "modules/welfareHall/ui/HandOutReadout.h"

#include "core/utils/Time.h"
#include "modules/battleScene/Hud.h"
#include "modules/welfareHall/WelfareHall.h"

void HandOutReadout::build() {
    listen<Event::WelfarePowerGiveOutUpdate>(&HandOutReadout::refresh);
    every(1, [this] { showTime(); });
}

void HandOutReadout::refresh() {
    PowerGiveOutSlot slot = WelfareHall::getCurShowData();
    ServerTime end = slot.isCanGet ? gameClock().getServerTime() + slot.leftCanGetTime : ServerTime{};
    // The HUD's buttons are refreshed just when the end time appears or vanishes, not when it
    // merely moves.
    bool comesOrGoes = bool(end) != bool(end_);
    end_ = end;
    if (comesOrGoes) hud().refreshButtons();
    showTime();
}

void HandOutReadout::showTime() {
    std::int64_t left = std::max<std::int64_t>(0, end_ - gameClock().getServerTime());
    lblStaminaTime->setString(end_ ? Time::getHMSByTime(double(left)) : "");
}
