#pragma once
// Extension packs: models, effects and maps that are downloaded after the installation. While a pack is missing, its
// maps are blurred, and other models and effects are shown (`replaceId`). The download module sets `hasExt`.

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
