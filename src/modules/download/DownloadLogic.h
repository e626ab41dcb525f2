#pragma once
// Is the installed content the one that a server wants? The hot update fills in how that is found out and made so;
// without it there is no other version than the one that is installed.

#include "core/Kept.h"
#include "platform/base/Call.h"

#include <cstdint>
#include <string>

struct DownloadLogic {  // moduleInfo<DownloadLogic>()
    std::string packageVersion = "1";
    std::int64_t lastCheckVersionTime = 0;  // of the last one that got an answer; 0: none
    bool isSecondaryUpdate = false;         // the content came from a server's own address
    Call<void(bool)> setSecondaryUpdate = [this](bool on) { isSecondaryUpdate = on; };

    // Where content and extension packs come from: a server's own address, or the whole one of the web service.
    Call<void(const std::string& url)> combineUpdateUrl, setUpdateUrl;
    Call<void()> stopDownload;

    using Answer = Call<void(bool ok, bool newest)>;
    Call<void(Answer)> checkVersion = [](Answer answer) { answer(true, true); };
    Call<void(Call<void()> finished)> openUpdateUI;  // over the title screen, whose records stay

    void reset() {}  // none of it hangs on the game server
};
