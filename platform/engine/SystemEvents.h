#pragma once
// The system's events for a window: touches, the mouse (as one more finger), keys, typed text, and news of the program
// itself. When the window loses the focus, all touches are cancelled, and so is a word that is being composed.

#include "platform/engine/TextInput.h"

#include <functional>

union SDL_Event;

namespace engine {

class Window;

class SystemEvents final : public Keyboard {
public:
    explicit SystemEvents(Window&);

    // Background and foreground always alternate, even if the system repeats one of them.
    // graphicsLost: the system has made a new graphics context, without the textures of the old one.
    enum class News { quit, resized, background, foreground, graphicsLost };
    void poll(Input&, TextInput&, const std::function<void(News)>& tell);
    static void requestQuit();  // like closing the window
    bool inBackground() const { return inBackground_; }
#if defined(__ANDROID__) || defined(__IPHONEOS__)
    static constexpr bool sleepsInBackground = true;
#else
    static constexpr bool sleepsInBackground = false;  // a minimised window's program goes on
#endif

    void open() override;  // starts text input
    void close() override;
    void setTypingArea(const Rect& typedAt) override;

private:
    void mouse(const SDL_Event&, Input&);
    void finger(const SDL_Event&, Input&);
    std::optional<News> news(const SDL_Event&, Input&, TextInput&);
    std::optional<News> setInBackground(bool background, Input&, TextInput&);
    void releaseAll(Input&, TextInput&);

    Window& window_;
    std::map<std::pair<std::int64_t, std::int64_t>, int> fingers_;  // [touch device, finger]: our number
    bool inBackground_ = false;
};

}  // namespace engine
