/*
 * Plays the pet's attack and calls `cast_` again and again while the pet has a target: a timer
 * checks every tenth of a second whether the skill is due.
 */
#include "modules/arena/arenaScene/ArenaPet.h"

#include "config/FigureRow.h"
#include "core/Platform.h"

static constexpr double tickSeconds = 0.1;

ArenaPet::ArenaPet(const ArenaFighter& master, earlier::Role& fighter, Call<void(ArenaPet&, int)> cast)
    : Pet(make<PetVo>(SeenPlayer{.playerId = master.id,
                                 .playerName = master.name,
                                 .petArmour = int(master.petFigure),
                                 .petArms = int(master.petArmsFigure)}),
          &fighter),
      figure_(int(master.petFigure)), cast_(std::move(cast)) {}

void ArenaPet::init() {
    Pet::init();
    setDirection(BattleDefine::DIRECTION_DOWN);
    addTimer([this] { heartTick(); }, tickSeconds);
}

// The skill of the first upgrade step that has this figure.
static int getPetSkill(int figure) {
    auto* step = findIn(conf::steps("pet_armour_data").rows(), figure, &StepRow::figure);
    // 0 means that the figure has no skill, and heartTick() then casts nothing.
    return !step || step->skill.empty() ? 0 : step->skill.front();
}

void ArenaPet::heartTick() {
    // The constants count seconds, the clock milliseconds.
    constexpr std::int64_t interval =
        std::int64_t((BattleDefine::PET_ATTACK_SPEED + BattleDefine::PET_ATTACK_NETWORK_DELAY) * 1000);
    if (!getTarget()) return;
    int skillId = getPetSkill(figure_);
    // The first use needs no wait. Later ones need more than `interval` since the time that
    // useSkill() noted.
    bool isDue = lastUse_ == 0 || lastUse_ + interval < milliseconds();
    if (skillId && isDue) useSkill(skillId);
}

void ArenaPet::useSkill(int skillId) {
    playAttack([this] { playStand(); });
    cast_(*this, skillId);
    lastUse_ = milliseconds();
}
