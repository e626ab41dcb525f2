/*
 * Turns an error text into a report with the call stack, and passes it on to the log, the overlay
 * and the web service. trapError() is the way in: it lets one error through at a time and hands it
 * to handleError(), which shares the Trap state with onInitEnd(). The first error before
 * Event::InitEnd is remembered there, and onInitEnd() shows it again in debug mode. showDebugMsg()
 * builds the overlay from a shade, a scrolling text and a closing label.
 */
#include "app/ErrorTrap.h"

#include "app/Boot.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/base/Layer.h"
#include "core/base/Scene.h"
#include "core/ui/Label.h"
#include "core/ui/ScrollView.h"
#include "modules/master/Master.h"
#include "modules/sdk/WebLogic.h"
#include "platform/base/CallStack.h"
#include "platform/base/Log.h"

static constexpr const char* overlayName = "debugLayout";
static constexpr int overlayZ = 9999;
static constexpr float textSize = 30, textMargin = 24, closeSize = 25, closeMargin = 5;
static constexpr std::size_t maxLogged = 1000;

// ---- the overlay

// The outline keeps the text readable: the game shines through the overlay.
static Ref<Label> whiteText(std::string name, std::string text, float size) {
    auto label = Label::createWithText(std::move(name), std::move(text), size, {255, 255, 255, 255});
    label->enableStroke({0, 0, 0, 255}, 2);
    return label;
}

// The label gets a fixed width and its height is read back, so the inner area can grow with the
// text. In a window of 1280x720 the text is 1280 - 2 * 24 = 1232 wide; a text 300 high leaves the
// inner area at 720, one of 2000 makes it 2000. The y axis points up, so the text hangs from the
// upper edge at y = height.
static Ref<ScrollView> scrolledText(const std::string& text, Size size) {
    auto skin = std::make_shared<LayoutNode>();
    skin->name = "scroll";
    skin->width = size.width;
    skin->height = size.height;
    skin->children.push_back({.name = "inner", .type = "Container", .width = size.width, .height = size.height});
    auto view = create<ScrollView>(skin);
    auto label = whiteText("text", "\n" + text + "\n\n", textSize);
    label->setDimensions(size.width - 2 * textMargin, 0);
    float height = std::max(size.height, label->getContentSize().height);
    view->setInnerContentSize({size.width, height});
    label->setAnchorPoint(0, 1);
    label->setPosition(textMargin, height);
    view->inner().addChild(label);
    view->jumpToTop();
    return view;
}

void showDebugMsg(const std::string& text) {
    Scene* scene = stage().currentScene();
    // The overlay's name marks it as open: while a child of that name is in the scene, a further
    // text is dropped.
    if (!scene || scene->getChild(overlayName)) return;
    Size size = stage().winSize();
    auto overlay = make<Layer>(overlayName);
    overlay->setContentSize(size);
    overlay->add(make<LayerColor>("shade", Color{0, 0, 0, 128}, size.width, size.height));
    overlay->touchEnabled = true;
    scene->addChild(overlay, overlayZ);
    overlay->add(scrolledText(text, size));

    auto close = overlay->add(whiteText("close", "关闭", closeSize));
    close->setAnchorPoint(1, 1);
    close->setPosition(size.width - closeMargin, size.height - closeMargin);
    close->touchEnabled = true;
    // The handler holds a plain pointer: a Ref would make the overlay own itself through its own
    // child.
    close->on<Event::TouchEvent>([layer = overlay.get()](const Event::TouchEvent& event) {
        if (event.touch.etype == TouchPhase::ended) layer->removeFromParent();
    });
}

// ---- the trap

namespace {

struct Trap {
    bool busy = false;  // errors while reporting are only printed
    bool started = false;
    std::string first;  // the first error during the logo; shown again afterwards, when its overlay is gone
    std::set<std::string> logged;
};

Trap& trap() { return kept<Trap>(); }

}

static void handleError(const std::string& text) {
    std::string report = "CLIENT ERROR: " + text + "\n" + callStackOfError().text();
    // The size is tested before the insertion, so the set stops growing at 1000 texts, and a new
    // text after that isn't logged. The key is the text without its call stack: the same message
    // from two places is logged once.
    if (trap().logged.size() < maxLogged && trap().logged.insert(text).second) {
        std::string rule(40, '-');
        Log::detail(rule + "\n" + report + rule);
    }
    if (!trap().started && trap().first.empty()) trap().first = report;
    if (config().Debug) showDebugMsg(report);
    webLogic().uploadError(report);
}

void trapError(const std::string& text) {
    // The client is tested first: the exchange sets `busy`, and a return after setting it would
    // leave the trap shut. An error raised by handleError() itself finds `busy` true and ends
    // here, which prevents endless recursion.
    if (!Client::isComplete() || std::exchange(trap().busy, true)) return;
    guarded("error trap", [&] { handleError(text); });
    trap().busy = false;
}

static void onInitEnd(const Event::InitEnd&) {
    trap().started = true;
    if (config().Debug && !trap().first.empty()) showDebugMsg(trap().first);
}

static const Feature errors("errors", [](Client& client) { client.hear(onInitEnd); });
