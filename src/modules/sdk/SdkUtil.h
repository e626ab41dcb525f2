#pragma once
// The device and its network, push messages, crash reports. Nothing is kept: each call asks the phone anew.

#include "modules/master/LoginDefine.h"
#include "platform/base/Value.h"

#include <string>

namespace Event {
struct NetWorkTypeChange {
    NetWorkType networkType;
};
}

struct SignalPower {
    int signal = 0;  // 0 to 3 bars
    int power = 0;   // of the battery, in per cent
};

namespace SdkUtil {
Value getDeviceInfo();
bool getNetWorkState();  // there is a network
NetWorkType getNetWorkType();
SignalPower getSignalPower();
void setClipboard(const std::string& text);
void openUrl(const std::string& url);

bool isTishenServer();               // the one that a shop's review plays on
bool isArea(std::string_view area);  // this is that edition
}

namespace SdkPush {
void setAccount(const std::string& account);
void setTag(const std::string& tag);  // the device gets messages for it
void delTag(const std::string& tag);
}

namespace SdkBugly {
void setUserId(const std::string& account);
}
