#include "content/shared/Font.h"

#include "platform/base/Errors.h"

#include <fontconfig/fontconfig.h>

namespace content {

static std::string heaviestOf(const char* family) {
    FcPattern* wanted = FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, family, nullptr);
    FcObjectSet* asked = FcObjectSetBuild(FC_FILE, FC_WEIGHT, nullptr);
    FcFontSet* found = FcFontList(nullptr, wanted, asked);
    std::string heaviest;
    double most = -1;
    for (int i = 0; i < found->nfont; ++i) {
        FcChar8* file = nullptr;
        double weight = 0;
        FcPatternGetString(found->fonts[i], FC_FILE, 0, &file);
        FcPatternGetDouble(found->fonts[i], FC_WEIGHT, 0, &weight);
        if (weight <= most) continue;
        most = weight;
        heaviest = reinterpret_cast<const char*>(file);
    }
    FcFontSetDestroy(found);
    FcObjectSetDestroy(asked);
    FcPatternDestroy(wanted);
    return heaviest;
}

const std::string& fontFile() {
    static const std::string file = heaviestOf("LXGW WenKai");
    if (file.empty()) fail("this system has no font \"LXGW WenKai\": install the package fonts-lxgw-wenkai");
    return file;
}

}
