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

struct ScreenEntry {
    const char* layout = nullptr;  // "shop/ShopBuyUISkin"; none: the feature's folder and the name
    bool needCache = false;        // closed, it is kept for the next time
    bool needPrepare = false;      // built ahead while the loading screen is up
    bool isFullScreen = false;     // no joystick while it is open
    bool isAnchored = false;       // closeUnanchoredUI leaves it
    bool isCard = false;           // a small invitation over the world: see UIManager::arrangeCards()
    bool isShow = false;           // counts as a Foreground::show, though it can't be told by its mask
    int prerequisite = 0;          // opens only while this function is open to the player
    bool adjustIX = false;         // moves clear of the notch
    bool isPlayAudio = true;       // sounds when it opens
    int zOrder = 0;
    bool isMaskClickAndThrough = false;  // touches on the mask reach what lies below as well
    bool canNotCloseByKeyEsc = false;
    bool hidesMainUI = false;  // the main screen leaves the stage meanwhile
    bool closesChat = false;
    bool lowersMusic = false;  // to UI_AUDIO_VOLUME
};

inline constexpr float UI_AUDIO_VOLUME = 0.3f;
