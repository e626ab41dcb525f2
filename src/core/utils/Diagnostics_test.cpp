/*
 * Checks how debugError follows the Debug setting, and which files extLists names for a pack. Both
 * tests change settings or rows in place, after creating a TestClient.
 */
#include "config/AudioRow.h"
#include "config/SceneRow.h"
#include "core/utils/Diagnostics.h"
#include "modules/download/ExtLists.h"
#include "tests/TestClient.h"

TEST(Diagnostics, DebugErrorsThrowOnlyInDebugMode) {
    TestClient game;
    config().Debug = false;
    EXPECT_NO_THROW(Common::debugError("odd"));
    config().Debug = true;
    EXPECT_THROW(Common::debugError("odd"), Error);
}

TEST(Diagnostics, ListsTheFilesOfEachPack) {
    TestClient game;
    auto& city = editRow(conf::scene().at(101));
    auto& click = editRow(conf::audio().at("ui_click"));
    city.ext = "ext1";
    click.name = "ext1";
    // The same sound twice, but the list expected below names its file once.
    click.res = {"tap", "tap"};
    EXPECT_THAT(Common::extLists("")["ext1"],
                testing::ElementsAre("map/" + std::to_string(city.resid) + "/front", "sound/tap.ogg"));
    city.ext = "ext9";
    EXPECT_THROW(Common::extLists(""), Error);
}
