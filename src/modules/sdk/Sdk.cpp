/*
 * Holds the one Phone object through which the game talks to the platform, and starts the code
 * that uses it. When the feature starts, init reads the device's data, then the platform's account
 * data, and sets up the speech messages. From then on the phone is polled on every frame, and
 * level changes are passed on as reports.
 */
#include "modules/sdk/Sdk.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/utils/Common.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUser.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/SdkXunfei.h"
#include "platform/phone/Phone.h"

static constexpr double iosMemoryLimit = 500, androidMemoryLimit = 1200;  // megabytes
static constexpr int newHandLevels[] = {45, 55, 58};

// 10203 for version 1.2.3
static int versionCode() {
    const Config& built = config();
    // Two digits per part: (1 * 100 + 2) * 100 + 3 = 10203. MidVersion and MinorVersion must stay
    // below 100, as 1.2.100 would give 10300, the same as 1.3.0.
    return (built.MajorVersion * 100 + built.MidVersion) * 100 + built.MinorVersion;
}

struct OwnPhone {
    std::unique_ptr<Phone> phone = desktopPhone(versionCode());
};

static OwnPhone& own() { return kept<OwnPhone>(); }

Phone& phone() { return *own().phone; }

void Sdk::init(std::unique_ptr<Phone> other) {
    if (other) own().phone = std::move(other);
    // The constructor asks phone() for its system, so a new phone must be in place before this
    // line.
    SdkInfo& info = sdkInfo() = SdkInfo();
    if (info.isIos) statistics().limit = iosMemoryLimit;
    if (info.isAndroid) statistics().limit = androidMemoryLimit;
    info.setDeviceInfo(SdkUtil::getDeviceInfo());
    SdkUser::init();
    SdkXunfei::init();
}

static void onFrame(const Event::Frame&) { phone().poll(); }

static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::level)) SdkUser::notifyLevelChange();
    int level = int(master().attributes().level);
    // The level must be exactly one of the list: a jump from 44 to 46 reports nothing for 45.
    bool isMilestone = update.data.contains(UPDATE_LEVEL) && Common::IsInList(newHandLevels, level);
    if (isMilestone) SdkUser::notifyNewHandLevel(level);
}

static const Feature sdk("sdk", [](Client& client) {
    guarded("sdk", [] { Sdk::init(); });
    client.hear(onFrame);
    client.hear(onPlayerDataUpdate);
    addPlayerMenuAction(PlayerMenu::CopyName, [](const PlayerMenuData& player) {
        SdkUtil::setClipboard(player.playerName);
        constexpr int textNameCopied = 100536;
        say(textNameCopied);  // 已复制名字
    });
});
