#pragma once

#include "modules/login/ui/LoadingUI.h"

struct DownloadProgress;

// The first screen of each start; the title also opens it when there is new content. It checks the version, fetches the
// first extension packs and then the update, and restarts the client. Without an update, it only closes.
class UpdateUI : public LoadingUI {
public:
    using LoadingUI::LoadingUI;
    void onShow(const UpdateSteps& steps);

private:
    void onHide() override;
    void later(void (UpdateUI::*step)());
    Call<void()> whileOpen(void (UpdateUI::*step)());
    void showMessageThen(int text, void (UpdateUI::*step)());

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
    bool isRetry_ = false;  // retries no longer warn of mobile data
    Scope firstPacks_;
};
