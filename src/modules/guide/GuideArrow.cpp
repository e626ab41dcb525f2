#include "modules/guide/GuideArrow.h"

#include "core/Kept.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "modules/guide/ui/GuideArrowUI.h"

// ---- arrows

static WeakRef<Control>& lastPointedAt() {
    struct Last {
        WeakRef<Control> view;
    };
    return kept<Last>().view;
}

void GuideInterface::createGuideArrow(Control& view, const std::string& text, GUIDE_ARROW_DIR dir,
                                      Call<void()> callback, const GuideOptions& options) {
    if (getGuideArrow(&view)) return;
    auto arrow = create<GuideArrowUI>(text, dir, std::move(callback));
    arrow->attach(view, options, lastPointedAt().get());
    lastPointedAt() = &view;
}

Control* GuideInterface::getGuideArrow(const Control* view) {
    return view ? static_cast<Control*>(view->getChild(GuideArrowUI::childName)) : nullptr;
}

void GuideInterface::removeGuideArrow(Control* view) {
    if (Control* arrow = getGuideArrow(view)) arrow->removeFromParent();
}

void GuideInterface::takeGuideStep(Control& view) {
    if (Control* arrow = getGuideArrow(&view)) static_cast<GuideArrowUI*>(arrow)->takeStep();
}

bool GuideInterface::takesTouchOnWords(const TouchRecord& touch) { return GuideArrowUI::takesFinger(touch); }

// ---- the dark mask

static constexpr const char* maskLayerNames[] = {"topLayer", "leftLayer", "rightLayer", "bottomLayer", "middleLayer"};
static constexpr int maskOrder = 1000;

static Control& addMaskLayer(const char* name, const Rect& box, Color color, const Call<void()>& callback) {
    auto layer = make<LayerColor>(name, color, std::max(0.0f, box.width), std::max(0.0f, box.height));
    layer->setPosition(box.x, box.y);
    layer->touchEnabled = true;
    layer->on<Event::TouchEvent>([callback](const Event::TouchEvent& event) {
        if (event.touch.etype != TouchPhase::ended) return;
        Call<void()> goOn = callback;  // the layer takes its own with it
        GuideInterface::clearHighLightBg();
        goOn();
    });
    mainScene().uiLayer().addChild(layer, maskOrder);
    return *layer;
}

void GuideInterface::showHighLightRectGuide(Control& view, Vec2 pad, GUIDE_ARROW_DIR dir, const std::string& text,
                                            Call<void()> callback, Call<void()> inTheLight) {
    constexpr Color shade{0, 0, 0, 200}, clear{0, 0, 0, 0};
    clearHighLightBg();
    auto [width, height] = stage().winSize();
    Vec2 corner = view.convertToWorldSpace({0, 0}) - pad;
    Rect hole{corner.x, corner.y, view.getContentSize().width + 2 * pad.x, view.getContentSize().height + 2 * pad.y};

    addMaskLayer("topLayer", {0, hole.maxY(), width, height - hole.maxY()}, shade, callback);
    addMaskLayer("leftLayer", {0, hole.y, hole.x, hole.height}, shade, callback);
    addMaskLayer("rightLayer", {hole.maxX(), hole.y, width - hole.maxX(), hole.height}, shade, callback);
    addMaskLayer("bottomLayer", {0, 0, width, hole.y}, shade, callback);
    Control& middle = addMaskLayer("middleLayer", hole, clear, [callback, inTheLight] {
        callback();
        inTheLight();
    });
    if (!text.empty()) createGuideArrow(middle, text, dir);
}

void GuideInterface::clearHighLightBg() {
    for (const char* name : maskLayerNames) mainScene().uiLayer().removeChildByName(name);
}
