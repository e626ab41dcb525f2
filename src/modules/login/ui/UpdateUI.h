#pragma once

#include "modules/login/ui/LoadingUI.h"

struct DownloadProgress;

// The first screen of each start, and what the title opens when it finds new content. As far as it is asked to, it gets
// the update address, checks the version, fetches the first extension packs, and then the update, after which the
// client restarts. With nothing to update it closes and calls on. A step that fails is told, and repeated when the
// player says so.
class UpdateUI : public LoadingUI {
public:
    using LoadingUI::LoadingUI;
    void onShow(const UpdateSteps& steps);

private:
    void onHide() override;
    void later(void (UpdateUI::*step)());
    Call<void()> whileOpen(void (UpdateUI::*step)());
    void askToRetry(int text, void (UpdateUI::*step)());

    void begin();
    void requestUpdateUrl();
    void finishWebUpdate();
    void checkVersion();
    void starFirstDownloadCheck();
    void downloadFirstPacks();
    void versionKnown();
    void diffFile();
    void download();
    void saveDownload();
    void finish();
    void setUpdateProgress(const DownloadProgress& progress);

    UpdateSteps steps_;
    bool isNewest_ = false;
    bool isAskDownload_ = false;  // he has been told how much mobile data it takes
    Scope firstPacks_;
};
