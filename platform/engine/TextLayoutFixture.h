/*
 * Builds files, textures, frames and fonts one upon the other over a temporary folder, with no
 * graphics device.
 */
#pragma once
// Fonts for tests, without a window.

#include "platform/engine/Files.h"
#include "platform/engine/Fonts.h"
#include "platform/engine/Frames.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace engine {

struct TextLayout : testing::Test {
    TempFolder temporary;
    std::string folder = temporary / "";
    Files files{folder};
    Textures textures{files, nullptr};
    Frames frames{files, textures};
    // Declared last, so that the fonts are destroyed before the members they were made from.
    std::unique_ptr<Fonts> fonts;

    TextLayout() {
        files.addSearchPath(folder);
        fonts = std::make_unique<Fonts>(files, textures, frames);
    }
};

}  // namespace engine
