#pragma once
// Extension packs: models, effects and maps that come after the installation. While one is missing, its rows'
// `replaceId` stands in for them. The hot update tells which are here; without it all are.

#include "platform/base/Call.h"

#include <string>

namespace Event {
// This pack has come: its files can be used.
struct ExtReady {
    std::string ext;
};
}

struct ExtPacks {
    Call<bool(const std::string& ext)> hasExt = [](const std::string&) { return true; };
};

ExtPacks& extPacks();
void tellArrival(const std::string& ext);  // what was asked for in vain before is asked for again

template <class Row> bool isExtMissing(const Row& row) { return !row.ext.empty() && !extPacks().hasExt(row.ext); }
