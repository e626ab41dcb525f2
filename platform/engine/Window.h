#pragma once
// The window and its graphics device. Outlives restarts of the client. Everything inside is laid out in design units:
// the view is 1280 wide, or 720 high where the window is wider than 16:9. With SDL_VIDEODRIVER=offscreen there is no
// window, and pictures can be taken all the same.

#include "platform/engine/Device.h"

#include "platform/base/Geometry.h"

struct SDL_Window;

namespace engine {

class Window {
public:
    explicit Window(const std::string& title, int width = 1280, int height = 720);      // throws without graphics
    ~Window();

    Device& device() { return *device_; }
    Size view() const;                                  // in design units; changes when the player resizes the window
    Size pixels() const { return pixels_; }             // of the screen; more than the window's size on a fine display
    Vec2 toView(float x, float y) const;                // from the window's own points, which count from its upper left

    Pixels picture() { return device_->readScreen(); }  // of what was drawn, before present()
    void present();                                     // shows what was drawn; waits for the display where it can
    SDL_Window* handle() const { return window_; }

private:
    void close();
    void measure();

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    std::unique_ptr<Device> device_;
    Size points_, pixels_;
};

Size viewOf(Size window);                               // the design size for a window of that shape

} // namespace engine
