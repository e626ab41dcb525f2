#pragma once
// The real client in the world, with its main screen open, and the simulated server. Only the client's share of a frame
// is timed, with this thread's CPU clock, so that neither the server nor other programs count.

#include "core/Client.h"
#include "platform/engine/Window.h"
#include "server/Game.h"
#include "server/Guest.h"
#include "tests/TempFolder.h"

// CPU time in milliseconds: of this thread, and of all threads of the program.
double threadTime();
double processTime();

class BenchWorld {
public:
    static constexpr double frameSeconds = 1.0 / 60;

    // Without a graphics device a frame ends as a list of triangles. With one, they are drawn on a few pixels: this
    // measures the driver, but hardly the rasteriser.
    enum Drawn { withoutDevice, onDevice };
    explicit BenchWorld(Drawn drawn);

    double frame();  // returns the milliseconds that the client took
    long allocationsOfLastFrame() const { return allocations_; }
    void settle(double seconds);  // runs frames, each of which waits for the pictures that it has requested
    void stopServer() { serverRuns_ = false; }  // monsters stand still, and no packets come
    void goTo(int mapId, Vec2 at);

    // the packet arrives in the next frame
    template <Record Packet> void tell(const Packet& packet) { packets_.push_back(packetBytes(packet)); }

private:
    std::unique_ptr<engine::Window> window_;
    TempFolder user_;
    Client client_;
    server::Game server_;
    std::optional<server::Guest> guest_;
    std::vector<std::string> packets_;
    long allocations_ = 0;
    bool serverRuns_ = true;
};
