#pragma once
// How a feature gets onto the main screen, which knows none of them. In its list of what it adds:
//     hud().addButton(FUNCBTNDEFINE::CASH_GIFT, {.open = openGifts});
//     badges().add<Event::CashGiftRefresh>("gift", hasNews);            its red dot: named as the button's node
//     hud().addMessageIcon(MessageIcon::newmail, openMail);             shows by hud().showMessageIcon(..., true)
//     hud().addLeftPanel<HeavenBoxUI>("HeavenBoxUI", "heavenBox/HeavenBoxUISkin");
//     hud().addPiece<RadarMap>();                                       a part of the screen that is the feature's own
// All of it may be said while there is no main screen. What one can ask of the screen itself is in BattleScene.h.

#include "core/base/Panel.h"
#include "modules/funcOpen/FuncButtons.h"

#include <map>
#include <set>

class HudPiece;

// A function's button or activity icon. It shows while its function is open, in the place that its id gives it, or in
// the pop-out where its row is full. One that no feature has added never shows.
struct HudButton {
    Call<void()> open;
    Call<bool()> shines = {};       // light runs around it meanwhile
    Call<std::string()> icon = {};  // another picture for the time being; "": the usual one
    Call<std::string()> caption = {};
    Call<bool()> insists = {};  // as the one icon that stays while the others are folded away it gives way to none
};

// The small icons over the chat strip, from left to right.
enum class MessageIcon {
    newprivatechat,
    newmail,
    newguild,
    newteam,
    newfriend,
    antiaddiction,
    attack,
    keep,
    newinvite,
    fireworks  // the next of those in his bag
};

// What the get-stronger button lists, by the rows of the table "promote".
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
    bool isNews;
};
}

class Hud {
public:
    // ---- buttons and activity icons
    void addButton(FUNCBTNDEFINE btnId, HudButton button);
    void addBadge(FUNCBTNDEFINE btnId, std::string badge);  // one more of badges() that gives it a red dot
    void refreshButtons();                                  // a picture, a caption or a light has changed

    // The get-stronger list has that row while this one of badges() is on. A tap goes the row's gain way.
    void addStronger(StrongerCheck check, std::string badge) { stronger[check] = std::move(badge); }

    // ---- message icons. Those of private chat, mail, team and friends go at a tap, an invitation after a minute.
    void addMessageIcon(MessageIcon icon, Call<void()> onTap) { messageTaps[icon] = std::move(onTap); }
    void showMessageIcon(MessageIcon icon, bool on, bool isNews = true);  // old news come back without a sound

    // ---- panels at the left edge, for BattleUIInterface::addUIToLayLeftMid(). The class has an onShow() without
    // arguments, and its layout is as large as the window. `replacesTask`: the quests stay hidden after a dungeon.
    template <class Class> void addLeftPanel(const std::string& name, std::string layout, bool replacesTask = false) {
        leftPanels[name] = {std::move(layout), replacesTask, [](Skin skin) {
            return Ref<Panel>(make<Class>(std::move(skin)));
        }, [](Panel& panel, const std::any&) { static_cast<Class&>(panel).onShow(); }};
    }

    // The same for a panel that takes turns with the quests (CornerPanel.h): it comes and goes by itself as `belongs`
    // says after each change of map and of the activities.
    template <class Class> void addCornerPanel(const std::string& name, std::string layout, Call<bool()> belongs) {
        addLeftPanel<Class>(name, std::move(layout));
        leftPanels[name].belongs = std::move(belongs);
    }

    // ---- screens that lie on the main screen as its own groups do: they leave it by that way while he flies to a map
    template <class A> void addPopup(ScreenName<A> screen, Vec2 wayOut = {480, 0}) { popups[screen.name] = wayOut; }

    // ---- a part of the main screen that is the feature's own, with its nodes in that screen's layout: HudPiece.h
    template <class Piece> void addPiece() {
        pieces.push_back([]() -> std::unique_ptr<HudPiece> { return std::make_unique<Piece>(); });
    }

    // ---- the guide's: its words may lie over the rocker. True: the finger is theirs
    Call<bool(const TouchRecord&)> takesFinger = {};

    // ---- again and again, while the main screen is on the stage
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
    std::map<std::string, Vec2> popups;
    std::vector<std::unique_ptr<HudPiece> (*)()> pieces;
    std::vector<Tick> ticks;
};

Hud& hud();
