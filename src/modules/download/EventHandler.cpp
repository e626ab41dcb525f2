// Decides when extension packs are fetched, and when a download stops.

#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/managers/ExtPacks.h"
#include "core/ui/Badges.h"
#include "modules/battleScene/Hud.h"
#include "modules/download/Download.h"
#include "modules/download/DownloadExtLogic.h"
#include "modules/download/DownloadLogic.h"
#include "modules/download/ui/DownloadUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/WebLogic.h"
#include "protocol/DownloadProtocol.h"

struct LastNetwork {
    std::optional<NetWorkType> networkType;  // none: the phone hasn't been asked yet
};

static void preCheckDownload(const Event::FuncOpenListInited&) { DownloadExtManager::orderCheckDownload(); }
static void onPauseDownload(const Event::BackLogin&) { DownloadExtManager::stopDownload(); }

// Until the player has logged in, only the update screen decides what is fetched.
static void onDownloadExtFinish(const Event::ExtDownloadFinish&) {
    if (network().isEnterGame) DownloadExtManager::orderCheckDownload();
}

static void onEnterGameEnd(const Event::EnterGameEnd&) {
    // Gives onNetworkChange the type to compare the first change with.
    kept<LastNetwork>().networkType = SdkUtil::getNetWorkType();
    if (!config().IsExt) FuncOpen::notifyFuncStateChange(RES_DOWNLOAD, false);
    DownloadExtManager::orderCheckDownload();
}

static void onLevelChange(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::level)) DownloadExtManager::orderCheckDownload();
}

// Pauses a manual download if the new network isn't Wi-Fi, as mobile data costs money. The player may then continue it.
static void onNetworkChange(const Event::NetWorkTypeChange& change) {
    // A repeated report of the same type is ignored. Otherwise a second report of 4G would pause a
    // download that the player has just continued on mobile data.
    if (kept<LastNetwork>().networkType == change.networkType) return;
    kept<LastNetwork>().networkType = change.networkType;
    bool loading = kept<DownloadInfo>().manualDownloadExtState == Download_State_Loading;
    // Only a manual download that is loading is paused. A change from 4G to Wi-Fi lets it run on.
    if (loading && change.networkType != NETWORK_CLASS_WIFI) DownloadExtManager::pauseDownload();
}

static void onSCGetPackageState(const SC_GET_PACKAGE_STATE& packet) {
    // The server sends 1 once the award is taken and 0 before. The state is stored before the
    // event goes out, because the badge then asks hasAward, which reads it.
    kept<DownloadInfo>().downloadExtAwardState = packet.state;
    if (packet.state == 1) eventBus().dispatch(Event::DownloadAwardTaken{});
    DownloadExtManager::orderCheckDownload();
}

static void openDownloadUI() {
    if (Gate().when(DownloadExtLogic::isOn, LANG_FUNC_NOT_OPEN).entry(ENTRY_RES_DOWNLOAD).checkOrSay()) {
        uiManager().openUI(Screen::DownloadUI);
    }
}

// The badge shows while all manual packs are there and the award is still open. It disappears
// through DownloadAwardTaken, when the state has become 1.
static bool hasAward() {
    return DownloadExtLogic::isOn() && DownloadExtManager::isAllManualExtDownload() &&
           kept<DownloadInfo>().downloadExtAwardState == 0;
}

static const Feature download("download", [](Client& client) {
    // Code outside this module asks for packs and for the version through these two functions.
    extPacks().hasExt = DownloadExtLogic::hasExt;
    webLogic().hooks.packageVersion = [] { return hotUpdate().packageVersion(); };
    client.uiManager.add<DownloadUI>(Screen::DownloadUI, {});
    hud().addButton(FUNCBTNDEFINE::RESDOWNLOAD, {.open = openDownloadUI});
    // hasAward depends on the packs and on the award's state, so the events that follow a change
    // of either are listed here, along with the end of the login.
    badges().add<Event::DownloadExt, Event::DownloadAwardTaken, Event::EnterGameEnd>("download", hasAward);
    client.on(onSCGetPackageState);
    client.hear(preCheckDownload);
    client.hear(onDownloadExtFinish);
    client.hear(onPauseDownload);
    client.hear(onEnterGameEnd);
    client.hear(onLevelChange);
    client.hear(onNetworkChange);
});
