#pragma once
// Fonts for tests, without a window.

#include "platform/engine/Files.h"
#include "platform/engine/Fonts.h"
#include "platform/engine/Frames.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <unistd.h>

namespace engine {

struct TextLayout : testing::Test {
    std::string folder = testing::TempDir() + "texts" + std::to_string(::getpid()) + "/";       // tests run side by side
    Files files{folder};
    Textures textures{files, nullptr};
    Frames frames{files, textures};
    std::unique_ptr<Fonts> fonts;

    TextLayout() {
        files.addSearchPath(folder);
        fonts = std::make_unique<Fonts>(files, textures, frames);
    }
    ~TextLayout() override { std::filesystem::remove_all(folder); }
};

} // namespace engine
