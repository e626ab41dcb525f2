#pragma once
// Owner of everything that runs. eventBus(), network(), kept()... give the parts of the one client there is; a restart
// destroys it and builds the next, and so does each test.

#include "core/Kept.h"
#include "core/base/EventDispatcher.h"
#include "core/base/Timers.h"
#include "core/net/Network.h"
#include "core/utils/Clock.h"
#include "core/utils/Random.h"
#include "core/utils/Tables.h"

class Client {
    struct Current {                    // the first member: there before the first part, gone after the last
        explicit Current(Client*);
        ~Current();
    } current_{this};

public:
    Client();
    ~Client();

    bool frame(double seconds);         // false: the main loop shall destroy this client and build a new one
    void restart() { restart_ = true; }

    // What features add at the start.
    template <class Packet> void on(void (*handler)(const Packet&)) { network.handle(handler); }
    template <class E> void hear(void (*listener)(const E&)) { eventBus.listen(whole_, listener); }

    GameClock clock;
    Random dice;
    Tables tables;                      // `tables.read` is to be set before the first one is asked for
    EventDispatcher eventBus;
    Timers timers;                      // the stage's, which pass with the frames
    Network network;
    Kept kept;

private:
    Scope whole_;
    bool restart_ = false;
};

Client& client();
engine::Clock& deviceClock();
Timers& timers();
