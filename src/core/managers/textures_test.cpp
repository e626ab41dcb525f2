/*
 * Checks the texture cache with small pictures written for each test. ask() requests one
 * asynchronously, and its callback appends a word to `told`, which thus records who was answered
 * and in what order. pixels() finishes the loading and measures what the textures have grown by
 * since the test began.
 */
#include "core/managers/TextureCache.h"
#include "tests/OnStage.h"

struct WorldPictures : OnStage {
    TextureCache& cache = textureCache();
    std::string told;
    std::size_t before = textures().bytes();

    void ask(const std::string& path, const char* who) {
        cache.addGTextureAsync(path, [this, who](engine::Texture&) { told += who; });
    }
    // The comma operator runs loadAll() first, so pending pictures count too. At 4 bytes a pixel,
    // a 10 x 10 picture adds 400 bytes and gives 100.
    std::size_t pixels() { return loadAll(), (textures().bytes() - before) / 4; }
};

TEST_F(WorldPictures, AFileIsLoadedOnceForAllRequests) {
    std::string tile = writePicture("tile.png", 10, 10);
    ask(tile, "a"), ask(tile, "b");
    EXPECT_EQ(cache.getTexture(tile), nullptr);
    EXPECT_EQ(pixels(), 100u);
    ask(tile, "c");
    EXPECT_EQ(told, "abc");
    ask("missing.png", "d");
    loadAll();
    // A file that can't be loaded still answers its request, though no texture is stored for it.
    EXPECT_EQ(told, "abcd");
    EXPECT_EQ(cache.getTexture("missing.png"), nullptr);
}

TEST_F(WorldPictures, APictureDroppedWhileLoadingCallsNobody) {
    std::string tile = writePicture("tile.png", 10, 10);
    ask(tile, "removed");
    cache.removeTexture(tile);
    EXPECT_EQ(pixels(), 0u);
    ask(tile, "swept");
    cache.removeAllTempTexture();
    EXPECT_EQ(pixels(), 0u);
    ask(tile, "left");
    textureCache().clearScene();
    ask(tile, "next map");
    EXPECT_EQ(pixels(), 100u);
    EXPECT_EQ(told, "next map");
}

TEST_F(WorldPictures, AChangeOfMapKeepsMarkedAndNeededPictures) {
    std::string hero = writePicture("hero.png", 1, 1), next = writePicture("next.png", 10, 1),
                tile = writePicture("tile.png", 10, 10);
    for (const std::string& path : {hero, next, tile}) cache.addGTextureSync(path);
    cache.setGTextureMark(hero);
    EXPECT_THROW(cache.setGTextureMark("unknown.png"), Error);
    cache.removeAllTempTexture({next});
    // The marked hero (1 pixel) and the needed next (10) stay, which makes 11; the 100 of the tile
    // are gone.
    EXPECT_EQ(pixels(), 11u);

    cache.delAllGTextureMark();
    cache.removeAllTempTexture();
    EXPECT_EQ(pixels(), 0u);
}
