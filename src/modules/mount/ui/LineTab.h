#pragma once

#include "core/frames/TabFrame.h"
#include "core/utils/Lang.h"
#include "modules/mount/MountDefine.h"

// The tab of a growth line, in each window that has one for every line. The page is the window's own.
inline TabCnf tabOfLine(const MountKind& kind) {
    return {.pageName = kind.funStr,
            .tabName = lang(kind.name),
            .norImg = std::string(kind.tabPicture) + "_nl",
            .choImg = std::string(kind.tabPicture) + "_dn",
            .openFunc = [&kind] { return kind.isOpen(); }};
}
