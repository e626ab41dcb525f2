/*
 * Turns the game's requests for device, network, push messages and crash reports into calls to
 * three services of the phone. Each function asks the phone anew, except where iOS gets a fixed
 * answer. Two further checks on the edition use only the configuration and sdkInfo().
 */
#include "modules/sdk/SdkUtil.h"

#include "core/Config.h"
#include "modules/sdk/Sdk.h"
#include "modules/sdk/SdkInfo.h"
#include "platform/phone/Phone.h"

static constexpr PhoneClass util{"com/vkrogame/UtilSdk", "UtilSdk"};
static constexpr PhoneClass push{"com/vkrogame/pushSdk/PushSdk", "PushSdk"};
static constexpr PhoneClass bugly{"com/vkrogame/buglySdk/BuglySdk", "BuglySdk"};

static constexpr const char* reviewMark = "kzpr";

// Sends a single named text: setTag("a") passes {"tag": "a"}.
static void callWithText(const PhoneClass& service, const char* method, const char* name, const std::string& text) {
    phone().call(service, method, Value::Object{{name, text}});
}

Value SdkUtil::getDeviceInfo() { return phone().call(util, "getDeviceInfo"); }

// An iPhone reports neither the network's state nor its type.
bool SdkUtil::getNetWorkState() { return sdkInfo().isIos || phone().call(util, "isNetworkAvailable").truth(); }
NetWorkType SdkUtil::getNetWorkType() {
    // iOS counts as Wi-Fi without a call. Elsewhere the phone's number is cast directly, so its
    // numbering must match NetWorkType.
    return sdkInfo().isIos ? NETWORK_CLASS_WIFI : NetWorkType(phone().call(util, "getNetWorkType").whole());
}

SignalPower SdkUtil::getSignalPower() {
    // One call brings both values, so they belong to the same moment.
    Value info = phone().call(util, "getOtherInfo");
    return {int(info["signal"].whole()), int(info["power"].whole())};
}

void SdkUtil::setClipboard(const std::string& text) { callWithText(util, "setClipboard", "txtStr", text); }
void SdkUtil::openUrl(const std::string& url) { callWithText(util, "openUrl", "urlStr", url); }

// The mark may stand anywhere in the update address.
bool SdkUtil::isTishenServer() { return config().UpdateURL.find(reviewMark) != std::string::npos; }

bool SdkUtil::isArea(std::string_view area) {
    // Either the configured area or the platform id "63" is enough. The id is final only after
    // setUserSdkInfo has taken the platform's channel.
    return area == AREA_VIETNAM && (config().Area == AREA_VIETNAM || sdkInfo().getSdkPfid() == CHANNEL_VIETNAM);
}

void SdkPush::setAccount(const std::string& account) { callWithText(push, "setAccount", "account", account); }
void SdkPush::setTag(const std::string& tag) { callWithText(push, "setTag", "tag", tag); }
void SdkPush::delTag(const std::string& tag) { callWithText(push, "delTag", "tag", tag); }

void SdkBugly::setUserId(const std::string& account) { callWithText(bugly, "setUserId", "userId", account); }
