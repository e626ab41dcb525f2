#pragma once
// Calls to the phone. Nothing is cached.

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
    int power = 0;   // the battery's charge in percent
};

namespace SdkUtil {
Value getDeviceInfo();
bool getNetWorkState();  // is there a network?
NetWorkType getNetWorkType();
SignalPower getSignalPower();
void setClipboard(const std::string& text);
void openUrl(const std::string& url);

bool isTishenServer();               // the server on which app stores review the game
bool isArea(std::string_view area);  // true only for AREA_VIETNAM, in the Vietnamese edition
}

namespace SdkPush {
void setAccount(const std::string& account);
void setTag(const std::string& tag);  // the device then gets this group's messages
void delTag(const std::string& tag);
}

namespace SdkBugly {
void setUserId(const std::string& account);
}
