#include "core/managers/AudioEngineManager.h"

#include "config/AudioRow.h"
#include "config/SceneRow.h"
#include "core/utils/Random.h"
#include "platform/engine/Audio.h"

#include <array>

// ---- a mount's sounds; their numbers skip 2 and 10

static std::string rideSound(int step, const char* ending) {
    static constexpr std::array numbers{1, 3, 4, 5, 6, 7, 8, 9, 11};
    if (step < 1 || step > int(numbers.size())) return "";
    return "ride_" + std::to_string(numbers[std::size_t(step - 1)]) + ending;
}

std::string Sound::rideUpdate(int step) { return rideSound(step, "_update"); }
std::string Sound::rideJiao(int step) { return rideSound(step, "_jiao"); }
std::string Sound::rideXiao(int step) { return step < 1 || step > 9 ? "" : "ride_xiao_" + std::to_string(step); }

// ---- files

static std::string fileOf(const std::string& name) { return "sound/" + name + ".ogg"; }

static const AudioRow& sound(const std::string& id) {
    const AudioRow* row = conf::audio().find(id);
    require(row && !row->res.empty(), "音效" + id + "没有配置");
    return *row;
}

static std::string pick(const AudioRow& row) {
    return fileOf(row.res[std::size_t(dice().between(0, int(row.res.size()) - 1))]);
}

AudioEngineManager::AudioEngineManager(engine::Audio& player) : player_(player) { setMusicVolume(DEFAULT_BG_MUSIC_VOLUME); }

// ---- effects

int AudioEngineManager::playEffect(const std::string& id) {
    if (effectsPaused_) return 0;
    const AudioRow* row = conf::audio().find(id);
    return row && !row->res.empty() ? player_.playEffect(pick(*row), row->loop == 1) : 0;
}

void AudioEngineManager::stopEffect(int handle) { player_.stopEffect(handle); }
void AudioEngineManager::stopAllEffects() { player_.stopAllEffects(); }
void AudioEngineManager::preloadEffect(const std::string& id) {
    for (const std::string& name : sound(id).res) player_.preloadEffect(fileOf(name));
}
void AudioEngineManager::unloadEffect(const std::string& id) {
    for (const std::string& name : sound(id).res) player_.unloadEffect(fileOf(name));
}

void AudioEngineManager::pauseAllEffects() {
    effectsPaused_ = true;
    player_.stopAllEffects();
}

void AudioEngineManager::setEffectsVolume(float volume) {
    effectsVolume_ = volume;
    player_.setEffectsVolume(volume);
}

// ---- music

void AudioEngineManager::playMusic(const std::optional<std::string>& id) {
    music_ = id;
    if (!id || musicPaused_) return;
    const AudioRow& row = sound(*id);
    player_.playMusic(pick(row), row.loop == 1);
}

void AudioEngineManager::playMapMusic(int mapId) {
    const SceneRow* map = conf::scene().find(mapId);
    if (map && !map->music.empty()) playMusic(map->music);
}

void AudioEngineManager::stopMusic() { player_.stopMusic(); }

void AudioEngineManager::pauseMusic() {
    musicPaused_ = true;
    player_.pauseMusic();
}

void AudioEngineManager::resumeMusic() {
    musicPaused_ = false;
    player_.resumeMusic();
    if (music_) playMusic(std::string(*music_));
}

void AudioEngineManager::setMusicVolume(float volume) { player_.setMusicVolume(volume); }
float AudioEngineManager::getMusicVolume() const { return player_.getMusicVolume(); }
