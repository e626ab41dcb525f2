#include "app/App.h"

#include "app/Boot.h"
#include "app/ErrorTrap.h"
#include "app/WayIn.h"
#include "core/Hand.h"
#include "modules/gallery/Gallery.h"
#include "modules/master/Master.h"
#include "modules/master/Screens.h"
#include "platform/engine/Files.h"
#include "platform/engine/Image.h"
#include "platform/engine/TextInput.h"
#include "platform/engine/Window.h"
#include "qkgame/SceneProxy.h"
#include "server/Guest.h"
#include "server/StandIn.h"

#include <SDL.h>

#include <chrono>
#include <thread>

static constexpr double frameSeconds = 1.0 / 60, longestFrame = 0.25;
static constexpr int mouse = 0;
static constexpr double untilSeconds = 120;             // no milestone takes longer

static double now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// The system's keyboard with its input method.
struct App::SystemKeyboard final : engine::Keyboard {
    explicit SystemKeyboard(engine::Window& window) : window(window) { close(); }
    void open() override { SDL_StartTextInput(); }
    void close() override { SDL_StopTextInput(); }
    void place(const Rect& at) override {
        int width = 0, height = 0;
        SDL_GetWindowSize(window.handle(), &width, &height);
        float scale = float(width) / window.view().width;
        SDL_Rect rect{int(at.x * scale), height - int(at.maxY() * scale), int(at.width * scale), int(at.height * scale)};
        SDL_SetTextInputRect(&rect);
    }
    engine::Window& window;
};

App::App(Options options) : options_(std::move(options)) {
    if (options_.content.empty()) options_.content = CONTENT_FOLDER;
    if (options_.userFolder.empty()) options_.userFolder = engine::Files::userFolder();
    window_ = std::make_unique<engine::Window>("Velkaro", options_.width, options_.height);
    keyboard_ = std::make_unique<SystemKeyboard>(*window_);
    setErrorListener(trapError);
}

App::~App() {
    client_.reset();
    setErrorListener(nullptr);
}

void App::start() {
    guest_.reset();
    client_.reset();
    Config config = readConfig(options_.content, options_.userFolder);
    if (config.StandIn) {
        if (!standIn_) standIn_ = std::make_unique<server::StandIn>(options_.userFolder + "/server", [] { return gameClock().time(); });
        standIn_->announce(config);
    }
    client_ = std::make_unique<Client>(Client::Setup{options_.content, options_.userFolder, window_.get(), keyboard_.get(),
                                                     options_.fast, config});
    lastFrame_ = now();
    auto firstScreen = [this] {
        if (!options_.open.empty()) uiManager().openUI(options_.open, options_.openArgs);
        else if (options_.until == "gallery") uiManager().openUI(Screen::Gallery);
        else uiManager().openUI(Screen::LoginUI, false);
    };
    if (options_.open.empty() && options_.shot.empty() && options_.until.empty() && options_.script.empty()) {
        Boot::main(firstScreen);
    } else {                                            // whoever asks for something doesn't wait for the logo
        Boot::start();
        if (standIn_ && !options_.open.empty() && options_.open != Screen::LoginUI.name) {       // the screen is somebody's, and lies over the world
            guest_ = std::make_unique<server::Guest>(standIn_->game, "guest", "云游客");
            SceneProxy::createBattleScene(master().attributes());
        }
        firstScreen();
    }
}

int App::run() {
    start();
    try {
        return play();
    } catch (Quit) {
        return options_.until.empty() ? 0 : 1;
    }
}

int App::play() {
    Hand hand([this] { frame(); });
    if (options_.until == "world") walkIn(hand);
    if (!options_.script.empty()) {
        hand.shot = [this](const std::string& file) { savePicture(file); };
        if (standIn_) hand.server = [this](std::string_view words) { standIn_->command(words); };
        hand.run(options_.script);
    }
    if (!options_.shot.empty()) {
        savePicture(options_.shot);
        return 0;
    }
    if (!options_.until.empty()) {
        for (double end = timers().now() + untilSeconds; timers().now() < end; frame()) {
            if (client_->hasReached(options_.until)) return 0;
        }
        std::fprintf(stderr, "%s was not reached\n", options_.until.c_str());
        return 1;
    }
    if (!options_.script.empty()) return 0;
    for (;;) frame();
}

void App::frame() {
    events();
    double passed = frameSeconds;
    if (!options_.fast) {
        double wait = lastFrame_ + frameSeconds - now();
        if (wait > 0) std::this_thread::sleep_for(std::chrono::duration<double>(wait));
        passed = std::min(now() - std::exchange(lastFrame_, now()), longestFrame);
    }
    if (standIn_) standIn_->pass(passed);
    if (guest_) guest_->pass();
    if (!client_->frame(passed)) {
        start();
        return;
    }
    if (!stage().takeDirty()) return;
    client_->draw();
    window_->present();
}

// With all that is still loading.
void App::savePicture(const std::string& file) {
    for (int i = 0; i < 3; ++i) {
        textures().finish();
        frame();
    }
    client_->draw();
    engine::writeFile(file, engine::writePng(window_->picture()));
}

static engine::Key keyOf(SDL_Keycode code) {
    switch (code) {
    case SDLK_ESCAPE: case SDLK_AC_BACK: return engine::Key::back;
    case SDLK_RETURN: case SDLK_KP_ENTER: return engine::Key::enter;
    case SDLK_BACKSPACE: return engine::Key::backspace;
    case SDLK_DELETE: return engine::Key::erase;
    case SDLK_LEFT: return engine::Key::left;
    case SDLK_RIGHT: return engine::Key::right;
    case SDLK_UP: return engine::Key::up;
    case SDLK_DOWN: return engine::Key::down;
    case SDLK_HOME: return engine::Key::home;
    case SDLK_END: return engine::Key::end;
    default: return engine::Key::none;
    }
}

void App::events() {
    engine::Input& input = ::input();
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
        case SDL_QUIT: throw Quit{};
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) input.cancelAll();
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) client_->resized();
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Boot::enterBackground();
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) Boot::enterForeground();
            break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) {
                input.began(mouse, window_->toView(float(event.button.x), float(event.button.y)));
            }
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID) input.moved(mouse, window_->toView(float(event.motion.x), float(event.motion.y)));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) {
                input.ended(mouse, window_->toView(float(event.button.x), float(event.button.y)));
            }
            break;
        case SDL_KEYDOWN: input.pressed(keyOf(event.key.keysym.sym)); break;
        case SDL_TEXTINPUT: textInput().typed(event.text.text); break;
        case SDL_TEXTEDITING: textInput().editing(event.edit.text, event.edit.start); break;
        default: break;
        }
    }
}
