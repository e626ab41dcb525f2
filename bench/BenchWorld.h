#pragma once
// The real client in the world, with its main screen open, against the stand-in in memory. Only the client's share of a
// frame is timed, on this thread's own clock: other programs on the machine don't count, nor does the server.

#include "core/Client.h"
#include "platform/engine/Window.h"
#include "server/Game.h"
#include "server/Guest.h"
#include "tests/TempFolder.h"

// Milliseconds of processor that this thread has had, and that all of the program's have.
double threadTime();
double processTime();

class BenchWorld {
public:
    static constexpr double frameSeconds = 1.0 / 60;

    // Without a device a frame ends as a list of triangles. With one, that is drawn on a screen of a few pixels: the
    // driver's work counts, and next to nothing of the rasteriser's.
    enum Drawn { withoutDevice, onDevice };
    explicit BenchWorld(Drawn drawn);

    double frame();  // gives the milliseconds that the client took
    long allocationsOfLastFrame() const { return allocations_; }
    void settle(double seconds);  // so many frames, each of which waits for the pictures that it has asked for
    void stopServer() { serverRuns_ = false; }  // its own monsters stand still, and no packets come
    void goTo(int mapId, Vec2 at);

    template <Record Packet> void tell(const Packet& packet) { mail_.push_back(packetBytes(packet)); }  // next frame

private:
    std::unique_ptr<engine::Window> window_;
    TempFolder user_;
    Client client_;
    server::Game server_;
    std::optional<server::Guest> guest_;
    std::vector<std::string> mail_;
    long allocations_ = 0;
    bool serverRuns_ = true;
};
