#pragma once
// The pages of the older character window, in the order of their tabs.

#include "config/FuncOpenDefine.h"
#include "core/frames/PageHost.h"
#include "modules/master/ClosedEntry.h"

struct CharPage {
    std::string name;
    ClosedEntry entry;
    std::optional<SYSFUNCDEFINE> function = {};
    PageKind kind = {};  // none: no feature has added it
    Call<bool()> showRedDot = {};
};

std::vector<CharPage>& charPages();
CharPage* charPage(const std::string& pageName);  // nullptr: unknown name
bool isOpenEntry(const std::string& pageName);
