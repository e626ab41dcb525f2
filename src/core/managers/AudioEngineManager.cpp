/*
 * Plays effects and music by the ids of the audio table and remembers what should sound while
 * playing is paused or silenced. An id leads to one or more files, of which one is drawn at
 * random, and the engine's player gets its address. Effects return a handle for stopping them,
 * with 0 for none. Music is kept as a wish, so that it can be started again when the pause or
 * silence ends. SoundLoop builds on the effects and keeps one of them going over repeated calls.
 */
#include "core/managers/AudioEngineManager.h"

#include "config/AudioRow.h"
#include "config/SceneRow.h"
#include "core/Config.h"
#include "core/utils/Random.h"
#include "platform/base/Log.h"
#include "platform/engine/Audio.h"
#include "platform/formats/Paths.h"

#include <array>

static std::string rideSound(int step, const char* ending) {
    static constexpr std::array numbers{1, 3, 4, 5, 6, 7, 8, 9, 11};  // there are no sounds 2 and 10
    // Steps count from 1 without gaps, unlike the sounds: step 2 is sound 3 and step 9 is sound
    // 11. Other steps give an empty name.
    if (step < 1 || step > int(numbers.size())) return "";
    return "ride_" + std::to_string(numbers[std::size_t(step - 1)]) + ending;
}

std::string Sound::rideUpdate(int step) { return rideSound(step, "_update"); }
std::string Sound::rideJiao(int step) { return rideSound(step, "_jiao"); }
std::string Sound::rideXiao(int step) { return step < 1 || step > 9 ? "" : "ride_xiao_" + std::to_string(step); }

std::vector<std::string> AudioEngineManager::getAllAudioFileUrl(const std::string& id) {
    const AudioRow* row = conf::audio().find(id);
    // An empty list must fail here, because getAudioFileUrl() draws from it and needs at least one
    // entry.
    require(row && !row->res.empty(), "音效" + id + "没有配置");
    std::vector<std::string> urls;
    for (const std::string& name : row->res) urls.push_back(paths::sound(name));
    return urls;
}

AudioEngineManager::File AudioEngineManager::getAudioFileUrl(const std::string& id) {
    std::vector<std::string> urls = getAllAudioFileUrl(id);
    return {urls[std::size_t(dice().between(0, int(urls.size()) - 1))],
            conf::audio().at(id).loop == IS_LOOP ? Loop::yes : Loop::no};
}

AudioEngineManager::AudioEngineManager(engine::Audio& player) : player_(player) {
    setMusicVolume(DEFAULT_BG_MUSIC_VOLUME);
}

// These tunes often come together, as when a quest brings a new level. That of the level is heard to its end; each other
// one fades out the one before.
static bool isFanfare(const std::string& id) {
    return id == Sound::QUEST_DONE || id == Sound::OBTAIN || id == Sound::WIN || id == Sound::LEVEL_UP;
}

int AudioEngineManager::playEffect(const std::string& id, float volume) {
    // An unknown id is silently skipped here, whereas getAudioFileUrl() would fail on it.
    if (isPauseEffect() || !conf::audio().find(id)) return 0;
    bool isTune = isFanfare(id);
    // While the tune of a new level sounds, further tunes are dropped, even a second one of its
    // kind. Other effects aren't affected.
    if (isTune && player_.isEffectPlaying(levelUp_)) return 0;
    File file = getAudioFileUrl(id);
    if (config().Debug) Log::detail("sound " + file.url);
    int handle = player_.playEffect(file.url, file.loop, volume);
    // The new tune is stored and the previous one stopped in one step. If the player hands out the
    // same handle again, stopping it would end the tune just begun.
    if (isTune && handle != fanfare_) stopEffect(std::exchange(fanfare_, handle));
    if (id == Sound::LEVEL_UP) levelUp_ = handle;
    return handle;
}

void AudioEngineManager::stopEffect(int handle) { player_.stopEffect(handle); }
void AudioEngineManager::stopAllEffects() {
    // The count tells each SoundLoop that its handle has become stale.
    ++stops_;
    player_.stopAllEffects();
}
void AudioEngineManager::preloadEffect(const std::string& id) {
    for (const std::string& url : getAllAudioFileUrl(id)) player_.preloadEffect(url);
}

void AudioEngineManager::pauseAllEffects() {
    // The effects are stopped, not held: a SoundLoop has to start its sound anew by a later
    // play().
    effectsPaused_ = true;
    stopAllEffects();
}

// Can be called again and again with the id wanted now: the same id goes on, another replaces it,
// and an empty one ends the sound.
void SoundLoop::play(const std::string& id) {
    if (id.empty() && id_.empty()) return;
    AudioEngineManager& audio = audioEngineManager();
    // Takes over the current count and compares it with the one seen before. If they differ, the
    // handle is forgotten, so the same id is started again below.
    if (std::exchange(stops_, audio.getStops()) != audio.getStops()) handle_ = 0;  // stopped with all others
    // With handle 0 the last attempt played nothing, so each call tries again.
    if (id == id_ && handle_) return;
    audio.stopEffect(handle_);
    id_ = id;
    handle_ = id.empty() ? 0 : audio.playEffect(id);
}

void AudioEngineManager::playMusic(const std::optional<std::string>& id) {
    if (music_ != id) tune_.reset();  // otherwise the same tune goes on, as after a lost connection
    music_ = id;
    playTune();
}

void AudioEngineManager::playTune() {
    if (!music_ || isPauseMusic()) return;
    // The file is drawn once per choice of music and kept, so that resuming doesn't switch to
    // another of its files.
    if (!tune_) tune_ = getAudioFileUrl(*music_);
    player_.playMusic(tune_->url, tune_->loop);
}

void AudioEngineManager::playMapMusic(int mapId) {
    const SceneRow* map = conf::scene().find(mapId);
    // On a map that is unknown or has no music of its own, the current tune goes on.
    if (map && !map->music.empty()) playMusic(map->music);
}

void AudioEngineManager::stopMusic(bool release) { player_.stopMusic(release); }

void AudioEngineManager::pauseMusic() {
    musicPaused_ = true;
    player_.pauseMusic();
}

void AudioEngineManager::resumeMusic() {
    musicPaused_ = false;
    // The pause is lifted even during silence, and setSilent(false) then starts the music.
    if (silent_) return;
    player_.resumeMusic();
    // Needed for music that was chosen during the pause, when playMusic() only noted it.
    playTune();
}

// Leaves musicPaused_ alone, so music paused before the silence stays paused after it. The flag
// must be set before resumeMusic() is called, which would otherwise return early.
void AudioEngineManager::setSilent(bool on) {
    silent_ = on;
    if (on) {
        stopAllEffects();
        player_.pauseMusic();
    } else if (!musicPaused_) {
        resumeMusic();
    }
}

void AudioEngineManager::setMusicVolume(float volume) { player_.setMusicVolume(volume); }
float AudioEngineManager::getMusicVolume() const { return player_.getMusicVolume(); }
