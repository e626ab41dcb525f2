/*
 * Collects what the phone and the configuration say about device and channel, and derives from it
 * the ids that the rest of the game asks for. The constructor sets the defaults, then
 * setDeviceInfo and setUserSdkInfo lay the phone's fields over them. The device comes first,
 * because the channel rules look at its version.
 */
#include "modules/sdk/SdkInfo.h"

#include "core/Config.h"
#include "core/Kept.h"
#include "modules/sdk/Sdk.h"
#include "platform/phone/Phone.h"

SdkInfo& sdkInfo() { return kept<SdkInfo>(); }

// A value that is neither text nor number leaves the target as it was, so defaults survive fields
// that the phone does not send.
static void readField(const Value& fields, const char* name, std::string& into) {
    const Value& value = fields[name];
    if (value.isText()) into = value.text();
    else if (value.isNumber()) into = std::to_string(value.whole());
}
static void readField(const Value& fields, const char* name, bool& into) {
    const Value& value = fields[name];
    if (value.isNumber()) into = value.whole() != 0;
    else into = value.truth(into);
}

SdkInfo::SdkInfo()
    : isAndroid(phone().system() == Phone::Android), isIos(phone().system() == Phone::Ios),
      isWin32(!isAndroid && !isIos) {
    user_.channel = config().channel;
    // Without fields this changes no setting, but it derives the three ids from the defaults.
    setUserSdkInfo({});
}

void SdkInfo::setDeviceInfo(const Value& fields) {
    // Going through text accepts both 10203 and "10203". Text that does not start with a number
    // becomes 0.
    std::string version = std::to_string(device_.versionCode);
    readField(fields, "versionCode", version);
    device_.versionCode = std::atoi(version.c_str());
    readField(fields, "versionRelease", device_.versionRelease);
    readField(fields, "model", device_.model);
    readField(fields, "deviceId", device_.deviceId);
    readField(fields, "isShowOtherInfo", device_.isShowOtherInfo);
    device_.part_id = isIos ? 2 : 1;

    for (const auto& [name, value] : fields.object()) device_.all.set(name, value);
    // Set after the loop, so that the parsed numbers replace whatever form the phone sent.
    device_.all.set("versionCode", device_.versionCode);
    device_.all.set("part_id", device_.part_id);
}

void SdkInfo::setUserSdkInfo(const Value& fields) {
    readField(fields, "channel", user_.channel);
    readField(fields, "subChannel", user_.subChannel);
    readField(fields, "subChannel2", user_.subChannel2);
    readField(fields, "payTag", user_.payTag);
    readField(fields, "isCustomQuit", user_.isCustomQuit);
    readField(fields, "isDebugMode", user_.isDebugMode);
    readField(fields, "isPayGold", user_.isPayGold);
    readField(fields, "isPayGoods", user_.isPayGoods);
    // subChannel starts as "1", so it is empty here only if the platform sent an empty text.
    if (device_.versionCode == 1 && user_.channel == "3" && user_.subChannel.empty()) user_.subChannel = "3";

    pfid_ = user_.channel;  // on some channels a sub channel identifies the platform
    // Channel "3" with sub channel "7" gives "7", channel "59" gives subChannel2, and channel "5"
    // stays "5".
    if (user_.channel == "3" || user_.channel == "4") pfid_ = user_.subChannel;
    else if (user_.channel == CHANNEL_TALMOR) pfid_ = user_.subChannel2;
    channelId_ = user_.subChannel;
    subChannelId_ = user_.subChannel2;
}

// pfid_ is not derived again: it keeps its value from the last setUserSdkInfo.
void SdkInfo::resetChannelId(const std::string& id) {
    if (!id.empty()) channelId_ = user_.subChannel = id;
}
