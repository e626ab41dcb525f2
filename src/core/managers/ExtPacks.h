#pragma once
// Extension packs: models, effects and maps that are downloaded after the installation. While its pack is missing, a
// row's `replaceId` is used. The download module sets `hasExt`; without it, no pack is missing.

#include "platform/base/Call.h"

#include <string>

namespace Event {
struct ExtReady {
    std::string ext;
};
}

struct ExtPacks {
    Call<bool(const std::string& ext)> hasExt = [](const std::string&) { return true; };
};

ExtPacks& extPacks();
void notifyPackArrived(const std::string& ext);  // files that were missing before are loaded again

template <class Row> bool isExtMissing(const Row& row) { return !row.ext.empty() && !extPacks().hasExt(row.ext); }
