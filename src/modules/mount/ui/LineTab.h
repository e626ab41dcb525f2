#pragma once

#include "core/frames/TabFrame.h"
#include "core/utils/Lang.h"
#include "modules/mount/MountDefine.h"

// The tab of a growth line, for all windows with a tab for each line. The window adds its own page.
inline TabCnf tabOfLine(const MountKind& kind) {
    return {.pageName = kind.funStr,
            .tabName = lang(kind.name),
            .norImg = std::string(kind.tabPicture) + "_nl",
            .choImg = std::string(kind.tabPicture) + "_dn",
            .openFunc = [&kind] { return kind.isOpen(); }};
}
