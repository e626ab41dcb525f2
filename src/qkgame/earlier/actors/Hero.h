#pragma once
// The figure of any player, with all that he wears; the main player is a Player (mainPlayer/Player.h). Other players'
// clothes are loaded piece by piece.

#include "qkgame/earlier/actors/ExtKung.h"
#include "qkgame/earlier/actors/Role.h"
#include "qkgame/model/vo/PlayerVo.h"

class KnifeLightRo;

namespace earlier {

class Hero : public Role {
public:
    explicit Hero(Ref<PlayerVo> vo, BattleDefine::ObjType type = BattleDefine::OBJ_TYPE_HERO);
    std::string_view uiType() const override { return "Hero"; }
    PlayerVo& getVo() const { return static_cast<PlayerVo&>(Role::getVo()); }

    // A hero who stands or walks turns around in steps (HeroTurns.cpp).
    void updateDirection(Vec2 towards) override;
    void setState(BattleDefine::RoleState state) override;
    void doTurnAround(std::vector<BattleDefine::Direction> way);  // shows these directions, one after the other
    void stopTurnAround();
    BattleDefine::Direction shownDirection(BattleDefine::ModelAction action) const override;

    int getCurrentAttackAction() const { return nextPose_; }  // the next attack, 1 to 5
    void setCurrentAttackAction(int number) { nextPose_ = number; }

    // False shows the part again, figure and horse even if the player's settings hide them.
    void maskFigure(bool masked);
    void maskWing(bool masked);
    void maskHorse(bool masked);
    void maskFigureAll(bool masked);  // with the companions
    void showCompanions();            // unless the hero is hidden
    virtual void refreshLooks();      // call it when the player's camp or display settings have changed
    void updateHpBar();               // call it when the main player may attack the hero now, or no longer may
    void returnAs(Ref<PlayerVo> vo);  // the hero is in view again, with a new record
    int arrival = 0;                  // number in the order in which players came to this map
    void hideTitle() { title_->setVisible(false); }  // the name and hit points

    ExtKung* getExtKung() const { return extKung_.get(); }
    void setExtKung(ExtKung* weapon) { extKung_ = weapon; }

    int getWingFigure() const override { return getVo().getWing(); }
    bool getIsFlyMap() const override;
    void updateAlpha() override;

    // ---- the mount (HeroRide.cpp). The record says whether the hero rides. In a running scene he jumps on and off.
    void interruptRideJump();

    // ---- skills, of the main player
    bool checkIsSkillCanUse(int skillId) const;
    // Plays the battle cry: always with `force`, otherwise one time in five.
    void playSpellAudioEffect(int skillId, bool force = false) const;
    static void playSkillAudioEffect(int skillId);

protected:
    void init() override;
    void onClear() override;
    void heightChanged() override;
    BattleDefine::ModelAction nextAttackPose() override;
    void playBlade() override;

    void onRoleFrameMove(float seconds) override;
    void die() override;
    void doDie() override;
    void landed() override;
    void onLeap(float rising, float falling) override;
    void changeRideState(BattleDefine::RideState state) override;
    virtual void buildPieces();  // one after the other, as many players may arrive at once
    void buildAtOnce();
    virtual void updateChangingFigure();
    virtual void updateRideState();
    void updateWeapon();
    void updateWing();

private:
    using Build = void (Hero::*)();
    static const std::array<Build, 7> pieces;
    void buildNext();
    template <class E> void rebuildOn(Build piece);  // builds the piece again whenever the record dispatches E
    void listenToRecord();

    // ---- the figure (Hero.cpp)
    void updateRoleAnimation();
    void updateShadow();
    void updatePet();
    void updateHorse();
    void updateSwim();
    void updateKnifeLight();
    void updateBuffs() { updateBuffListShow(); }
    void switchMount(BattleDefine::RideState before);
    void playRideJump(float from);
    void endRideJump();
    float getNowRideStateStandHeight() const;

    // ---- signs and effects around the hero (HeroLabels.cpp)
    void initTitle();
    void updateNameLabel();
    void updateNameColor();
    void updateVip();
    void updateGuildLabel();
    void updateTitle();
    void updateCampIcon();
    void updateBeautyIcon();

    Ref<KnifeLightRo> knifeLight_;
    WeakRef<ExtKung> extKung_;
    std::vector<Build> toBuild_;  // pieces still to build; the last one is next
    Ref<engine::Action> rideJumpAct_, turnAct_;
    BattleDefine::Direction turnDirection_ = BattleDefine::DIRECTION_NIL;  // shown during a turn
    int nextPose_ = 1;
};

}
