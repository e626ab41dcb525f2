/*
 * Wires the settings button and, where the device info asks for it, redraws the phone's readouts
 * once a second. One refresh takes signal and battery from the SDK, the delay from the login state
 * and the clock from server time, and hands them to small methods that set the nodes.
 */
#include "modules/battleScene/status/DeviceReadouts.h"

#include "core/utils/Clock.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/settings/Settings.h"

#include <fmt/format.h>

static constexpr int maxDelay = 999, badDelay = 300, lowBattery = 20;

void DeviceReadouts::build() {
    makeHudButton(*setting, [] { Settings::openSettingUI(); });
    every(1, [this] {
        if (sdkInfo().getDeviceInfo().isShowOtherInfo) refreshSignalBattery();
    });
}

void DeviceReadouts::refreshSignalBattery() {
    info->setVisible(true);
    SignalPower phone = SdkUtil::getSignalPower();
    updateBottomSignal(master().login().connected ? phone.signal : 0);
    updateBottomDelay(master().login().netDelay);
    updateBottomBattery(phone.power);
    engine::DateTime now = gameClock().dateTime(gameClock().getServerTime().seconds);
    time->setString(fmt::format("{:02}:{:02}", now.hour, now.min));
}

void DeviceReadouts::updateBottomSignal(int level) {
    // Levels 2 and 3 share a picture. A lost connection arrives here as 0, whatever the phone
    // reports.
    info->getChild("signal1")->setVisible(level == 0);
    info->getChild("signal2")->setVisible(level == 1);
    info->getChild("signal3")->setVisible(level == 2 || level == 3);
}

void DeviceReadouts::updateBottomDelay(int milliseconds) {
    // A delay of 1500 reads 999ms; from 300 on the text is red.
    batterytxt->setString(std::to_string(std::min(milliseconds, maxDelay)) + "ms");
    batterytxt->setFontColor(milliseconds >= badDelay ? Color::RED : Color::WHITE);
}

void DeviceReadouts::updateBottomBattery(int percent) {
    // At exactly 20 percent the low battery's bar takes over, so one of the two is visible at a
    // time.
    battery->setVisible(percent > lowBattery);
    battery2->setVisible(percent <= lowBattery);
    battery->setPercent(percent);
    battery2->setPercent(percent);
}
