/*
 * Checks that a settings file overrides single fields, that errors name the file but hide its
 * values, and that a damaged user file is renamed.
 */
#include "core/Config.h"

#include "platform/base/Errors.h"
#include "platform/engine/Files.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

static_assert(recordIsWhole<Config>());

TEST(Config, SettingsOverrideSingleKeysAndErrorsHideValues) {
    TempFolder folder;
    std::string file = folder.path + "/settings.json";
    engine::writeFile(file, R"({"Debug": true, "HttpKey": "k", "SvrGroupList": [{"gid": 4, "name": "四"}]})");
    // This content folder doesn't exist, so only the user's file is applied.
    Config config = readConfig(folder.path + "/none", folder.path);
    EXPECT_TRUE(config.Debug);
    EXPECT_EQ(config.HttpKey.reveal(), "k");
    EXPECT_EQ(config.SvrGroupList.at(0).name, "四");
    EXPECT_EQ(config.FPS, 60);

    // An unknown key, a wrong type, an unclosed string, and an array instead of an object. 12345
    // is the value that no message may show.
    for (const char* text : {R"({"Debgu": true})", R"({"HttpKey": 12345})", R"({"HttpKey": "12345)", "[]"}) {
        engine::writeFile(file, text);
        try {
            overlay(config, file);
            ADD_FAILURE() << text;
        } catch (const Error& error) {
            EXPECT_TRUE(std::string_view(error.what()).starts_with(file)) << error.what();
            EXPECT_EQ(std::string_view(error.what()).find("12345"), std::string_view::npos) << error.what();
        }
    }
}

TEST(Config, ADamagedFileIsPutAside) {
    TempFolder folder;
    // The byte ff can't occur in UTF-8 and the object is cut off, so this doesn't parse.
    engine::writeFile(folder / "settings.json", "\xff{\"Debug");
    EXPECT_FALSE(readConfig(folder / "none", folder.path).Debug);
    EXPECT_EQ(engine::listFiles(folder.path), std::vector<std::string>{"settings.json.damaged"});
}
