#pragma once
// The actors of staged fights: figures that a screen or a small scene moves, without a map.
//     auto hero = create<earlier::Hero>(make<PlayerVo>(seen));      // createVo() is for actors on a map
//     layer.addChild(hero);
//     hero->setPosition(-300, -180);
//     hero->setDirection(BattleDefine::DIRECTION_RIGHT_UP);
//     hero->playAttackWithBlade([&] { hero->playStand(); });
//     earlier::doArenaHurtEffect(*other, hero->getPosition(), BattleDefine::BATTLE_ATTCKER_TYPE_ROLE,
//                                BattleDefine::BATTLE_HURT_TYPE_CRIT, 1200, frontLayer);
// Their position is that of their feet.

#include "qkgame/earlier/actors/ExtKung.h"
#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/earlier/actors/HurtManager.h"
#include "qkgame/earlier/actors/Pet.h"
#include "qkgame/earlier/actors/Skill.h"
