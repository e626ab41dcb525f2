/*
 * Creates, opens and closes panels by id. cache_ finds each panel that exists, while stack_ lists
 * the ids of the open ones in opening order, so a panel may be cached without being open. Opening
 * shows the panel, puts a snapshot or a mask behind it and plays its entry; closing takes it off
 * the stack at once, plays the exit and only then hides or releases it. What the manager must
 * remember about a panel is attached to the panel itself.
 */
#include "modules/unused/framework/PanelManager.h"

#include "core/Client.h"
#include "core/Layouts.h"
#include "core/base/Layer.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Masks.h"
#include "core/utils/SharedTexts.h"
#include "modules/unused/framework/MapSnapshot.h"

#include <ranges>

static constexpr int grayMaskAlpha = 200;
static constexpr float movementSeconds = 0.3f;

// The covers are children of the panel, which owns them; these references are weak and become
// empty when a cover goes.
struct ManagedPanel {
    int id = 0;
    WeakRef<Control> maskLayer, snapshot;
    int maskOpacity = 0;
};

static ManagedPanel& stateOf(DisplayObject& panel) { return panel.ext<ManagedPanel>(); }

static bool hasEffect(Panel& panel, PanelDefine::Effect effect) {
    return panel.uiEffect() & PanelDefine::effects(effect);
}

static void showWorld(bool on) { mainScene().sceneLayer().setVisible(on); }

PanelManager& panelManager() { return kept<PanelManager>(); }

// ---- building

Panel& PanelManager::createUI(int id) {
    std::string number = std::to_string(id);
    require(list.contains(id), "创建不存在的面板:" + number);
    // Callers look in the cache first, since a second panel under the same id would displace the
    // first.
    require(!getCachedUI(id), number + " already cached!");

    const PanelDefine::Entry& entry = list.at(id);
    Ref<Panel> panel = entry.make(loadLayout(std::string("ui/") + entry.url + "Skin"));
    panel->setName("panel" + number);
    panel->prepare();
    panel->setVisible(false);
    // The other methods get only the panel and read its id from here, so it must be set before
    // open.
    stateOf(*panel).id = id;
    mainScene().uiLayer().addChild(panel);
    // Panels without needCache are entered too, so that they can be found while they exist;
    // releaseUI takes them out.
    cache_[id] = panel.get();
    return *panel;
}

void PanelManager::prepareUI(int id) {
    require(list.contains(id), "prepared ui must be defined in PanelDefine");
    // Preparing ahead pays only for a panel that is kept after closing.
    if (list.at(id).needCache && !getCachedUI(id)) createUI(id).onPrepare();
}

// ---- opening

bool PanelManager::checkUICanOpen(int id) const {
    int function = list.at(id).prerequisite;
    // A prerequisite of 0, or a check that hasn't been installed, counts as open.
    bool isOpen = function == 0 || !uiManager().checkSysFuncOpen || uiManager().checkSysFuncOpen(function);
    if (!isOpen) refuse(texts::functionNotOpen);
    return isOpen;
}

Panel* PanelManager::open(Panel* panel, std::any args) {
    // A locked function is reported to the player, while a panel that is already open is refused
    // without a message.
    if (!panel || !checkUICanOpen(stateOf(*panel).id) || isUIOpened(stateOf(*panel).id)) return nullptr;
    audioEngineManager().playEffect(Sound::PANEL_OPEN);
    showUI(*panel, std::move(args));
    playOpenUIEffect(*panel);
    return panel;
}

void PanelManager::showUI(Panel& panel, std::any args) {
    int id = stateOf(panel).id;
    stack_.push_back(id);
    panel.stopAllActions();  // it may be closing
    panel.setVisible(true);
    panel.show(std::move(args), list.at(id).show);
}

// The snapshot replaces the world only when the panel has arrived.
static void arrive(Panel& panel) {
    Control* snapshot = stateOf(panel).snapshot.get();
    if (!snapshot) return;
    snapshot->setVisible(true);
    showWorld(false);
}

static void playEntry(Panel& panel) {
    using namespace engine;
    Vec2 middle{stage().width() / 2, stage().height() / 2};
    auto beginAt = [&](float x) {
        panel.setAnchorPoint(0.5f, 0.5f);
        panel.setPosition(x, middle.y);
    };
    auto thenArrive = [&](Ref<Tween> way) {
        panel.runAction(sequence(eased(Ease::backOut, way), call([&panel] { arrive(panel); })));
    };

    // A cached panel still has what its last exit left: a scale of 0.4, an opacity of 0 or a place
    // beyond the edge.
    beginAt(middle.x);
    panel.setScale(1);
    panel.setOpacity(255);
    if (hasEffect(panel, PanelDefine::kSlideIn)) {
        // With a stage 1000 wide, the panel starts at -500 and moves by 1000 to the middle at 500.
        beginAt(-middle.x);
        return thenArrive(moveBy(movementSeconds, {stage().width(), 0}));
    }
    if (hasEffect(panel, PanelDefine::kScaleIn)) {
        panel.setScale(0.5f);
        return thenArrive(scaleTo(movementSeconds, 1));
    }
    // No slide or scale has to finish first, so the snapshot appears at once, even if the panel
    // still slides in from the left.
    arrive(panel);
    if (hasEffect(panel, PanelDefine::kSlideLeftIn)) {
        beginAt(0);
        panel.setOpacity(0);
        panel.runAction(together(moveTo(movementSeconds, middle), fadeIn(movementSeconds)));
    }
}

void PanelManager::playOpenUIEffect(Panel& panel) {
    // A panel gets one kind of cover; the snapshot takes precedence over the mask.
    if (hasEffect(panel, PanelDefine::kSnapshotBg)) addSnapshot(panel);
    else if (hasEffect(panel, PanelDefine::kGray) || hasEffect(panel, PanelDefine::kTransparent)) addMask(panel);

    setUIBg(hasEffect(panel, PanelDefine::kBg));
    panel.setTop();
    if (std::optional<int> order = list.at(stateOf(panel).id).zOrder) panel.setZOrder(*order);
    // This goes by the order of the children, so the panel must have its final place by now.
    refreshLastGrayMaskOpacity();
    playEntry(panel);
}

// ---- behind a panel

void PanelManager::addSnapshot(Panel& panel) {
    Ref<Control> snapshot = create<MapSnapshot>();
    snapshot->setVisible(false);
    // Removes a snapshot left from an earlier opening. After addChild, the same name would match
    // the new one as well.
    panel.removeChildByName(snapshot->getName());
    panel.addChild(snapshot, -10);
    takeTouches(panel, *snapshot);
    stateOf(panel).snapshot = snapshot.get();
}

void PanelManager::addMask(Panel& panel) {
    ManagedPanel& state = stateOf(panel);
    // A transparent panel gets a mask too: it darkens nothing, but still takes the touches.
    state.maskOpacity = hasEffect(panel, PanelDefine::kGray) ? grayMaskAlpha : 0;

    // The mask scales with the panel. At double size it still covers the stage when kScaleIn
    // starts at 0.5: 2 * 0.5 = 1.
    auto mask = create<LayerColor>("maskLayer", Color{0, 0, 0}, 2 * stage().width(), 2 * stage().height());
    mask->setOpacity(state.maskOpacity);
    mask->setAnchorPoint(0.5f, 0.5f);
    mask->setPosition(stage().width() / 2, stage().height() / 2);
    mask->isClickAndThrough = panel.isMaskClickAndThrough().value_or(list.at(state.id).isMaskClickAndThrough);
    panel.addChild(mask, -1);
    takeTouches(panel, *mask);
    state.maskLayer = mask.get();
}

void PanelManager::takeTouches(Panel& panel, Control& cover) {
    cover.touchEnabled = true;
    // Only a touch that began on the cover can close the panel; a finger that merely ends there
    // doesn't.
    cover.on<Event::TouchEvent>([this, &panel, isClicked = false](const Event::TouchEvent& event) mutable {
        if (event.touch.etype == TouchPhase::began) isClicked = true;
        if (event.touch.etype != TouchPhase::ended) return;
        // Closing may release the panel, and this reference keeps it alive for the lines below.
        // maskLayerCb can refuse the closing.
        Ref<Panel> kept = &panel;
        bool closes = std::exchange(isClicked, false) && hasEffect(panel, PanelDefine::kTouch2Close);
        if (closes && kept->maskLayerCb()) close(kept.get());
        if (!kept->dead()) kept->dispatch(Event::TouchUIMask{event.touch});
    });
}

// Nothing hides the picture again. In the main scene, the world is the background.
void PanelManager::setUIBg(bool show) {
    if (!show || stage().currentScene()->getName() == "main") return;
    if (!uiBg_) uiBg_ = mainScene().uiLayer().addChild(Image::createWithFile("uiBg", "ui/master/loginbg.jpg")).get();
    uiBg_->setVisible(true);
}

// Only the topmost grey mask darkens the screen.
void PanelManager::refreshLastGrayMaskOpacity() {
    // Children are walked from the top down. With two grey panels the upper mask gets 200 and the
    // lower 0; maskOpacity keeps the lower one's 200 for when it is topmost again. Masks of
    // opacity 0 are passed over, so they don't take the grey from a panel beneath.
    bool isTopmost = true;
    std::vector<Ref<DisplayObject>> panels = mainScene().uiLayer().getChildren();
    for (const Ref<DisplayObject>& panel : panels | std::views::reverse) {
        ManagedPanel& state = stateOf(*panel);
        if (!panel->isVisible() || !state.maskLayer || state.maskOpacity == 0) continue;
        state.maskLayer->setOpacity(std::exchange(isTopmost, false) ? state.maskOpacity : 0);
    }
}

// ---- closing

// nullptr: the panel closes without an animation.
static Ref<engine::Action> exitOf(Panel& panel) {
    using namespace engine;
    if (hasEffect(panel, PanelDefine::kSlideOut))
        return eased(Ease::backIn, moveBy(movementSeconds, {-stage().width(), 0}));
    if (hasEffect(panel, PanelDefine::kScaleOut)) return eased(Ease::exponentialIn, scaleTo(movementSeconds, 0.4f));
    if (!hasEffect(panel, PanelDefine::kSlideLeftOut)) return nullptr;
    return together(moveTo(movementSeconds, {0, stage().height() / 2}), fadeOut(movementSeconds));
}

void PanelManager::close(Panel* panel, bool silent) {
    // The id leaves the stack before the exit plays, so a second call during the animation finds
    // nothing to erase and returns.
    if (!panel || std::erase(stack_, stateOf(*panel).id) == 0) return;
    if (!silent) audioEngineManager().playEffect(Sound::PANEL_CLOSE);

    ManagedPanel& state = stateOf(*panel);
    if (state.maskLayer) state.maskLayer->removeFromParent();
    if (state.snapshot) {
        state.snapshot->removeFromParent();
        if (!hasSnapshot(state.id)) showWorld(true);
    }

    Ref<engine::Action> exit = exitOf(*panel);
    if (!exit) return closeUICb(*panel);
    panel->stopAllActions();
    // The panel is hidden or released only after the exit. If it is opened again meanwhile, showUI
    // stops this sequence and closeUICb doesn't run.
    panel->runAction(engine::sequence(exit, engine::call([this, panel] { closeUICb(*panel); })));
}

void PanelManager::closeUICb(Panel& panel) {
    // Copied now, because releaseUI may destroy the panel before the event is sent.
    std::string name = panel.getName();
    if (list.at(stateOf(panel).id).needCache) hideUI(panel);
    else releaseUI(panel);
    eventBus().dispatch(Event::UIClose{name});
    refreshLastGrayMaskOpacity();
}

void PanelManager::hideUI(Panel& panel) {
    panel.setVisible(false);
    panel.hide();
}

void PanelManager::releaseUI(Panel& panel) {
    cache_.erase(stateOf(panel).id);
    panel.hide();
    // Comes last, since the layer's hold may be the final one and hide still needs the panel.
    panel.removeFromParent();
}

void PanelManager::releaseAllUI() {
    constexpr bool silent = true;
    // close erases from stack_, so the loop walks a copy, topmost first. Clearing the layers below
    // also ends any exits still playing.
    for (int id : std::vector(stack_.rbegin(), stack_.rend())) close(getCachedUI(id), silent);
    stack_.clear();
    cache_.clear();
    uiManager().releaseAllUI();  // its screens lie in the same layers
    mainScene().uiEffectLayer().removeAllChildren();
    mainScene().uiLayer().removeAllChildren();
    showWorld(true);
}

// ---- state

Panel* PanelManager::getCachedUI(int id) const { return cache_.contains(id) ? cache_.at(id).get() : nullptr; }

// Gives the id of the panel opened last, or nothing if none is open.
std::optional<int> PanelManager::getTopUIName() const {
    return stack_.empty() ? std::nullopt : std::optional(stack_.back());
}

bool PanelManager::hasSnapshot(int id) const {
    for (std::size_t i = 0; i + 1 < stack_.size(); ++i) {
        Panel* other = getCachedUI(stack_[i]);
        if (stack_[i] != id && other && stateOf(*other).snapshot) return true;
    }
    return false;
}

void PanelManager::printUI() const {
    for (int id : stack_) fmt::print("{}\n", id);
}
