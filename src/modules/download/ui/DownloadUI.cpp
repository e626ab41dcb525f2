/*
 * Drives a panel where the player fetches extra packs by hand and then claims an award. State
 * lives in the shared DownloadInfo, and the event handlers redraw from it rather than keeping
 * copies. One button covers start, pause, resume and claim: its caption and its click action both
 * come from shownState(), so they agree.
 */
#include "modules/download/ui/DownloadUI.h"

#include "config/AwardRow.h"
#include "config/ExtRow.h"
#include "modules/download/Download.h"
#include "modules/download/DownloadExtLogic.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/sdk/SdkUtil.h"
#include "protocol/DownloadProtocol.h"

// Indexed directly by the DownloadState value, so the order must follow that enum. Each caption
// names what a click will do, not the current state: Loading shows the pause text.
static constexpr int captionOfState[] = {130506, 130504, 130505, 12385};  // by state: 开始下载, 暂停, 继续, 领取
static constexpr int textOnWifi = 71607, textOnMobileData = 71608;
static constexpr int textChecking = 68009, textFetching = 50169002, textTryingAgain = 50169003, textAllHere = 50169004;

static DownloadInfo& info() { return kept<DownloadInfo>(); }

void DownloadUI::build() {
    ok->onClick = [this] { onOk(); };
    awardCells_ = showIn(cellsOf(*items, "item"), conf::awardsOf(DOWNLOAD_AWARD_ID));
}

void DownloadUI::onShow() {
    listen<Event::DownloadExt>(&DownloadUI::refresh);
    listen<Event::DownloadExtProgress>(&DownloadUI::showProgress);
    listen<Event::DownloadAwardTaken>(&DownloadUI::getAwardResult);
    refresh();
}

void DownloadUI::refresh() {
    DownloadState& state = info().manualDownloadExtState;
    // Finish is worked out afresh here, so a stored Finish drops back to None once a pack is
    // missing again, while Loading and Pause survive. This must precede the redraws below, which
    // read the state.
    if (DownloadExtManager::isAllManualExtDownload()) state = Download_State_Finish;
    else if (state == Download_State_Finish) state = Download_State_None;
    tipstxt->setString(lang(SdkUtil::getNetWorkType() == NETWORK_CLASS_WIFI ? textOnWifi : textOnMobileData));
    showButton();
    showProgress();
}

// A download that should run but doesn't is shown as paused.
static DownloadState shownState() {
    DownloadState state = info().manualDownloadExtState;
    bool idle = state == Download_State_Loading && !packDownloads().isRunning();
    return idle ? Download_State_Pause : state;
}

void DownloadUI::showButton() {
    bool taken = info().downloadExtAwardState == 1;
    ok->setString(lang(captionOfState[shownState()]));
    // Hidden only when the award is taken and the packs are complete; with packs missing, the
    // button stays so they can still be fetched.
    ok->setVisible(!taken || shownState() != Download_State_Finish);
    geticon->setVisible(taken);
}

static std::string whatGoesOn(const DownloadExtLogic& packs) {
    // The first match wins, so a failure is reported only while nothing runs.
    if (info().manualDownloadExtState == Download_State_Finish) return lang(textAllHere);
    if (info().isChecking) return lang(textChecking);
    if (!packs.isRunning()) return info().hasFailed ? lang(textPackUnavailable) : "";
    if (packs.failures() > 0) return lang(textTryingAgain);
    const ExtRow* row = conf::ext_cfg().find(packs.currentPack());
    return lang(textFetching, row ? row->title : packs.currentPack()) + " " + packs.getProgress().speed();
}

void DownloadUI::showProgress() {
    const DownloadExtLogic& packs = packDownloads();
    DownloadExtManager::ManualExtInfo manual = DownloadExtManager::leftManualExtInfo();
    DownloadProgress shown{.bytes = manual.allBytes - manual.leftBytes, .allBytes = manual.allBytes};
    downloadtxt->setString(shown.amounts());
    // With 300 bytes in all and 120 left, this gives 180 of 300, or 60. An empty total shows 0
    // instead of dividing by zero.
    progress->setPercent(shown.allBytes == 0 ? 0 : 100.0 * double(shown.bytes) / double(shown.allBytes));
    statustxt->setString(whatGoesOn(packs));
}

void DownloadUI::onOk() {
    switch (shownState()) {
    case Download_State_None:
    case Download_State_Pause: return DownloadExtManager::downloadManual();
    case Download_State_Loading: DownloadExtManager::pauseDownload(); return DownloadExtManager::orderCheckDownload();
    case Download_State_Finish: return DownloadExtManager::getDownloadExtReward();
    }
}

void DownloadUI::getAwardResult() {
    showButton();
    // Reading the flag also clears it, so a repeated event doesn't replay the animation.
    if (std::exchange(info().hasRequestedAward, false)) flyToBag(awardCells_);
}
