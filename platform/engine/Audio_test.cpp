// These tests wait for sounds, as SDL's dummy and disk devices play in real time.

#include "platform/engine/Audio.h"

#include "platform/engine/Files.h"
#include "platform/engine/Limiter.h"
#include "platform/zr/Ogg.h"
#include "tests/RealTime.h"
#include "tests/TempFolder.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <numbers>

using namespace engine;
using namespace std::chrono_literals;

// SDL reads the driver's name when audio opens, so it is set before a test makes its Audio.
// `files` is built from `temp` and destroyed before it, so keep their order.
struct AudioTest : testing::Test {
    AudioTest() {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        std::string samples;
        for (int i = 0; i < 1601; ++i) {  // 0.1 s: four full steps of the encoder, and one sample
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
    int once = audio.playEffect("a.ogg", Loop::no), loop = audio.playEffect("a.ogg", Loop::yes);
    EXPECT_TRUE(audio.isEffectPlaying(once));
    EXPECT_TRUE(untilReally([] {}, [&] { return !audio.isEffectPlaying(once); }));
    EXPECT_TRUE(audio.isEffectPlaying(loop));
    audio.stopEffect(once);
    EXPECT_TRUE(audio.isEffectPlaying(loop));
    audio.stopEffect(loop);
    EXPECT_FALSE(audio.isEffectPlaying(loop));
}

TEST_F(AudioTest, AnEffectIsntRepeatedWithinAMoment) {
    Audio audio(files);
    int first = 0;
    auto begin = [&] { first = audio.playEffect("a.ogg", Loop::no, 0.2f); };
    // Getting the id of `first` back means that no second sound began. The first call is part of
    // the wait, because a slow machine can lose the moment between the two calls.
    EXPECT_TRUE(untilReally(begin, [&] { return audio.playEffect("a.ogg", Loop::no) == first; }));
    EXPECT_NE(audio.playEffect("a.ogg", Loop::yes), first);
    // The clip lasts 100 ms, so `first` may still sound after 70 ms: the new id must come from the
    // time that has passed, not from the clip's end.
    std::this_thread::sleep_for(70ms);
    EXPECT_NE(audio.playEffect("a.ogg", Loop::no), first);
}

TEST_F(AudioTest, AnEffectPlaysOnceItsMissingFileHasArrived) {
    Audio audio(files);
    int early = audio.playEffect("late.ogg", Loop::yes);
    // Waits until the missing file has ended the effect, though it loops. The failure must not be
    // remembered, or the file written next would stay silent.
    EXPECT_TRUE(untilReally([] {}, [&] { return !audio.isEffectPlaying(early); }));
    writeFile(temp / "late.ogg", readFile(temp / "a.ogg"));
    EXPECT_TRUE(audio.isEffectPlaying(audio.playEffect("late.ogg", Loop::yes)));
}

TEST_F(AudioTest, AStoppedEffectCanStartAgainAtOnce) {
    Audio audio(files);
    // The next call comes within the moment in which repeats are dropped. If a stop didn't end
    // that moment, the caller would get the id of a stopped effect.
    audio.stopEffect(audio.playEffect("a.ogg", Loop::no));
    EXPECT_TRUE(audio.isEffectPlaying(audio.playEffect("a.ogg", Loop::no)));
    audio.stopAllEffects();
    EXPECT_TRUE(audio.isEffectPlaying(audio.playEffect("a.ogg", Loop::no)));
}

// Lets SDL's disk driver write the mixed sound to a file, which the tests read back. The base
// constructor has just chosen the dummy driver; this one overrides it before an Audio exists.
struct Recorded : AudioTest {
    Recorded() {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", (temp / "heard.raw").c_str(), 1);
        // A loud mark, then a quieter tone that is longer than any test.
        std::string samples;
        for (int i = 0; i < 20 * 16000; ++i) {
            // A step of pi / 16 gives 32 samples a wave: 500 Hz at 16000 samples a second. The
            // mark is the first 800 samples, 50 ms, at 28000 / 32768 = 0.85 of full scale; the
            // rest is at 0.27. The 0.6 in marks() lies between them.
            int sample = int(std::sin(i * std::numbers::pi / 16) * (i < 800 ? 28000 : 9000));
            samples += char(sample);
            samples += char(sample >> 8);
        }
        writeFile(temp / "tone.pcm", samples);
        zr::pcm2ogg(temp / "tone.pcm", temp / "tone.ogg", 400, 1);
        writeFile(temp / "tune.ogg", readFile(temp / "tone.ogg"));
    }
    ~Recorded() override { unsetenv("SDL_DISKAUDIOFILE"); }

    // Plays for `time`, and until as much is recorded: the mixer may be late.
    void run(Audio& audio, std::chrono::milliseconds time) const {
        auto end = std::chrono::steady_clock::now() + time;
        std::size_t length = heard().size() + std::size_t(time.count()) * 44100 / 1000;
        auto isOver = [&] { return std::chrono::steady_clock::now() >= end && heard().size() >= length; };
        EXPECT_TRUE(untilReally([&] { audio.poll(); }, isOver));
    }
    std::vector<float> heard() const {  // the left channel
        std::string bytes = readFile(temp / "heard.raw");
        // Two channels of 4-byte floats make 8 bytes. The division drops a frame that is only
        // partly written.
        std::vector<float> samples(bytes.size() / 8);
        for (std::size_t i = 0; i < samples.size(); ++i) std::memcpy(&samples[i], &bytes[i * 8], sizeof(float));
        return samples;
    }
    // Counts how often a sound began. After a hit it skips 0.1 s, twice the mark's length, so the
    // waves of one mark count once. Marks that start closer together would count as one too.
    int marks() const {
        constexpr std::size_t apart = 4410;
        int count = 0;
        std::vector<float> samples = heard();
        for (std::size_t i = 0; i < samples.size(); ++i) {
            if (samples[i] < 0.6f) continue;
            ++count;
            i += apart;
        }
        return count;
    }
};

TEST_F(Recorded, ManyAtOnceDontClipAndNothingBreaksOff) {
    {
        Audio audio(files);
        for (int i = 0; i < 8; ++i) audio.playEffect("tone.ogg", Loop::yes);
        EXPECT_TRUE(untilReally([] {}, [&] { return marks() > 0; }));  // the effects are decoded
        run(audio, 400ms);
        audio.stopAllEffects();
        run(audio, 300ms);
    }
    std::vector<float> samples = heard();
    float loudest = 0, widestStep = 0;
    for (std::size_t i = 1; i < samples.size(); ++i) {
        loudest = std::max(loudest, std::abs(samples[i]));
        widestStep = std::max(widestStep, std::abs(samples[i] - samples[i - 1]));
    }
    EXPECT_GT(loudest, 0.7f);
    EXPECT_LE(loudest, Limiter::ceiling + 0.001f);
    // At 500 Hz, a full-scale wave changes by at most 2 * pi * 500 / 44100 = 0.07 between samples.
    // A tone cut off near its peak would jump much further.
    EXPECT_LT(widestStep, 0.12f) << "a click";
    EXPECT_EQ(samples.back(), 0);
}

// A restart would play the mark again, so a single mark proves that the same music went on, even
// across the pause.
TEST_F(Recorded, TheSameMusicGoesOnAndAnotherReplacesIt) {
    {
        Audio audio(files);
        audio.playMusic("tone.ogg", Loop::yes);
        run(audio, 200ms);
        audio.playMusic("tone.ogg", Loop::yes);
        audio.pauseMusic();
        run(audio, 500ms);
        audio.resumeMusic();
        audio.playMusic("tone.ogg", Loop::yes);
        run(audio, 100ms);
    }
    EXPECT_EQ(marks(), 1);
    {
        // A new Audio starts the recording afresh, so the two marks are those of tone.ogg and
        // tune.ogg.
        Audio audio(files);
        audio.playMusic("tone.ogg", Loop::yes);
        run(audio, 200ms);
        audio.playMusic("tune.ogg", Loop::yes);
        run(audio, 600ms);
    }
    EXPECT_EQ(marks(), 2);
}

TEST(Limiter, TurnsDownOnlyWhatIsTooLoud) {
    Limiter limiter(1);
    std::vector<float> samples(44100);
    for (std::size_t i = 0; i < samples.size(); ++i) {
        float level = i > 10000 && i < 12000 ? 4 : 0.5f;
        samples[i] = level * std::sin(float(i) * 0.05f);
    }
    std::vector<float> heard = samples;
    for (std::size_t i = 0; i < heard.size(); i += 441) limiter.process(&heard[i], 441);
    // The limiter's output comes 256 samples after its input, so output i belongs to input i -
    // 256.
    constexpr std::size_t late = 256;
    for (std::size_t i = late; i < heard.size(); ++i) {
        ASSERT_LE(std::abs(heard[i]), Limiter::ceiling + 0.001f) << i;
        // Around the loud part, samples 10001 to 11999, the volume may be falling or recovering,
        // so only the ceiling is checked there.
        bool isFarFromLoud = i < 9500 || i > 40000;
        if (isFarFromLoud) ASSERT_NEAR(heard[i], samples[i - late], 0.001f) << i;
    }
}

TEST_F(AudioTest, NeverStopsTheGame) {
    for (bool device : {true, false}) {
        Audio audio(files, device);
        std::vector<std::string> played;
        audio.onPlay = [&](const std::string& path) { played.push_back(path); };
        audio.setMusicVolume(0.7f);
        for (std::string path : {"a.ogg", "missing.ogg", "damaged.ogg", "empty.ogg"}) {
            audio.playMusic(path, Loop::yes);
            audio.pauseMusic();
            audio.stopMusic();
            audio.resumeMusic();
            audio.preloadEffect(path);
            EXPECT_GT(audio.playEffect(path, Loop::yes), 0);
        }
        audio.stopMusic(true);
        audio.stopEffect(12345);
        EXPECT_EQ(audio.getMusicVolume(), 0.7f);
        // Four files, each played once as music and once as an effect. Preloading isn't reported,
        // but broken files or a missing device don't prevent the report.
        EXPECT_EQ(played.size(), 8u);
    }
}
