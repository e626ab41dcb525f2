// The companions of a hero on the map: pet, magic weapon, and the lady that he escorts. The number of other players'
// pets and weapons is limited.

#include "core/Client.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/earlier/actors/ExtKung.h"
#include "qkgame/earlier/fights/TargetManager.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/Beauty.h"
#include "qkgame/earlier/others/ScenePet.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"

namespace earlier {

// Adds the hero's companions and renews them whenever the record reports a change to one of them.
// The listeners hold the hero by reference, so they are bound to his lifetime and not to the
// scene's.
void BattleScene::createCompanions(Hero& hero) {
    if (config().IsBanshu) return;
    PlayerVo& record = hero.getVo();
    renewCompanions(hero);
    auto renew = [this, &hero](const auto&) { renewCompanions(hero); };
    record.listen<ObjectConsts::Events::PetBodyChange>(hero.lifetime(), renew);
    record.listen<ObjectConsts::Events::PetWeaponChange>(hero.lifetime(), renew);
    record.listen<ObjectConsts::Events::ExtKungChange>(hero.lifetime(), renew);
    record.listen<ObjectConsts::Events::ConvoyLevelChange>(hero.lifetime(), renew);
}

void BattleScene::renewCompanions(Hero& hero) {
    // The old followers go first; otherwise each change would add a second set beside them.
    removeFollowersOf(hero.getObjId());
    addCompanions(hero);
    hero.showCompanions();
}

void BattleScene::addCompanions(Hero& hero) {
    PlayerVo& record = hero.getVo();
    bool isMainPlayer = hero.isMainPlayerType();
    bool hidesCompanions = !isMainPlayer && MapTypeUtil::isInNoShowExtPetMap();
    // The main player passes regardless of map and limits. For others the map must allow
    // companions and the count must still be below the limit: with a limit of 5, the fifth is
    // added and the sixth refused.
    auto hasRoom = [=](int there, int max) { return isMainPlayer || (!hidesCompanions && there < max); };
    if (record.getPetArmour() > 0 && hasRoom(map_->getPetCount(), drawLimits().MAX_PET_NUM)) {
        auto pet = create<ScenePet>(record.getPet(), &hero);
        addFollower(hero, pet);
        pet->jumpToMaster();
    }
    // The lady is subject to neither the limits nor the map rule. She must be added before the
    // next line, which returns when there is no weapon to add.
    if (record.getConvoyLevel() > 0) addFollower(hero, create<Beauty>(hero));
    if (record.getExtKung() <= 0 || !hasRoom(map_->getExtkungCount(), drawLimits().MAX_EXTKUNG_NUM)) return;
    auto weapon = create<ExtKung>(record.getExtKung(), hero);
    addFollower(hero, weapon);
    // Weapons of other players get no handler here, so only the main player's weapon leads to a
    // cast request.
    if (isMainPlayer) weapon->onCast = [this](int skillId) { return castWeaponSkill(skillId); };
}

// The magic weapon casts only while the main player attacks.
bool BattleScene::castWeaponSkill(int skillId) {
    // Returns true only if a request was sent. The target must exist, be in range and be
    // attackable, and the skill must find at least one role to hit.
    const Role* target = player_->getTarget();
    if (!target || player_->getState() != BattleDefine::ROLE_STATE_SKILL || !player_->checkSkillRange(skillId, *target))
        return false;
    if (!TargetManager::checkIsTargetCanAttack(*target)) return false;
    std::vector<ActorId> ids;
    for (const Role* role : TargetManager::getTargetList(skillId)) ids.push_back(role->getObjId());
    if (ids.empty()) return false;
    SceneMessageSender::sendUseExtKungSkill(skillId, ids);
    return true;
}

// Advances weapons and pets. The lady is skipped, as her own timer moves her.
void BattleScene::actFollowers(float seconds) {
    for (auto& [master, follower] : followers_) {
        if (auto* weapon = dynamic_cast<ExtKung*>(follower.get())) weapon->onFrame(seconds);
        else if (auto* pet = dynamic_cast<ScenePet*>(follower.get())) pet->act();
    }
}

}
