#include "config/AudioRow.h"
#include "config/SceneRow.h"
#include "core/utils/Diagnostics.h"
#include "core/utils/ExtLists.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "tests/TestClient.h"

TEST(Diagnostics, OnlyDevelopersStumble) {
    TestClient game;
    config().Debug = false;
    EXPECT_NO_THROW(Common::debugError("odd"));
    EXPECT_FALSE(Common::debugAssert(false, "odd"));
    config().Debug = true;
    EXPECT_THROW(Common::debugError("odd"), Error);
    EXPECT_THROW(Common::debugAssert(false, "odd"), Error);
    EXPECT_TRUE(Common::debugAssert(true, "odd"));
}

TEST(Diagnostics, ValuesAsATree) {
    EXPECT_EQ(Common::valueTree(parseJson(R"({"bag": {"a": 1, "b": "x"}, "ids": [7, true]})")), "+bag+a [1]\n"
                                                                                                "|   +b [x]\n"
                                                                                                "+ids+1 [7]\n"
                                                                                                "    +2 [true]");
}

TEST(Diagnostics, ListsWhatAPackHolds) {
    TestClient game;
    auto& city = const_cast<SceneRow&>(conf::scene().at(101));
    auto& click = const_cast<AudioRow&>(conf::audio().at("ui_click"));
    city.ext = "ext1", click.name = "ext1", click.res = {"tap", "tap"};
    Common::buildExtCfgJson();
    EXPECT_EQ(parseJson(engine::readFile(files().writablePath() + "ios_ext_cfg.json"))["ext1"],
              Value(Value::List{"res_ios/map/" + std::to_string(city.resid) + "/front", "res_ios/sound/tap.ogg"}));
    city.ext = "ext9";
    EXPECT_THROW(Common::buildExtCfgJson(), Error);
}
