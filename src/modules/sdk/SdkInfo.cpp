#include "modules/sdk/SdkInfo.h"

#include "core/Config.h"
#include "core/Kept.h"
#include "modules/sdk/Sdk.h"
#include "platform/phone/Phone.h"

SdkInfo& sdkInfo() { return kept<SdkInfo>(); }

static void take(const Value& fields, const char* name, std::string& into) {
    const Value& value = fields[name];
    if (value.isText()) into = value.text();
    else if (value.isNumber()) into = std::to_string(value.whole());
}
static void take(const Value& fields, const char* name, bool& into) {
    const Value& value = fields[name];
    if (value.isNumber()) into = value.whole() != 0;
    else into = value.truth(into);
}

SdkInfo::SdkInfo()
    : isAndroid(phone().system() == Phone::Android), isIos(phone().system() == Phone::Ios),
      isWin32(!isAndroid && !isIos) {
    user_.channel = config().channel;
    setUserSdkInfo({});
}

void SdkInfo::setDeviceInfo(const Value& fields) {
    std::string version = std::to_string(device_.versionCode);
    take(fields, "versionCode", version);
    device_.versionCode = std::atoi(version.c_str());
    take(fields, "versionRelease", device_.versionRelease);
    take(fields, "model", device_.model);
    take(fields, "deviceId", device_.deviceId);
    take(fields, "isShowOtherInfo", device_.isShowOtherInfo);
    device_.part_id = isIos ? 2 : 1;

    for (const auto& [name, value] : fields.object()) device_.all.set(name, value);
    device_.all.set("versionCode", device_.versionCode);
    device_.all.set("part_id", device_.part_id);
}

void SdkInfo::setUserSdkInfo(const Value& fields) {
    take(fields, "channel", user_.channel);
    take(fields, "subChannel", user_.subChannel);
    take(fields, "subChannel2", user_.subChannel2);
    take(fields, "payTag", user_.payTag);
    take(fields, "isCustomQuit", user_.isCustomQuit);
    take(fields, "isDebugMode", user_.isDebugMode);
    take(fields, "isPayGold", user_.isPayGold);
    take(fields, "isPayGoods", user_.isPayGoods);
    if (device_.versionCode == 1 && user_.channel == "3" && user_.subChannel.empty()) user_.subChannel = "3";

    pfid_ = user_.channel;  // on some channels a sub channel identifies the platform
    if (user_.channel == "3" || user_.channel == "4") pfid_ = user_.subChannel;
    else if (user_.channel == CHANNEL_TALMOR) pfid_ = user_.subChannel2;
    channelId_ = user_.subChannel;
    subChannelId_ = user_.subChannel2;
}

void SdkInfo::resetChannelId(const std::string& id) {
    if (!id.empty()) channelId_ = user_.subChannel = id;
}
