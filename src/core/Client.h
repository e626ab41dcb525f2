#pragma once
// Owner of everything that runs. stage(), eventBus(), network(), uiManager()... give the parts of the one client there
// is; a restart destroys it and builds the next, and so does each test.
//
// A frame: fingers and keys came in before it; then the stage's timers, nodes and their actions, finished loads and
// replies, and at its end the memory of whatever has died.

#include "core/Config.h"
#include "core/Current.h"
#include "core/Kept.h"
#include "core/Platform.h"
#include "core/base/EventDispatcher.h"
#include "core/base/Stage.h"
#include "core/base/Timers.h"
#include "core/dialogs/WaittingUI.h"
#include "core/managers/AudioEngineManager.h"
#include "core/managers/Statistics.h"
#include "core/managers/TextureCache.h"
#include "core/managers/UIManager.h"
#include "core/net/Network.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Purse.h"
#include "core/utils/Clock.h"
#include "core/utils/Random.h"
#include "core/utils/Tables.h"

#include <memory>
#include <set>

namespace engine {
class Keyboard;
class Window;
}

class Client : public Current<Client> {
public:
    struct Setup {
        std::string content;               // the content package's folder
        std::string userFolder;            // where the player's own files lie
        engine::Window* window = nullptr;  // none: nothing is drawn
        engine::Keyboard* keyboard = nullptr;
        bool clockByHand = false;  // time passes with frames only
        Config config{};
    };
    explicit Client(const Setup&);
    ~Client();

    bool frame(double seconds);  // false: the main loop shall destroy this client and build a new one
    void draw();
    void resized();  // the window
    void restart() { restart_ = true; }
    static bool isComplete() { return Complete::exists(); }  // there is one, and all its parts are there

    // What features add at the start.
    template <class Packet> void on(void (*handler)(const Packet&)) { network.handle(handler); }
    template <class E> void hear(void (*listener)(const E&)) { eventBus.listen(whole_, listener); }

    // Stations on the way in, "gallery", "title", "world": for scripts and start-up checks.
    void reach(const std::string& milestone);
    bool hasReached(const std::string& milestone) const { return reached_.contains(milestone); }

private:
    std::unique_ptr<struct PlatformParts> ground_;

public:
    Config config;
    GameClock clock;
    Tables tables;
    Random dice;
    EventDispatcher eventBus;
    Timers timers;  // the stage's, which pass with the frames
    Kept kept;
    Network network;
    AudioEngineManager audio;
    Statistics statistics;
    TextureCache textureCache;
    CommonUI commonUI;
    WaittingUI waitting;
    Purse purse;
    UIManager uiManager;
    Stage stage;

private:
    engine::Window* window_;
    Scope whole_;
    std::set<std::string> reached_;
    bool restart_ = false;
    struct Complete : Current<Complete> {};
    Complete complete_;  // the last to come, and the first to go
};

inline Client& client() { return Client::current(); }
engine::Clock& deviceClock();
