/*
 * Opens, stacks and closes the game's screens. open() takes a panel from cache_ or builds it with
 * loadUI(), then showUI() puts its name on stack_ and the panel into uiLayer_. Closing takes the
 * name off stack_ at once, but a closing animation may keep the panel in the layer until
 * closeUICb() hides or destroys it. So cache_ holds what is built, stack_ what counts as open, and
 * the layer what is drawn, and the three can differ. setLayers() has to provide a layer before the
 * first open().
 */
#include "core/managers/UIManager.h"

#include "core/Config.h"
#include "core/Layouts.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/base/UserAction.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Cards.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Masks.h"
#include "core/ui/Notch.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"

#include <cstdio>

using namespace engine;

static constexpr const char *mainUI = Screen::BattleUI.name, *chatUI = Screen::ChatUI.name;
static constexpr int textCovered = 50101048;
static constexpr float moveSeconds = 0.3f;

// Kept for each panel apart from stack_, because a leaving screen no longer counts as open but is
// still drawn.
struct ScreenState {
    Ref<Action> motion;    // its opening or closing animation
    bool leaving = false;  // closed, but its closing animation still runs
    Scope notch;
};

static ScreenState& stateOf(DisplayObject& screen) { return screen.ext<ScreenState>(); }

static void trace(const char* what, std::string_view name) {
    if (config().Debug) std::printf("%s %.*s\n", what, int(name.size()), name.data());
}

UIManager::UIManager() = default;

UIManager::~UIManager() { releaseAllUI(); }

void UIManager::setLayers(Control* uiLayer, Control* uiEffectLayer) {
    uiLayer_ = uiLayer;
    uiEffectLayer_ = uiEffectLayer;
}

// ---- the registered screens

void UIManager::addKind(const char* name, Kind kind) {
    // The feature comes from addingFeature, which has to be set before the screen is registered.
    // layoutOf() uses it as the default folder.
    kind.feature = addingFeature;
    require(kinds_.try_emplace(name, std::move(kind)).second, std::string("two screens ") + name);
}

const UIManager::Kind& UIManager::kind(std::string_view name) const {
    auto* found = findIn(kinds_, name);
    if (!found) fail("UIManager.loadUI的界面不存在: " + std::string(name));
    return *found;
}

std::vector<std::string> UIManager::names() const {
    std::vector<std::string> names;
    for (auto& [name, kind] : kinds_) names.push_back(name);
    return names;
}

std::vector<std::string> UIManager::screensToPrepare() const {
    std::vector<std::string> names;
    // needPrepare has no effect without needCache, which prepareUI() also demands.
    for (auto& [name, kind] : kinds_)
        if (kind.entry.needPrepare && kind.entry.needCache) names.push_back(name);
    return names;
}

// ---- the open screens

Panel* UIManager::getCachedUI(std::string_view name) const { return findIn(cache_, name); }

bool UIManager::isUIOpened(std::string_view name) const { return contains(stack_, name); }
// A closed screen may still be in cache_, so its name must be on stack_ too.
Panel* UIManager::getOpenedUI(std::string_view name) const { return isUIOpened(name) ? getCachedUI(name) : nullptr; }

Panel* UIManager::findBuilt(bool (*wanted)(Panel&), Built which) const {
    for (auto& [name, screen] : cache_)
        if (wanted(*screen) && (which == Built::any || isUIOpened(name))) return screen.get();
    return nullptr;
}

// The flag is a pointer to a member, as in anyOpen(&ScreenEntry::lowersMusic), so one search
// serves different columns of the table.
bool UIManager::anyOpen(bool ScreenEntry::* flag) const {
    return std::ranges::any_of(stack_, [&](const std::string& name) { return kind(name).entry.*flag; });
}

// Takes the last node of the layer, which may be a screen that is still closing. The result is
// null if that node isn't a Panel.
Panel* UIManager::getFrontUI() const {
    if (!uiLayer_ || uiLayer_->nodes().empty()) return nullptr;
    return dynamic_cast<Panel*>(uiLayer_->nodes().back().get());
}

std::vector<Panel*> UIManager::frontToBack() const {
    std::vector<Panel*> screens;
    if (!uiLayer_) return screens;
    for (auto node = uiLayer_->nodes().rbegin(); node != uiLayer_->nodes().rend(); ++node) {
        auto* screen = dynamic_cast<Panel*>(node->get());
        // Comparing the pointers leaves out closing screens, and an old panel whose name now
        // belongs to a new one.
        if (screen && screen->isVisible() && getOpenedUI(screen->getName()) == screen) screens.push_back(screen);
    }
    return screens;
}

bool UIManager::isUIOnTopByName(std::string_view name) const {
    Panel* front = getFrontUI();
    return front && front->getName() == name;
}

// Searches cache_ instead of stack_, so a full screen blocks the joystick until its closing
// animation has ended and it has left the layer.
bool UIManager::checkCanTouchVirtualRocker() const {
    return std::ranges::none_of(cache_, [&](const auto& built) {
        const auto& [name, screen] = built;
        return name != mainUI && screen->parentNode() && screen->isVisible() && kind(name).entry.isFullScreen;
    });
}

Foreground UIManager::foregroundBy(Panel& screen) const {
    const ScreenEntry& entry = kind(screen.getName()).entry;
    // A screen that is closing no longer keeps the player from the world, although it is still
    // drawn.
    bool isSeen = screen.isVisible() && !stateOf(screen).leaving;
    return isSeen && !entry.isCard ? entry.foreground : Foreground::world;
}

Foreground UIManager::foreground() const {
    Foreground max = Foreground::world;
    for (const std::string& name : stack_) {
        if (Panel* screen = getCachedUI(name)) max = std::max(max, foregroundBy(*screen));
    }
    // With a shop and a dialogue open, max is talk and the result is window. With a presentation
    // as well, the result is presentation.
    return max == Foreground::talk && isInAWindow() ? Foreground::window : max;  // a dialogue waits behind the window
}

bool UIManager::isInAWindow() const {
    return std::ranges::any_of(stack_, [this](const std::string& name) {
        Panel* screen = getCachedUI(name);
        return screen && foregroundBy(*screen) == Foreground::window;
    });
}

// The chat takes only the left half of the window.
static bool liesBeside(const DisplayObject& node, const DisplayObject& chat) {
    auto inWindow = [](const DisplayObject& one) { return one.getParent()->toWorld().box(one.getBoundingBox()); };
    // Both edges are compared in window coordinates. If the chat ends at x = 500, a node that
    // starts at 500 lies beside it, and one that starts at 499 doesn't.
    return node.getParent() && inWindow(node).x >= inWindow(chat).maxX();
}

bool UIManager::isCovered(const DisplayObject& node) const {
    // A node that isn't running or shown counts as covered, so callers needn't test that
    // themselves.
    if (!node.isRunning() || !node.isShown()) return true;
    // The bag's copy, to which icons fly: only presentations hide it.
    if (node.parentNode() == stage().currentScene()) return foreground() == Foreground::presentation;
    auto holds = [&node](const Panel* screen) {
        const engine::Node* around = &node;
        while (around && around != screen) around = around->parentNode();
        return around != nullptr;
    };
    // Walks from the front towards the screen that holds the node. A screen met before it covers
    // the node, unless it counts as world, as cards do, or is the chat with the node beside it.
    for (Panel* screen : frontToBack()) {
        if (holds(screen)) return kind(screen->getName()).entry.isCard && isAway();
        // The chat's first child gives the area that the chat takes up, so the panel must have
        // one.
        bool isBeside = screen->getName() == chatUI && liesBeside(node, *screen->getChildren().front());
        if (foregroundBy(*screen) != Foreground::world && !isBeside) return true;
    }
    return false;
}

// ---- what is visible

DisplayObject* UIManager::maskLayer(Panel& screen) const { return maskOf(screen); }

bool UIManager::isExistOnlyOneGrayMaskLayerInCurScene() const {
    // Closing screens count too, as long as they are visible in the layer.
    return 1 == std::ranges::count_if(cache_, [](const auto& built) {
        return built.second->parentNode() && built.second->isVisible() && hasDarkMask(*built.second);
    });
}

// The layer sorts itself by z-order. Cards are hidden while a presentation or a dialogue shows.
void UIManager::updateZOrder() {
    if (!uiLayer_) return;
    // The layer may hold panels that aren't registered. isRegistered() is asked first, because
    // kind() fails for an unknown name.
    drawFrontWindowsOnly(*uiLayer_.get(), [this](Panel& screen) {
        return isRegistered(screen.getName()) && foregroundBy(screen) == Foreground::window;
    });
    showLatestCard(openCards(), foreground() < Foreground::talk);
}

std::vector<Panel*> UIManager::openCards() const {
    std::vector<Panel*> latestFirst;
    for (const std::string& name : fromTheTop()) {
        if (kind(name).entry.isCard) latestFirst.push_back(getCachedUI(name));
    }
    return latestFirst;
}

void UIManager::setCardsAside(bool aside) {
    // The flag is stored as well, so that showUI() places a card that opens later in the same way.
    cardsAside_ = aside;
    for (Panel* card : openCards()) placeCard(*card, aside);
}

// ---- opening and closing animations

static Vec2 windowCentre() { return {stage().width() / 2, stage().height() / 2}; }

// Ends a screen's animation, and moves it to its usual place.
static void endMotion(Panel& screen) {
    ScreenState& state = stateOf(screen);
    // Touches are switched on again only for a screen that was leaving, so one that turned them
    // off itself keeps its setting.
    if (std::exchange(state.leaving, false)) screen.touchEnabled = true;
    // Without a running animation, the screen's position, scale and opacity are left as they are.
    if (!state.motion) return;
    screen.stopAction(std::exchange(state.motion, nullptr));
    screen.setOpacity(255);
    screen.setScale(1);
    screen.setPosition(windowCentre());
}

// The last step of the sequence forgets the animation, so a later endMotion() doesn't move a
// screen that has already arrived.
static void startOpening(Panel& screen, Ref<Action> animation) {
    stateOf(screen).motion =
        screen.runAction(sequence(std::move(animation), call([&screen] { stateOf(screen).motion = nullptr; })));
}

// The name leaves stack_ at once, while the panel stays in the layer until closeUICb() runs as the
// last step. If the screen is opened again before that, endMotion() in showUI() stops the
// sequence, and closeUICb() isn't reached.
void UIManager::closeWithMotion(Panel& screen, Ref<Action> animation) {
    ScreenState& state = stateOf(screen);
    removeFromStack(screen.getName());
    screen.stopAction(state.motion);
    state.leaving = true;
    screen.touchEnabled = false;  // so that taps reach what is visible behind it
    state.motion = screen.runAction(sequence(std::move(animation), call([this, &screen] { closeUICb(&screen); })));
}

// Serves both directions: the centre with opacity 255 to come in, x = 0 with opacity 0 to go out.
static Ref<Action> leftSlide(float x, int opacity) {
    return together(moveTo(moveSeconds, {x, windowCentre().y}), fadeTo(moveSeconds, opacity));
}

static void setUILeftSlideIn(Panel& screen) {
    // Has to come first: endMotion() may put the screen back to the centre at full opacity, which
    // would undo the start values below.
    endMotion(screen);
    screen.setOpacity(0);
    screen.setPosition(0, windowCentre().y);
    startOpening(screen, leftSlide(windowCentre().x, 255));
}

void UIManager::setUIScaleIn(Panel& screen) {
    endMotion(screen);
    screen.setScale(0.5f);
    // backOut goes slightly beyond full size before it settles at 1.
    startOpening(screen, eased(Ease::backOut, scaleTo(moveSeconds, 1)));
}

void UIManager::setUIScaleOut(Panel& screen) {
    closeWithMotion(screen, eased(Ease::exponentialIn, scaleTo(moveSeconds, 0.4f)));
}

// ---- opening

Panel* UIManager::openUI(std::string_view name, const std::vector<std::string>& args) {
    // With no text arguments, the kind's example is used; otherwise its parser turns them into
    // what open() takes. An error gets the screen's name in front, so that it shows which screen
    // failed.
    const Kind& screen = kind(name);
    try {
        return open(name, args.empty() ? screen.example : screen.parse(args));
    } catch (const Error& error) {
        fail(std::string(name) + ": " + error.what());
    }
}

// Returns null if the request was queued while the screen isn't open, if its function is locked,
// or if the screen closed itself while it was being shown. An unknown name or a missing layer is
// an error.
Panel* UIManager::open(std::string_view name, const std::any& args) {
    // A queued request runs later, so it captures its own copy of the name: the text behind the
    // string_view may be gone by then.
    if (turns.queueUnlessTapped(std::string(name), [this, name = std::string(name), args] { open(name, args); }))
        return getOpenedUI(name);
    const Kind& known = kind(name);
    require(bool(uiLayer_), "no scene to open a screen in");
    trace("openUI", name);
    // Tested before the sound and the interruption, so a locked screen causes neither. If
    // checkSysFuncOpen isn't set, prerequisites aren't enforced.
    if (known.entry.prerequisite && checkSysFuncOpen && !checkSysFuncOpen(known.entry.prerequisite)) {
        commonUI().showCenterMsg(lang(texts::functionNotOpen));
        return nullptr;
    }
    if (known.entry.isPlayAudio) audioEngineManager().playEffect(Sound::PANEL_OPEN);
    if (known.entry.foreground != Foreground::world && !known.entry.isCard) UserAction::interrupt(textCovered);
    // A Ref, because show() may close and release the screen while this method still uses it.
    Ref<Panel> screen = getCachedUI(name);
    auto stillOpen = [&] { return getOpenedUI(name) == screen.get(); };  // its onShow may close it
    // A screen that is still closing has a parent but isn't on stack_, so it doesn't stop here and
    // goes through showUI() again.
    if (screen && screen->parentNode() && stillOpen()) {
        Scene* scene = stage().currentScene();
        // The screen now shows something else, without the player's tap.
        if (scene && !UserAction::isCurrent()) scene->tapGuard().appeared(*screen);
        screen->show(args, known.show);  // only passes the new arguments
        if (!stillOpen()) return nullptr;
        screen->setTop();
        updateZOrder();
        return screen.get();
    }
    if (!screen) screen = loadUI(name);
    showUI(*screen, known, args);
    if (!stillOpen()) return nullptr;
    if (known.entry.zOrder) screen->setZOrder(known.entry.zOrder);
    // Runs after show(), so uiEffect() is asked when the screen already has its arguments.
    refreshUIEffect(*screen, known);
    updateZOrder();
    return screen.get();
}

std::string UIManager::layoutOf(std::string_view name) const {
    const Kind& known = kind(name);
    // The layout "shop/ShopBuyUISkin" gives "ui/shop/ShopBuyUISkin". Without a layout, a screen
    // BagUI of the feature bag would give "ui/bag/BagUISkin".
    return "ui/" + (known.entry.layout ? known.entry.layout : known.feature + "/" + std::string(name) + "Skin");
}

// Removes the screen if its layout lacks a node that it needs. The error is thrown when the screen is created, or first
// laid out in the window.
template <class Step> void UIManager::build(Panel& screen, Step step) {
    try {
        step();
    } catch (...) {
        noteDamagedLayout(layoutOf(screen.getName()));
        // Leaves no half-built panel behind, so the next open() starts afresh. The caller must
        // hold a Ref, because the panel is still used after it has left cache_.
        removeFromStack(screen.getName());
        cache_.erase(screen.getName());
        screen.clear();
        throw;
    }
}

Ref<Panel> UIManager::loadUI(std::string_view name) {
    require(!getCachedUI(name), std::string(name) + "已经存在，不能重复创建");
    Ref<Panel> screen = kind(name).make(loadLayout(layoutOf(name)));
    // The name is needed before build(), which finds the layout and the cache entry by it when a
    // step fails. The panel enters cache_ only once prepare() has succeeded.
    screen->setName(std::string(name));
    build(*screen, [&] { screen->prepare(); });
    cache_[std::string(name)] = screen;
    return screen;
}

// Builds a screen ahead of its use, hidden and not on stack_. The next open() finds it in cache_
// and only has to show it.
void UIManager::prepareUI(std::string_view name) {
    require(isRegistered(name), "预加载的面板没在UIDefine中定义");
    if (!kind(name).entry.needCache || getCachedUI(name)) return;
    Ref<Panel> screen = loadUI(name);
    screen->setVisible(false);
    screen->onPrepare();
}

void UIManager::showUI(Panel& screen, const Kind& known, const std::any& args) {
    std::string name = screen.getName();
    // Removing the name before adding it keeps it on stack_ just once, at the top. Both happen
    // before show(), so that an onShow that closes the screen finds it open.
    removeFromStack(name);
    stack_.push_back(name);
    endMotion(screen);  // the screen may still be closing: then it comes back
    screen.setVisible(true);
    // A panel that was still closing is in the layer already and only moves to the front.
    if (screen.parentNode()) screen.setTop();
    else build(screen, [&] { uiLayer_->addChild(&screen); });
    if (Scene* scene = stage().currentScene()) scene->tapGuard().appeared(screen);
    if (known.entry.isCard) placeCard(screen, cardsAside_);
    adjustIX(screen, known);  // before onShow, which may start an animation to its place
    screen.show(args, known.show);
    // If show() has closed the screen, the music and the main screen are left to closeUICb().
    if (getOpenedUI(name) != &screen) return;
    checkAudioSmallUI();
    checkHideMainUI();
    if (known.entry.closesChat) closeUI(chatUI);
}

void UIManager::refreshUIEffect(Panel& screen, const Kind& known) {
    unsigned effects = screen.uiEffect();
    // The screen's own isMaskClickAndThrough() wins if it returns a value; otherwise the table
    // decides.
    addMask(screen, {.effects = effects,
                     .isOfWindow = known.entry.foreground == Foreground::window && !known.entry.isCard,
                     .isClickAndThrough = screen.isMaskClickAndThrough().value_or(known.entry.isMaskClickAndThrough)});
    // The left slide isn't started if kSlideIn or kScaleIn is set as well.
    if ((effects & kSlideLeftIn) && !(effects & (kSlideIn | kScaleIn))) setUILeftSlideIn(screen);
}

void UIManager::adjustIX(Panel& screen, const Kind& known) {
    if (!known.entry.adjustIX) return;
    Scope& notch = stateOf(screen).notch;
    // Drops the listener of the previous opening; otherwise a cached screen would gain another one
    // each time it opens.
    notch.end();
    eventBus().listen<Event::IosOrientationChangedEvent>(notch, [&screen](const auto&) { adjustNotch(screen); });
    adjustNotch(screen);
}

// ---- closing

void Panel::closeUI() { uiManager().closeUI(*this); }

bool UIManager::removeFromStack(std::string_view name) { return std::erase(stack_, name) > 0; }

void UIManager::closeUI(std::string_view name) {
    // A screen that came without a sound also goes without one, unless the player closes it.
    bool isHeard = contains(stack_, name) && (kind(name).entry.isPlayAudio || UserAction::isCurrent());
    // isHeard is worked out before closeSilently(), which takes the name off stack_. Closing a
    // screen that isn't open makes no sound.
    if (isHeard) audioEngineManager().playEffect(Sound::PANEL_CLOSE);
    closeSilently(name);
}

void UIManager::closeSilently(std::string_view given) {
    std::string name(given);  // a copy: it may be the name of the screen that is destroyed here
    trace("closeUI", name);
    // A screen that isn't open may still be waiting for its turn, so its request is withdrawn
    // instead.
    if (!removeFromStack(name)) return turns.withdraw(name);
    Ref<Panel> screen = getCachedUI(name);
    if (Scene* scene = stage().currentScene()) scene->tapGuard().disappears(*screen);
    // A panel outside the layer, such as the main screen while another one hides it, closes at
    // once without the slide.
    if ((screen->uiEffect() & kSlideLeftOut) && screen->parentNode()) closeWithMotion(*screen, leftSlide(0, 0));
    else closeUICb(screen);
}

// The second half of closing, called directly or when a closing animation ends. The Ref keeps the
// panel alive through releaseUI().
void UIManager::closeUICb(Ref<Panel> screen) {
    std::string name = screen->getName();
    stateOf(*screen).notch.end();
    // Gives a cached screen its touches, opacity and place back before it is put away for its next
    // opening.
    endMotion(*screen);
    if (kind(name).entry.needCache) hideUI(*screen);
    else releaseUI(*screen);
    checkAudioSmallUI();
    checkHideMainUI();
    updateZOrder();
    // Sent last, so that listeners find the music, the main screen and the z-order already
    // updated.
    eventBus().dispatch(Event::UIClose{name});
}

void UIManager::hideUI(Panel& screen) {
    if (screen.parentNode()) {
        screen.setVisible(false);
        screen.removeFromParent(Cleanup::no);
    }
    // Called even if the panel isn't in the layer, which is the case for a main screen that
    // checkHideMainUI() has taken out.
    screen.hide();
}

void UIManager::releaseUI(Panel& screen) {
    // Keeps the panel alive after it has left cache_, until clear() is done.
    Ref<Panel> going = &screen;
    // The comparison spares a newer panel that has taken over the same name.
    if (getCachedUI(screen.getName()) == &screen) {  // before onHide, which may open a new one
        removeFromStack(screen.getName());
        cache_.erase(screen.getName());
    }
    hideUI(screen);
    screen.clear();
}

void UIManager::releaseAllUI() {
    untilRelease_.end();
    for (const std::string& name : fromTheTop()) closeSilently(name);
    // Walks a copy, because closeUICb() may erase entries from cache_. These are the screens whose
    // slide out was only started by the loop above or earlier.
    for (auto& [name, screen] : std::map(cache_)) {
        if (!screen->dead() && stateOf(*screen).leaving) closeUICb(screen);  // without waiting for its animation
    }
    stack_.clear();
    // cache_ is emptied before the first clear(), so nothing that clear() sets off can change the
    // map during the walk.
    for (auto& [name, screen] : std::exchange(cache_, {})) screen->clear();
    if (uiEffectLayer_) uiEffectLayer_->removeAllChildren();
    if (uiLayer_) uiLayer_->removeAllChildren();
}

void UIManager::closeUnanchoredUI(FullScreens fullScreens, bool (*stays)(Panel&)) {
    for (const std::string& name : fromTheTop()) {
        const ScreenEntry& entry = kind(name).entry;
        // Looked up anew for each name, because closing one screen may have closed others.
        Panel* screen = getOpenedUI(name);
        if (!screen || entry.isAnchored || turns.outlastsFights(name)) continue;
        // With FullScreens::close, a full screen goes even if its panel is anchored or stays()
        // wants it. Other screens stay if either of the two says so.
        if ((entry.isFullScreen && fullScreens == FullScreens::close) || !(screen->anchored || stays(*screen)))
            closeUI(name);
    }
}

void UIManager::closeWindows() {
    // The limit of two rounds also ends the loop when closing one window keeps opening another.
    for (int round = 1; round <= 2; ++round) {  // a window that closes may open the one that the player came from
        for (const std::string& name : fromTheTop()) {
            Panel* screen = getOpenedUI(name);
            if (screen && foregroundBy(*screen) == Foreground::window) closeUI(name);
        }
    }
}

// The main screen's own panels stay open, unless one takes all touches, as a menu does. A presentation that the key
// can't close protects the windows behind it, if it fills the screen or has a mask.
bool UIManager::closeTopUIByKeyEsc() {
    for (Panel* screen : frontToBack()) {
        const ScreenEntry& entry = kind(screen->getName()).entry;
        bool isFixed = entry.foreground == Foreground::world && !entry.isCard && screen->uiEffect() == 0;
        bool hidesOthers =
            entry.foreground == Foreground::presentation && (entry.isFullScreen || screen->uiEffect() != 0);
        // Returning here leaves the windows behind untouched. A presentation without a mask that
        // isn't full screen is passed over instead, and the search goes on behind it.
        if (entry.canNotCloseByKeyEsc && hidesOthers) return false;
        if (entry.canNotCloseByKeyEsc || isFixed) continue;
        // One press reaches one screen, which decides for itself what the key does.
        screen->onBackKey();
        return true;
    }
    return false;
}

// ---- what follows from the set of open screens

void UIManager::checkAudioSmallUI() {
    AudioEngineManager& audio = audioEngineManager();
    // min() never raises the volume: 0.7 drops to 0.3, while 0.2 stays. Once no open screen lowers
    // the music, it goes to 0.7.
    if (anyOpen(&ScreenEntry::lowersMusic)) audio.setMusicVolume(std::min(UI_AUDIO_VOLUME, audio.getMusicVolume()));
    else audio.setMusicVolume(AudioEngineManager::DEFAULT_BG_MUSIC_VOLUME);
}

void UIManager::checkHideMainUI() {
    Ref<Panel> main = getCachedUI(mainUI);
    if (!main) return;
    bool hide = anyOpen(&ScreenEntry::hidesMainUI);
    eventBus().dispatch(Event::HideViewInMainUI{hide});
    // The second test is true if the main screen is already as wanted: out of the layer when
    // hidden, in it when shown. This keeps it from being added twice. The event above is sent even
    // without a change.
    if (getOpenedUI(mainUI) != main.get() || hide == !main->parentNode()) return;
    main->setVisible(!hide);
    if (hide) main->removeFromParent(Cleanup::no);
    else uiLayer_->addChild(main);
}
