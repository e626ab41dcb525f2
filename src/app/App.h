#pragma once
// The main loop around the client: the window's events in, frames, pictures out, and a new client after a restart.

#include "app/Options.h"
#include "core/Client.h"

namespace server { class Guest; class StandIn; }

class App {
public:
    explicit App(Options options);
    ~App();
    int run();                              // the process's exit code

private:
    void frame();                           // a whole one, with events and drawing; throws Quit at the end
    void events();
    void savePicture(const std::string& file);
    void start();
    int play();

    struct Quit {};
    struct SystemKeyboard;

    Options options_;
    std::unique_ptr<engine::Window> window_;
    std::unique_ptr<SystemKeyboard> keyboard_;
    std::unique_ptr<server::StandIn> standIn_;          // outlives restarts, as servers do
    std::unique_ptr<Client> client_;
    std::unique_ptr<server::Guest> guest_;
    double lastFrame_ = 0;
};
