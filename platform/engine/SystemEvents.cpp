#include "platform/engine/SystemEvents.h"

#include "platform/engine/Window.h"

#include <SDL.h>

#include <limits>

namespace engine {

static constexpr int mouseFinger = 0;  // real ones count from 1

SystemEvents::SystemEvents(Window& window) : window_(window) {
    // Otherwise SDL cuts a composed text into pieces of 31 bytes, and doesn't say where its cursor is.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    close();  // SDL begins with text input on
}

static Key keyOf(SDL_Keycode code) {
    switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::enter;
    case SDLK_BACKSPACE: return Key::backspace;
    case SDLK_DELETE: return Key::erase;
    case SDLK_LEFT: return Key::left;
    case SDLK_RIGHT: return Key::right;
    case SDLK_UP: return Key::up;
    case SDLK_DOWN: return Key::down;
    case SDLK_HOME: return Key::home;
    case SDLK_END: return Key::end;
    default: return Key::none;
    }
}

// The cursor is behind the highlighted part, or at the end if its place is unknown.
static void compose(TextInput& input, const char* text, int start, int length) {
    input.editing(text, start < 0 ? std::numeric_limits<int>::max() : start + std::max(length, 0));
}

void SystemEvents::poll(Input& input, TextInput& text, const std::function<void(News)>& tell) {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONUP: mouse(event, input); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: finger(event, input); break;
        case SDL_KEYDOWN: {
            Key key = keyOf(event.key.keysym.sym);
            bool held = event.key.repeat && key == Key::back;  // a held key would close one screen after the other
            if (key != Key::none && !held) input.pressed(key);
            break;
        }
        case SDL_TEXTINPUT: text.typed(event.text.text); break;
        case SDL_TEXTEDITING: compose(text, event.edit.text, event.edit.start, event.edit.length); break;
        case SDL_TEXTEDITING_EXT:  // a text that is too long for the usual event
            compose(text, event.editExt.text, event.editExt.start, event.editExt.length);
            SDL_free(event.editExt.text);
            break;
        default:
            if (auto made = news(event, input, text)) tell(*made);
        }
    }
}

// ---- touches. The system also reports each finger as a mouse, and the mouse as a finger: those doubles are dropped.

void SystemEvents::mouse(const SDL_Event& event, Input& input) {
    if (event.type == SDL_MOUSEMOTION) {
        if (event.motion.which == SDL_TOUCH_MOUSEID) return;
        Vec2 at = window_.toView({float(event.motion.x), float(event.motion.y)});
        constexpr bool cancelled = true;
        if (event.motion.state & SDL_BUTTON_LMASK) input.moved(mouseFinger, at);
        else input.ended(mouseFinger, at, cancelled);  // the button was released over another window
        return;
    }
    if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
    Vec2 at = window_.toView({float(event.button.x), float(event.button.y)});
    if (event.type == SDL_MOUSEBUTTONDOWN) input.began(mouseFinger, at);
    else input.ended(mouseFinger, at);
}

void SystemEvents::finger(const SDL_Event& event, Input& input) {
    const SDL_TouchFingerEvent& touch = event.tfinger;
    bool onPad = SDL_GetTouchDeviceType(touch.touchId) > SDL_TOUCH_DEVICE_DIRECT;  // a touchpad moves the mouse instead
    if (touch.touchId == SDL_MOUSE_TOUCHID || onPad) return;
    Vec2 at = window_.toView({touch.x * window_.points().width, touch.y * window_.points().height});
    auto known = fingers_.find({touch.touchId, touch.fingerId});
    if (event.type == SDL_FINGERDOWN) {
        int number = mouseFinger + 1;
        while (input.at(number)) ++number;
        if (known != fingers_.end()) number = known->second;  // the end of the last touch wasn't reported
        input.began(fingers_[{touch.touchId, touch.fingerId}] = number, at);
    } else if (known != fingers_.end()) {
        if (event.type == SDL_FINGERMOTION) input.moved(known->second, at);
        else input.ended(fingers_.extract(known).mapped(), at);
    }
}

void SystemEvents::releaseAll(Input& input, TextInput& text) {
    fingers_.clear();
    input.cancelAll();
    text.editing("", 0);  // the input method has dropped its unfinished word
}

// ---- the program itself

std::optional<SystemEvents::News> SystemEvents::news(const SDL_Event& event, Input& input, TextInput& text) {
    switch (event.type) {
    case SDL_QUIT:
    case SDL_APP_TERMINATING: return News::quit;
    case SDL_APP_WILLENTERBACKGROUND: return setInBackground(true, input, text);
    case SDL_APP_DIDENTERFOREGROUND: return setInBackground(false, input, text);
    case SDL_RENDER_DEVICE_RESET: return News::graphicsLost;
    case SDL_WINDOWEVENT: break;
    default: return {};
    }
    switch (event.window.event) {
    case SDL_WINDOWEVENT_MINIMIZED: return setInBackground(true, input, text);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED: return setInBackground(false, input, text);
    case SDL_WINDOWEVENT_FOCUS_LOST: releaseAll(input, text); return std::nullopt;
    case SDL_WINDOWEVENT_SIZE_CHANGED: window_.measure(); return News::resized;
    default: return {};
    }
}

std::optional<SystemEvents::News> SystemEvents::setInBackground(bool background, Input& input, TextInput& text) {
    if (std::exchange(inBackground_, background) == background) return {};
    if (background) releaseAll(input, text);
    return background ? News::background : News::foreground;
}

void SystemEvents::requestQuit() {
    SDL_Event quit{.type = SDL_QUIT};
    SDL_PushEvent(&quit);
}

// ---- the keyboard

void SystemEvents::open() { SDL_StartTextInput(); }
void SystemEvents::close() { SDL_StopTextInput(); }

void SystemEvents::setTypingArea(const Rect& typedAt) {
    Vec2 from = window_.toPoints({typedAt.x, typedAt.maxY()}),
         size = window_.toPoints({typedAt.maxX(), typedAt.y}) - from;
    SDL_Rect rect{int(from.x), int(from.y), int(size.x), int(size.y)};
    SDL_SetTextInputRect(&rect);
}

}  // namespace engine
