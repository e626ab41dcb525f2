/*
 * Turns battle packets into sounds. The handlers look up a name in the skill's row or by the
 * monster's model and give it to play(), which sends sounds of the player's own fight straight to
 * the audio engine and passes the others through the limits in playFromOthers(). The handlers
 * share one piece of state, the time of the last sound of others. A death is noticed by comparing
 * the packet with the actor's record, so the record must still show him alive when the handler
 * runs.
 */
#include "qkgame/control/FightSounds.h"

#include "config/AudioRow.h"
#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/managers/AudioEngineManager.h"
#include "core/utils/Random.h"
#include "modules/settings/Settings.h"
#include "protocol/BattleProtocol.h"
#include "qkgame/control/ScenePacketRouter.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/model/vo/PlayerVo.h"

namespace FightSounds {

static constexpr Vec2 earshot{760, 480};  // pixels; a little more than the player sees
static constexpr float ownFightVolume = 0.75f;
static constexpr float othersVolume = 0.5f;  // beside the player; less at a distance
static constexpr double crowdPause = 0.35;   // seconds between two sounds of others
static constexpr int hitsPerCry = 3;         // a monster cries at one in three of its hits

struct Crowd {
    // Lets a sound through even at time 0, since 0 < -0.35 + 0.35 is false.
    double heardAt = -crowdPause;
};

// Needs a main player in the scene; the handlers return early without one.
static void playFromOthers(const std::string& sound, Vec2 at) {
    if (Settings::isOn(SETTINGS_ID_MASK_EFFECT)) return;
    Vec2 way = at - sceneModel().getMainPlayer()->getPosition();
    // Measured in parts of earshot, which makes the audible area an ellipse. A sound 380 pixels to
    // the side is 0.5 away and gets the volume 0.5 * (1 - 0.5) = 0.25; one 480 pixels above is 1
    // away and is dropped.
    float away = Vec2{way.x / earshot.x, way.y / earshot.y}.length();
    double &heardAt = kept<Crowd>().heardAt, now = timers().now();
    if (away >= 1 || now < heardAt + crowdPause) return;
    // Set only for a sound that is really played, so that fights out of earshot don't use up the
    // pause.
    heardAt = now;
    audioEngineManager().playEffect(sound, othersVolume * (1 - away));
}

static void play(const std::optional<std::string>& sound, Vec2 at, bool isOwnFight) {
    // A missing name and the name "0" both mean silence.
    if (sound.value_or("0") == "0") return;
    if (isOwnFight) audioEngineManager().playEffect(*sound, ownFightVolume);
    else playFromOthers(*sound, at);
}

// Human monsters have no cry.
static std::optional<std::string> cryOf(const ActorVo* actor) {
    auto* monster = dynamic_cast<const MonsterVo*>(actor);
    std::string cry = monster ? "cry_" + std::to_string(monster->getModelId()) : "";
    return conf::audio().find(cry) ? std::optional(cry) : std::nullopt;
}

// The main player's own death skips play(), so neither the effects setting nor the crowd's pause
// can silence it.
static void playDeath(const ActorVo& fallen, bool isOwnFight) {
    if (fallen.isMainPlayer()) audioEngineManager().playEffect(Sound::DEATH);
    else play(cryOf(&fallen), fallen.getPosition(), isOwnFight);
}

static void onHit(const SC_BATTLE_SEESKILL& hit) {
    const SkillRow* skill = conf::skill().find(hit.skillId);
    const ActorVo* player = sceneModel().getMainPlayer();
    if (!skill || !player) return;
    Vec2 from{float(hit.x), float(hit.y)};
    std::optional<std::string> cry = cryOf(sceneModel().getActor(hit.attackerId));
    bool attacks = hit.attackerId == player->getObjId();
    bool suffers = contains(hit.results, player->getObjId(), &SkillResult::targetId);

    if (cry && dice().between(1, hitsPerCry) == 1) play(cry, from, suffers);
    // The main player's own attack sound was played when he used the skill.
    else if (!cry && !attacks) play(skill->audio_attack, from, attacks);
    // One sound for the whole skill, however many targets it hit.
    if (!hit.results.empty()) play(cry ? Sound::CLAWS : skill->audio_hit, from, attacks || suffers);
    for (const SkillResult& result : hit.results) {
        const ActorVo* target = sceneModel().getActor(result.targetId);
        // A target whose record is already dead makes no second death sound.
        if (target && result.hp <= 0 && !target->isDead()) playDeath(*target, attacks);
    }
}

// From bleeding, for example.
static void onLifeLost(const SC_BATTLE_SKILLRESULT& left) {
    constexpr bool isOwnFight = false;  // the packet doesn't name the attacker
    const ActorVo* victim = sceneModel().getActor(left.actorId);
    if (!victim || !sceneModel().getMainPlayer()) return;
    if (left.hp <= 0 && !victim->isDead()) playDeath(*victim, isOwnFight);
}

// Plays the hit alone: deaths aren't looked for here.
static void onCompanionHit(const CompanionSkill& hit) {
    const SkillRow* skill = conf::skill().find(hit.skillId);
    const ActorVo* player = sceneModel().getMainPlayer();
    if (!skill || !player) return;
    play(skill->audio_hit, {float(hit.x), float(hit.y)}, hit.ownerId == player->getObjId());
}

static void onPetHit(const SC_BATTLE_SEEPETSKILL& seen) { onCompanionHit(seen.skill); }
static void onWeaponHit(const SC_BATTLE_SEEFBSKILL& seen) { onCompanionHit(seen.skill); }

void routePackets() {
    scenePacketRouter().route(onHit);
    scenePacketRouter().route(onLifeLost);
    scenePacketRouter().route(onPetHit);
    scenePacketRouter().route(onWeaponHit);
}

}
