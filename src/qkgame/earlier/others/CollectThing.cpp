/*
 * Shows a gatherable object with its effect model, a tap area and, when a name is found, a title.
 * init places it and binds the tap to Fights::gather; showName may run again on FeastUpdate,
 * because a table's name can arrive after the object does. Once a title exists, further calls
 * change nothing.
 */
#include "qkgame/earlier/others/CollectThing.h"

#include "config/EffectRow.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/earlier/actors/Tap.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/view/render/parts/EffectParts.h"

namespace earlier {

CollectThing::CollectThing(Ref<CollectDropVo> vo) : Obj(BattleDefine::OBJ_TYPE_COLLECT, std::move(vo)) {}

void CollectThing::init() {
    Obj::init();
    const CollectDropVo& record = getVo();
    setPosition(record.getPosition());
    model_ = make<EffectBodyRo>(record.getModelId());
    model_->setOwner(this);
    model_->setParent(this);
    showName();
    eventBus().listen<Event::FeastUpdate>(lifetime(), [this](auto&) { showName(); });

    const EffectRow* effect = conf::effect().find(record.getModelId());
    Rect box{0, 0, BattleDefine::DEFAULT_COLLECTTHINGS_BOUNDINGBOX_WIDTH,
             BattleDefine::DEFAULT_COLLECTTHINGS_BOUNDINGBOX_HEIGHT};
    if (effect && effect->boundingbox) box = *effect->boundingbox;
    // The row's x is the middle of the box, so half the width is taken off: x 0 and width 80 give
    // a left edge of -40.
    setBBXYWH({box.x - box.width / 2, box.y, box.width, box.height});
    bindTap(*this, [this] { return model_.get(); }, [this] { Fights::gather(*this); });
}

void CollectThing::showName() {
    if (title_) return;
    const CollectDropVo& record = getVo();
    std::string name = worldNeeds().thingName(record.getConfigID());
    // Noted before the fallback to the record's own name, since only a name from thingName marks a
    // table.
    bool isTable = !name.empty();
    if (name.empty() && record.isShowName()) name = record.getName();
    if (name.empty()) return;
    title_.create(*this, *this, BattleDefine::OBJ_TYPE_MONSTER, {.name = {0, record.getNameY()}});
    title_->updateName(name);
    title_->updateNameBgImg();
    if (!isTable) return;  // only a feast's table shows how much is left
    auto showRest = [this] { title_->updateHpBar(getVo().getHp(), getVo().getMaxHp(), BattleDefine::HP_BAR_FEAST); };
    showRest();
    getVo().listen<ObjectConsts::Events::HpChange>(lifetime(), [showRest](const auto&) { showRest(); });
}

void CollectThing::onClear() {
    if (model_) model_->destroy();
    Obj::onClear();
}

}
