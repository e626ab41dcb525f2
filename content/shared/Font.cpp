/*
 * Looks up the font once per process; if none was found, each call fails until a restart.
 */
#include "content/shared/Font.h"

#include "platform/base/Errors.h"
#include "platform/engine/InstalledFont.h"

namespace content {

const std::string& fontFile() {
    static const std::string file = engine::installedFont();
    if (file.empty()) fail("this system has no font \"LXGW WenKai\": install the package fonts-lxgw-wenkai");
    return file;
}

}
