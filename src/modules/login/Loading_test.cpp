/*
 * Checks the preloader, the loading screen and the lists of model and map files. The loader tests
 * add files and steps, let the simulated texture loads end through `finishLoads`, and then look at
 * what the texture cache still holds after a map change. The screen tests only let time pass and
 * watch the bar or the door. The last two compare lists of paths with small model tables and with
 * the size of a map.
 */
#include "config/FrameRow.h"
#include "core/managers/ExtPacks.h"
#include "core/ui/Progress.h"
#include "core/utils/CellText.h"
#include "modules/login/LoadingLogic.h"
#include "modules/login/ui/LoadingUI.h"
#include "modules/master/Master.h"
#include "platform/base/PackageFile.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/ResManager.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

using testing::DoubleEq;
using testing::ElementsAre;
using namespace ResManager;

static const std::string one = "ui/login/man.png", other = "ui/login/woman.png";

// Ends the texture loads first and then runs half a second of frames, because the steps on the
// main thread begin only after the files.
static void finishLoads(TestClient& game) {
    textures().finish();
    game.run(0.5);
}

TEST(Preloader, FilesTakeNineTenthsAndStepsTheRest) {
    TestClient game;
    Preloader loader;
    std::vector<double> progress;
    std::string log;
    textureCache().addGTextureSync("ui/login/dice.png");
    for (const std::string& file : {one, other, one, std::string("ui/login/dice.png"), std::string("ui/gone.png")}) {
        auto stays = file == one ? Preloader::Stays::always : Preloader::Stays::onThisMap;
        loader.addTexture(file, stays);  // one file twice, one loaded already, one missing: two are left to load
    }
    for (const char* step : {"a", "b"}) loader.addSyncInfo([&log, step] { log += step; });
    // Starts the load with a callback that must never run: the next line replaces it while the
    // load is still going on, so " first" is missing from the log.
    loader.start([&] { log += " first"; });
    loader.start([&] { log += " second"; }, [&](double part) { progress.push_back(part); });
    finishLoads(game);
    // Two files share 0.9, which gives 0.45 and 0.9; two steps share the remaining 0.1, which
    // gives 0.95 and 1. The fifth number is one more 1 at the end.
    EXPECT_THAT(progress, ElementsAre(DoubleEq(0.45), DoubleEq(0.9), DoubleEq(0.95), DoubleEq(1), 1));
    EXPECT_EQ(log, "ab second");

    // Nothing was added since the end, so the callback runs inside `start`, before any frame.
    loader.start([&] { log += " at once"; });
    EXPECT_EQ(log, "ab second at once");
    textureCache().removeAllTempTexture();  // as when the player changes maps
    EXPECT_TRUE(textureCache().getTexture(one));
    EXPECT_FALSE(textureCache().getTexture(other));
}

TEST(Preloader, EndsEvenIfTheCacheReleasesItsFiles) {
    TestClient game;
    Preloader loader;
    loader.addTexture(one, Preloader::Stays::onThisMap);
    loader.start();
    // Empties the cache while the file is still coming. The loader holds the texture itself, so
    // the load isn't dropped and the end is still reached.
    textureCache().clearScene();
    textureCache().removeAllTempTexture();
    game.run(0.01);
    finishLoads(game);
    EXPECT_TRUE(loader.isFinished());
}

TEST(Preloader, TheHeroStaysInMemoryWhenTheMapChanges) {
    TestGame game;
    PlayerData& player = master().attributes();
    player.dressId = 21010002;
    // Taken before the load, to know which blocks belong to the player's place; they must be there
    // afterwards and leave with the map.
    FileList ground = getNearMapBlockRes(int(player.mapId), {float(player.x), float(player.y)});
    sceneResLoader().prepare();
    sceneResLoader().start();
    finishLoads(game);
    ASSERT_FALSE(ground.empty());
    for (const std::string& block : ground) EXPECT_TRUE(textureCache().getTexture(block)) << block;
    textureCache().removeAllTempTexture();
    EXPECT_FALSE(textureCache().getTexture(ground[0]));
    // Unlike the ground, these outlive the map change: the worn dress, a second dress, and the
    // weapon, swimming and blade light files.
    for (const FileList& kept : {getHeroModelRes(21010002), getHeroModelRes(21010010), getWeaponModelRes(1),
                                 getSwimModelRes(int(player.sex)), getKnifeLightRes(SEX_WOMAN)}) {
        EXPECT_TRUE(textureCache().getTexture(kept.at(0))) << kept[0];
    }
}

TEST(LoadingScreen, TheBarMovesWithoutProgressButNeverReachesTheEnd) {
    TestGame game;
    uiManager().openUI(Screen::LoadingUI, {});
    auto& bar = static_cast<Progress&>(game.hand.find("LoadingUI/bottom/progress"));
    // A minute in twelve parts, with no load started on the screen. The bar must grow in each part
    // and still stay below 100.
    for (int i = 0; i < 12; ++i) {
        double before = bar.getPercent();
        game.run(5);
        EXPECT_GT(bar.getPercent(), before);
    }
    EXPECT_LT(bar.getPercent(), 100);
}

TEST(LoadingScreen, AGateClosesForAMomentAndOpens) {
    TestGame game;
    bool behind = false;
    uiManager().openUI(Screen::LoadingUI, {.isDoor = true, .callBack = [&] { behind = true; }});
    // The callback has to run between 0.2 and 0.5 seconds, while the closed door still hides the
    // change behind it.
    game.run(0.2);
    EXPECT_FALSE(behind);
    game.run(0.3);
    EXPECT_TRUE(behind && uiManager().isUIOpened(Screen::LoadingUI));
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::LoadingUI));
}

TEST(ResManager, NamesAModelsFilesOrThoseOfItsSubstitute) {
    TestClient game;
    std::vector<FrameRow> models{{.id = 1000, .frame = {{.name = "attack_5", .fileNum = 2}}},
                                 {.id = 1004, .ext = "ext2", .replaceId = 1005, .frame = {{.name = "stand"}}},
                                 {.id = 1005, .ext = "ext3", .replaceId = 1000, .frame = {{.name = "move"}}}};
    game.readTablesAnew();
    // Answers one path with the table above and passes the others on to the previous reader, which
    // the lambda keeps as its own copy; a reference would make it call itself.
    game.client.tables.read = [&, read = game.client.tables.read](const std::string& path) {
        return path == "config/frame.table" ? packed(tableOf(models)) : read(path);
    };
    // `fileNum` is 2, so the action has two numbered files. The front half has its own name with a
    // 2 before the 14, and a single file without a number.
    const FileList plain{"model/1000/100014_1.csprite", "model/1000/100014_2.csprite"};
    EXPECT_EQ(getModelRes(1000), plain);
    EXPECT_EQ(getModelRes(1000, ModelHalf::front), FileList{"model/1000/1000214.csprite"});
    EXPECT_EQ(getModelRes(77), FileList{});

    constexpr int dress = 21010002;  // this dress has model 1004
    // The pack of 1004 is absent and that of 1005 is there, so the search stops at the first
    // substitute.
    extPacks().hasExt = [](const std::string& ext) { return ext == "ext3"; };
    EXPECT_EQ(getHeroModelRes(dress), FileList{"model/1005/100502.csprite"});
    // Without packs the chain goes on from 1004 over 1005 to 1000, which needs none.
    extPacks().hasExt = [](const std::string&) { return false; };
    EXPECT_EQ(getHeroModelRes(dress), plain);
    // With packs switched off, nothing is replaced and 1004 gives its own file.
    config().IsExt = false;
    EXPECT_EQ(getHeroModelRes(dress), FileList{"model/1004/100401.csprite"});
}

TEST(ResManager, BlocksEndAtTheMapsEdge) {
    TestClient game;
    const MapRecord& map = getMapConfigData(101);
    MapBlock last = getBlockByPixel(map, {1e6, 1e6});
    // Blocks are 256 wide and count from 1, so the last column is the width divided by 256 and
    // rounded up: a width of 1000 gives 1255 / 256 = 4. The far point is held back to that block.
    EXPECT_EQ(last.column, (map.width + 255) / 256);
    EXPECT_EQ(getNearMapBlockRes(101, {0, 0}).front(), "map/101/front/pic1_1.csprite");
    EXPECT_EQ(getNearMapBlockRes(101, {float(map.width), float(map.height)}).back(),
              "map/101/front/pic" + std::to_string(last.column) + "_" + std::to_string(last.row) + ".csprite");
}
