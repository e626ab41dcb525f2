#include "qkgame/earlier/others/Statue.h"

#include "config/SystemParamRow.h"
#include "core/ui/Helpers.h"
#include "qkgame/define/ActorDefine.h"
#include "qkgame/earlier/actors/Tap.h"

namespace earlier {

static Ref<PlayerVo> heroOf(const StatueVo& statue) {
    Vec2 at = statue.getPosition();
    return make<PlayerVo>(SeenPlayer{.playerId = PlayerId(statue.getStatueId()),
                                     .playerName = statue.getStatueName(),
                                     .actor = {.posX = int(at.x), .posY = int(at.y), .hp = 1, .maxHp = 1},
                                     .sex = statue.getSex(),
                                     .dressId = statue.getDressId(),
                                     .ride = statue.getRide(),
                                     .wing = statue.getWing(),
                                     .arms = statue.getArms()});
}

Statue::Statue(Ref<StatueVo> record)
    : Hero(heroOf(*record), BattleDefine::OBJ_TYPE_STATUE), record_(std::move(record)) {}

void Statue::init() {
    Hero::init();
    setPosition(record_->getPosition());
    updateZOrder();
    setBBXYWH(getLocalBoundingBox());
    bindTap(*this, [this] { return figure().seenBody(); }, [this] { tellAbout(); });
}

void Statue::tellAbout() {
    std::size_t number = std::size_t(record_->getStatueId()) - 1;
    if (number >= BattleDefine::STATUE_ID_CONF.size()) return;
    const SystemParamRow* text = conf::system_param().find(BattleDefine::STATUE_ID_CONF[number]);
    if (text) ::say(int(text->parameter));
}

}
