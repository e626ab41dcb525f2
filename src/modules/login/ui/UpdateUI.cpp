/*
 * Runs the start of the client as a chain of small steps: web address, version, first packs, file
 * comparison, download, saving and restart. Each step ends by scheduling the next one or by
 * showing a message whose button leads to a step, often an earlier one. When there is nothing to
 * update, the chain ends in finish(), which closes the panel and calls the opener's onUpToDate.
 * What the version check learns is kept in isNewest_ until the first packs are dealt with, and
 * isRetry_ carries over when the chain falls back to the version check.
 */
#include "modules/login/ui/UpdateUI.h"

#include "config/ExtRow.h"
#include "core/DownloadedContent.h"
#include "core/dialogs/TipsUI.h"
#include "modules/download/DownloadExtLogic.h"
#include "modules/download/DownloadLogic.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/WebLogic.h"
#include "modules/userProtocol/UserProtocol.h"
#include "platform/engine/Files.h"
#include "platform/engine/SystemEvents.h"

static constexpr double UPDATE_TIPS_SIZE = 5, largePack = 50;  // megabytes
static constexpr double stepDelay = 0.01;
static constexpr double untilSeen = 0.5;  // seconds; if the client ends sooner, the start counts as failed
static constexpr int firstPackAttempts = 3;

static constexpr int textChecking = 68009, textFetching = 68008, textCounting = 6036, textSaving = 68022;
static constexpr int textRestarting = 68023, textNoAnswer = 68010, textNewPackage = 68014, textMobileData = 68021;
static constexpr int textLargePack = 133011, textFetchIt = 133013;
static constexpr int textDownloadFailed = 50166013, textSaveFailed = 50166014, textPackLater = 50166015;

static void noteWaiting(bool waits) { DownloadedContent::noteWaiting(files().writablePath(), waits); }

void UpdateUI::onShow(const UpdateSteps& steps) {
    // The mark is written half a second after opening, and finish() clears it before the opener
    // goes on.
    after(untilSeen, [] { noteWaiting(true); });
    steps_ = steps;
    // Each opening may warn of mobile data once more.
    isRetry_ = false;
    updateVersion();
    setTips(lang(textChecking));
    setProgress(0);
    // A sample only draws a fixed state, 31 of 48 megabytes or about 65 percent, and starts no
    // step.
    if (steps.isSample)
        return setUpdateProgress({.bytes = 31 * std::int64_t(megabyte), .allBytes = 48 * std::int64_t(megabyte)});
    // Without a network no step is started, and the only button quits the client.
    if (!SdkUtil::getNetWorkState())
        return showTopTipsOnlyConfirm(scope(), lang(textNoAnswer), engine::SystemEvents::requestQuit);
    later(&UpdateUI::begin);
}

// Ending the scope first keeps late pack events from driving a panel that is hidden.
void UpdateUI::onHide() {
    firstPacks_.end();
    hotUpdate().stopDownload();
}

// ---- between the steps

void UpdateUI::later(void (UpdateUI::*step)()) {
    // The timer lets the current callback return before the step runs, so steps that repeat after
    // failures don't nest on the stack.
    after(stepDelay, [this, step] { (this->*step)(); });
}

// For dialogs, which may be answered after the panel has gone. The weak reference then turns the
// answer into nothing.
Call<void()> UpdateUI::whileOpen(void (UpdateUI::*step)()) {
    return [self = WeakRef<UpdateUI>(this), step] {
        if (self) self->later(step);
    };
}

// The step after the message decides between retrying and going on: a failed version check passes
// checkVersion itself, while missing packs pass versionKnown.
void UpdateUI::showMessageThen(int text, void (UpdateUI::*step)()) {
    showTopTipsOnlyConfirm(scope(), lang(text), whileOpen(step));
}

// ---- address and version

void UpdateUI::begin() {
    hotUpdate().stopDownload();
    if (steps_.webUpdate) requestUpdateUrl();
    else finishWebUpdate();
}

void UpdateUI::requestUpdateUrl() {
    webLogic().requestUpdate([this, self = WeakRef<UpdateUI>(this)](bool sameProgram) {
        // The address is stored even if the panel has closed meanwhile. Members may be used only
        // after the check of self below.
        hotUpdate().setUpdateUrl(config().UpdateURL);
        if (!self) return;
        if (sameProgram) return later(&UpdateUI::finishWebUpdate);
        // For a different program the chain stops here: the dialog stays open and its button opens
        // the package's page, but no further step is scheduled.
        showTopTips(scope(), {.text = lang(textNewPackage), .confirm = [] {
            webLogic().openPackUrl();
        }, .onlyConfirm = true, .staysOpen = true});
    });
}

void UpdateUI::finishWebUpdate() {
    webLogic().uploadLoginStep(LOGIN_STEP_UPDATE_URL);
    // An opener that wants no update skips the version check and the packs as well.
    later(steps_.update ? &UpdateUI::checkVersion : &UpdateUI::finish);
}

void UpdateUI::checkVersion() {
    hotUpdate().checkVersion([this](bool ok, bool newest) {
        // Stored rather than acted on, because the first packs come before versionKnown() reads
        // it.
        isNewest_ = newest;
        if (ok) starFirstDownloadCheck();
        else showMessageThen(textNoAnswer, &UpdateUI::checkVersion);
    });
}

// ---- the packs that are needed before the title

// Packs that aren't available are skipped: substitutes are shown for their content.
static std::vector<std::string> pendingFirstPacks() {
    // A copy, since the filter below removes entries and the configured list must stay whole for
    // the next call.
    std::vector<std::string> packs = config().FirstDownloadExtList;
    std::erase_if(packs, [](const std::string& pack) {
        // The last condition doesn't depend on the pack: with an unusable version the whole list
        // becomes empty and the packs are passed over.
        return packDownloads().hasExt(pack) || !packDownloads().hasServerExt(pack) || !hotUpdate().isUsableVersion();
    });
    return packs;
}

void UpdateUI::starFirstDownloadCheck() {
    // The check for rows also guards the call of front() below, which needs at least one.
    if (pendingFirstPacks().empty() || conf::ext_cfg().rows().empty()) return versionKnown();
    const ExtRow& first = conf::ext_cfg().rows().front();
    // The size for the platform comes from the first row. Exactly 50 megabytes still starts
    // without a question; above that the player must agree or quit.
    if (double(sdkInfo().isAndroid ? first.size : first.isize) / megabyte <= largePack) return downloadFirstPacks();
    showTopTips(scope(), {.text = lang(textLargePack, "") + lang(textFetchIt),
                          .confirm = whileOpen(&UpdateUI::downloadFirstPacks),
                          .cancel = engine::SystemEvents::requestQuit,
                          .mustAnswer = true});
}

void UpdateUI::downloadFirstPacks() {
    // Computed anew, as the player may have taken a while to answer. The listeners keep their own
    // copy, because they run after this method has returned.
    std::vector<std::string> wanted = pendingFirstPacks();
    auto goOn = [this, wanted] {
        // Both the finish event and repeated failures lead here. Ending the scope first means that
        // only one of them moves the chain on.
        firstPacks_.end();
        packDownloads().stopManulDownload();
        // Missing packs don't block the start: after a message the update continues without them.
        if (std::ranges::all_of(wanted, DownloadExtLogic::hasExt)) versionKnown();
        else showMessageThen(textPackLater, &UpdateUI::versionKnown);
    };
    // The listeners are in place before the first download is requested, so an early event isn't
    // missed.
    eventBus().listen<Event::ExtDownloadFinish>(firstPacks_, [goOn](const Event::ExtDownloadFinish&) { goOn(); });
    eventBus().listen<Event::DownloadExt>(firstPacks_, [goOn](const Event::DownloadExt&) {
        // Gives up at the third failure; until then the event is ignored.
        if (packDownloads().failures() >= firstPackAttempts) goOn();
    });
    eventBus().listen<Event::DownloadExtProgress>(
        firstPacks_, [this](const Event::DownloadExtProgress&) { setUpdateProgress(packDownloads().getProgress()); });
    eventBus().listen<Event::UncompressProcess>(firstPacks_, [this](const Event::UncompressProcess& unpacked) {
        setUpdateProgress({.files = unpacked.num, .allFiles = unpacked.total});
    });
    for (const std::string& pack : wanted) packDownloads().download(pack);
}

// ---- the update

void UpdateUI::versionKnown() {
    webLogic().uploadLoginStep(LOGIN_STEP_UPDATE_VERSION);
    if (!isNewest_) return diffFile();
    // Fills the bar for the short moment before finish() closes the panel.
    setProgress(1);
    later(&UpdateUI::finish);
}

void UpdateUI::diffFile() {
    hotUpdate().diffAllFile([this](bool ok, std::int64_t bytes, int files) {
        // Goes back to the version check rather than repeating the comparison alone.
        if (!ok) return showMessageThen(textNoAnswer, &UpdateUI::checkVersion);
        setUpdateProgress({.allBytes = bytes, .allFiles = files});
        bool isCostly = SdkUtil::getNetWorkType() != NETWORK_CLASS_WIFI && double(bytes) / megabyte >= UPDATE_TIPS_SIZE;
        // The exchange stands first so that the flag is set even when the download is cheap. With
        // 12 megabytes on mobile data the first pass asks; if that download fails, the second pass
        // starts at once.
        if (std::exchange(isRetry_, true) || !isCostly) return later(&UpdateUI::download);
        showTopTipsOnlyConfirm(scope(), lang(textMobileData, megabytes(double(bytes))), whileOpen(&UpdateUI::download));
    });
}

void UpdateUI::download() {
    auto onDone = [this](bool ok) {
        if (!ok) return showMessageThen(textDownloadFailed, &UpdateUI::checkVersion);
        webLogic().uploadLoginStep(LOGIN_STEP_UPDATE_DOWNLOAD);
        setTips(lang(textSaving));
        later(&UpdateUI::saveDownload);
    };
    hotUpdate().startDownload(onDone, [this](const DownloadProgress& progress) { setUpdateProgress(progress); });
}

void UpdateUI::saveDownload() {
    // A failed save repeats only the saving, not the download.
    if (!hotUpdate().saveDownload()) return showMessageThen(textSaveFailed, &UpdateUI::saveDownload);
    webLogic().uploadLoginStep(LOGIN_STEP_UPDATE);
    setTips(lang(textRestarting));
    // The callback captures nothing, so the restart doesn't depend on the panel.
    after(stepDelay, [] { eventBus().dispatch(Event::RestartGame{}); });
}

void UpdateUI::finish() {
    // Copied before the panel closes, because goOn may run much later, once the player has
    // consented, and must not touch the panel.
    Call<void()> onUpToDate = steps_.onUpToDate;
    uiManager().closeSilently(*this);
    auto goOn = [onUpToDate] {
        noteWaiting(false);
        onUpToDate();
    };
    if (UserProtocol::needsConsent()) UserProtocol::openUI(goOn);
    else goOn();
}

void UpdateUI::setUpdateProgress(const DownloadProgress& progress) {
    // Bytes lead while they are incomplete, then files: 20 of 80 files give 0.25. Without files
    // the bar stays at 0, which avoids dividing by zero.
    if (progress.bytes < progress.allBytes) {
        setTips(lang(textFetching) + " " + progress.amounts() + "  " + progress.speed());
        setProgress(double(progress.bytes) / double(progress.allBytes));
    } else {
        setTips(lang(textCounting) + " " + std::to_string(progress.files) + "/" + std::to_string(progress.allFiles));
        setProgress(progress.allFiles == 0 ? 0 : double(progress.files) / progress.allFiles);
    }
}
