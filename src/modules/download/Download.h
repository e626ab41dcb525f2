#pragma once
// Extension packs are fetched in the background, in the order in which the player needs them. The large "manual" packs
// are fetched automatically on Wi-Fi only. Having all manual packs brings an award.

#include "core/Kept.h"
#include "core/managers/UIManager.h"

enum DownloadState { Download_State_None, Download_State_Loading, Download_State_Pause, Download_State_Finish };

namespace Event {
struct DownloadAwardTaken {};
}

struct DownloadInfo {  // kept<DownloadInfo>()
    DownloadState manualDownloadExtState = Download_State_None;
    int downloadExtAwardState = 0;  // 1: the award for the manual packs is taken
    bool hasRequestedAward = false;
    bool isChecking = false;  // waiting for the version check
    bool hasFailed = false;   // the last requested pack isn't available at present
};

constexpr int textPackUnavailable = 50169001;

namespace DownloadExtManager {

// Starts the next pack that is due, if none is running. Once the player has all manual packs and their award, this
// closes the download screen and removes its button.
void orderCheckDownload();
void downloadManual();  // downloads the manual packs, beginning with the first missing one
void pauseDownload();   // pauses until the player continues
void stopDownload();    // the next orderCheckDownload() may continue
void getDownloadExtReward();

struct ManualExtInfo {
    std::vector<std::string> left;  // packs that aren't installed yet
    std::int64_t leftBytes = 0, allBytes = 0;
};
ManualExtInfo leftManualExtInfo();
inline bool isAllManualExtDownload() { return leftManualExtInfo().left.empty(); }
std::vector<std::string> installedExts();

}

SCREEN(DownloadUI);
