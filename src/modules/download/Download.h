#pragma once
// Extension packs are fetched in the background, in the order in which the player will need them. The large ones,
// "manual" packs, come by themselves on Wi-Fi only; who has them all gets an award.

#include "core/Kept.h"
#include "core/managers/UIManager.h"

enum DownloadState { Download_State_None, Download_State_Loading, Download_State_Pause, Download_State_Finish };

namespace Event {
struct DownloadAwardTaken {};
}

struct DownloadInfo {                                            // kept<DownloadInfo>()
    DownloadState manualDownloadExtState = Download_State_None;  // of the manual packs
    int downloadExtAwardState = 0;                               // 1: he has taken the award for them
    bool hasClickAward = false;                                  // he has asked for that award in this run
    bool isChecking = false;                                     // he waits to hear what there is to fetch
    bool hasFailed = false;                                      // what he asked for last can't be had at present
};

constexpr int textCannotBeHad = 50169001;

namespace DownloadExtManager {

void orderCheckDownload();  // starts the next pack that is due, if none is on its way
void downloadManual();      // the player asks for the first manual pack that is missing
void pauseDownload();       // until the player goes on
void stopDownload();        // whichever runs
void getDownloadExtReward();

struct ManualExtInfo {
    std::vector<std::string> left;  // not installed yet
    std::int64_t leftBytes = 0, allBytes = 0;
};
ManualExtInfo leftManualExtInfo();
inline bool isAllManualExtDownload() { return leftManualExtInfo().left.empty(); }
std::vector<std::string> installedExts();

}

SCREEN(DownloadUI);
