#pragma once
// Preloads resources: first all files at once, then steps on the main thread, one per frame, or several if somebody
// waits for the end. A missing file is reported and counts as loaded.
//     sceneResLoader().prepare();
//     sceneResLoader().start([] { ... }, [](double part) { ... });

#include "core/game/MapConsts.h"
#include "platform/base/Call.h"
#include "platform/base/Ref.h"
#include "platform/base/Scope.h"

#include <set>
#include <string>
#include <vector>

namespace engine {
class Texture;
}

class Preloader {
public:
    Preloader();
    virtual ~Preloader();

    enum class Stays { onThisMap, always };  // how long the file stays in memory
    void addTexture(const std::string& path, Stays stays);
    void addCSprites(const std::vector<std::string>& paths, Stays stays);
    void addFirst(const std::vector<std::string>& paths);  // for this map; loaded before the others
    void addSyncInfo(Call<void()> step);                   // `step` runs on the main thread
    void addAudio(const std::string& sound);
    void loadOneEffect(int effect, Stays stays);  // also only adds files
    void loadOneSkill(int skill, Stays stays);

    // If a load is running, only the callbacks are replaced. `progress` gets numbers from 0 to 1.
    void start(Call<void()> finished = {}, Call<void(double)> progress = {});
    void onDisConnect() {  // the load goes on without callbacks
        finishCallback_ = {};
        progressCallback_ = {};
    }
    bool isFinished() const { return finished_; }  // all is loaded, and nothing was added since

protected:
    virtual void onFinish() {}

private:
    struct Item {
        std::string path;
        bool isMark = false, isFirst = false;
    };
    void startAsyncLoad();
    void startSyncLoad();
    void step();
    void finish();

    std::vector<Item> files_;
    std::vector<Ref<engine::Texture>> coming_;  // held here, because a load is dropped if nobody holds its texture
    std::vector<Call<void()>> syncList_;
    std::size_t total_ = 0, done_ = 0;  // count the files first, then the steps
    bool isLoading_ = false, finished_ = false;
    Call<void()> finishCallback_;
    Call<void(double)> progressCallback_;
    Scope loads_, ticks_;
};

// The resources that the title screen loads for the whole game.
class GameResLoader : public Preloader {
public:
    void prepare();  // only the first call adds anything

    void starAysncLoadSkeletonRes();     // in the background: the figures of the character creation
    void clearSkeletonResList();         // removes them from memory
    void startAsyncLoadCommonHeroRes();  // in the background: what all characters need in the world

private:
    bool prepared_ = false;
};

// The resources for entering the world or another map.
class SceneResLoader : public Preloader {
public:
    void prepare();  // for the main player at his current place

    void loadHeroRes();
    void addNearMapBlock();

private:
    void onFinish() override;
};

GameResLoader& gameResLoader();
SceneResLoader& sceneResLoader();
