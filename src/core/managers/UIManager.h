#pragma once
// Opens screens by name, one over another, with their masks, animations and sounds. A feature's interface header
// declares the screens that others may open, with their arguments:
//     SCREEN(TitlePageUI, int titleId);
//     uiManager().openUI(Screen::TitlePageUI, 3);
// and the feature registers them at the start:
//     client.uiManager.add<TitlePageUI>(Screen::TitlePageUI, {.needCache = true}, 1);
// The last values are an example: tests and `--open` use them.

#include "core/Current.h"
#include "core/base/Panel.h"
#include "core/managers/UIDefine.h"
#include "core/utils/Cell.h"

#include <functional>
#include <map>
#include <tuple>

template <class T> void parseArgument(const std::string& cell, T& argument) {
    constexpr bool plain = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>;
    if constexpr (plain || Record<T> || isOptional<T> || isList<T>) parseCell(cell, argument);
    else fail("only code can open it");
}

namespace Event {
// A screen has closed, and its closing animation is over.
struct UIClose {
    std::string name;
};
struct HideViewInMainUI {
    bool flag;  // true while a screen with hidesMainUI is open
};
}

// Decides when screens that open by themselves may do so. core/dialogs sets these functions, which call PopUps.
struct ScreenTurns {
    // True: the queue opens it.
    Call<bool(const std::string& name, Call<void()> open)> queueUnlessTapped = [](auto&&...) { return false; };
    Call<void(std::string_view name)> withdraw = [](auto&&...) {};  // drops a screen that still waits
    // True: neither a fight nor a change of map closes the screen.
    Call<bool(std::string_view name)> outlastsFights = [](auto&&...) { return false; };
};

class UIManager : public Current<UIManager> {
public:
    UIManager();
    ~UIManager();

    void setLayers(Control* uiLayer, Control* uiEffectLayer);

    // ---- opening and closing
    // Returns the screen. nullptr: it waits for its turn, its function isn't open yet (the player was told so), or its
    // onShow closed it again.
    template <class... Args> Panel* openUI(ScreenName<void(Args...)> screen, std::type_identity_t<Args>... args) {
        return open(screen.name, std::tuple<std::decay_t<Args>...>(std::move(args)...));
    }
    // For names from a table, a chat link or the command line. `args` are table cells; without them the screen gets its
    // example.
    Panel* openUI(std::string_view name, const std::vector<std::string>& args);

    void closeUI(std::string_view name);
    template <class A> void closeUI(ScreenName<A> screen) { closeUI(screen.name); }
    void closeUI(Panel& screen) { closeUI(screen.getName()); }
    void closeSilently(std::string_view name);  // without the sound
    template <class A> void closeSilently(ScreenName<A> screen) { closeSilently(screen.name); }
    void closeSilently(Panel& screen) { closeSilently(screen.getName()); }

    void prepareUI(std::string_view name);  // builds a cached screen before its first use
    void hideUI(Panel& screen);             // makes it invisible, but it counts as open
    void releaseUI(Panel& screen);          // destroys it, even if it is cached
    void releaseAllUI();
    // Called on a change of map. A screen stays open if its ScreenEntry has isAnchored, or if it outlasts fights.
    // Others stay if their Panel::anchored is set or `stays` returns true, but FullScreens::close closes full
    // screens anyway.
    enum class FullScreens { stay, close };
    void closeUnanchoredUI(FullScreens fullScreens = FullScreens::stay,
                           bool (*stays)(Panel&) = [](Panel&) { return false; });
    void closeWindows();  // all screens in which the player does something, anchored or not
    bool closeTopUIByKeyEsc();

    // These replace the animations of uiEffect(). setUIScaleOut also closes the screen.
    void setUIScaleIn(Panel& screen);
    void setUIScaleOut(Panel& screen);
    void updateZOrder();             // call it after a screen's setZOrder(): updates masks, hidden windows and cards
    void setCardsAside(bool aside);  // while the function buttons take the cards' usual place

    // ---- the open screens
    Panel* getCachedUI(std::string_view name) const;  // open, cached or prepared
    Panel* getOpenedUI(std::string_view name) const;
    bool isUIOpened(std::string_view name) const;
    template <class A> Panel* getCachedUI(ScreenName<A> screen) const { return getCachedUI(screen.name); }
    template <class A> Panel* getOpenedUI(ScreenName<A> screen) const { return getOpenedUI(screen.name); }
    template <class A> bool isUIOpened(ScreenName<A> screen) const { return isUIOpened(screen.name); }
    // For a feature's own handlers: if (auto* shop = uiManager().opened<ShopUI>()) shop->refresh();
    template <class Class> Class* opened() const { return static_cast<Class*>(findBuilt(isOf<Class>, Built::open)); }
    template <class Class> Class* cached() const { return static_cast<Class*>(findBuilt(isOf<Class>, Built::any)); }

    std::string getTopUIName() const { return stack_.empty() ? "" : stack_.back(); }  // opened last, maybe not in front
    std::vector<Panel*> frontToBack() const;                                          // all open, visible screens
    Panel* getFrontUI() const;  // the front-most screen, even if hidden
    bool isUIOnTop(const Panel& screen) const { return getFrontUI() == &screen; }
    bool isUIOnTopByName(std::string_view name) const;
    Foreground foreground() const;
    Foreground foregroundBy(Panel& screen) const;
    bool isInAWindow() const;                    // the player uses a window, even if something else lies in front
    bool isCovered(const DisplayObject&) const;  // hidden, or behind what the player uses now: he can't react to it
    // True if the player has touched nothing for long: cards count as covered until he returns.
    Call<bool()> isAway = [] { return false; };
    bool checkCanTouchVirtualRocker() const;        // no full screen covers the main screen
    DisplayObject* maskLayer(Panel& screen) const;  // for fading it; each opening sets its opacity again
    bool isExistOnlyOneGrayMaskLayerInCurScene() const;

    // ---- the registered screens
    bool isRegistered(std::string_view name) const { return kinds_.contains(name); }
    Scope& scope() { return untilRelease_; }  // ends with releaseAllUI()
    std::vector<std::string> names() const;
    std::vector<std::string> screensToPrepare() const;  // during the loading screen

    template <class Class, class... Args>
    void add(ScreenName<void(Args...)> screen, ScreenEntry entry, std::type_identity_t<Args>... example) {
        using All = std::tuple<std::decay_t<Args>...>;
        addKind(screen.name, {.entry = entry,
                              .make = makeScreen<Class>,
                              .show = callOnShow<Class, All>,
                              .parse = parseCells<All>,
                              .example = All(std::move(example)...)});
    }

    std::string addingFeature;  // the feature that is adding its screens now; their layouts are in its folder
    std::function<bool(int function)> checkSysFuncOpen;  // set by a feature; without it all functions are open
    ScreenTurns turns;

private:
    struct Kind {
        ScreenEntry entry;
        std::string feature = "";
        Ref<Panel> (*make)(Skin);
        void (*show)(Panel&, const std::any& args);  // args: a tuple of onShow's arguments
        std::any (*parse)(const std::vector<std::string>& cells);
        std::any example;
    };
    template <class Class> static Ref<Panel> makeScreen(Skin skin) { return make<Class>(std::move(skin)); }
    template <class Class, class All> static void callOnShow(Panel& panel, const std::any& args) {
        auto show = [&](const auto&... arg) { static_cast<Class&>(panel).onShow(arg...); };
        std::apply(show, std::any_cast<const All&>(args));
    }
    // Optional arguments may be omitted.
    template <class All> static std::any parseCells(const std::vector<std::string>& cells) {
        All args;
        std::size_t at = 0, count = std::tuple_size_v<All>;
        auto parseNext = [&]<class T>(T& arg) {
            if (at == cells.size() && isOptional<T>) return;
            require(at < cells.size(), "takes " + std::to_string(count) + " values");
            parseArgument(cells[at++], arg);
        };
        std::apply([&](auto&... arg) { (parseNext(arg), ...); }, args);
        require(at == cells.size(), "takes " + std::to_string(count) + " values");
        return args;
    }

    void addKind(const char* name, Kind kind);
    const Kind& kind(std::string_view name) const;
    template <class Class> static bool isOf(Panel& screen) { return dynamic_cast<Class*>(&screen); }
    enum class Built { any, open };
    Panel* findBuilt(bool (*wanted)(Panel&), Built which) const;
    bool anyOpen(bool ScreenEntry::* flag) const;
    std::vector<std::string> fromTheTop() const { return {stack_.rbegin(), stack_.rend()}; }

    Panel* open(std::string_view name, const std::any& args);
    std::string layoutOf(std::string_view name) const;
    template <class Step> void build(Panel& screen, Step step);
    Ref<Panel> loadUI(std::string_view name);
    void showUI(Panel& screen, const Kind&, const std::any& args);
    void refreshUIEffect(Panel& screen, const Kind&);
    void adjustIX(Panel& screen, const Kind&);
    std::vector<Panel*> openCards() const;
    void closeWithMotion(Panel& screen, Ref<engine::Action> animation);
    void closeUICb(Ref<Panel> screen);
    void checkAudioSmallUI();
    void checkHideMainUI();
    bool removeFromStack(std::string_view name);

    std::map<std::string, Kind, std::less<>> kinds_;
    std::vector<std::string> stack_;  // the open screens, the last opened at the end
    std::map<std::string, Ref<Panel>, std::less<>> cache_;
    WeakRef<Control> uiLayer_, uiEffectLayer_;
    bool cardsAside_ = false;
    Scope untilRelease_;
};

inline UIManager& uiManager() { return UIManager::current(); }
