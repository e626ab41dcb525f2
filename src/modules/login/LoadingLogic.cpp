/*
 * Loads queued resources and reports progress from 0 to 1. The add functions collect texture files
 * and small steps; start loads the files asynchronously and then runs the steps from a timer, and
 * finish either begins another round for what was queued meanwhile or calls the callbacks. Adding
 * something clears finished_, so the next start loads again, while a start with nothing new ends
 * at once. One loader queues what the whole game needs, the other what the player's figure and
 * surroundings need.
 */
#include "modules/login/LoadingLogic.h"

#include "config/SceneRow.h"
#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/base/Shader.h"
#include "modules/login/Screens.h"
#include "modules/master/Master.h"
#include "platform/engine/Files.h"
#include "protocol/DressProtocol.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/ResManager.h"
#include "qkgame/define/FightDefine.h"

using ResManager::FileList;

// The files account for progress from 0 to 0.9, the steps for the remaining tenth.
static constexpr double filesShare = 0.9, tickSeconds = 0.01;
static constexpr std::size_t stepsWhenAwaited = 4;

Preloader::Preloader() = default;
Preloader::~Preloader() = default;

// ---- the list of resources

void Preloader::addTexture(const std::string& path, Stays stays) {
    finished_ = false;
    files_.push_back({.path = path, .isMark = stays == Stays::always});
}

void Preloader::addCSprites(const FileList& paths, Stays stays) {
    for (const std::string& path : paths) addTexture(path, stays);
}

void Preloader::addFirst(const FileList& paths) {
    for (const std::string& path : paths) {
        addTexture(path, Stays::onThisMap);
        // Marks the entry that addTexture has just appended, which gives it the front priority
        // when the load starts.
        files_.back().isFirst = true;
    }
}

// Steps run in the order of adding, but later and from a timer, so they must hold copies of what
// they use.
void Preloader::addSyncInfo(Call<void()> step) {
    finished_ = false;
    syncList_.push_back(std::move(step));
}

void Preloader::addAudio(const std::string& sound) {
    addSyncInfo([sound] { audioEngineManager().preloadEffect(sound); });
}

void Preloader::loadOneEffect(int effect, Stays stays) { addCSprites(ResManager::getEffectRes(effect), stays); }
void Preloader::loadOneSkill(int skill, Stays stays) { addCSprites(ResManager::getSkillRes(skill), stays); }

// ---- a load

void Preloader::start(Call<void()> finished, Call<void(double)> progress) {
    // The callbacks are replaced even during a load: a second start takes over the running load,
    // and the earlier callbacks are no longer called.
    finishCallback_ = std::move(finished);
    progressCallback_ = std::move(progress);
    if (isLoading_) return;
    if (finished_) {
        std::exchange(progressCallback_, {})(1);
        // The member is emptied before the call, so a callback that calls start again doesn't lose
        // the new one it sets.
        return std::exchange(finishCallback_, {})();
    }
    isLoading_ = true;
    progressCallback_(0);
    textures().fastMode(true);
    startAsyncLoad();
}

void Preloader::startAsyncLoad() {
    coming_.clear();
    // Emptying files_ here lets files added during the load gather for the next round.
    for (const Item& item : std::exchange(files_, {})) {
        if (!files().exists(item.path)) {
            warnOnce(item.path + " is not exist!");
            continue;
        }
        // A texture that is already cached isn't awaited, but it still gets its mark below.
        if (!textureCache().getTexture(item.path)) {
            int priority = item.isFirst ? ResourceLoader::PRIORITY_COMMON_FRONT : ResourceLoader::PRIORITY_COMMON;
            textureCache().addGTextureAsync(item.path, {}, priority);
            Ref<engine::Texture> texture = textures().get(item.path);
            // A path may be queued twice. Its texture must count once, as the load waits for one
            // callback per entry.
            if (!contains(coming_, texture)) coming_.push_back(texture);
        }
        if (item.isMark) textureCache().setGTextureMark(item.path);
    }
    total_ = coming_.size();
    done_ = 0;
    if (coming_.empty()) return startSyncLoad();
    // Looping over a copy keeps the loop valid whatever the callbacks do to coming_.
    for (const auto& texture : std::vector(coming_)) {
        texture->whenLoaded(loads_, [this](engine::Texture&) {
            // With four files the first reports 0.9 * 1 / 4 = 0.225. The last reports nothing
            // itself, since startSyncLoad reports the 0.9.
            if (++done_ == total_) startSyncLoad();
            else progressCallback_(filesShare * double(done_) / double(total_));
        });
    }
}

void Preloader::startSyncLoad() {
    // Fixes the number of steps for this round. Steps added while it runs lie beyond total_ and
    // wait for the next one. done_ is reused, now counting steps.
    total_ = syncList_.size();
    done_ = 0;
    progressCallback_(filesShare);
    timers().every(ticks_, tickSeconds, [this] { step(); });
}

void Preloader::step() {
    // The end comes one tick after the last step, and on the first tick if there are no steps.
    if (done_ == total_) return finish();
    // One step per frame keeps the title smooth. If somebody waits for the end, several are run.
    std::size_t next = std::min(total_, done_ + (finishCallback_ ? stepsWhenAwaited : 1));
    while (done_ < next) {
        // The step is copied out because it may add others, and a growing syncList_ would move the
        // function that is running.
        Call<void()> step = syncList_[done_++];
        guarded("loading", [&] { step(); });
        // After 4 of 10 steps this gives 0.9 + 0.1 * 4 / 10 = 0.94.
        progressCallback_(filesShare + (1 - filesShare) * double(done_) / double(total_));
    }
}

void Preloader::finish() {
    ticks_.end();
    // Removes only the steps that were run; those added meanwhile move to the front. isLoading_
    // stays true if another round follows.
    syncList_.erase(syncList_.begin(), syncList_.begin() + std::ptrdiff_t(total_));
    if (!files_.empty() || !syncList_.empty()) return startAsyncLoad();  // resources were added during the load
    coming_.clear();
    isLoading_ = false;
    // Both flags are set before the callbacks, so a callback that calls start finds this load
    // ended. Progress reaches 1 before the finish callback runs.
    finished_ = true;
    onFinish();
    std::exchange(progressCallback_, {})(1);
    std::exchange(finishCallback_, {})();
}

// ---- the whole game's resources

static constexpr const char* sheets[] = {"theme", "common", "pieces", "functions", "things", "skills", "fonts"};

static std::set<std::string> commonSounds() {
    std::set<std::string> sounds{Sound::BUTTON_CLICK,
                                 Sound::PANEL_OPEN,
                                 Sound::PANEL_CLOSE,
                                 Sound::COLLECT_EFFECT_ID,
                                 Sound::WIN,
                                 Sound::LOSE,
                                 Sound::OBTAIN,
                                 Sound::DUANZAO,
                                 Sound::ITEM_LEVEL_UP,
                                 Sound::MOVE,
                                 Sound::SHALLOW_WATER_MOVE,
                                 Sound::HORE_MOVE,
                                 Sound::SWIM_MOVE,
                                 Sound::JUMP_ON_FLOOR,
                                 Sound::JUMP_IN_WATER,
                                 Sound::QINGGONG_JUMP,
                                 Sound::QINGGONG_LAND,
                                 Sound::MAIL_COMEING,
                                 Sound::LEVEL_UP};
    for (int id : BattleDefine::PRELOAD_SKILL_ID_LIST) {
        const SkillRow* skill = conf::skill().find(id);
        if (!skill) continue;
        sounds.insert({skill->audio_attack.value_or("0"), skill->audio_hit.value_or("0")});
        for (const std::string& sound : skill->audio_spell.value_or(std::vector<std::string>())) sounds.insert(sound);
    }
    // Sounds missing in a skill's row were entered as "0" and are taken out here in one go. The
    // set has already dropped duplicates.
    sounds.erase("0");
    return sounds;
}

void GameResLoader::prepare() {
    // The list is queued once; later calls add nothing, so a following start can end at once.
    if (prepared_) return;
    prepared_ = true;
    // The numbered files of a sheet must follow each other without a gap, because the loop stops
    // at the first number that doesn't exist.
    for (const char* sheet : sheets) {
        std::string name = std::string("ui/sheets/") + sheet;
        addTexture(name + ".png", Stays::always);
        // Large sheets continue in theme2.png, theme3.png.
        for (int i = 2; files().exists(name + std::to_string(i) + ".png"); ++i) {
            addTexture(name + std::to_string(i) + ".png", Stays::always);
        }
    }
    for (int skill : BattleDefine::PRELOAD_SKILL_ID_LIST) loadOneSkill(skill, Stays::always);
    for (int effect : BattleDefine::PRELOAD_EFFECT_ID_LIST) loadOneEffect(effect, Stays::always);
    for (const std::string& screen : uiManager().screensToPrepare())
        addSyncInfo([screen] { uiManager().prepareUI(screen); });
    for (const std::string& sound : commonSounds()) addAudio(sound);
    for (const char* program : Shader::programs) addSyncInfo([program] { Shader::prepare(program); });
}

static FileList skeletonRes() { return {std::string(manSkeleton) + ".atlas", std::string(womanSkeleton) + ".atlas"}; }

void GameResLoader::starAysncLoadSkeletonRes() {
    for (const std::string& atlas : skeletonRes()) {
        textureCache().addGTextureAsync(atlas, {}, ResourceLoader::PRIORITY_COMMON);
        textureCache().setGTextureMark(atlas);
    }
}

void GameResLoader::clearSkeletonResList() {
    // Goes through the same list as the loading above, so whatever is loaded and marked there is
    // removed here.
    for (const std::string& atlas : skeletonRes()) textureCache().removeTexture(atlas);
}

// Shadows, the blades' effects, and the plain costumes, which other players wear if memory is short.
static FileList commonHeroRes() {
    FileList all;
    auto add = [&](const FileList& more) { all.insert(all.end(), more.begin(), more.end()); };
    for (int dress : {plainManDress, plainWomanDress}) add(ResManager::getHeroModelRes(dress));
    for (int sex : {SEX_MAN, SEX_WOMAN}) {
        add(ResManager::getShadowModelRes(sex));
        add(ResManager::getKnifeLightRes(sex));
    }
    return all;
}

void GameResLoader::startAsyncLoadCommonHeroRes() {
    // Bypasses the queue, so no progress is reported. When loadHeroRes queues the same files
    // later, those already cached are only marked.
    for (const std::string& file : commonHeroRes()) textureCache().addGTextureAsync(file, {});
}

// ---- a map's resources

void SceneResLoader::prepare() {
    // Unlike the game's list, this one is queued at each call, from the player's figure and
    // position at that moment, so the player's data must have arrived.
    loadHeroRes();
    addNearMapBlock();
}

// Ends the fast mode that start switched on.
void SceneResLoader::onFinish() { textures().fastMode(false); }

void SceneResLoader::loadHeroRes() {
    constexpr int plainWeapon = 1;
    const PlayerData& player = master().attributes();
    addCSprites(commonHeroRes(), Stays::always);
    addCSprites(ResManager::getHeroModelRes(int(player.dressId)), Stays::always);
    // A player whose armsFigure is 0 gets the model of weapon 1.
    addCSprites(ResManager::getWeaponModelRes(player.armsFigure ? int(player.armsFigure) : plainWeapon), Stays::always);
    addCSprites(ResManager::getWingModelRes(int(player.wingFigure)), Stays::always);
    addCSprites(ResManager::getSwimModelRes(int(player.sex)), Stays::always);
    addCSprites(ResManager::getMountModelRes(int(player.rideFigure)), Stays::always);
}

void SceneResLoader::addNearMapBlock() {
    const PlayerData& player = master().attributes();
    // Though queued last, the blocks around the player load with front priority. They get no mark,
    // unlike the figures above.
    addFirst(ResManager::getNearMapBlockRes(int(player.mapId), {float(player.x), float(player.y)}));
}

GameResLoader& gameResLoader() { return kept<GameResLoader>(); }
SceneResLoader& sceneResLoader() { return kept<SceneResLoader>(); }
