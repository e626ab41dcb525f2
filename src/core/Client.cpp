#include "core/Client.h"

#include "core/Feature.h"

static Client* current = nullptr;

Client::Current::Current(Client* client) {
    require(!current, "two clients at once");
    current = client;
}
Client::Current::~Current() {
    endFrame();
    current = nullptr;
}

Client& client() { return *current; }
engine::Clock& deviceClock() { return current->clock; }
EventDispatcher& eventBus() { return current->eventBus; }
Timers& timers() { return current->timers; }
Network& network() { return current->network; }
Kept& kept() { return current->kept; }

Client::Client() {
    for (const Feature* feature = Feature::first; feature; feature = feature->next) feature->add(*this);
}

Client::~Client() {
    whole_.end();
    timers.clear();
    kept.clear();
    endFrame();                         // destructors run while every part is there
}

bool Client::frame(double seconds) {
    if (clock.byHand()) clock.advance(seconds);
    network.frame(seconds);
    timers.pass(seconds);
    endFrame();
    return !restart_;
}
