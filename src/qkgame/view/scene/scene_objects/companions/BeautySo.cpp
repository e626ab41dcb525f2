/*
 * Builds the escorted lady's figure from a record made out of her owner's, and sends her after him
 * when he gets too far ahead. She moves only through checkFollowToPlayer(), which has to be called
 * again and again while he is under way.
 */
#include "qkgame/view/scene/scene_objects/companions/BeautySo.h"

#include "core/utils/Math.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/scene_objects/FigureParts.h"

static constexpr int beautysMount = 10002;  // even if her escort rides another one

BeautySo::BeautySo(const PlayerVo& owner) : ActorSo(createVo<BeautyVo>(owner, owner.getConvoyLevel(), beautysMount)) {}

// The cast holds because the constructor creates the record as a BeautyVo.
BeautyVo& BeautySo::getVo() const { return static_cast<BeautyVo&>(*vo_); }

void BeautySo::onClear() {
    // The actor is cleared first, while the record it may still read exists.
    ActorSo::onClear();
    getVo().destroy();
}

void BeautySo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    ActorSo::createRenderObject(layer);
    const BeautyVo& record = getVo();
    FigureParts::putBody(*ro_, record.getBeautyBodyModelId());
    // No rideModel is given, so she has no mount if both standing models are 0.
    FigureParts::putStandingMount(*ro_, {record.getRideStandModelId(), record.getReplaceStandModelId()});

    TitleRo& title = ro_->createParts<TitleRo>(RenderObjectConsts::Parts::Title, BattleConsts::OBJ_TYPE_BEAUTY);
    if (record.getBeautyNameImg().empty()) title.updateName(record.getBeautyName());
    else title.updateBeautyNameBgImg(record.getBeautyNameImg());
    // Comes last, so that the state finds body, mount and title in place.
    triggerStateCreateRo();
}

void BeautySo::checkFollowToPlayer(const ActorSo& owner) {
    // The speed is copied before the tests, so it stays current even when no new move starts.
    getVo().setSpeed(owner.getVo().getSpeed());
    if (!owner.isMoveState() && !owner.isJumpState() && !owner.isRushState()) return;
    if ((getPosition() - owner.getPosition()).length() <= BattleConsts::BEAUTY_TRIGGER_FOLLOW_DISTANCE) return;
    doMove(Math::getDistantPoint2(owner.getPosition(), getPosition(), BattleConsts::BEAUTY_FOLLOW_STOP_DISTANCE));
}
