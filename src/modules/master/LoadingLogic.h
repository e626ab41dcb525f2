#pragma once
// Loads ahead what will be needed soon: first all files at once, then steps that take the main thread, one a frame.
// A file that is missing counts as done, so that a load always ends.

#include "platform/base/Call.h"
#include "platform/base/Scope.h"

#include <set>
#include <string>
#include <vector>

class Preloader {
public:
    // Marked ones stay in memory when a map is left; first ones come before the others.
    void addFile(const std::string& path, bool isMark, bool isFirst = false);
    void addFiles(const std::vector<std::string>& paths, bool isMark, bool isFirst = false);
    void addSyncInfo(Call<void()> step);

    // While it is loading, a second call only takes over who is told. `progress` gets numbers from 0 to 1.
    void start(Call<void()> finished = {}, Call<void(double)> progress = {});
    void removeAllTempTexture() const;                  // of other maps: all but what this one has loaded and what is marked
    void onDisConnect() { finished_ = {}, progress_ = {}; }     // loads on, and tells nobody
    bool isFinished() const { return finishedOnce_; }

private:
    struct Item {
        std::string path;
        bool isMark = false, isFirst = false;
    };
    void loaded();
    void step();
    void finish();
    void tell(double part);

    std::vector<Item> files_;
    std::set<std::string> loaded_;                      // of all loads
    std::vector<Call<void()>> steps_;
    std::size_t total_ = 0, done_ = 0;
    bool starting_ = false, finishedOnce_ = false;
    Call<void()> finished_;
    Call<void(double)> progress_;
    Scope loads_, ticks_;
};

Preloader& gameResLoader();             // what the whole game needs; filled the first time, on the title screen
Preloader& sceneResLoader();            // what entering the world needs
void prepareSceneRes();                 // for the main player, where he stands now
void loadNpc(int mapId);                                // what its folk say; those of the map before are forgotten
void loadCommonSceneRes();              // what any player shows sooner or later; nobody waits for it
