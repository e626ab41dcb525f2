#pragma once

#include "core/Platform.h"
#include "core/ui/Button.h"
#include "core/ui/VersusHead.h"
#include "modules/arena/Arena.h"
#include "qkgame/earlier/actors/Actors.h"

class ArenaPet;

// Shows a challenge as a short fight, which the server has decided already. The origin of positions is below the
// screen's middle.
class ArenaBattleUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    static void showResult(const ArenaChallenge&);
    bool isResultClosed() const;

private:
    enum Side { attack, defense };
    struct Fighter {
        const ArenaFighter* info = nullptr;
        Ref<earlier::Hero> hero;
        Ref<ArenaPet> pet;
        Ref<earlier::ExtKung> artifact;
        int hits = 0, skillIndex = 0;
    };
    void build() override;
    void initLayout() override;
    void onHide() override;

    // ---- the fighters
    void putFighters();
    void putFighter(Side side);
    void showHead(Side side);
    void updateHp();
    void clearStage();
    Vec2 stretched(Vec2 place) const;  // adapts a position to screens with other proportions than the layout

    // ---- the fight's steps, in their order
    void startFight();
    void rush();
    void firstExchange();
    void turn1();
    void turn2();
    void turn3();
    void turn4();
    void fall();
    void finish(double secondsUntilResult);
    void openResultUI();
    void skipFight();

    void later(double seconds, Call<void()> run) { timers().after(steps_, seconds, std::move(run)); }
    void go(Side side, Vec2 to, float seconds);    // keeps the current animation
    void step(Side side, Vec2 to, float seconds);  // with the standing animation
    void dash(Side side, Vec2 to, float seconds);
    void jump(Side side);
    void attackSequence(Side side, Vec2 to, Side stronger);
    void hit(Side side);
    void showSkill(earlier::Role& caster, int skillId);
    void showNextSkill(Side side);
    void splash(Vec2 place, double delay);
    void splashRows(Side side);

    // ---- the clock
    void updateTime();
    std::int64_t secondsLeft() const;

    Side winner() const { return duel_.isWon() ? attack : defense; }
    Side loser() const { return duel_.isWon() ? defense : attack; }
    VersusHead& head(Side side) { return rowOf<VersusHead>(side == attack ? *attackHead : *defenseHead); }
    Fighter& fighter(Side side) { return fighters_[side]; }
    earlier::Hero& hero(Side side) { return *fighters_[side].hero; }

    Child<Control> ground{this, "ground"}, backLayer{this, "stage/back"}, fighterLayer{this, "stage/fighters"};
    Child<Control> frontLayer{this, "stage/front"}, stageNode{this, "stage"};
    Child<Control> top{this, "top"}, attackHead{this, "top/attack"}, defenseHead{this, "top/defense"};
    Child<Label> time{this, "top/time"};
    Child<Button> skipButton{this, "top/jump"};

    ArenaChallenge duel_;
    Fighter fighters_[2];
    Scope steps_;
    int splashes_ = 0;                          // numbers the water effects, whose names must differ
    std::int64_t startTime_ = 0, endTime_ = 0;  // milliseconds on the client's clock; 0: not yet
};
