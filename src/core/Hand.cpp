/*
 * Turns a script into touches, typing and key presses, and runs frames in between so that the game
 * can react. run() cuts the script at semicolons, and runCommand() picks the action by the first
 * word. A path goes through find() to a node and through place() to a point, which press() and
 * drag() hand to input(). Both use the same finger number, so one touch must end before the next
 * begins. Waits are measured with the clock of timers().
 */
#include "core/Hand.h"

#include "core/Client.h"
#include "core/base/Scene.h"
#include "core/managers/UIManager.h"
#include "core/utils/Common.h"
#include "platform/base/Number.h"
#include "platform/engine/TextInput.h"

#include <cxxabi.h>
#include <iostream>

static constexpr int finger = 100;
static constexpr double tapSeconds = 0.05;
// The hand waits until a place has stopped changing, but no longer than these seconds.
static constexpr double maxWait = 6;

static std::string_view trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    // For text of blanks alone the search gives npos, and the minimum turns that into the whole
    // length. The view is then empty, and below npos + 1 wraps to 0, so the result is empty too.
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    return text.substr(0, text.find_last_not_of(blanks) + 1);
}

static double number(std::string_view text) {
    std::optional<double> value = numberIn<double>(text);
    require(value && std::isfinite(*value), "not a number: " + std::string(text));
    return *value;
}

static engine::Key keyNamed(std::string_view name) {
    using enum engine::Key;
    static constexpr std::pair<std::string_view, engine::Key> keys[] = {
        {"back", back},   {"enter", enter}, {"backspace", backspace}, {"delete", erase}, {"left", left},
        {"right", right}, {"up", up},       {"down", down},           {"home", home},    {"end", end}};
    for (auto [known, key] : keys)
        if (known == name) return key;
    fail("no key " + std::string(name));
}

// Tries ever longer beginnings of the path to learn how far it leads. If "right/box/btn" breaks at
// "box", the message lists the children of "right". The whole path needn't be tried, as find() has
// just failed with it.
[[noreturn]] static void failToFind(Control& root, std::string_view path) {
    Control* last = &root;
    std::string_view way;
    for (std::size_t slash = path.find('/'); slash != std::string_view::npos; slash = path.find('/', slash + 1)) {
        auto next = root.find<Control>(path.substr(0, slash));
        if (!next) break;
        last = next;
        way = path.substr(0, slash);
    }
    std::string there;
    last->eachChild([&](DisplayObject& child) { there += " " + child.getName(); });
    std::string where = root.getName() + (way.empty() ? "" : "/") + std::string(way);
    fail("no " + std::string(path) + ": " + where + " has" + (there.empty() ? " nothing" : there));
}

[[noreturn]] static void failAsHidden(DisplayObject& node, std::string_view path) {
    // Climbs to the nearest node that is itself invisible, since a node may be hidden only through
    // a parent. Its visible siblings are listed, as one of them may be what was meant.
    DisplayObject* hidden = &node;
    while (hidden->isVisible() && hidden->getParent()) hidden = hidden->getParent();
    std::string there;
    if (Control* parent = hidden->getParent()) {
        parent->eachChild([&](DisplayObject& child) {
            if (child.isVisible()) there += " " + child.getName();
        });
    }
    std::string who = hidden == &node ? "" : ", as " + hidden->getName() + " is";
    fail(std::string(path) + " is hidden" + who + (there.empty() ? "" : ". Shown are" + there));
}

static bool isPlace(std::string_view path) {  // "640,360"
    return path.find(',') != path.npos && path.find_first_not_of("0123456789.,-") == path.npos;
}

// Warns if another screen, which lies in front, gets the tap.
static void warnIfCovered(const DisplayObject& node, std::string_view path, Vec2 at) {
    // Not stopping at the first Panel makes this the outermost one. The search from the scene
    // downwards also ends at the outermost, so a Panel nested in another one causes no warning.
    const DisplayObject* own = nullptr;
    for (const DisplayObject* above = &node; above; above = above->getParent()) {
        if (dynamic_cast<const Panel*>(above)) own = above;
    }
    DisplayObject* touched = stage().currentScene();
    while (touched && !dynamic_cast<Panel*>(touched)) {
        auto* parent = dynamic_cast<Control*>(touched);
        touched = parent ? parent->getTouchedChild(at) : nullptr;
    }
    if (own && touched && touched != own)
        warnOnce("the tap on " + std::string(path) + " falls on " + touched->getName() + ", which lies over it");
}

// The name of an open screen wins over a child of the same name in the front-most one.
// "ShopUI/right/btnBuy" looks for "right/btnBuy" if ShopUI is open; otherwise the whole path is
// searched in the front-most screen, or in the scene if there is none.
DisplayObject& Hand::find(std::string_view path) const {
    std::size_t slash = std::min(path.find('/'), path.size());
    Control* root = uiManager().getOpenedUI(path.substr(0, slash));
    if (root && slash == path.size()) return *root;
    if (root) path.remove_prefix(slash + 1);
    else root = uiManager().getFrontUI();
    if (!root) root = stage().currentScene();
    require(root, "nothing to touch yet");
    if (DisplayObject* found = root->find(path)) return *found;
    failToFind(*root, path);
}

Vec2 Hand::place(std::string_view path) const {
    if (isPlace(path)) {
        std::size_t comma = path.find(',');
        return {float(number(path.substr(0, comma))), float(number(path.substr(comma + 1)))};
    }
    DisplayObject& node = find(path);
    if (!node.isShown()) failAsHidden(node, path);
    Vec2 middle = node.getTouchBox().centre();
    // The touch box is in the coordinates of the parent, so it is the parent that converts the
    // point.
    return node.parentNode() ? node.parentNode()->convertToWorldSpace(middle) : middle;
}

void Hand::wait(double seconds) {
    // Ends only when the clock of timers() gets there, so that clock must move on while frames
    // run. With 0 seconds no frame runs.
    for (double end = timers().now() + seconds; timers().now() < end;) frame_();
}

// TOUCH_CD is in milliseconds. The extra 0.01 s puts the next touch past the pause, not on its
// edge.
void Hand::waitForScene() { wait(Scene::TOUCH_CD / 1000.0 + 0.01); }

Vec2 Hand::waitForPlace(std::string_view path) {
    waitForScene();
    auto isTooSoon = [&] {
        Scene* scene = stage().currentScene();
        // The place is worked out anew for each frame, because the node may still be moving; for
        // the same reason it is read once more after the loop.
        return scene && scene->tapGuard().isTooSoon(place(path));
    };
    for (double end = timers().now() + maxWait; isTooSoon(); frame_()) {
        require(timers().now() < end, "what lies at " + std::string(path) + " keeps changing, so it takes no taps");
    }
    return place(path);
}

void Hand::press(Vec2 at, double seconds) {
    input().began(finger, at);
    wait(seconds);
    input().ended(finger, at);
    // One more frame after the release lets the game handle it before the next command.
    frame_();
}

void Hand::hold(std::string_view path, double seconds) {
    Vec2 at = waitForPlace(path);
    // A bare point names no node, so there is no screen that ought to get the touch.
    if (!isPlace(path)) warnIfCovered(find(path), path, at);
    press(at, seconds);
}
void Hand::tap(std::string_view path) { hold(path, tapSeconds); }

void Hand::rush(std::string_view path, int taps) {
    waitForScene();
    Vec2 at = place(path);
    for (; taps > 0; --taps) {
        press(at, tapSeconds);
        // The press has already used tapSeconds of the pause, so the taps start about TOUCH_CD
        // apart. The point stays the same even if the node moves after the first tap.
        if (taps > 1) wait(Scene::TOUCH_CD / 1000.0 - tapSeconds);
    }
}

void Hand::drag(std::string_view from, std::string_view to, double seconds) {
    Vec2 start = waitForPlace(from), end = place(to);
    input().began(finger, start);
    double begin = timers().now();
    for (double part = 0; part < 1;) {
        frame_();
        // The share of the time that has passed, cut off at 1 so that the last move lands exactly
        // on the end. From 100,200 to 400,200 in 0.4 s, the finger is at 175,200 after 0.1 s.
        part = std::min(1.0, (timers().now() - begin) / seconds);
        input().moved(finger, start + (end - start) * float(part));
    }
    input().ended(finger, end);
    frame_();
}

void Hand::type(std::string_view text) {
    require(textInput().target(), "nothing to type into");
    textInput().typed(text);
    frame_();
}

void requireScreen(const std::string& name) {
    if (uiManager().isRegistered(name)) return;
    // Case is ignored: "shopui" and "ShopHonorUI" share 4 letters. Fewer than 3 are taken as
    // chance, and no name is suggested.
    auto alike = [&](const std::string& other) {  // the number of equal letters at the start
        auto same = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
        return std::ranges::mismatch(name, other, same).in1 - name.begin();
    };
    std::string nearest = std::ranges::max(uiManager().names(), {}, alike);
    fail("no screen " + name + (alike(nearest) >= 3 ? "; there is " + nearest : ""));
}

void Hand::open(std::string_view screen) {
    std::vector<std::string> words = Common::split(screen, " ");
    std::string name = words.front();
    requireScreen(name);
    // What remains are the arguments: "ShopUI honor" opens ShopUI with "honor".
    words.erase(words.begin());
    uiManager().openUI(name, words);
    frame_();
}

std::string Hand::what(std::string_view path) const {
    Vec2 at = place(path);
    std::string way;
    const Panel* owner = nullptr;
    // Follows the touch down from the scene. The path starts at the first Panel, but the owner is
    // replaced by each deeper one, so the class named at the end is that of the innermost.
    for (Control* parent = stage().currentScene(); parent;) {
        DisplayObject* touched = parent->getTouchedChild(at);
        if (!touched) break;
        if (auto* screen = dynamic_cast<Panel*>(touched)) owner = screen;
        if (owner) way += (way.empty() ? "" : "/") + touched->getName();
        parent = dynamic_cast<Control*>(touched);
    }
    if (!owner) return "the world";
    // __cxa_demangle allocates its result with malloc, so it must be released with free.
    std::unique_ptr<char, decltype(&std::free)> type(
        abi::__cxa_demangle(typeid(*owner).name(), nullptr, nullptr, nullptr), &std::free);
    return way + ", of " + type.get();
}

void Hand::run(std::string_view script) {
    // A semicolon always separates, even within typed text: "type a;b" runs "type a" and then "b".
    // Empty commands are skipped, and an error ends the script there.
    while (!script.empty()) {
        std::size_t end = std::min(script.find(';'), script.size());
        if (auto command = trimmed(script.substr(0, end)); !command.empty()) runCommand(command);
        script.remove_prefix(std::min(end + 1, script.size()));
    }
}

void Hand::runCommand(std::string_view command) {
    std::size_t blank = std::min(command.find(' '), command.size());
    std::string_view verb = command.substr(0, blank), rest = trimmed(command.substr(blank));
    if (verb == "tap") return tap(rest);
    if (verb == "rush") {
        std::size_t second = std::min(rest.find(' '), rest.size());
        // The path ends at the first space, unlike that of "tap", which takes the whole rest.
        // Without a number there is one tap; a fraction is cut off, so 2.9 gives 2.
        return rush(rest.substr(0, second), second < rest.size() ? int(number(trimmed(rest.substr(second)))) : 1);
    }
    if (verb == "type") return type(rest);
    if (verb == "wait") return wait(number(rest));
    if (verb == "drag" || verb == "hold") {
        std::size_t second = std::min(rest.find(' '), rest.size());
        std::string_view first = rest.substr(0, second);
        rest = trimmed(rest.substr(second));
        return verb == "drag" ? drag(first, rest) : hold(first, number(rest));
    }
    if (verb == "key") {
        input().pressed(keyNamed(rest));
        return frame_();
    }
    if (verb == "open") return open(rest);
    if (verb == "what") return void(std::cout << what(rest) << std::endl);
    if (verb == "close") {
        uiManager().closeWindows();
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        return frame_();
    }
    if (verb == "shot") {
        // The owner of the hand sets this function. Checking it first gives a readable error
        // instead of std::bad_function_call.
        require(bool(shot), "nothing is drawn here, so there is no shot");
        return shot(std::string(rest));
    }
    if (verb == "server") {
        require(bool(server),
                "there is no simulated server here that `server " + std::string(rest) + "` could command");
        return server(rest);
    }
    // Without a restart function the command falls through to the error below.
    if (verb == "restart" && restart) {
        restart();
        return frame_();
    }
    fail("the hand can't " + std::string(verb) +
         ", only tap, rush, hold, drag, type, key, wait, open, close, what, shot, server, restart");
}
