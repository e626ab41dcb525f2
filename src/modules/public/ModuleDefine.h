#pragma once
// From which level a feature may be used. Names are those that the features give themselves.

#include <string_view>

namespace ModuleDefine {

int getOpenLv(std::string_view feature);         // the feature must exist
bool isModuleOpened(std::string_view feature);   // true for one that doesn't
bool checkModuleOpen(std::string_view feature);  // and says so when it isn't

}
