#pragma once
// A player: a figure of body, weapon, wings and mount under a name plate, followed by his pet, his magic weapon and the
// lady he escorts. Besides the actor's states he has those of his mount: on foot, seated or standing. A tap on another
// player attacks or selects him.

#include "core/base/Motion.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"
#include "qkgame/view/scene/scene_objects/DrawTicket.h"
#include "qkgame/view/scene/scene_objects/TouchLight.h"
#include "qkgame/view/scene/states/mount/MountState.h"

class BeautySo;
class ExtKungSo;
class PetSo;
class PlayerVo;
class TitleRo;

class PlayerSo : public ActorSo {
public:
    explicit PlayerSo(Ref<PlayerVo> vo);
    void init() override;
    void update(double seconds) override;
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    void destroyRenderObject() override;
    void triggerStateCreateRo() override;
    void onTouch(const TouchRecord& touch) override;
    PlayerVo& getVo() const;

    void doSkill2Rush(Vec2 point, Completion onComplete = {}) override;
    void doDied(Completion onComplete = {}) override;
    void doRelive() override;
    virtual void doForceIdle() {}  // only the main player can be forced to stand idle

    bool getIsChangingFigure() const override;
    int getWingFigure() const override;
    std::optional<int> getRideStandModelId() const override;
    float getCurActionTotalTime() const override;
    float getCurHorseActionTotalTime() const override;

    // ---- the mount (player/PlayerMount.cpp)
    // False: the player has no mount, his figure or the ground forbids the change, or another one is under way. With
    // Motion::none there is no hop, and the completion isn't called, unless `to` is Up.
    bool changeMountState(RideState to, Completion onComplete = {}, Motion how = Motion::animated);
    MountMachine& getMountStates() { return mountStates_; }
    RideState getMountStatesConsts() const override;
    int getPreMountStatesConsts() const { return mountStates_.getPreStateID(); }
    bool getHasRide() const;
    bool getRideIsChanging() const override;
    float getMountStandHeight() const override;

    // ---- the figure (player/PlayerFigure.cpp)
    struct Lifts {  // how far single parts are raised above the rider's height
        float body = 0, wing = 0, weapon = 0, title = 0, buff = 0;
    };
    void updateRenderPartPositionByMount(float height, const Lifts& lifts);
    void updateWingPostionByJumpState() override;
    void updateTitlePositionByJumpState(float dy) override;
    bool isInSwim() const override { return isEnterSwim_; }
    void updateCheckRect();
    Rect getLocalBoundingBox() const override;
    using FigureLine = Event::ChangeMountFigureShowState::Line;
    void showOrHideFigure(FigureLine line, bool hide);  // the main player's own choice; nobody else sees it

    // ---- companions (player/PlayerCompanions.cpp)
    PetSo* getPetSo() const;
    BeautySo* getBeautySo() const;
    ExtKungSo* getExtKungSo() const;
    bool getIsConvoying() const;

    // ---- the name plate (player/PlayerTitle.cpp)
    virtual void updateTitleRenderObject();
    void onCampChange() override;
    void onUnionChange() override;

protected:
    void onClear() override;
    TitleRo* getTitleRo() const;  // null without a render object

    // Changes of the record that only the main player shows.
    virtual void onLevelChange() {}
    virtual void onRomoFigureChange() {}
    virtual void onNeiKungFigureChange() {}
    virtual void onHpAdd() {}

    virtual void onHpChange();
    virtual void onIsRideChange();
    virtual void onTitleChange();
    virtual void onSettingChange();
    virtual void showCamp(bool changed);
    virtual void showUnion(std::optional<int> oldUnion);
    virtual void createPlayerParts();
    virtual bool isFigureMasked() const;  // the settings hide other players
    virtual bool keepsPartsInDeath() const { return false; }
    // Other players, their pets and their magic weapons are drawn only with a ticket, and tickets are limited.
    virtual bool takeTicket(DrawTicket& ticket, int& taken, int limit);

private:
    void registerEvents();
    void onAddBuff(const ObjectConsts::Events::AddBuff& added);
    void checkPlayerVisible();

    void initMountStates();
    BaseMountState* getCurMountState() const { return static_cast<BaseMountState*>(mountStates_.getCurState()); }
    RideState getRecordedMountState() const;
    void refreshMountState();

    void destroyPlayerParts();
    void createBodyRenderObject();
    void createMountRenderObjects();
    void createWingRenderObject();
    void createWeaponRenderObject(Vec2 offset);
    Vec2 getBodyOffset() const;
    bool showsFigureChanges() const;
    void onDressIDChange();
    void onFigureChange();
    void onWingChange();
    void onArmsChange();
    void onRideChange();
    void onDownloadRideComplete();
    void onDownloadWornComplete();
    void refreshDiedPartsVisible();

    void createPetRenderObject();
    void createExtKungRenderObject();
    void destroyPetRenderObject();
    void destroyBeautyRenderObject();
    void destroyExtKungRenderObject();
    void updateCompanions(double seconds);
    void refreshCompanionsVisible();
    void onPetNameChange();
    void onPetBodyChange();
    void onPetWeaponChange();
    void onExtKungChange();
    void onConvoyLevelChange();

    bool isEnemy() const;
    void updateNameColor();
    void updateHpBar();
    void onNameChange();
    void onGuildInfoChange();
    void onMateNameChange();
    void onPkModelChangeHandler();
    void onSafeRegion();
    void onEnterSwim();
    void onLeaveSwim();

    MountMachine mountStates_;
    std::optional<RideState> preDiedMountState_;
    bool rideChangeWaits_ = false;  // the server sent a change while the player was still hopping

    TouchLight touchLight_{*this, RenderObjectConsts::Parts::Body};
    bool isShieldPlayer_ = false;  // only the shadow and the name plate are drawn
    bool isEnterSwim_ = false;

    Ref<PetSo> petSo_;
    Ref<BeautySo> beautySo_;
    Ref<ExtKungSo> extKungSo_;
    DrawTicket ticket_, petTicket_, extKungTicket_;
};
