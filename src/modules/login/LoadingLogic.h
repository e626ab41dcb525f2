#pragma once
// Loads ahead what will be needed soon: first all files at once, then steps that take the main thread, one a frame or,
// while somebody waits for the end, a few.
// A file that is missing is reported and counts as done, so that a load always ends.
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

    // Marked files stay in memory when a map is left; first ones come before the others.
    void addTexture(const std::string& path, bool isMark, bool isFirst = false);
    void addCSprites(const std::vector<std::string>& paths, bool isMark, bool isFirst = false);
    void addSyncInfo(Call<void()> step);
    void addAudio(const std::string& sound);
    void loadOneEffect(int effect, bool isMark);
    void loadOneSkill(int skill, bool isMark);

    // While it is loading, a second call only takes over who is told. `progress` gets numbers from 0 to 1.
    void start(Call<void()> finished = {}, Call<void(double)> progress = {});
    void onDisConnect() { finishCallback_ = {}, progressCallback_ = {}; }  // loads on, and tells nobody
    bool isFinished() const { return finished_; }                          // all is loaded, and nothing was added since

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
    std::vector<Ref<engine::Texture>> coming_;  // held, since a load that nobody holds never ends
    std::vector<Call<void()>> syncList_;
    std::size_t total_ = 0, done_ = 0;  // of the files, then of the steps
    bool starting_ = false, finished_ = false;
    Call<void()> finishCallback_;
    Call<void(double)> progressCallback_;
    Scope loads_, ticks_;
};

// What the whole game needs; the title screen loads it.
class GameResLoader : public Preloader {
public:
    void prepare();  // once in a run

    // Nobody waits for these.
    void starAysncLoadSkeletonRes();  // the figures that a new player chooses from
    void clearSkeletonResList();
    void startAsyncLoadCommonHeroRes();  // the part of entering the world that is the same for everybody

private:
    bool prepared_ = false;
};

// What entering the world, or another map, needs.
class SceneResLoader : public Preloader {
public:
    void prepare();  // for the main player, where he stands now

    void loadHeroRes();
    void addNearMapBlock();

private:
    void onFinish() override;
};

GameResLoader& gameResLoader();
SceneResLoader& sceneResLoader();
