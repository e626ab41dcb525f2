#pragma once
// The battlefields that the player enters on a map type of their own. While he is there the main screen makes room: no
// quests, no icons at the upper right, the skills at the lower right, and beside them those that the battlefield lends.
// A feature says in its list of what it adds what else there is:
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
    int activity = 0;                        // its rules show by themselves once a day
    Call<void()> enter = {}, leave = {};     // opens its panel, and closes it; between two of its maps, too
    Call<DisplayObject*()> helpButton = {};  // the rules grow out of it
    bool hidesPkMode = false;
    std::optional<int> pkMode = {};  // in which everybody fights there
    bool isOnFoot = false;           // nobody rides in
};

class Battlefields {
public:
    // How its panel is added: a change of map leaves it open until `leave`, and it makes no sound.
    static constexpr ScreenEntry panel{.foreground = Foreground::world,
                                       .isAnchored = true,
                                       .isPlayAudio = false,
                                       .zOrder = -1,
                                       .canNotCloseByKeyEsc = true};

    void add(Battlefield battlefield) { all_.push_back(std::move(battlefield)); }
    const std::vector<Battlefield>& all() const { return all_; }

    // For the hall of activities, which hears of the maps.
    void onSetOut(const Event::MapChangeBegin& change);
    void onMapChange(const Event::MapChange& change);
    void onArrive(BattleDefine::MapType map);  // may be told twice
    void onLanded();                           // he stands on the ground, and can do something
    void onModeChange() { forgetMode(); }      // his attack mode is another
    void onTitle();                            // he has gone back there from wherever he was
    void onMainScreen();

private:
    const Battlefield* find(BattleDefine::MapType map) const;
    void enter(const Battlefield& battlefield);
    void leave(std::optional<BattleDefine::MapType> next);

    void noteOutside();
    void takeMode(int mode);
    void giveModeBack();
    void forgetMode();

    std::vector<Battlefield> all_;
    BattleDefine::MapType current_{};
    bool isInside_ = false;
    // A play on a map of its own takes his mount from him. He has it again as soon as he stands in the open country, whichever
    // way has led him out. His attack mode is the server's, and so outlasts the program: it is kept on the disk.
    std::optional<bool> wasRiding_;
};
Battlefields& battlefields();
