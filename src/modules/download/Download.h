#pragma once
// Extension packs are fetched in the background, in the order in which the player will need them. The hot update fills
// in what can be done about that; without it there is nothing to fetch.

#include "core/Kept.h"
#include "platform/base/Call.h"

#include <string>
#include <vector>

enum DownloadState { Download_State_None, Download_State_Loading, Download_State_Pause, Download_State_Finish };

namespace Event {
struct ExtDownloadFinish {};  // a pack has ended, well or not
}

struct DownloadInfo {                                            // moduleInfo<DownloadInfo>()
    DownloadState manualDownloadExtState = Download_State_None;  // of what the player asked for
    int downloadExtAwardState = 0;                               // 1: he has taken the award for it

    Call<void()> orderCheckDownload;  // starts the next pack that is due
    Call<void()> pauseDownload;       // until the player goes on
    Call<void()> stopManulDownload;
    Call<void()> stopDownload;                       // whichever runs
    Call<std::vector<std::string>()> installedExts;  // their names

    void reset() {}  // downloads don't hang on the game server
};
