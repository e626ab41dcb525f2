/*
 * Points the player to a widget, either with an arrow or with a mask that shades all but the
 * widget. An arrow is a child of the widget it points at and is found again by its name. The mask
 * is five named layers on the main scene's UI layer: four shaded ones around a clear one. A touch
 * that ends on any of them removes the mask first and then runs the caller's callback.
 */
#include "modules/guide/GuideArrow.h"

#include "core/Kept.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "modules/guide/ui/GuideArrowUI.h"

// A weak reference, so a widget that has been deleted since reads as null.
static WeakRef<Control>& lastPointedAt() {
    struct Last {
        WeakRef<Control> view;
    };
    return kept<Last>().view;
}

void GuideInterface::createGuideArrow(Control& view, const std::string& text, GUIDE_ARROW_DIR dir,
                                      Call<void()> callback, const GuideOptions& options) {
    // A widget has at most one arrow. A second call is ignored together with its text and
    // callback, so remove the old arrow first to change them.
    if (getGuideArrow(&view)) return;
    auto arrow = create<GuideArrowUI>(text, dir, std::move(callback));
    // Passes the widget pointed at before, so this must come before the next line overwrites it.
    arrow->attach(view, options, lastPointedAt().get());
    lastPointedAt() = &view;
}

Control* GuideInterface::getGuideArrow(const Control* view) {
    return view ? view->getChild<Control>(GuideArrowUI::childName) : nullptr;
}

void GuideInterface::removeGuideArrow(Control* view) {
    if (Control* arrow = getGuideArrow(view)) arrow->removeFromParent();
}

void GuideInterface::takeGuideStep(Control& view) {
    // The cast relies on the name: a child called GuideArrowUI::childName must be a GuideArrowUI.
    if (Control* arrow = getGuideArrow(&view)) static_cast<GuideArrowUI*>(arrow)->takeStep();
}

bool GuideInterface::takesTouchOnWords(const TouchRecord& touch) { return GuideArrowUI::takesFinger(touch); }

// clearHighLightBg() removes layers by these names, so a layer under another name would stay on
// the screen.
static constexpr const char* maskLayerNames[] = {"topLayer", "leftLayer", "rightLayer", "bottomLayer", "middleLayer"};
static constexpr int maskOrder = 1000;

static Control& addMaskLayer(const char* name, const Rect& box, Color color, const Call<void(Vec2)>& onTouch) {
    // A widget near or beyond the screen's edge can give a negative size: a hole that starts at x
    // = -10 would make the left layer -10 wide. It becomes 0.
    auto layer = make<LayerColor>(name, color, std::max(0.0f, box.width), std::max(0.0f, box.height));
    layer->setPosition(box.x, box.y);
    layer->touchEnabled = true;
    layer->on<Event::TouchEvent>([onTouch](const Event::TouchEvent& event) {
        if (event.touch.etype != TouchPhase::ended) return;
        Call<void(Vec2)> goOn = onTouch;  // copied, as the next line deletes the layer that holds it
        GuideInterface::clearHighLightBg();
        goOn(event.touch.p);
    });
    mainScene().uiLayer().addChild(layer, maskOrder);
    return *layer;
}

// Goes down from the view through the touched children and returns the first button met, which may
// be the view itself. Ends with null when no child is touched or the child isn't a Control.
static Button* buttonAt(Control& view, Vec2 point) {
    for (DisplayObject* hit = &view; auto* within = dynamic_cast<Control*>(hit); hit = within->getTouchedChild(point)) {
        if (auto* button = dynamic_cast<Button*>(within)) return button;
    }
    return nullptr;
}

void GuideInterface::showHighLightRectGuide(Control& view, Vec2 pad, GUIDE_ARROW_DIR dir, const std::string& text,
                                            Call<void()> callback) {
    constexpr Color shade{0, 0, 0, 200}, clear{0, 0, 0, 0};
    // Takes down an earlier mask first, as the new layers use the same names.
    clearHighLightBg();
    auto [width, height] = stage().winSize();
    // For a widget of 100 x 40 at (200, 300) and a pad of (10, 5), the hole starts at (190, 295)
    // and measures 120 x 50. The right layer then starts at x = 310 and the top one at y = 345.
    Vec2 corner = view.convertToWorldSpace({0, 0}) - pad;
    Rect hole{corner.x, corner.y, view.getContentSize().width + 2 * pad.x, view.getContentSize().height + 2 * pad.y};

    auto goOn = [callback](Vec2) { callback(); };
    addMaskLayer("topLayer", {0, hole.maxY(), width, height - hole.maxY()}, shade, goOn);
    // The side layers are only as high as the hole. If they overlapped the top and bottom ones,
    // the shade would be darker there.
    addMaskLayer("leftLayer", {0, hole.y, hole.x, hole.height}, shade, goOn);
    addMaskLayer("rightLayer", {hole.maxX(), hole.y, width - hole.maxX(), hole.height}, shade, goOn);
    addMaskLayer("bottomLayer", {0, 0, width, hole.y}, shade, goOn);
    // The clear layer catches the touch meant for the widget, so the click is passed on by hand.
    // The button is looked up before the callback, which may change or delete widgets; the weak
    // reference then skips a deleted one.
    Control& light = addMaskLayer("middleLayer", hole, clear, [callback, lit = WeakRef<Control>(&view)](Vec2 at) {
        WeakRef<Button> button = lit ? buttonAt(*lit.get(), at) : nullptr;
        callback();
        if (button) button->onClick();
    });
    // The arrow hangs on the clear layer, not on the widget, and so disappears with the mask.
    if (!text.empty()) createGuideArrow(light, text, dir);
    light.addTimer([lit = WeakRef<Control>(&view)] {  // removes the mask if a window covers the widget
        if (!lit || uiManager().isCovered(*lit.get())) clearHighLightBg();
    }, 0.1, -1);
}

// Callers don't check first whether a mask is up.
void GuideInterface::clearHighLightBg() {
    for (const char* name : maskLayerNames) mainScene().uiLayer().removeChildByName(name);
}
