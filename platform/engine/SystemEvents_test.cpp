/*
 * Pushes made-up SDL events into SDL's queue and lets SystemEvents poll them, with an offscreen
 * window, an Input and a TextInput. Diary writes down the touches it hears of, told() adds the
 * news between them, and so one string shows both what arrived and in which order. Field records
 * what a text with the focus is told. The window has 640 by 360 points and its view 1280 by 720
 * units with y upwards, so the window's point (160, 270) is (320, 180) in the view.
 */
#include "platform/engine/Renderer.h"
#include "platform/engine/SystemEvents.h"
#include "platform/engine/Window.h"

#include <SDL.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Diary : TouchListener {
    bool touchBegan(const Finger& finger) override { return write("began", finger), true; }
    void touchMoved(const Finger& finger) override { write("moved", finger); }
    void touchEnded(const Finger& finger, bool cancelled) override { write(cancelled ? "cancelled" : "ended", finger); }
    void write(const char* what, const Finger& finger) {
        text += fmt::format("{} {} {},{}; ", finger.id, what, std::lround(finger.at.x), std::lround(finger.at.y));
    }
    std::string text;
};

struct Field : TextTarget {
    void insertText(std::string_view) override {}
    void editingText(std::string_view text, int at) override {
        composed = text;
        cursor = at;
    }
    void deleteBackward() override { ++deleted; }
    void deleteForward() override {}
    void moveCursor(CursorMove) override {}
    void finish(bool) override {}
    std::string composed;
    int cursor = 0, deleted = 0;
};

struct FromTheSystem : testing::Test {
    // Runs before the fixture's members are made: SDL must find the variable when its video starts
    // for the window.
    static void SetUpTestSuite() { setenv("SDL_VIDEODRIVER", "offscreen", 1); }
    FromTheSystem() {
        input.listen(diary);
        // Drops whatever opening the window has queued, so that each test begins with an empty
        // diary.
        told();
    }
    static void push(SDL_Event event) { SDL_PushEvent(&event); }
    static void finger(Uint32 type, SDL_FingerID id, float x, float y) {
        // SDL has no touch device 7 and gives its type as invalid, -1, which isn't taken for a
        // touchpad.
        push({.tfinger = {.type = type, .touchId = 7, .fingerId = id, .x = x, .y = y}});
    }
    static void click(Uint32 type, int x, int y, Uint32 which = 0) {
        push({.button = {.type = type, .which = which, .button = SDL_BUTTON_LEFT, .x = x, .y = y}});
    }
    static void ofWindow(Uint8 what) { push({.window = {.type = SDL_WINDOWEVENT, .event = what}}); }
    std::string told() {
        events.poll(input, text, [&](SystemEvents::News news) {
            // The enum's value is the index, so the words must keep the order of News.
            diary->text +=
                std::array{"quit; ", "resized; ", "background; ", "foreground; ", "graphics lost; "}[std::size_t(news)];
        });
        return std::exchange(diary->text, {});
    }

    // `events` refers to `window`, and `text` to `input` and `events`, so those must be declared
    // first.
    Window window{"test", 640, 360};
    SystemEvents events{window};
    Input input;
    TextInput text{input, events};
    Ref<Diary> diary = make<Diary>();
};

}  // namespace

TEST_F(FromTheSystem, EachFingerIsItsOwnAndCountsOnce) {
    // This id needs more than 32 bits: cut to an int it would be 0, the second finger's id.
    finger(SDL_FINGERDOWN, 1LL << 40, 0.25f, 0.75f);
    click(SDL_MOUSEBUTTONDOWN, 160, 270, SDL_TOUCH_MOUSEID);
    finger(SDL_FINGERDOWN, 0, 0.5f, 0.5f);
    finger(SDL_FINGERMOTION, 1LL << 40, 0.25f, 0.5f);
    finger(SDL_FINGERUP, 0, 0.5f, 0.5f);
    // Finger 99 never went down, so its end is dropped.
    finger(SDL_FINGERUP, 99, 0, 0);
    EXPECT_EQ(told(), "1 began 320,180; 2 began 640,360; 1 moved 320,360; 2 ended 640,360; ");
}

TEST_F(FromTheSystem, LosingTheFocusEndsAllTouches) {
    finger(SDL_FINGERDOWN, 1, 0, 1);
    push({.type = SDL_APP_WILLENTERBACKGROUND});
    // The background was already told, so this adds nothing. The finger's end below is dropped
    // too, because its number was forgotten with the cancelled touch.
    ofWindow(SDL_WINDOWEVENT_MINIMIZED);
    finger(SDL_FINGERUP, 1, 0, 1);
    EXPECT_EQ(told(), "1 began 0,0; 1 cancelled 0,0; background; ");
    push({.type = SDL_APP_DIDENTERFOREGROUND});
    ofWindow(SDL_WINDOWEVENT_RESTORED);
    click(SDL_MOUSEBUTTONDOWN, 10, 350);
    ofWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(told(), "foreground; 0 began 20,20; 0 cancelled 20,20; ");
    click(SDL_MOUSEBUTTONDOWN, 10, 350);
    // No button is down in `state`, so the touch is cancelled where the mouse is now: x is 2 * 20
    // = 40.
    push({.motion = {.type = SDL_MOUSEMOTION, .state = 0, .x = 20, .y = 350}});
    push({.type = SDL_QUIT});
    push({.type = SDL_RENDER_DEVICE_RESET});
    EXPECT_EQ(told(), "0 began 20,20; 0 cancelled 40,20; quit; graphics lost; ");
}

TEST_F(FromTheSystem, LosingTheFocusEndsAComposedWord) {
    Ref<Field> field = make<Field>();
    text.focus(field);
    push({.edit = {.type = SDL_TEXTEDITING, .text = "yun"}});
    told();
    EXPECT_EQ(field->composed, "yun");
    ofWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    told();
    EXPECT_EQ(field->composed, "");
    input.pressed(Key::backspace);
    EXPECT_EQ(field->deleted, 1) << "the keys are still the input method's";
}

TEST_F(FromTheSystem, AComposedTextIsWholeAndHasItsCursor) {
    Ref<Field> field = make<Field>();
    text.focus(field);
    push({.edit = {.type = SDL_TEXTEDITING, .text = "yun", .start = 0, .length = 3}});  // highlighted
    told();
    EXPECT_EQ(field->cursor, 3);
    const std::string sentence = "yun zhong shui ji jin shu lai, yan zi hui shi";
    // poll() frees this text with SDL_free(), so it must come from SDL's allocator. The length of
    // -1 counts as 0, which leaves the cursor at 9.
    push({.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup(sentence.c_str()), .start = 9, .length = -1}});
    told();
    EXPECT_EQ(field->composed, sentence);
    EXPECT_EQ(field->cursor, 9);
}

TEST_F(FromTheSystem, AResizedWindowShowsTheSameViewBetweenBars) {
    SDL_SetWindowSize(window.handle(), 640, 560);
    EXPECT_EQ(told(), "resized; ");
    EXPECT_EQ(window.view(), (Size{1280, 720}));
    EXPECT_EQ(window.pixels(), (Size{640, 360}));
    // The window is 200 points higher than the picture, so each bar takes 100, and y = 100 is the
    // view's upper edge, 720.
    click(SDL_MOUSEBUTTONDOWN, 0, 100);
    EXPECT_EQ(told(), "0 began 0,720; ");
    window.fitView();
    EXPECT_EQ(window.view(), (Size{1280, 1120}));
}
