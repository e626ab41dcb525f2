#pragma once
// What is known of a screen before it is built: its name, what it takes, and how the manager is to treat it. How it
// comes and goes it tells itself (UiEffect, core/base/Panel.h).

template <class Arguments> struct ScreenName {
    const char* name;
};

#define SCREEN(Name, ...)                                                                                              \
    namespace Screen {                                                                                                 \
    inline constexpr ScreenName<void(__VA_ARGS__)> Name{#Name};                                                        \
    }                                                                                                                  \
    static_assert(true)

// The two that the manager treats in their own way: the main screen, over which all others lie, and the chat.
SCREEN(BattleUI);
enum class ChannelType;
SCREEN(ChatUI, ChannelType channel);

// What the player looks at while a screen is open, from the least to the most that it keeps him from the world.
// Whatever appears over the game by itself asks for it, and so knows whether it may show now, and where it is out of
// the way (core/ui/PopUps.h).
enum class Foreground {
    world,         // the main screen, with no more over it than its own panels and cards
    window,        // he does something in it
    talk,          // somebody speaks, over the left half of the world
    presentation,  // something is presented, counted down or explained; it ends by itself or with a tap
};

struct ScreenEntry {
    Foreground foreground = Foreground::window;
    const char* layout = nullptr;  // "shop/ShopBuyUISkin"; none: the feature's folder and the name
    bool needCache = false;        // closed, it is kept for the next time
    bool needPrepare = false;      // built ahead while the loading screen is up
    bool isFullScreen = false;     // no joystick while it is open
    bool isAnchored = false;       // closeUnanchoredUI leaves it
    bool isCard = false;           // a small invitation over the world: see core/ui/Cards.h
    int prerequisite = 0;          // opens only while this function is open to the player
    bool adjustIX = true;          // what it has put to the window's sides moves clear of the notch
    bool isPlayAudio = true;       // sounds when it opens
    int zOrder = 0;
    bool isMaskClickAndThrough = false;  // touches on the mask reach what lies below as well
    bool canNotCloseByKeyEsc = false;
    bool hidesMainUI = false;  // the main screen leaves the stage meanwhile
    bool closesChat = false;
    bool lowersMusic = false;  // to UI_AUDIO_VOLUME
    bool isUnused = false;     // nothing in the game opens it
};

inline constexpr float UI_AUDIO_VOLUME = 0.3f;
