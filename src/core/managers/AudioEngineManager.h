#pragma once
// Plays music and effects by their id in the table "audio". Both are paused separately. When music resumes, the last
// requested music starts.

#include "core/Current.h"
#include "platform/base/Loop.h"

#include <optional>
#include <string>
#include <vector>

namespace Sound {
inline constexpr const char* LOGIN_BG_MUSIC_ID = "214";
inline constexpr const char* DEFAULT_BG_MUSIC_ID = "106";
inline constexpr const char* BUTTON_CLICK = "ui_click";
inline constexpr const char* PANEL_OPEN = "ui_erji_open";
inline constexpr const char* PANEL_CLOSE = "ui_erji_close";
inline constexpr const char* CRAETE_ROLE_MALE = "chuangjue_nan";
inline constexpr const char* CRAETE_ROLE_FEMALE = "chuangjue_nv";
inline constexpr const char* COLLECT_EFFECT_ID = "caiji";
inline constexpr const char* WIN = "ui_youwin";
inline constexpr const char* LOSE = "ui_youlose";
inline constexpr const char* OBTAIN = "ui_win";
inline constexpr const char* DupSuccess = "JG_qiao_10";
inline constexpr const char* DUANZAO = "ui_duanzao";
inline constexpr const char* ITEM_LEVEL_UP = "ui_item_level_up";
inline constexpr const char* EQUIP_STRENGTH_SCUESS = "qh_cg";
inline constexpr const char* EQUIP_STRENGTH_FAIL = "qh_sb";
inline constexpr const char* EQUIP_COMPOSE = "ui_hecheng";
inline constexpr const char* EQUIP_INLAY = "ui_xiangqian";
inline constexpr const char* EQUIP_MELTING = "ui_ronglian";
inline constexpr const char* GAME_START = "youxikaishi";
inline constexpr const char* MOVE = "walk";
inline constexpr const char* SHALLOW_WATER_MOVE = "move_shallow";
inline constexpr const char* HORE_MOVE = "ride7";
inline constexpr const char* SWIM_MOVE = "youyong";
inline constexpr const char* JUMP_ON_FLOOR = "jump_on_floor";
inline constexpr const char* JUMP_IN_WATER = "jump_in_water";
inline constexpr const char* QINGGONG_JUMP = "50000";
inline constexpr const char* QINGGONG_LAND = "qinggong_land";
inline constexpr const char* MAIL_COMEING = "ui_mail";
inline constexpr const char* LEVEL_UP = "ui_level_up";
inline constexpr const char* QUEST_DONE = "quest_done";
inline constexpr const char* REFUSED = "refused";
inline constexpr const char* INTO_BAG = "into_bag";
inline constexpr const char* DEATH = "12";
inline constexpr const char* CLAWS = "claws";
inline constexpr const char* LOADING_DOOR = "loading_door";
inline constexpr const char* YANHUA = "firework";

// For the big steps 1 to 9; "" for others.
std::string rideUpdate(int step);  // a mount reaches this step
std::string rideJiao(int step);    // the mount's cry
std::string rideXiao(int step);    // the cry of a pet's mount
}

namespace engine {
class Audio;
}

class AudioEngineManager : public Current<AudioEngineManager> {
public:
    explicit AudioEngineManager(engine::Audio& player);

    static constexpr float DEFAULT_BG_MUSIC_VOLUME = 0.7f;

    int playEffect(const std::string& id, float volume = 1);  // a handle for stopEffect; 0: nothing plays
    void stopEffect(int handle);
    void stopAllEffects();
    int getStops() const { return stops_; }  // how often all effects were stopped at once
    void preloadEffect(const std::string& id);
    void pauseAllEffects();  // stops them; none plays until resumeAllEffects()
    void resumeAllEffects() { effectsPaused_ = false; }
    bool isPauseEffect() const { return effectsPaused_ || silent_; }

    void playMusic(const std::optional<std::string>& id);
    void playMapMusic(int mapId);
    void stopMusic(bool release = false);  // release: at once, without fading
    void pauseMusic();
    void resumeMusic();
    bool isPauseMusic() const { return musicPaused_ || silent_; }

    void setSilent(bool on);  // mutes effects and music, even if they are resumed meanwhile

    void setMusicVolume(float volume);
    float getMusicVolume() const;
    float getEffectsVolume() const { return effectsVolume_; }

    struct File {
        std::string url;
        Loop loop = Loop::no;
    };
    static File getAudioFileUrl(const std::string& id);  // one of its files, at random; throws for an unknown id
    static std::vector<std::string> getAllAudioFileUrl(const std::string& id);

private:
    engine::Audio& player_;
    void playTune();

    std::optional<std::string> music_;  // the last one requested, even if it couldn't be played
    std::optional<File> tune_;          // the file that was picked for music_
    bool musicPaused_ = false, effectsPaused_ = false, silent_ = false;
    float effectsVolume_ = 1;
    int stops_ = 0;
    int fanfare_ = 0, levelUp_ = 0;  // the handles of the latest ones
};

inline AudioEngineManager& audioEngineManager() { return AudioEngineManager::current(); }

// A looping effect that follows a state, such as a player's steps. Call play() with each change or frame: the same
// sound continues, another one replaces it.
class SoundLoop {
public:
    SoundLoop() = default;
    SoundLoop(const SoundLoop&) = delete;
    ~SoundLoop() { play(""); }
    void play(const std::string& id);  // "": none

private:
    std::string id_;
    int handle_ = 0, stops_ = 0;
};
