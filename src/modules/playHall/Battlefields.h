#pragma once
// The battlefields: maps of their own type. While the player is there, the main screen hides the quests, and shows the
// battlefield's own skills. A feature adds its battlefield:
//     battlefields().add(
//         {.map = MAP_TYPE_CROSS_MUL_PVP, .activity = ACTIVITY_ID::CAMP, .enter = enter, .leave = leave});

#include "core/base/DisplayObject.h"
#include "core/managers/UIDefine.h"
#include "platform/base/Call.h"
#include "qkgame/define/BattleDefine.h"

namespace Event {
struct MapChange;
struct MapChangeBegin;
}

struct Battlefield {
    BattleDefine::MapType map{};
    int activity = 0;                     // an ACTIVITY_ID
    Call<void()> enter = {}, leave = {};  // open and close its panel; if it has several maps, both run between them
    bool hasRules = false;                // they are shown at the first entry of a day
    bool hidesPkMode = false;             // the player can't change the attack mode
    std::optional<int> pkMode = {};       // the attack mode that is set for everybody
    bool isOnFoot = false;                // the player dismounts before he enters
};

class Battlefields {
public:
    // The settings for the battlefield's panel: it stays open on a change of map until `leave`, and makes no sound.
    static constexpr ScreenEntry panel{.foreground = Foreground::world,
                                       .isAnchored = true,
                                       .isPlayAudio = false,
                                       .zOrder = -1,
                                       .canNotCloseByKeyEsc = true};

    // The player has come to this map from another one of the same battlefield.
    bool isNextMap() const { return isNextMap_; }

    void add(Battlefield battlefield) { all_.push_back(std::move(battlefield)); }
    const std::vector<Battlefield>& all() const { return all_; }

    void onSetOut(const Event::MapChangeBegin& change);
    void onMapChange(const Event::MapChange& change);
    void onArrive(BattleDefine::MapType map);  // may be called twice
    void onLanded();                           // the player stands on the ground, and can act
    void onModeChange() { forgetMode(); }      // the player's attack mode has changed
    void onTitleScreen();
    void onMainScreen();

private:
    const Battlefield* find(BattleDefine::MapType map) const;
    void enter(const Battlefield& battlefield);
    void leave(std::optional<BattleDefine::MapType> next);

    void noteRiding();
    void setBattleMode(int mode);
    void restoreMode();
    void forgetMode();

    std::vector<Battlefield> all_;
    BattleDefine::MapType current_{};
    bool isInside_ = false, isNextMap_ = false;
    // Whether the player was riding before he entered: then he mounts again in the open country.
    std::optional<bool> wasRiding_;
};
Battlefields& battlefields();
