#pragma once

#include "core/frames/TabFrame.h"
#include "core/utils/Lang.h"
#include "modules/mount/MountDefine.h"

// For all windows with a tab for each growth line. The window adds its own page.
inline TabCnf tabOfLine(const MountKind& kind) {
    return {.pageName = kind.funStr,
            .tabName = lang(kind.name),
            .norImg = std::string(kind.tabPicture) + "_nl",
            .choImg = std::string(kind.tabPicture) + "_dn",
            .openFunc = [&kind] { return kind.isOpen(); }};
}
