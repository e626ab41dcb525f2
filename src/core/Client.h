#pragma once
// Owns everything that runs; stage(), eventBus(), network() ... return its parts. Each restart and each test makes a
// new one.
//
// After touches and keys were handled, each frame handles packets, runs the timers, the nodes and their actions,
// and handles loaded pictures and replies. At its end the memory of destroyed objects is freed.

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
    static constexpr const char* logFile = "velkaro.log";  // in the user folder

    struct Setup {
        std::string content;  // the content package's folder
        std::string userFolder;
        engine::Window* window = nullptr;  // none: nothing is drawn
        engine::Keyboard* keyboard = nullptr;
        bool clockByHand = false;  // time only advances with frames
        Config config{};
    };
    explicit Client(const Setup&);
    ~Client();

    bool frame(double seconds);  // false: restart() was called
    void draw();
    void resized();
    void restart() { restart_ = true; }
    static bool isComplete() { return Complete::exists(); }

    // Features call these at the start.
    template <class Packet> void on(void (*handler)(const Packet&)) { network.handle(handler); }
    template <class E> void hear(void (*listener)(const E&)) { eventBus.listen(lifetime_, listener); }

    // Milestones: "gallery", "title", "world", "story". For scripts and start-up checks.
    void reach(const std::string& milestone);
    bool hasReached(const std::string& milestone) const { return reached_.contains(milestone); }

private:
    std::unique_ptr<struct PlatformParts> platform_;

public:
    Config config;
    GameClock clock;
    Tables tables;
    Random dice;
    EventDispatcher eventBus;
    Timers timers;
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
    Scope lifetime_;
    std::set<std::string> reached_;
    bool restart_ = false;
    struct Complete : Current<Complete> {};
    Complete complete_;  // the last member: made when all others are there, destroyed first
};

inline Client& client() { return Client::current(); }
engine::Clock& deviceClock();
