/*
 * Preloads textures, sounds and screens in two phases. start() requests the queued files, each
 * finished one calls loaded(), and the last of them starts a timer whose ticks run the queued
 * steps through step() until finish() reports the end. The functions further down fill three
 * separate loaders, for the game, the scene and common figures. Files and steps should be queued
 * before start(), although files that come during a load get another pass.
 */
#include "modules/master/LoadingLogic.h"

#include "config/SceneRow.h"
#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/managers/EffectManager.h"
#include "modules/master/Master.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/ResManager.h"

#include <set>

static constexpr double filesShare = 0.9, tickSeconds = 0.01;

void Preloader::addFile(const std::string& path, bool isMark, bool isFirst) {
    // Clears the finished state, so that the next start() really loads instead of reporting 1 at
    // once.
    finishedOnce_ = false;
    files_.push_back({path, isMark, isFirst});
}

void Preloader::addFiles(const std::vector<std::string>& paths, bool isMark, bool isFirst) {
    for (const std::string& path : paths) addFile(path, isMark, isFirst);
}

void Preloader::addSyncInfo(Call<void()> step) {
    finishedOnce_ = false;
    steps_.push_back(std::move(step));
}

void Preloader::tell(double part) { progress_(part); }

void Preloader::start(Call<void()> finished, Call<void(double)> progress) {
    finished_ = std::move(finished);
    progress_ = std::move(progress);
    if (starting_) return;
    if (finishedOnce_) {
        tell(1);
        // Emptied before the call, so the callback can itself call start() with a new one without
        // losing it.
        return std::exchange(finished_, {})();
    }
    starting_ = true;
    done_ = 0;
    tell(0);
    textures().fastMode(true);
    std::vector<Item> wanted;
    std::set<std::string> known;
    // Takes the queue away, so files added from now on gather in files_ for the next pass.
    for (Item& item : std::exchange(files_, {})) {
        // A path queued twice is loaded once, with the flags of its first entry.
        if (!known.insert(item.path).second) continue;
        loaded_.insert(item.path);
        if (!textureCache().getTexture(item.path)) wanted.push_back(std::move(item));
        else if (item.isMark) textureCache().setGTextureMark(item.path);
    }
    // With 3 files the total is 4. The extra call of loaded() after the loop keeps the count from
    // filling up while requests are still being made, and with no files it alone leads on to the
    // steps.
    total_ = wanted.size() + 1;                         // one for having asked for all of them
    for (const Item& item : wanted) {
        int priority = item.isFirst ? ResourceLoader::PRIORITY_COMMON_FRONT : ResourceLoader::PRIORITY_COMMON;
        textureCache().addGTextureAsync(item.path, {}, priority);
        if (item.isMark) textureCache().setGTextureMark(item.path);
        textures().load(item.path, priority)->whenLoaded(loads_, [this](engine::Texture&) { loaded(); });
    }
    loaded();
}

void Preloader::loaded() {
    // Files fill the first 0.9 of the progress: 2 of 4 done gives 0.45.
    tell(filesShare * double(++done_) / double(total_));
    if (done_ < total_) return;
    // From here both counters count steps. total_ is fixed now, so steps added later aren't part
    // of this pass.
    total_ = steps_.size();
    done_ = 0;
    timers().every(ticks_, tickSeconds, [this] { step(); });
}

void Preloader::step() {
    // Checked before a step is run, so the load ends one tick after the last step, and with no
    // steps the division below is never reached.
    if (done_ == total_) return finish();
    // Copied out because a step may call addSyncInfo, which can move the vector's contents while
    // the step runs. done_ advances first, so no step is repeated.
    Call<void()> step = steps_[done_++];
    guarded("loading", [&] { step(); });
    // Steps fill the last tenth: 2 of 5 done gives 0.9 + 0.1 * 2 / 5 = 0.94.
    tell(filesShare + (1 - filesShare) * double(done_) / double(total_));
}

void Preloader::finish() {
    ticks_.end();
    // Removes just the steps of this pass; those added since then move to the front.
    steps_.erase(steps_.begin(), steps_.begin() + std::ptrdiff_t(total_));
    starting_ = false;
    // starting_ must be false by now, or start() would return without loading. The same callbacks
    // go on to the next pass, whose progress begins at 0 again.
    if (!files_.empty()) return start(finished_, progress_);    // they came in the meantime
    finishedOnce_ = true;
    textures().fastMode(false);
    tell(1);
    progress_ = {};
    // Both callbacks are cleared before the call, so one that starts another load keeps the
    // callbacks it sets.
    std::exchange(finished_, {})();
}

void Preloader::removeAllTempTexture() const { textureCache().removeAllTempTexture(loaded_); }

// ---- what is loaded

static constexpr int PRELOAD_EFFECT_ID_LIST[] = {32002, 30046, 30142};
static constexpr int PRELOAD_SKILL_ID_LIST[] = {2, 3, 4, 5, 7, 8, 9};
static constexpr const char* sheets[] = {"theme", "common", "common2", "pieces", "functions", "things", "fonts"};

static std::set<std::string> commonSounds() {
    std::set<std::string> sounds{Sound::BUTTON_CLICK, Sound::PANEL_OPEN, Sound::PANEL_CLOSE, Sound::COLLECT_EFFECT_ID,
        Sound::WIN, Sound::LOSE, Sound::OBTAIN, Sound::DUANZAO, Sound::ITEM_LEVEL_UP, Sound::MOVE,
        Sound::SHALLOW_WATER_MOVE, Sound::HORE_MOVE, Sound::SWIM_MOVE, Sound::JUMP_ON_FLOOR, Sound::JUMP_IN_WATER,
        Sound::QINGGONG_JUMP, Sound::QINGGONG_LAND, Sound::MAIL_COMEING, Sound::LEVEL_UP};
    for (int id : PRELOAD_SKILL_ID_LIST) {
        const SkillRow* skill = conf::skill().find(id);
        if (!skill) continue;
        // "0" stands for no sound, also where the row has no value; it is erased once after the
        // loop.
        sounds.insert({skill->audio_attack.value_or("0"), skill->audio_hit.value_or("0")});
        for (const std::string& sound : skill->audio_spell.value_or(std::vector<std::string>())) sounds.insert(sound);
    }
    sounds.erase("0");
    return sounds;
}

static void prepareGameRes(Preloader& loader) {
    for (const char* sheet : sheets) loader.addFile(std::string("ui/sheets/") + sheet + ".png", true);
    for (int skill : PRELOAD_SKILL_ID_LIST) loader.addFiles(ResManager::getSkillRes(skill), true);
    for (int effect : PRELOAD_EFFECT_ID_LIST) {
        loader.addFile(EffectManager::getEffectRes(EffectManager::getReplaceId(effect)), true);
    }
    for (const std::string& screen : uiManager().prepared()) {
        // Captures the name by value, since the step runs long after this loop has ended.
        loader.addSyncInfo([screen] { uiManager().prepareUI(screen); });
    }
    for (const std::string& sound : commonSounds()) {
        loader.addSyncInfo([sound] { audioEngineManager().preloadEffect(sound); });
    }
}

struct GameRes {
    // The queue is filled on construction, so whoever gets this loader only has to start it.
    GameRes() { prepareGameRes(loader); }
    Preloader loader;
};
struct SceneRes { Preloader loader; };
struct CommonRes { Preloader loader; };

template <class Res> static Preloader& loaderOf() {
    // The type's number is the key, so each Res has its own loader, with its own queue and
    // progress.
    return kept().get<Res>(typeNumber<Res>(), [] { return Res(); }).loader;
}
Preloader& gameResLoader() { return loaderOf<GameRes>(); }
Preloader& sceneResLoader() { return loaderOf<SceneRes>(); }

// What others wear where memory is short, and what belongs to any man and any woman.
void loadCommonSceneRes() {
    constexpr int plainMan = 21010001, plainWoman = 21010010, plainWeapon = 1;
    Preloader& loader = loaderOf<CommonRes>();
    for (int dress : {plainMan, plainWoman}) loader.addFiles(ResManager::getHeroModelRes(dress), true);
    loader.addFiles(ResManager::getWeaponModelRes(plainWeapon), true);
    for (int sex : {SEX_MAN, SEX_WOMAN}) {
        loader.addFiles(ResManager::getSwimModelRes(sex), true);
        loader.addFiles(ResManager::getShadowModelRes(sex), true);
        loader.addFiles(ResManager::getKnifeLightRes(sex), true);
    }
    loader.start();
}

void prepareSceneRes() {
    Preloader& loader = sceneResLoader();
    const PlayerData& player = master().attributes();
    // Map blocks aren't marked and can go when the map is left; the player's own models below are
    // marked and stay.
    loader.addFiles(ResManager::getNearMapBlockRes(int(player.mapId), {float(player.x), float(player.y)}), false, true);
    loader.addFiles(ResManager::getHeroModelRes(int(player.dressId)), true, true);
    // Without a weapon figure, 0 becomes 1, the plain weapon that loadCommonSceneRes loads too.
    loader.addFiles(ResManager::getWeaponModelRes(std::max(1, int(player.armsFigure))), true, true);
    loader.addFiles(ResManager::getWingModelRes(int(player.wingFigure)), true, true);
    loader.addFiles(ResManager::getMountModelRes(int(player.rideFigure)), true, true);
}

struct TalkSounds { std::vector<std::string> loaded; };

void loadNpc(int mapId) {
    auto& loaded = kept().get<TalkSounds>(typeNumber<TalkSounds>(), [] { return TalkSounds(); }).loaded;
    // The old list is emptied before the scene is looked up, so an unknown map leaves nothing
    // behind to unload a second time.
    for (const std::string& sound : std::exchange(loaded, {})) audioEngineManager().unloadEffect(sound);
    const SceneRow* scene = conf::scene().find(mapId);
    if (!scene) return;
    for (const SceneNpc& npc : scene->npc) {
        for (int sound : npc.talkaudios) loaded.push_back(std::to_string(sound));
    }
    for (const std::string& sound : loaded) audioEngineManager().preloadEffect(sound);
}
