#include "platform/engine/Window.h"

#include "platform/base/Errors.h"

#include <GLES2/gl2.h>
#include <SDL.h>

namespace engine {

constexpr Size design{1280, 720};

Size viewOf(Size window) {
    if (window.width <= 0 || window.height <= 0) return design;
    bool wider = window.width * design.height > window.height * design.width;
    return wider ? Size{design.height * window.width / window.height, design.height}
                 : Size{design.width, design.width * window.height / window.width};
}

// Leaves a margin around the window if the display is larger than the design. The title bar comes on top of this size.
static Size sizeForDisplay() {
    constexpr float part = 0.8f, titleBar = 40;
    SDL_Rect free{};
    if (SDL_GetDisplayUsableBounds(0, &free) != 0) return design;
    float fit = std::min(float(free.w) / design.width, (float(free.h) - titleBar) / design.height);
    float scale = std::min(fit, std::max(1.0f, part * fit));
    return {design.width * scale, design.height * scale};
}

Window::Window(const std::string& title, int width, int height) {
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    auto need = [](bool done, const char* what) {
        if (!done) fail(std::string(what) + ": " + SDL_GetError());
    };
    need(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "no display");
    struct Undo {
        Window* window;
        ~Undo() {
            if (window) window->close();
        }
    } undo{this};
    // Without a display, SDL would use the offscreen driver, and the game would run invisibly.
    bool isOffscreen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
    if (isOffscreen && !SDL_GetHint(SDL_HINT_VIDEODRIVER))
        fail("no display; SDL_VIDEODRIVER=offscreen plays without one");
    if (width <= 0 || height <= 0) {
        Size size = isOffscreen ? design : sizeForDisplay();
        width = int(size.width);
        height = int(size.height);
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    need(window_, "no window");
    context_ = SDL_GL_CreateContext(window_);
    need(context_, "no OpenGL ES 2");
    SDL_GL_SetSwapInterval(1);
    SDL_SetWindowMinimumSize(window_, 480, 270);
    device_ = std::make_unique<Device>();
    fitView();
    undo.window = nullptr;
}

Window::~Window() { close(); }

void Window::close() {
    device_.reset();
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::fitView() {
    SDL_PumpEvents();  // reads the size that a window manager has given the window
    int width = 0, height = 0;
    SDL_GetWindowSize(window_, &width, &height);
    view_ = viewOf({float(width), float(height)});
    measure();
}

// The largest box of the view's shape in the middle of a screen.
static Rect fitted(Size view, int width, int height) {
    Size all{float(std::max(1, width)), float(std::max(1, height))};
    float scale = std::min(all.width / view.width, all.height / view.height);
    Size shown{view.width * scale, view.height * scale};
    if (all.width - shown.width < 1 && all.height - shown.height < 1) shown = all;
    return {(all.width - shown.width) / 2, (all.height - shown.height) / 2, shown.width, shown.height};
}

void Window::measure() {
    int width = 0, height = 0;
    SDL_GetWindowSize(window_, &width, &height);
    points_ = {float(width), float(height)};
    Rect box = fitted(view_, width, height);
    toPoints_ = {box.width / view_.width, 0, 0, -box.height / view_.height, box.x, box.maxY()};

    SDL_GL_GetDrawableSize(window_, &width, &height);
    box = fitted(view_, width, height);
    pixels_ = {box.width, box.height};
    device_->setViewport(int(std::lround(box.width)), int(std::lround(box.height)), int(box.x), int(box.y));
}

void Window::renewDevice() {
    device_.reset();
    device_ = std::make_unique<Device>();
    measure();
}

Vec2 Window::toView(Vec2 point) const { return toPoints_.inverse()(point); }
Vec2 Window::toPoints(Vec2 inView) const { return toPoints_(inView); }

// Some systems show a covered window only once a second. The game would run slower if it waited for that, so it stops
// waiting for a while.
void Window::present() {
    constexpr Uint64 tooLong = 200;  // milliseconds
    constexpr int framesUntilNextTry = 600;
    const Uint64 before = SDL_GetTicks64();
    SDL_GL_SwapWindow(window_);
    if (framesWithoutWaiting_ > 0) {
        if (--framesWithoutWaiting_ == 0) SDL_GL_SetSwapInterval(1);
    } else if (SDL_GetTicks64() - before > tooLong) {
        SDL_GL_SetSwapInterval(0);
        framesWithoutWaiting_ = framesUntilNextTry;
    }
}

// Without a display, a swap doesn't make the driver draw. Without glFinish(), frames and their textures would pile up.
void Window::finishOffscreen() {
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") glFinish();
}

}  // namespace engine
