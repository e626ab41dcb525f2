#pragma once
// The main loop: handles the window's events, runs the servers and the client, draws, and restarts the client.

#include "app/FolderLock.h"
#include "app/Options.h"
#include "core/Client.h"

class Hand;
namespace engine {
class SystemEvents;
}
namespace server {
class Guest;
class StandIn;
}

class App {
public:
    explicit App(Options options);
    ~App();
    void run();  // throws a WrongOption, or an Error if something can't be done

private:
    void frame();  // one step of the main loop; throws Quit when the window is closed
    void dismissGuest();
    double waitForFrame();
    double measureMemory();
    void savePicture(const std::string& file);
    void start();
    void startClient(const Config& config);
    void startServers(Config& config);  // also writes their addresses into config
    void logInGuest();
    void openFirstScreen();
    void endClient();
    void play();
    int runCommands(Hand& hand);
    std::optional<std::string> nextCommand();  // none at the end of the input
    void playStory(Hand& hand);

    struct Quit {};

    Options options_;
    std::optional<FolderLock> lock_;
    std::unique_ptr<engine::Window> window_;
    std::unique_ptr<engine::SystemEvents> events_;
    std::unique_ptr<server::StandIn> standIn_;  // the client's own server; it stays when the client restarts
    std::unique_ptr<Client> client_;
    std::unique_ptr<server::Guest> guest_;
    double lastFrame_ = 0, nextFrame_ = 0;
    long frames_ = 0;
    bool hasLostGraphics_ = false;
    std::size_t peakTextureBytes_ = 0;  // since playStory() last printed a quest
};
