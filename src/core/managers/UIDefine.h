#pragma once
// What is known of a screen before it is built: its name, its arguments, and how the manager treats it. How it opens
// and closes is its uiEffect() (core/base/Panel.h).

template <class Arguments> struct ScreenName {
    const char* name;
};

#define SCREEN(Name, ...)                                                                                              \
    namespace Screen {                                                                                                 \
    inline constexpr ScreenName<void(__VA_ARGS__)> Name{#Name};                                                        \
    }                                                                                                                  \
    static_assert(true)

// The two screens that the manager treats specially: the main screen, which lies behind all others, and the chat.
SCREEN(BattleUI);
enum class ChannelType;
SCREEN(ChatUI, ChannelType channel);

// How much an open screen keeps the player from the world, the least first. Pop-ups look at it to decide whether and
// where they may show (core/ui/PopUps.h).
enum class Foreground {
    world,         // the main screen, with no more in front than its own panels and cards
    window,        // the player does something in it
    talk,          // somebody speaks, over the left half of the world
    presentation,  // shows, counts down or explains something; it ends by itself or with a tap
};

struct ScreenEntry {
    Foreground foreground = Foreground::window;
    const char* layout = nullptr;  // "shop/ShopBuyUISkin"; none: in the feature's folder, with the screen's name
    bool needCache = false;        // after closing, it is kept for the next time
    bool needPrepare = false;      // built during the loading screen
    bool isFullScreen = false;     // no joystick while it is open
    bool isAnchored = false;       // closeUnanchoredUI leaves it
    bool isCard = false;           // a small invitation over the world: see core/ui/Cards.h
    int prerequisite = 0;          // opens only while this function is open to the player
    bool adjustIX = true;          // what belongs to the window's sides moves clear of the notch
    bool isPlayAudio = true;       // plays a sound when it opens
    int zOrder = 0;
    bool isMaskClickAndThrough = false;  // touches on the mask reach what lies below as well
    bool canNotCloseByKeyEsc = false;
    bool hidesMainUI = false;  // the main screen is hidden meanwhile
    bool closesChat = false;
    bool lowersMusic = false;  // to UI_AUDIO_VOLUME
    bool isUnused = false;     // nothing in the game opens it
};

inline constexpr float UI_AUDIO_VOLUME = 0.3f;
