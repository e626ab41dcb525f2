#include "app/ErrorTrap.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/base/Layer.h"
#include "core/base/Scene.h"
#include "core/ui/Label.h"
#include "core/ui/ScrollView.h"
#include "modules/master/Master.h"
#include "modules/master/WebLogic.h"

static constexpr const char* overlayName = "debugLayout";
static constexpr int overAll = 9999;
static constexpr float textSize = 30, closeSize = 25, closeMargin = 5;

struct Trapping { bool now = false; };                  // an error in whoever hears of errors is only printed

void trapError(const std::string& text) {
    if (!Client::exists()) return;
    bool& now = kept().get<Trapping>(typeNumber<Trapping>(), [] { return Trapping(); }).now;
    if (now) return;
    now = true;
    eventBus().dispatch(Event::ErrorReport{text});
    now = false;
}

static Ref<ScrollView> scrolledText(const std::string& text, Size size) {
    auto skin = std::make_shared<LayoutNode>();
    skin->name = "scroll";
    skin->width = size.width;
    skin->height = size.height;
    skin->children.push_back({.name = "inner", .type = "Container", .width = size.width, .height = size.height});
    auto view = create<ScrollView>(skin);
    auto label = Label::createWithText("text", "\n" + text + "\n\n", textSize, {255, 255, 255, 255});
    label->setDimensions(size.width, 0);
    float height = std::max(size.height, label->getContentSize().height);
    view->setInnerContentSize({size.width, height});
    label->setAnchorPoint(0, 1);
    label->setPosition(0, height);
    view->inner().addChild(label);
    view->jumpToTop();
    return view;
}

void showDebugMsg(const std::string& text) {
    Scene* scene = stage().currentScene();
    if (!scene || scene->getChild(overlayName)) return;
    Size size = stage().winSize();
    auto overlay = make<LayerColor>(overlayName, Color{0, 0, 0, 128}, size.width, size.height);
    overlay->touchEnabled = true;
    scene->addChild(overlay, overAll);
    overlay->add(scrolledText(text, size));

    auto close = overlay->add(Label::createWithText("close", "关闭", closeSize, {255, 255, 255, 255}));
    close->setAnchorPoint(1, 1);
    close->setPosition(size.width - closeMargin, size.height - closeMargin);
    close->touchEnabled = true;
    close->on<Event::TouchEvent>([layer = overlay.get()](const Event::TouchEvent& event) {
        if (event.touch.etype == TouchPhase::ended) layer->removeFromParent();
    });
}

static void onErrorReport(const Event::ErrorReport& error) {
    if (config().Debug) showDebugMsg(error.text);
    webLogic().uploadError(error.text);
}

static const Feature errors{"errors", [](Client& client) { client.hear(onErrorReport); }};
