// When extension packs may be fetched: whatever makes another one due, and what ends a download.

#include "core/Client.h"
#include "core/Feature.h"
#include "modules/download/Download.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/login/Login.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/sdk/SdkUtil.h"

struct LastNetwork {
    std::optional<NetWorkType> networkType;  // none: the phone hasn't been asked yet
    void reset() {}                          // the phone's network is the same for each connection
};

static DownloadInfo& downloads() { return moduleInfo<DownloadInfo>(); }

static void preCheckDownload(const Event::FuncOpenListInited&) { downloads().orderCheckDownload(); }
static void onDownloadExtFinish(const Event::ExtDownloadFinish&) { downloads().orderCheckDownload(); }
static void onPauseDownload(const Event::BackLogin&) { downloads().stopManulDownload(); }

static void onEnterGameEnd(const Event::EnterGameEnd&) {
    moduleInfo<LastNetwork>().networkType = SdkUtil::getNetWorkType();
    if (!config().IsExt) FuncOpen::notifyFuncStateChange(RES_DOWNLOAD, false);
    downloads().orderCheckDownload();
}

static void onLevelChange(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::level)) downloads().orderCheckDownload();
}

// Away from Wi-Fi a download costs the player money. Where he has gone on in spite of that, he isn't stopped again.
static void onNetworkChange(const Event::NetWorkTypeChange& change) {
    if (std::exchange(moduleInfo<LastNetwork>().networkType, change.networkType) == change.networkType) return;
    bool loading = downloads().manualDownloadExtState == Download_State_Loading;
    if (loading && change.networkType != NETWORK_CLASS_WIFI) downloads().pauseDownload();
}

static const Feature downloadMoments("downloads", [](Client& client) {
    client.hear(preCheckDownload);
    client.hear(onDownloadExtFinish);
    client.hear(onPauseDownload);
    client.hear(onEnterGameEnd);
    client.hear(onLevelChange);
    client.hear(onNetworkChange);
});
