#include "modules/sdk/SdkUtil.h"

#include "core/Config.h"
#include "modules/sdk/Sdk.h"
#include "modules/sdk/SdkInfo.h"
#include "platform/phone/Phone.h"

static constexpr PhoneClass util{"com/vkrogame/UtilSdk", "UtilSdk"};
static constexpr PhoneClass push{"com/vkrogame/pushSdk/PushSdk", "PushSdk"};
static constexpr PhoneClass bugly{"com/vkrogame/buglySdk/BuglySdk", "BuglySdk"};

static constexpr int ADNROID_WIFI_STATE_ENABLED = 3, IOS_TYPE_WIFI = 2;
static constexpr const char* reviewMark = "kzpr";

Value SdkUtil::getDeviceInfo() { return phone().call(util, "getDeviceInfo"); }

bool SdkUtil::isWifiEnabled() {
    std::int64_t state = phone().call(util, "getWifiState").whole();
    return sdkInfo().isAndroid ? state == ADNROID_WIFI_STATE_ENABLED : sdkInfo().isIos && state == IOS_TYPE_WIFI;
}

// An iPhone tells neither.
bool SdkUtil::getNetWorkState() { return sdkInfo().isIos || phone().call(util, "isNetworkAvailable").truth(); }
NetWorkType SdkUtil::getNetWorkType() {
    return sdkInfo().isIos ? NETWORK_CLASS_WIFI : NetWorkType(phone().call(util, "getNetWorkType").whole());
}

SignalPower SdkUtil::getSignalPower() {
    Value told = phone().call(util, "getOtherInfo");
    return {int(told["signal"].whole()), int(told["power"].whole())};
}

void SdkUtil::setClipboard(const std::string& text) { phone().call(util, "setClipboard", Value::Object{{"txtStr", text}}); }
void SdkUtil::openUrl(const std::string& url) { phone().call(util, "openUrl", Value::Object{{"urlStr", url}}); }

bool SdkUtil::isTishenServer() { return config().UpdateURL.find(reviewMark) != std::string::npos; }

bool SdkUtil::isArea(std::string_view area) {
    return area == AREA_VIETNAM && (config().Area == AREA_VIETNAM || sdkInfo().getSdkPfid() == CHANNEL_VIETNAM);
}

void SdkPush::setAccount(const std::string& account) { phone().call(push, "setAccount", Value::Object{{"account", account}}); }
void SdkPush::setTag(const std::string& tag) { phone().call(push, "setTag", Value::Object{{"tag", tag}}); }
void SdkPush::delTag(const std::string& tag) { phone().call(push, "delTag", Value::Object{{"tag", tag}}); }

void SdkBugly::setUserId(const std::string& account) { phone().call(bugly, "setUserId", Value::Object{{"userId", account}}); }
void SdkBugly::testCrash() { phone().call(bugly, "testCrash"); }
