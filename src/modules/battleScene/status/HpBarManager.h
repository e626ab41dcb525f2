/*
 * Binds the nodes under topmid/target to one ActorVo and keeps its name, life and shield on show.
 * Both refresh() and the private steps work on the same weakly held role_, and hp_ keeps the state
 * of the draining life between updates. The shield is driven from outside, through the two public
 * shield methods.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/battleScene/status/DrainingHp.h"

class ActorVo;

// The player's target, at the top of the window: name, level and life. Bosses and players also have a portrait, and
// bosses several bars of life.
class HpBarManager : public HudPiece {
public:
    HpBarManager();
    ~HpBarManager() override;
    void build() override;
    void refresh() override { updateTargetInfo(); }

    ActorVo* getTargetRole() const;
    // The maximum comes first, so 50 points left of 200 are passed as (200, 50).
    void updateShield(std::int64_t maxValue, std::int64_t value);
    void setShieldVisible(bool visible);

private:
    void updateTargetInfo();
    void checkDistance();
    void setTargetRole(ActorVo* role);
    void notifyBossFight();
    void updateHeadAndName();
    void updateHp();
    void showLayers(int layerCount);
    void openPlayerMenu(Vec2 at);

    Child<Control> target{this, "topmid/target"}, targetbg{this, "topmid/target/targetbg"};
    Child<Control> targethead{this, "topmid/target/targethead"}, shield{this, "topmid/target/shield"};
    Child<DisplayObject> targetnbg{this, "topmid/target/targetnbg"};
    Child<Progress> targethp{this, "topmid/target/targethp"}, tempBar{this, "topmid/target/tempBar"};
    Child<Progress> defprogress{this, "topmid/target/shield/defprogress"};
    Child<Label> namelabel{this, "topmid/target/namelabel"}, hplabel{this, "topmid/target/hplabel"};
    Child<Label> txtfightpower{this, "topmid/target/txtfightpower"}, txtdef{this, "topmid/target/shield/txtdef"};
    Child<Button> immune{this, "topmid/target/immune"};
    // These pointers own nothing and are null until they are set, and there is room for five bars
    // at most.
    std::array<Progress*, 5> layerBars_{};

    // The actor can vanish while the bar is up, so the reference must be checked before each use.
    WeakRef<ActorVo> role_;
    Scope following_;
    bool hasPortrait_ = false, isBossFight_ = false, isTargetFar_ = false;
    DrainingHp hp_;
};
