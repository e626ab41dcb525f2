/*
 * Shows a buff on the ground and asks the server for it when the main player comes close. Both the
 * frame update and a finished tap end in the same distance test, so a tap from afar has no effect.
 * hasAsked_ lets a single request through for the life of the object. Whatever follows from the
 * request is not handled here.
 */
#include "qkgame/view/scene/scene_objects/drops/CollectBuffSo.h"

#include "config/SystemParamRow.h"
#include "core/net/Network.h"
#include "core/utils/Lang.h"
#include "protocol/BattleProtocol.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

using RenderObjectConsts::Parts;

// The number of a row in the system parameters, not the radius itself.
static constexpr int paramPickUpRadius = 209;

static std::string nameOfCollectBuff(int buffId) {
    constexpr int textStrength = 89334, textArmour = 89335, textHealing = 89336;
    switch (buffId) {
    case 30101: return lang(textStrength);  // 破军之力
    case 30102: return lang(textArmour);    // 玄甲之御
    case 30103: return lang(textHealing);   // 回春之息
    // An unknown buff gets an empty name; the caller still creates the title.
    default: return {};
    }
}

CollectBuffSo::CollectBuffSo(Ref<CollectBuffVo> vo)
    : BaseSo(vo), radius_(float(conf::systemParam(paramPickUpRadius))) {}

CollectBuffVo& CollectBuffSo::getVo() const { return static_cast<CollectBuffVo&>(*vo_); }

void CollectBuffSo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    BaseSo::createRenderObject(layer);
    ro_->createParts<EffectBodyRo>(Parts::EffectBody, getVo().getConfigId());
    // The touch area is a square whose side equals the radius: with a radius of 100 it reaches 50
    // to each side, while the pick-up works at up to 100.
    ro_->setCheckRect({-radius_ / 2, -radius_ / 2, radius_, radius_});
    TitleRo& title = ro_->createParts<TitleRo>(Parts::Title, BattleConsts::OBJ_TYPE_COLLECT_BUFF);
    title.updateName(nameOfCollectBuff(getVo().getBuffId()));
    title.updateNameBgImg();
}

void CollectBuffSo::update(double) { askForItIfNear(); }

void CollectBuffSo::onTouch(const TouchRecord& touch) {
    if (ro_ && touch.etype == TouchPhase::ended) askForItIfNear();
}

void CollectBuffSo::askForItIfNear() {
    const MainPlayerSo* player = sceneView()->getMainPlayer();
    Vec2 at = getPosition();
    // The comparison excludes the edge, so a player at exactly the radius is still too far.
    // Without hasAsked_, a request would go out on each update while he stands inside.
    if (hasAsked_ || !player || (player->getPosition() - at).length() >= radius_) return;
    hasAsked_ = true;
    // The position is cut to whole numbers: (120.7, 64.2) is sent as 120 and 64.
    network().sendMsg(CS_ACTIVITY_BATTLE_BUFF{getVo().getBuffId(), int(at.x), int(at.y)});
}
