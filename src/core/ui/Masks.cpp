#include "core/ui/Masks.h"

#include "core/base/Layer.h"
#include "core/base/Stage.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/UIComponentSkin.h"

static constexpr int grayMaskOpacity = 222, blackMaskOpacity = 200;
static constexpr float maskMargin = 20;

struct MaskState {
    WeakRef<DisplayObject> mask;
    int opacity = 0;  // of the mask while it is the front one
};

DisplayObject* maskOf(Panel& screen) { return screen.ext<MaskState>().mask.get(); }
bool hasDarkMask(Panel& screen) { return screen.ext<MaskState>().opacity > 0; }

// A window with its own frame and a dark background, like those of core/frames.
static bool isLargeWindow(Panel& screen) { return (screen.uiEffect() & (kSnapshotBg | kTouch2Close)) == kSnapshotBg; }

// Hides the windows behind a large one: their tabs, edges and close buttons would be visible beside it.
void drawFrontWindowsOnly(const Control& uiLayer, const Call<bool(Panel&)>& isWindow) {
    auto screens = uiLayer.getChildren();
    bool isFrontMask = true, isBehindFrame = false;
    for (auto child = screens.rbegin(); child != screens.rend(); ++child) {
        auto* screen = dynamic_cast<Panel*>(child->get());
        if (!screen || !screen->isVisible()) continue;
        screen->isBehindFrame = isBehindFrame && isWindow(*screen);
        isBehindFrame = isBehindFrame || isLargeWindow(*screen);
        const MaskState& state = screen->ext<MaskState>();
        if (state.mask && state.opacity > 0)
            state.mask->setOpacity(std::exchange(isFrontMask, false) ? state.opacity : 0);
    }
}

template <class Is> static bool anyBelow(const Control& parent, const Is& is) {
    bool found = false;
    parent.eachChild([&](DisplayObject& child) {
        if (found || !child.isVisible() || child.getName() == "mask") return;
        auto* control = dynamic_cast<Control*>(&child);
        found = is(child) || (control && anyBelow(*control, is));
    });
    return found;
}

// A window's background pictures (Image9) let touches through to the mask. If the window has buttons, a tap on the
// background still isn't a tap outside.
static bool isOnFrame(const Panel& window, Vec2 at) {
    auto isHit = [at](DisplayObject& node) {
        Rect box{0, 0, node.getContentSize().width, node.getContentSize().height};
        return dynamic_cast<Image9*>(&node) && box.contains(node.convertToNodeSpace(at));
    };
    auto isButton = [](DisplayObject& node) { return dynamic_cast<Button*>(&node) != nullptr; };
    return anyBelow(window, isButton) && anyBelow(window, isHit);
}

// A tap is a press and a release, both on the mask. It is ignored while the screen closes.
static void listenOutside(Panel& screen, Control& cover, const MaskUse& use) {
    cover.on<Event::TouchEvent>([&screen, use, pressed = false](const Event::TouchEvent& event) mutable {
        TouchPhase phase = event.touch.etype;
        if (phase == TouchPhase::began || phase == TouchPhase::out) pressed = phase == TouchPhase::began;
        if (phase != TouchPhase::ended) return;
        Ref<Panel> self = &screen;
        bool tapped = std::exchange(pressed, false) && self->touchEnabled;
        bool isBeside = tapped && !(use.isOfWindow && isOnFrame(*self, event.touch.p));
        if (isBeside && (use.effects & kTouch2Close) && self->maskLayerCb()) self->closeUI();
        if (!self->dead()) self->dispatch(Event::TouchUIMask{event.touch});
    });
}

void addMask(Panel& screen, const MaskUse& use) {
    MaskState& state = screen.ext<MaskState>();
    if (state.mask || !(use.effects & (kGray | kSnapshotBg | kTransparent | kBalckBg))) return;
    Size size{stage().width() + maskMargin, stage().height() + maskMargin};
    Ref<DisplayObject> mask;
    if ((use.effects & kBalckBg) && !(use.effects & kTransparent)) {
        mask = create<LayerColor>("runemaskLayer", Color{0, 0, 0, 255}, size.width, size.height);
        state.opacity = blackMaskOpacity;
    } else {
        mask = UIComponentSkin::createBg(UIComponentSkin::BG_TYPE_2, "maskLayer", 0, 0, size.width, size.height);
        state.opacity = use.effects & kTransparent ? 0 : grayMaskOpacity;
    }
    mask->setOpacity(state.opacity);
    mask->setAnchorPoint(0.5f, 0.5f);
    mask->touchEnabled = false;
    state.mask = mask.get();

    auto cover = create<Control>();
    cover->setName("mask");
    cover->setContentSize(size);
    cover->isClickAndThrough = use.isClickAndThrough;
    cover->addChild(mask);
    mask->moveToCenter();
    screen.addChild(cover, -1);
    cover->setWinCenter();
    listenOutside(screen, *cover, use);
}
