/*
 * Decides which extension pack is fetched next and passes its name to packDownloads(), which does
 * the fetching. orderCheckDownload() chooses by itself from the table, while downloadManual()
 * serves the player's wish and first gets a version check if there was none. Both work on the kept
 * DownloadInfo, whose manual state steers the automatic choice; changes are announced with
 * Event::DownloadExt.
 */
#include "modules/download/Download.h"

#include "config/ExtRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/download/DownloadExtLogic.h"
#include "modules/download/DownloadLogic.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUtil.h"
#include "protocol/DownloadProtocol.h"
#include "protocol/PlayerProtocol.h"

static DownloadState& manualState() { return kept<DownloadInfo>().manualDownloadExtState; }

// hasServerExt() is also false for a pack that was given up, so the automatic choice passes over
// it instead of trying it forever.
static bool isDue(const ExtRow& row) {
    return hotUpdate().isUsableVersion() && !packDownloads().hasExt(row.name) &&
           packDownloads().hasServerExt(row.name) && master().attributes().level >= row.level;
}

static const ExtRow* firstDue(ExtLoadingType type) {
    return findIf(conf::ext_cfg().rows(),
                  [&](const ExtRow& row) { return packDownloads().loadingType(row.name) == type && isDue(row); });
}

// Without Wi-Fi, a manual pack holds up all packs after it until the player starts or pauses the manual packs.
static const ExtRow* nextPack() {
    // Once the player has started the manual packs, they overtake the automatic ones, which
    // continue when no manual pack is due.
    if (manualState() == Download_State_Loading) {
        const ExtRow* manual = firstDue(ExtLoadingTypeManual);
        return manual ? manual : firstDue(ExtLoadingTypeAuto);
    }
    for (const ExtRow& row : conf::ext_cfg().rows()) {
        if (!isDue(row)) continue;
        if (row.isAuto()) return &row;
        // With a due manual pack M before an automatic pack B, a pause skips M and fetches B.
        // Without a pause, the next line takes M on Wi-Fi and otherwise returns null, so B waits
        // too.
        if (manualState() == Download_State_Pause) continue;
        return SdkUtil::getNetWorkType() == NETWORK_CLASS_WIFI ? &row : nullptr;
    }
    return nullptr;
}

void DownloadExtManager::orderCheckDownload() {
    if (!config().IsExt || packDownloads().isRunning() || packDownloads().isdownloading()) return;
    if (const ExtRow* row = nextPack()) packDownloads().download(row->name);
    if (isAllManualExtDownload() && kept<DownloadInfo>().downloadExtAwardState == 1) {
        FuncOpen::notifyFuncStateChange(RES_DOWNLOAD, false);
        uiManager().closeUI(Screen::DownloadUI);
    }
}

static void downloadFirstManual() {
    std::vector<std::string> left = DownloadExtManager::leftManualExtInfo().left;
    if (left.empty()) return;
    // Clears the queue and ends the running pack; otherwise the wanted pack would line up behind
    // them.
    packDownloads().stopManulDownload();
    if (hotUpdate().isUsableVersion()) packDownloads().download(left.front());
    // download() returns no result. If the server doesn't offer the pack, it drops out of the
    // queue at once and nothing runs, which is how the failure shows here.
    if (packDownloads().isRunning()) return;
    kept<DownloadInfo>().hasFailed = true;
    refuse(textPackUnavailable);
    eventBus().dispatch(Event::DownloadExt{});
}

// If the player has entered without the title screen, there was no version check yet.
void DownloadExtManager::downloadManual() {
    kept<DownloadInfo>().hasFailed = false;
    DownloadLogic& content = hotUpdate();
    if (content.getLastCheckVersionTime() != 0) return downloadFirstManual();
    // A second tap during the check changes nothing: the callback already waiting will start the
    // pack.
    if (std::exchange(kept<DownloadInfo>().isChecking, true)) return;
    eventBus().dispatch(Event::DownloadExt{});
    content.checkVersion([](bool, bool) {
        if (!std::exchange(kept<DownloadInfo>().isChecking, false)) return;  // stopDownload() was called meanwhile
        eventBus().dispatch(Event::DownloadExt{});
        downloadFirstManual();
    });
}

void DownloadExtManager::pauseDownload() {
    // Set before stopping, because stopping sends Event::DownloadExt and its listeners should find
    // the pause.
    manualState() = Download_State_Pause;
    stopDownload();
}

// Leaves the manual state alone: if it is Loading, the next orderCheckDownload() takes up the
// manual packs again.
void DownloadExtManager::stopDownload() {
    kept<DownloadInfo>().isChecking = false;
    packDownloads().stopManulDownload();
}

void DownloadExtManager::getDownloadExtReward() {
    DownloadInfo& info = kept<DownloadInfo>();
    if (manualState() != Download_State_Finish || info.downloadExtAwardState != 0) return;
    info.hasRequestedAward = true;
    network().sendMsg(CS_GET_PACKAGE_AWARD{});
}

DownloadExtManager::ManualExtInfo DownloadExtManager::leftManualExtInfo() {
    ManualExtInfo info;
    // With packs switched off nothing counts as left, so isAllManualExtDownload() is true then.
    if (!packDownloads().isOn()) return info;
    for (const ExtRow& row : conf::ext_cfg().rows()) {
        if (row.isAuto()) continue;
        std::int64_t bytes = sdkInfo().isIos ? row.isize : row.size;
        info.allBytes += bytes;
        if (packDownloads().hasExt(row.name)) continue;
        info.left.push_back(row.name);
        // Of a pack of 100 bytes with 30 arrived, 70 are left. The table's size and the bytes
        // counted come from different sources, so the difference is kept from going below 0.
        info.leftBytes += std::max<std::int64_t>(0, bytes - packDownloads().arrivedOf(row.name));
    }
    return info;
}

std::vector<std::string> DownloadExtManager::installedExts() {
    std::vector<std::string> names;
    for (const auto& [pack, sum] : hotUpdate().getVersionInfo()["extList"].object()) names.push_back(pack);
    return names;
}
