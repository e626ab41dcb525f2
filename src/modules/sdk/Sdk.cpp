#include "modules/sdk/Sdk.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUser.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/SdkXunfei.h"
#include "platform/phone/Phone.h"

static constexpr double iosMemoryLimit = 500, androidMemoryLimit = 1200;       // megabytes

struct OwnPhone { std::unique_ptr<Phone> phone = desktopPhone(); };

static OwnPhone& own() { return kept().get<OwnPhone>(typeNumber<OwnPhone>(), [] { return OwnPhone(); }); }

Phone& phone() { return *own().phone; }

void Sdk::init(std::unique_ptr<Phone> other) {
    if (other) own().phone = std::move(other);
    SdkInfo& info = sdkInfo() = SdkInfo();
    if (info.isIos) statistics().limit = iosMemoryLimit;
    if (info.isAndroid) statistics().limit = androidMemoryLimit;
    info.setDeviceInfo(SdkUtil::getDeviceInfo());
    SdkUser::init();
    SdkXunfei::init();
}

static void onFrame(const Event::Frame&) { phone().poll(); }

static const Feature sdk{"sdk", [](Client& client) {
    guarded("sdk", [] { Sdk::init(); });
    client.hear(onFrame);
}};
