#pragma once
// Opens screens by name, one over another, and gives them their masks, slides and sounds. A feature's interface header
// declares the screens that others may open, with what they take:
//     SCREEN(TitlePageUI, int titleId);
//     uiManager().openUI(Screen::TitlePageUI, 3);
// and its list of what it adds makes them:
//     client.uiManager.add<TitlePageUI>(Screen::TitlePageUI, {.needCache = true}, 1);
// The last values are an example, with which start-up checks, pictures and sweeps open the screen.

#include "core/base/Current.h"
#include "core/base/Panel.h"
#include "core/utils/Cell.h"

#include <functional>
#include <map>
#include <tuple>

template <class Arguments> struct ScreenName { const char* name; };

template <class T> void parseArgument(const std::string& cell, T& argument) {
    if constexpr (Record<T> || isOptional<T> || isList<T> || std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>) {
        parseCell(cell, argument);
    } else {
        fail("only code can open it");
    }
}

#define SCREEN(Name, ...) \
    namespace Screen { inline constexpr ScreenName<void(__VA_ARGS__)> Name{#Name}; } static_assert(true)

namespace Event {
struct UIClose { std::string name; };                   // a screen has gone, its slide included
struct HideViewInMainUI { bool flag; };                 // whether a screen lies over the main one
struct IosOrientationChangedEvent {};                   // the notch changed sides
struct TouchUIMask { const TouchRecord& touch; };       // on the screen: a touch ended on its mask
}

// What the manager knows of a screen before it is built.
struct ScreenEntry {
    const char* layout = nullptr;                       // "shop/ShopBuyUISkin"; by default the feature's folder and the name
    bool needCache = false;                             // closed, it is kept for the next time
    bool needPrepare = false;                           // built ahead while the loading screen is up
    bool isFullScreen = false;                          // no joystick while it is open
    bool isAnchored = false;                            // closeUnanchoredUI leaves it
    int prerequisite = 0;                               // opens only while this function is open to the player
    bool adjustIX = false;                              // moves clear of the notch
    bool isPlayAudio = true;                            // sounds when it opens
    int zOrder = 0;
    bool isMaskClickAndThrough = false;                 // touches on the mask reach what lies below as well
    bool canNotCloseByKeyEsc = false;
    bool hidesMainUI = false;                           // the main screen leaves the stage meanwhile
    bool closesChat = false;
    bool lowersMusic = false;
};

class UIManager : public Current<UIManager> {
public:
    UIManager();
    ~UIManager();

    // Where screens and the effects over them go; the main scene's.
    void setLayers(Control* uiLayer, Control* uiEffectLayer);

    // The screen, or nullptr when its function isn't open yet (the player is told) or its onShow closed it again.
    template <class... Args> Panel* openUI(ScreenName<void(Args...)> screen, std::type_identity_t<Args>... args) {
        return open(screen.name, std::tuple<std::decay_t<Args>...>(std::move(args)...));
    }
    // From a table, a chat link or the command line: the arguments as table cells, or none for the example.
    Panel* openUI(std::string_view name, const std::vector<std::string>& args);

    template <class Arguments> void closeUI(ScreenName<Arguments> screen, bool silent = false) { closeUI(std::string_view(screen.name), silent); }
    void closeUI(std::string_view name, bool silent = false);
    void closeUI(Panel& screen, bool silent = false) { closeUI(std::string_view(std::string(screen.getName())), silent); }

    void prepareUI(std::string_view name);              // builds one that is cached ahead of use
    void hideUI(Panel& screen);                         // off the stage, though still open
    void releaseAllUI();
    void closeUnanchoredUI(bool fullScreenToo = false); // on a change of map
    void closeUnanchoredUIExceptDupUI();
    bool closeTopUIByKeyEsc();

    Panel* getCachedUI(std::string_view name) const;    // built: open, kept or prepared
    Panel* getOpenedUI(std::string_view name) const;
    template <class Arguments> Panel* getOpenedUI(ScreenName<Arguments> screen) const { return getOpenedUI(std::string_view(screen.name)); }
    template <class Arguments> bool isUIOpened(ScreenName<Arguments> screen) const { return isUIOpened(std::string_view(screen.name)); }
    bool isUIOpened(std::string_view name) const;
    std::string getTopUIName() const { return stack_.empty() ? "" : stack_.back(); }
    Panel* getFrontUI() const;
    bool isUIOnTopByName(std::string_view name) const;
    bool checkCanTouchVirtualRocker() const;            // no full screen over the main one
    bool isExistOnlyOneGrayMaskLayerInCurScene() const;

    bool isRegistered(std::string_view name) const { return kinds_.contains(name); }
    std::vector<std::string> names() const;             // of all screens that could be opened
    std::vector<std::string> prepared() const;          // those to be built ahead

    template <class Class, class... Args>
    void add(ScreenName<void(Args...)> screen, ScreenEntry entry, std::type_identity_t<Args>... example) {
        using All = std::tuple<std::decay_t<Args>...>;
        addKind(screen.name, {entry, "",
            [](Skin skin) { return Ref<Panel>(make<Class>(std::move(skin))); },
            [](Panel& panel, const std::any& args) {
                std::apply([&](const auto&... arg) { static_cast<Class&>(panel).onShow(arg...); }, std::any_cast<const All&>(args));
            },
            [](const std::vector<std::string>& cells) {
                All args;
                require(cells.size() == sizeof...(Args), "takes " + std::to_string(sizeof...(Args)) + " values");
                std::size_t at = 0;
                std::apply([&](auto&... arg) { (parseArgument(cells[at++], arg), ...); }, args);
                return std::any(std::move(args));
            },
            std::any(All(std::move(example)...))});
    }

    std::string addingFeature;                          // whose screens are being added; their layouts lie in its folder
    std::function<bool(int function)> checkSysFuncOpen; // set by the feature that knows; without it all are open
    std::function<void(Panel& screen)> adjustNotch;     // moves a screen clear of the notch

private:
    struct Kind {
        ScreenEntry entry;
        std::string feature;
        Ref<Panel> (*make)(Skin);
        void (*show)(Panel&, const std::any& args);
        std::any (*parse)(const std::vector<std::string>& cells);
        std::any example;
    };

    void addKind(const char* name, Kind kind);
    const Kind& kind(std::string_view name) const;
    Panel* open(std::string_view name, const std::any& args);
    Ref<Panel> build(std::string_view name);
    void show(const Ref<Panel>& screen, const Kind&, const std::any& args);
    void refreshUIEffect(Panel& screen, const Kind&);
    void createMask(Panel& screen, const Kind&, unsigned effects);
    void refreshLastGrayMaskOpacity();
    void adjustIX(Panel& screen, const Kind&);
    void slideLeft(Panel& screen, bool in, Call<void()> then);
    void finishClose(Ref<Panel> screen);
    void checkAudioSmallUI();
    void checkHideMainUI();
    bool popFromStack(std::string_view name);

    std::map<std::string, Kind, std::less<>> kinds_;
    std::vector<std::string> stack_;                    // of open ones, the latest last
    std::map<std::string, Ref<Panel>, std::less<>> cache_;
    WeakRef<Control> uiLayer_, uiEffectLayer_;
};

inline UIManager& uiManager() { return UIManager::current(); }
