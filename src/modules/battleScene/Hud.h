#pragma once
// How a feature adds parts to the main screen, in its Feature function:
//     hud().addButton(FUNCBTNDEFINE::CASH_GIFT, {.open = openGifts});
//     badges().add<Event::CashGiftRefresh>("gift", hasNews);            its red dot: named after the button's node
//     hud().addMessageIcon(MessageIcon::newmail, openMail);             shown by hud().showMessageIcon(..., true)
//     hud().addLeftPanel<HeavenBoxUI>("HeavenBoxUI", "heavenBox/HeavenBoxUISkin");
//     hud().addPiece<RadarMap>();                                       a part of the screen with code of its own
// BattleScene.h has what features can ask of the screen itself.

#include "core/base/Panel.h"
#include "core/managers/UIDefine.h"
#include "modules/funcOpen/FuncButtons.h"

#include <map>
#include <set>

class HudPiece;

// The button or activity icon of a function, shown while the function is open. Its id decides its place; if the row is
// full, it is in the menu of folded icons.
struct HudButton {
    Call<void()> open;
    Call<bool()> shines = {};       // while true, a light runs around the button
    Call<std::string()> icon = {};  // another picture; "": the usual one
    Call<std::string()> caption = {};
    // The RightIconArea shows one icon while collapsed, and another at each collapse. True: this icon is kept.
    Call<bool()> staysAsReminder = {};
};

// The small icons above the chat, from left to right.
enum class MessageIcon {
    newprivatechat,
    newmail,
    newguild,
    newteam,
    newfriend,
    antiaddiction,
    attack,  // a call to help in attacking the city
    keep,    // a call to help in defending it
    newinvite,
    fireworks,  // lights the next firework in the bag
    count
};

// The entries of the get-stronger menu: rows of the table "promote".
enum class StrongerCheck {
    heroSkill = 1,
    guildSkill,
    luomo,
    horse,
    faBao,
    pet,
    wing,
    shenBin,
    petWeapon,
    petHorse,
    equipStrength,
    equipRefine,
    equipStone,
    equipStep,
    equipMelting,
    dressStar,
    mountIllusion,
    petIllusion,
    wingIllusion,
    shenBinIllusion,
    atlas,
    rune,
    military,
    talent
};

namespace Event {
struct HudButtonsChange {};
struct MessageIconChange {
    MessageIcon icon;
    bool withSound;
};
}

class Hud {
public:
    // ---- buttons and activity icons
    void addButton(FUNCBTNDEFINE btnId, HudButton button);
    void addBadge(FUNCBTNDEFINE btnId, std::string badge);  // another badge that gives the button a red dot
    void refreshButtons();                                  // call it when a picture, a caption or a light has changed

    // The get-stronger menu has this entry while the badge is on. A tap opens the entry's page.
    void addStronger(StrongerCheck check, std::string badge) { stronger[check] = std::move(badge); }

    // ---- message icons. Those of private chat, mail, team and friends disappear at a tap, `newinvite` after
    // a minute.
    void addMessageIcon(MessageIcon icon, Call<void()> onTap) { messageTaps[icon] = std::move(onTap); }
    void showMessageIcon(MessageIcon icon, bool on, bool withSound = true);  // withSound: for mail only

    // ---- panels at the left edge, for BattleUIInterface::addUIToLayLeftMid(). The class needs an onShow() without
    // arguments, and a layout of the window's size. `replacesTask`: while the panel is there, leaving a dungeon doesn't
    // show the quests again.
    template <class Class> void addLeftPanel(const std::string& name, std::string layout, bool replacesTask = false) {
        leftPanels[name] = {std::move(layout), replacesTask, [](Skin skin) {
            return Ref<Panel>(make<Class>(std::move(skin)));
        }, [](Panel& panel, const std::any&) { static_cast<Class&>(panel).onShow(); }};
    }

    // The same for a panel in the place of the quests (CornerPanel.h). It is shown while `belongs` returns true, which
    // is checked after each change of map and of activities.
    template <class Class> void addCornerPanel(const std::string& name, std::string layout, Call<bool()> belongs) {
        addLeftPanel<Class>(name, std::move(layout));
        leftPanels[name].belongs = std::move(belongs);
    }

    // ---- screens that slide out by `wayOut` with the main screen, during flights and changes of map
    template <class A> void addSlidingScreen(ScreenName<A> screen, Vec2 wayOut = {480, 0}) {
        slidingScreens[screen.name] = wayOut;
    }

    // ---- a part of the main screen with code of its own, and nodes in that screen's layout: HudPiece.h
    template <class Piece> void addPiece() {
        pieces.push_back([]() -> std::unique_ptr<HudPiece> { return std::make_unique<Piece>(); });
    }

    // ---- for the guide: its text may cover the joystick. True: the guide takes this touch
    Call<bool(const TouchRecord&)> takesFinger = {};

    // ---- runs repeatedly while the main screen is visible
    void every(double seconds, Call<void()> run) { ticks.push_back({seconds, std::move(run)}); }

    // ---- what was added, for the main screen
    struct LeftPanel {
        std::string layout;
        bool replacesTask = false;
        Ref<Panel> (*make)(Skin) = nullptr;
        void (*show)(Panel&, const std::any&) = nullptr;
        Call<bool()> belongs = {};
    };
    struct Tick {
        double seconds;
        Call<void()> run;
    };
    std::map<FUNCBTNDEFINE, HudButton> buttons;
    std::map<FUNCBTNDEFINE, std::vector<std::string>> buttonBadges;
    std::map<StrongerCheck, std::string> stronger;
    std::map<MessageIcon, Call<void()>> messageTaps;
    std::set<MessageIcon> shownMessages;
    std::map<std::string, LeftPanel, std::less<>> leftPanels;
    std::map<std::string, Vec2> slidingScreens;
    std::vector<std::unique_ptr<HudPiece> (*)()> pieces;
    std::vector<Tick> ticks;
};

Hud& hud();
