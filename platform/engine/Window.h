#pragma once
// The window and its graphics device. It stays when the client restarts. Everything inside is laid out in design units:
// the view is 1280 wide, or 720 high if the window is wider than 16:9. Screens are laid out only once, so the view
// keeps its shape when the player resizes the window: it is scaled to fit, between black bars. With
// SDL_VIDEODRIVER=offscreen there is no window, but pictures can still be taken.

#include "platform/engine/Device.h"

#include "platform/base/Geometry.h"

struct SDL_Window;

namespace engine {

class Window {
public:
    // Without a size, the window takes most of the display. Throws without graphics.
    explicit Window(const std::string& title, int width = 0, int height = 0);
    ~Window();

    Device& device() { return *device_; }
    Size view() const { return view_; }  // in design units
    void fitView();                      // gives the view the window's shape; call it before anything is laid out
    void measure();                      // call it after a resize
    void renewDevice();                  // in a new graphics context; destroy all textures before

    Size pixels() const { return pixels_; }  // the view's size in real pixels; often more than points()
    Size points() const { return points_; }  // the window's size in the system's units; (0, 0) is the upper left
    Vec2 toView(Vec2 point) const;
    Vec2 toPoints(Vec2 inView) const;

    Pixels picture() { return device_->readScreen(); }  // a copy of what was drawn; take it before present()
    void present();          // shows what was drawn; waits for the display's refresh if it can
    void finishOffscreen();  // without a display, waits until all that was presented is drawn
    SDL_Window* handle() const { return window_; }

private:
    void close();

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    int framesWithoutWaiting_ = 0;  // until present() waits for the display again
    std::unique_ptr<Device> device_;
    Size view_, points_, pixels_;
    Transform toPoints_;
};

Size viewOf(Size window);  // the design size for a window of that shape

}  // namespace engine
