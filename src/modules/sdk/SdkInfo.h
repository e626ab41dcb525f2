#pragma once
// The phone's data: device, distribution channel, account. A desktop has the default values, but sells gold and goods.

#include "modules/sdk/SdkDefine.h"
#include "platform/base/Secret.h"
#include "platform/base/Value.h"

struct SdkDeviceInfo {
    int versionCode = 1;         // the version of the installed package
    std::string versionRelease;  // the operating system's version
    std::string model, deviceId;
    int part_id = 1;               // 1: Android and desktops, 2: iOS
    bool isShowOtherInfo = false;  // the main screen shows signal, delay, battery and clock
    Value all;                     // all fields that the phone has sent, for error reports
};

struct SdkUserInfo {
    std::string channel;  // "1" unless the configuration says otherwise
    std::string subChannel = "1", subChannel2 = "0";
    std::string payTag;  // only goods with this tag are on sale
    bool isCustomQuit = false, isDebugMode = false;
    bool isPayGold = false, isPayGoods = false;  // the platform sells gold, or goods
};

class SdkInfo {
public:
    SdkInfo();

    // Override the current values with the platform's; ids may be numbers or texts.
    void setDeviceInfo(const Value& fields);
    void setUserSdkInfo(const Value& fields);
    void resetChannelId(const std::string& id);  // sets the account's own channel; "" changes nothing

    const SdkDeviceInfo& getDeviceInfo() const { return device_; }
    const SdkUserInfo& getUserSdkInfo() const { return user_; }
    const std::string& getSdkPfid() const { return pfid_; }
    const std::string& getSdkChannelId() const { return channelId_; }
    const std::string& getSdkSubChannelId() const { return subChannelId_; }
    int devOS() const { return isIos ? 2 : 1; }
    std::string version() const { return std::to_string(device_.versionCode) + "." + std::to_string(devOS()); }

    bool isAndroid, isIos, isWin32;  // a desktop counts as Windows

    std::string userId, sdkUid;  // the account's id for the web service, and the platform's own
    Secret<std::string> loginToken;
    Value loginExt;                    // more fields for the web login
    std::int64_t lastLevelUpTime = 0;  // on the server's clock; 0: no new level since the client started

private:
    SdkDeviceInfo device_;
    SdkUserInfo user_;
    std::string pfid_, channelId_, subChannelId_;
};

SdkInfo& sdkInfo();
