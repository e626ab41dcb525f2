/*
 * Asks fontconfig for the files of one font family and returns the heaviest one's path, or an
 * empty string if there is none. Everything that fontconfig allocates here is freed before the
 * return.
 */
#include "platform/engine/InstalledFont.h"

#include <fontconfig/fontconfig.h>

namespace engine {

std::string installedFont() {
    // not fontconfig's shared configuration, which is never freed
    FcConfig* fonts = FcInitLoadConfigAndFonts();
    FcPattern* wanted = FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, "LXGW WenKai", nullptr);
    FcObjectSet* asked = FcObjectSetBuild(FC_FILE, FC_WEIGHT, nullptr);
    FcFontSet* found = FcFontList(fonts, wanted, asked);
    std::string heaviest;
    double max = -1;
    for (int i = 0; i < found->nfont; ++i) {
        FcChar8* file = nullptr;
        double weight = 0;
        FcPatternGetString(found->fonts[i], FC_FILE, 0, &file);
        FcPatternGetDouble(found->fonts[i], FC_WEIGHT, 0, &weight);
        // Starting at -1 lets a font of weight 0 win too; among equals the first stays.
        if (weight <= max) continue;
        max = weight;
        // Copied, because `file` points into `found`.
        heaviest = reinterpret_cast<const char*>(file);
    }
    FcFontSetDestroy(found);
    FcObjectSetDestroy(asked);
    FcPatternDestroy(wanted);
    FcConfigDestroy(fonts);
    return heaviest;
}

}  // namespace engine
