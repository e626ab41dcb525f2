/*
 * Puts the main player's actor on a spot, moving his record, his figure and, once there is a
 * battle scene, the view and the torch light together.
 */
#include "qkgame/earlier/hero/Player.h"

#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/map/Map.h"
#include "qkgame/model/SceneModel.h"

namespace earlier {

Player::Player(Ref<MainPlayerVo> vo) : Hero(std::move(vo)) {}

// The cast holds because the constructor accepts no other record.
MainPlayerVo& Player::getVo() const { return static_cast<MainPlayerVo&>(Hero::getVo()); }

void Player::placeAt(Vec2 at) {
    getVo().setPosition(at);
    setPosition(at);
    updateZOrder();
    if (!battleScene()) return;
    battleScene()->getMap().showByPlayerPositon(at, true);
    battleScene()->getMap().setTorchLight(at);
}

void Player::resetPlayerState(Vec2 at) {
    setDirection(sceneModel().getInitDirection());
    playStand();
    placeAt(at);
}

}
