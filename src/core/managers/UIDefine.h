#pragma once
// A screen's name, its arguments, and how the manager treats it. Its uiEffect() says how it opens and closes
// (core/base/Panel.h).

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

// How much an open screen keeps the player from the world, from least to most. Pop-ups use it to decide whether and
// where they may show (core/ui/PopUps.h).
enum class Foreground {
    world,         // the main screen, with only its own panels and cards in front
    window,        // a screen in which the player does something, such as the shop
    talk,          // an NPC speaks, over the left half of the world
    presentation,  // shows, counts down or explains something; ends by itself or with a tap
};

struct ScreenEntry {
    Foreground foreground = Foreground::window;
    const char* layout = nullptr;  // such as "shop/ShopBuyUISkin"; null: "<feature>/<screen>Skin"
    bool needCache = false;        // after closing, it is kept for the next time
    bool needPrepare = false;      // with needCache: built during the loading screen
    bool isFullScreen = false;     // the joystick is off while it is open
    bool isAnchored = false;       // closeUnanchoredUI() leaves it open
    bool isCard = false;           // a small invitation over the world: see core/ui/Cards.h
    int prerequisite = 0;          // opens only while this function is open to the player
    bool adjustIX = true;          // nodes at the window's sides move clear of the notch
    bool isPlayAudio = true;       // opening it makes a sound
    int zOrder = 0;
    bool isMaskClickAndThrough = false;  // touches on the mask also reach what lies below
    bool canNotCloseByKeyEsc = false;
    bool hidesMainUI = false;
    bool closesChat = false;
    bool lowersMusic = false;  // to UI_AUDIO_VOLUME
    bool isUnused = false;     // nothing opens it
};

inline constexpr float UI_AUDIO_VOLUME = 0.3f;
