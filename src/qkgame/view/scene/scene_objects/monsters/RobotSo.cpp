/*
 * Dresses a monster as a player, with body, wings, weapon, mount and a name over a hit point bar.
 * It replaces MonsterSo's way of building the picture but keeps its handlers and touches. The body
 * is made first, because its offset places the parts that go with it. When all parts exist, those
 * that belong to the rider are raised to the height of the mount, and the current state is applied
 * last.
 */
#include "qkgame/view/scene/scene_objects/monsters/RobotSo.h"

#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/render/parts/ModelParts.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/scene_objects/FigureParts.h"

using RenderObjectConsts::Parts;

RobotSo::RobotSo(Ref<RobotVo> vo) : MonsterSo(vo) {}

RobotVo& RobotSo::getVo() const { return static_cast<RobotVo&>(*vo_); }

StateConsts::RideState RobotSo::getMountStatesConsts() const {
    // A ride of 0 or less counts as being on foot.
    return getVo().getRide() > 0 ? StateConsts::MountStates::Stand : StateConsts::MountStates::Down;
}

int RobotSo::getWingFigure() const { return getVo().getWing(); }

std::optional<int> RobotSo::getRideStandModelId() const { return getVo().getRideStandModelId(); }

void RobotSo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    if (ro_) return;
    // ActorSo is called directly, passing over MonsterSo, whose version would add its own single
    // body, title and halo.
    ActorSo::createRenderObject(layer);
    const RobotVo& record = getVo();
    BodyRo& body = FigureParts::putBody(*ro_, record.getBodyModelId());
    Vec2 offset = body.getOffset();
    // The callback keeps a reference to the body, which belongs to ro_, so it relies on that part
    // still being there when the frames arrive.
    body.addLoadedCallback([this, &body] {
        ro_->setCheckRect(FigureParts::boxOfAction(body, StateConsts::Actions::Stand));
    }, StateConsts::Actions::Stand);
    ro_->createParts<ShadowBodyRo>(Parts::ShadowBody, record.getShadowBodyModelID()).setOffset(offset);
    createMount();
    FigureParts::putWing(*ro_, record.getWingModelId(), offset);
    FigureParts::putWeapon(*ro_, record.getArmsModelId(), offset);
    ro_->createParts<KnifeLightRo>(Parts::KnifeLight, record.getSex()).setOffset(offset);

    TitleRo& title = ro_->createParts<TitleRo>(Parts::Title, BattleConsts::OBJ_TYPE_ROBOT);
    // The bar starts out red without a look at camp or union.
    title.updateHpBar(record.getHp(), record.getMaxHp(), BattleConsts::HP_BAR_IMG_RED);
    title.updateName(record.getPlayerName());

    // The loop comes after the parts are created, since it works on them by name. The shadow body
    // is not in the list and stays at ground level while the rider is raised.
    for (Parts part : {Parts::Body, Parts::Wing, Parts::Weapon, Parts::KnifeLight, Parts::Title})
        FigureParts::lift(*ro_, part, record.getRideStandHeight());
    triggerStateCreateRo();
}

void RobotSo::createMount() {
    FigureParts::StandingMount mount{.standModel = getVo().getRideStandModelId(),
                                     .rideModel = getVo().getRideModelId()};
    // The callback builds the mount again from the record as it is by then, so a ride changed in
    // the meantime is respected. The state is applied afterwards, to the new parts.
    FigureParts::putStandingMount(*ro_, mount, [this] {
        createMount();
        triggerStateCreateRo();
    });
}
