// Sound, and voice clips made by the encoder that the mixer must understand. SDL's dummy device plays in real time.

#include "platform/engine/Audio.h"

#include "platform/engine/Files.h"
#include "platform/zr/Ogg.h"
#include "tests/TempFolder.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cmath>
#include <thread>

using namespace engine;
using namespace std::chrono_literals;

struct AudioTest : testing::Test {
    AudioTest() {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        std::string samples;
        for (int i = 0; i < 1601; ++i) {  // a tenth of a second; the last step isn't full
            int sample = int(std::sin(i * 0.2) * 20000);
            samples += char(sample);
            samples += char(sample >> 8);
        }
        writeFile(temp / "a.pcm", samples);
        EXPECT_TRUE(zr::pcm2ogg(temp / "a.pcm", temp / "a.ogg", 400, 1));
        writeFile(temp / "damaged.ogg", "OggS and nothing more");
        writeFile(temp / "empty.ogg", "");
        files.addSearchPath(temp.path);
    }

    TempFolder temp;
    Files files{temp / "user"};
};

TEST_F(AudioTest, PlaysAVoiceClipToItsEnd) {
    EXPECT_FALSE(zr::pcm2ogg(temp / "missing.pcm", temp / "b.ogg", 400, 1));
    EXPECT_FALSE(files.exists("b.ogg"));

    Audio audio(files);
    int once = audio.playEffect("a.ogg", false), loop = audio.playEffect("a.ogg", true);
    EXPECT_TRUE(audio.isEffectPlaying(once));
    for (int i = 0; i < 200 && audio.isEffectPlaying(once); ++i) std::this_thread::sleep_for(10ms);
    EXPECT_FALSE(audio.isEffectPlaying(once));
    EXPECT_TRUE(audio.isEffectPlaying(loop));
    audio.stopEffect(once);
    EXPECT_TRUE(audio.isEffectPlaying(loop));
    audio.stopEffect(loop);
    EXPECT_FALSE(audio.isEffectPlaying(loop));
}

TEST_F(AudioTest, NeverStopsTheGame) {
    for (bool device : {true, false}) {
        Audio audio(files, device);
        std::vector<std::string> played;
        audio.onPlay = [&](const std::string& path) { played.push_back(path); };
        audio.setMusicVolume(0.7f);
        for (std::string path : {"a.ogg", "missing.ogg", "damaged.ogg", "empty.ogg"}) {
            audio.playMusic(path, true);
            audio.pauseMusic();
            audio.stopMusic();
            audio.resumeMusic();
            audio.preloadEffect(path);
            EXPECT_GT(audio.playEffect(path, true), 0);
        }
        audio.stopMusic(true);
        audio.stopEffect(12345);
        EXPECT_EQ(audio.getMusicVolume(), 0.7f);
        EXPECT_EQ(played.size(), 8u);
    }
}
