#include "core/managers/UIManager.h"

#include "core/Layouts.h"
#include "core/base/Layer.h"
#include "core/base/Stage.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/CommonUI.h"
#include "core/ui/UIComponentSkin.h"
#include "core/utils/Lang.h"

static constexpr const char* mainUI = "BattleUI";
static constexpr int grayMaskOpacity = 222, blackMaskOpacity = 200;
static constexpr float musicUnderScreens = 0.3f, slideSeconds = 0.3f;

// What the manager remembers on a screen.
struct ScreenState {
    Ref<DisplayObject> mask;
    int maskOpacity = 0;                                // when it is the front one
    bool maskPressed = false, slidingIn = false, slidingOut = false;
    Scope notch;
};

UIManager::UIManager() = default;

UIManager::~UIManager() { releaseAllUI(); }

void UIManager::setLayers(Control* uiLayer, Control* uiEffectLayer) {
    uiLayer_ = uiLayer;
    uiEffectLayer_ = uiEffectLayer;
}

// ---- what there is

void UIManager::addKind(const char* name, Kind kind) {
    kind.feature = addingFeature;
    require(kinds_.try_emplace(name, std::move(kind)).second, std::string("two screens ") + name);
}

const UIManager::Kind& UIManager::kind(std::string_view name) const {
    auto found = kinds_.find(name);
    require(found != kinds_.end(), "UIManager.loadUI的界面不存在: " + std::string(name));
    return found->second;
}

std::vector<std::string> UIManager::names() const {
    std::vector<std::string> names;
    for (auto& [name, kind] : kinds_) names.push_back(name);
    return names;
}

std::vector<std::string> UIManager::prepared() const {
    std::vector<std::string> names;
    for (auto& [name, kind] : kinds_) if (kind.entry.needPrepare && kind.entry.needCache) names.push_back(name);
    return names;
}

Panel* UIManager::getCachedUI(std::string_view name) const {
    auto found = cache_.find(name);
    return found == cache_.end() ? nullptr : found->second.get();
}

bool UIManager::isUIOpened(std::string_view name) const { return std::ranges::find(stack_, name) != stack_.end(); }
Panel* UIManager::getOpenedUI(std::string_view name) const { return isUIOpened(name) ? getCachedUI(name) : nullptr; }

Panel* UIManager::getFrontUI() const {
    if (!uiLayer_ || uiLayer_->nodes().empty()) return nullptr;
    return dynamic_cast<Panel*>(uiLayer_->nodes().back().get());
}

bool UIManager::isUIOnTopByName(std::string_view name) const {
    Panel* front = getFrontUI();
    return front && front->getName() == name;
}

bool UIManager::checkCanTouchVirtualRocker() const {
    bool can = true;
    if (uiLayer_) uiLayer_->eachChild([&](DisplayObject& screen) {
        auto found = kinds_.find(screen.getName());
        if (found != kinds_.end() && found->second.entry.isFullScreen && screen.getName() != mainUI) can = false;
    });
    return can;
}

bool UIManager::isExistOnlyOneGrayMaskLayerInCurScene() const {
    int masks = 0;
    if (uiLayer_) uiLayer_->eachChild([&](DisplayObject& screen) { masks += screen.isVisible() && screen.ext<ScreenState>().maskOpacity > 0; });
    return masks == 1;
}

// ---- opening

Panel* UIManager::openUI(std::string_view name, const std::vector<std::string>& args) {
    const Kind& screen = kind(name);
    try {
        return open(name, args.empty() ? screen.example : screen.parse(args));
    } catch (const Error& error) {
        fail(std::string(name) + ": " + error.what());
    }
}

Panel* UIManager::open(std::string_view name, const std::any& args) {
    const Kind& known = kind(name);
    require(bool(uiLayer_), "no scene to open a screen in");
    if (known.entry.prerequisite && checkSysFuncOpen && !checkSysFuncOpen(known.entry.prerequisite)) {
        commonUI().showCenterMsg(lang(10936));
        return nullptr;
    }
    if (known.entry.isPlayAudio) audioEngineManager().playEffect(Sound::PANEL_OPEN);
    Ref<Panel> screen = getCachedUI(name);
    if (screen && screen->parentNode() && isUIOpened(name)) {       // open already: it hears the new arguments
        screen->show(args, known.show);
        if (!screen->dead()) screen->setTop();
        if (!screen->dead()) adjustIX(*screen, known);
        return screen->dead() ? nullptr : screen.get();
    }
    if (!screen) screen = build(name);
    show(screen, known, args);
    if (screen->dead() || !isUIOpened(name)) return nullptr;        // its onShow closed it
    if (known.entry.zOrder) screen->setZOrder(known.entry.zOrder);
    refreshUIEffect(*screen, known);
    return screen.get();
}

Ref<Panel> UIManager::build(std::string_view name) {
    const Kind& known = kind(name);
    require(!getCachedUI(name), std::string(name) + "已经存在，不能重复创建");
    std::string path = known.entry.layout ? known.entry.layout : known.feature + "/" + std::string(name) + "Skin";
    Ref<Panel> screen = known.make(loadLayout("ui/" + path));
    screen->setName(std::string(name));
    screen->prepare();
    cache_[std::string(name)] = screen;
    return screen;
}

void UIManager::prepareUI(std::string_view name) {
    require(isRegistered(name), "预加载的面板没在UIDefine中定义");
    if (!kind(name).entry.needCache || getCachedUI(name)) return;
    Ref<Panel> screen = build(name);
    screen->setVisible(false);
    screen->onPrepare();
}

void UIManager::show(const Ref<Panel>& screen, const Kind& known, const std::any& args) {
    std::string name = screen->getName();
    popFromStack(name);
    stack_.push_back(name);
    if (screen->ext<ScreenState>().slidingOut) {        // it was on its way out: back to its place
        screen->ext<ScreenState>().slidingOut = false;
        screen->stopAllActions();
        screen->setOpacity(255);
        screen->moveToCenter();
    }
    screen->setVisible(true);
    if (!screen->parentNode()) uiLayer_->addChild(screen);
    screen->show(args, known.show);
    if (screen->dead() || !isUIOpened(name)) return;
    adjustIX(*screen, known);
    checkAudioSmallUI();
    checkHideMainUI();
    if (known.entry.closesChat) closeUI("ChatUI");
}

void UIManager::refreshUIEffect(Panel& screen, const Kind& known) {
    unsigned effects = screen.uiEffect();
    if ((effects & (kGray | kSnapshotBg | kTransparent | kBalckBg)) && !screen.ext<ScreenState>().mask) createMask(screen, known, effects);
    refreshLastGrayMaskOpacity();
    if ((effects & kSlideLeftIn) && !(effects & (kSlideIn | kScaleIn)) && !std::exchange(screen.ext<ScreenState>().slidingIn, true)) {
        slideLeft(screen, true, [&screen] {
            screen.ext<ScreenState>().slidingIn = false;
            eventBus().dispatch(Event::IosOrientationChangedEvent{});
        });
    }
}

void UIManager::adjustIX(Panel& screen, const Kind& known) {
    if (!known.entry.adjustIX || !adjustNotch) return;
    Scope& notch = screen.ext<ScreenState>().notch;
    notch.end();
    eventBus().listen<Event::IosOrientationChangedEvent>(notch, [this, &screen](const auto&) { adjustNotch(screen); });
    adjustNotch(screen);
}

// ---- masks

void UIManager::createMask(Panel& screen, const Kind& known, unsigned effects) {
    ScreenState& state = screen.ext<ScreenState>();
    Size window = stage().winSize();
    Ref<DisplayObject> mask;
    if ((effects & kBalckBg) && !(effects & kTransparent)) {
        mask = create<LayerColor>("runemaskLayer", Color{0, 0, 0, 255}, window.width, window.height);
        state.maskOpacity = blackMaskOpacity;
    } else {
        mask = UIComponentSkin::createBg(UIComponentSkin::BG_TYPE_2, "maskLayer", 0, 0, window.width + 20, window.height + 20);
        state.maskOpacity = effects & kTransparent ? 0 : grayMaskOpacity;
    }
    mask->setOpacity(state.maskOpacity);
    mask->setAnchorPoint(0.5f, 0.5f);
    mask->touchEnabled = false;                         // the cover around it takes the touches
    state.mask = mask;
    auto cover = create<Control>();
    cover->setName("mask");
    cover->setContentSize({window.width + 20, window.height + 20});
    cover->setAnchorPoint(0.5f, 0.5f);
    cover->isClickAndThrough = screen.isMaskClickAndThrough().value_or(known.entry.isMaskClickAndThrough);
    cover->addChild(mask);
    mask->moveToCenter();
    screen.addChild(cover, -1);
    cover->setWinCenter();
    cover->on<Event::TouchEvent>([this, &screen, effects](const Event::TouchEvent& event) {
        ScreenState& state = screen.ext<ScreenState>();
        if (event.touch.etype == TouchPhase::began) state.maskPressed = true;
        if (event.touch.etype != TouchPhase::ended) return;
        Ref<Panel> self = &screen;
        if (std::exchange(state.maskPressed, false) && (effects & kTouch2Close) && screen.maskLayerCb()) closeUI(screen);
        if (!self->dead()) self->dispatch(Event::TouchUIMask{event.touch});
    });
}

// Only the front-most of the dark masks shows.
void UIManager::refreshLastGrayMaskOpacity() {
    if (!uiLayer_) return;
    auto screens = uiLayer_->getChildren();
    bool front = true;
    for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
        if (!(*screen)->isVisible()) continue;
        ScreenState& state = (*screen)->ext<ScreenState>();
        if (!state.mask || state.maskOpacity == 0) continue;
        state.mask->setOpacity(std::exchange(front, false) ? state.maskOpacity : 0);
    }
}

void UIManager::slideLeft(Panel& screen, bool in, Call<void()> then) {
    Size window = stage().winSize();
    Vec2 out{0, window.height / 2}, place{window.width / 2, window.height / 2};
    if (in) {
        screen.setOpacity(0);
        screen.setPosition(out);
    }
    using namespace engine;
    screen.runAction(sequence(together(moveTo(slideSeconds, in ? place : out), fadeTo(slideSeconds, in ? 255 : 0)), call(std::move(then))));
}

// ---- closing

bool UIManager::popFromStack(std::string_view name) {
    auto found = std::ranges::find(stack_, name);
    if (found == stack_.end()) return false;
    stack_.erase(found);
    return true;
}

void UIManager::closeUI(std::string_view given, bool silent) {
    std::string name(given);                            // may be the name of what is about to go
    if (!silent) audioEngineManager().playEffect(Sound::PANEL_CLOSE);
    if (!popFromStack(name)) return;
    Ref<Panel> screen = getCachedUI(name);
    if (!screen) return;
    if (screen->parentNode() && (screen->uiEffect() & kSlideLeftOut)) {
        screen->ext<ScreenState>().slidingOut = true;
        slideLeft(*screen, false, [this, screen = screen.get()] {
            if (std::exchange(screen->ext<ScreenState>().slidingOut, false)) finishClose(screen);
        });
        return;
    }
    finishClose(screen);
}

void UIManager::finishClose(Ref<Panel> screen) {
    std::string name = screen->getName();
    screen->ext<ScreenState>().notch.end();
    hideUI(*screen);
    if (!kind(name).entry.needCache) {
        cache_.erase(name);
        screen->clear();
    }
    refreshLastGrayMaskOpacity();
    checkAudioSmallUI();
    checkHideMainUI();
    eventBus().dispatch(Event::UIClose{name});
}

void UIManager::hideUI(Panel& screen) {
    if (screen.parentNode()) {
        screen.setVisible(false);
        screen.removeFromParent(false);
    }
    screen.hide();
}

void UIManager::releaseAllUI() {
    while (!stack_.empty()) closeUI(std::string(stack_.back()), true);
    for (auto& [name, screen] : std::exchange(cache_, {})) screen->clear();
    if (uiEffectLayer_) uiEffectLayer_->removeAllChildren();
    if (uiLayer_) uiLayer_->removeAllChildren();
}

void UIManager::closeUnanchoredUI(bool fullScreenToo) {
    for (const std::string& name : std::vector(stack_.rbegin(), stack_.rend())) {
        const ScreenEntry& entry = kind(name).entry;
        Panel* screen = getOpenedUI(name);
        if (screen && !entry.isAnchored && ((entry.isFullScreen && fullScreenToo) || !screen->anchored)) closeUI(name);
    }
}

void UIManager::closeUnanchoredUIExceptDupUI() {
    for (const std::string& name : std::vector(stack_.rbegin(), stack_.rend())) {
        Panel* screen = getOpenedUI(name);
        if (screen && name != "DupUI" && !screen->anchored) closeUI(name);
    }
}

bool UIManager::closeTopUIByKeyEsc() {
    for (const std::string& name : std::vector(stack_.rbegin(), stack_.rend())) {
        if (kind(name).entry.canNotCloseByKeyEsc) continue;
        closeUI(name);
        return true;
    }
    return false;
}

// ---- what follows from the set of open screens

void UIManager::checkAudioSmallUI() {
    bool lower = std::ranges::any_of(stack_, [&](const std::string& name) { return kind(name).entry.lowersMusic; });
    AudioEngineManager& audio = audioEngineManager();
    audio.setMusicVolume(lower ? std::min(musicUnderScreens, audio.getMusicVolume()) : AudioEngineManager::DEFAULT_BG_MUSIC_VOLUME);
}

void UIManager::checkHideMainUI() {
    Ref<Panel> main = getOpenedUI(mainUI);
    if (!main) return;
    bool hide = std::ranges::any_of(stack_, [&](const std::string& name) { return kind(name).entry.hidesMainUI; });
    eventBus().dispatch(Event::HideViewInMainUI{hide});
    if (main->dead() || hide == !main->parentNode()) return;
    main->setVisible(!hide);
    if (hide) main->removeFromParent(false);
    else uiLayer_->addChild(main);
}
