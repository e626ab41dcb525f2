/*
 * Asks the audio manager of a test client for music and effects and compares the paths that reach
 * the engine's onPlay hook with the expected ones. The fixture appends each path and a space to
 * one string, and heard() hands that string over and empties it, so a check sees only what was
 * played since the last call.
 */
#include "config/AudioRow.h"
#include "core/Platform.h"
#include "platform/engine/Audio.h"
#include "platform/engine/Files.h"
#include "tests/Camera.h"
#include "tests/TestClient.h"

struct Sounds : testing::Test {
    Sounds() {
        audio().onPlay = [this](const std::string& path) { played += path + ' '; };
    }
    std::string heard() { return std::exchange(played, {}); }

    TestClient game;
    // A reference into game, which therefore has to be declared first.
    AudioEngineManager& manager = game.client.audio;
    std::string played;
};

TEST_F(Sounds, MusicRequestedDuringAPauseStartsAfterIt) {
    // The space matches what the hook adds after each path.
    std::string title = AudioEngineManager::getAudioFileUrl(Sound::LOGIN_BG_MUSIC_ID).url + ' ';
    manager.playMusic(Sound::DEFAULT_BG_MUSIC_ID);
    EXPECT_NE(heard(), "");
    manager.pauseMusic();
    manager.playMusic(Sound::LOGIN_BG_MUSIC_ID);
    EXPECT_EQ(heard(), "");
    manager.resumeMusic();
    EXPECT_EQ(heard(), title);

    manager.playMusic(std::nullopt);  // the current music continues, but doesn't start again
    manager.pauseMusic();
    manager.resumeMusic();
    EXPECT_EQ(heard(), "");
    EXPECT_THROW(manager.playMusic("no such music"), Error);
}

TEST(Tunes, ThatOfANewLevelIsHeardToItsEnd) {
    // Declared before the client, so it exists while the client is built and outlives it.
    Camera withSound{320, 180};
    TestClient game;
    AudioEngineManager& manager = game.client.audio;
    // The second effect cuts off the first. While it plays, a further request gets 0, which stands
    // for no sound.
    int quest = manager.playEffect(Sound::QUEST_DONE), level = manager.playEffect(Sound::LEVEL_UP);
    EXPECT_FALSE(audio().isEffectPlaying(quest));
    EXPECT_EQ(manager.playEffect(Sound::OBTAIN), 0);
    EXPECT_TRUE(audio().isEffectPlaying(level));
}

TEST_F(Sounds, MusicThatIsAskedForAgainKeepsItsTune) {
    std::string battle = "108";
    manager.playMusic(battle);
    std::string tune = heard();
    // A single repeat could match by chance if the file were picked at random, so it asks 20
    // times.
    for (int i = 0; i < 20; ++i) {
        manager.playMusic(battle);
        EXPECT_EQ(heard(), tune);
    }
}

TEST_F(Sounds, StepsAreHeardAgainAfterTheBackground) {
    SoundLoop steps;
    steps.play(Sound::MOVE);
    std::string walk = heard();
    manager.setSilent(true);
    manager.setSilent(false);
    steps.play(Sound::MOVE);
    EXPECT_EQ(heard(), walk);
}

TEST_F(Sounds, EffectsAreSilentWhilePausedAndWithoutARecord) {
    EXPECT_GT(manager.playEffect(Sound::BUTTON_CLICK), 0);
    EXPECT_EQ(manager.playEffect("no such sound"), 0);
    // This also empties the string, so the check during the pause can't see the click from before.
    EXPECT_NE(heard(), "");
    manager.pauseAllEffects();
    EXPECT_EQ(manager.playEffect(Sound::BUTTON_CLICK), 0);
    EXPECT_EQ(heard(), "");
    manager.resumeAllEffects();
    EXPECT_GT(manager.playEffect(Sound::BUTTON_CLICK), 0);
    // Playing an unknown sound only returns 0, but preloading one throws.
    EXPECT_THROW(manager.preloadEffect("no such sound"), Error);
}

TEST_F(Sounds, EachHasItsFiles) {
    for (const AudioRow& row : conf::audio().rows()) {
        for (const std::string& url : manager.getAllAudioFileUrl(row.id)) EXPECT_TRUE(files().exists(url)) << url;
    }
    // Nine steps with three kinds of id make 27 records that must exist.
    for (int step = 1; step <= 9; ++step) {
        for (auto sound : {Sound::rideUpdate, Sound::rideJiao, Sound::rideXiao}) {
            EXPECT_TRUE(conf::audio().find(sound(step))) << sound(step);
        }
    }
    EXPECT_EQ(manager.getAudioFileUrl(Sound::MOVE).loop, Loop::yes);
    EXPECT_EQ(manager.getAudioFileUrl(Sound::LEVEL_UP).loop, Loop::no);
}
