/*
 * Plays a duel whose result is already known as a chain of timed steps. onShow() copies the
 * challenge, places the fighters and starts the fight after a short wait; the steps then lead to
 * each other, mostly through later(), until fall() or the clock calls finish(), which opens the
 * result. The pending steps belong to steps_, so ending that scope stops the chain wherever it is,
 * as skipping, running out of time and hiding do. DuelRules supplies the damage, but winner() and
 * loser() come from the challenge, so the hits can't change the outcome.
 */
#include "modules/arena/arenaScene/ArenaBattleUI.h"

#include "config/SkillRow.h"
#include "core/Platform.h"
#include "core/frames/Painting.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/utils/Common.h"
#include "core/utils/Random.h"
#include "core/utils/SharedTexts.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/arena/ArenaInfo.h"
#include "modules/arena/arenaScene/ArenaPet.h"
#include "modules/arena/arenaScene/DuelRules.h"
#include "modules/master/PlayerChecks.h"
#include "modules/settings/Settings.h"
#include "platform/engine/MoreActions.h"
#include "platform/formats/Paths.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/define/LabelDefine.h"

using namespace BattleDefine;

namespace {

// ---- times, in seconds
constexpr double secondsBeforeFight = 2, FINISH_TIME = 2.5;
// Counted from startFight(), a full fight takes 0.8 + 0.5 + 0.4 + 2.0 + 2.2 + 2.2 = 8.1 seconds
// until fall(), and the result opens 2.9 seconds later. Changing one of these times moves the
// steps after it.
constexpr float JUMP_TIME = 0.8f, RUSH_TIME = 0.5f, DEAD_TIME = 0.2f, stepSeconds = 0.2f, exchangeSeconds = 1.8f;
constexpr double SHOAL_INTERVAL_TIME = 0.2;

constexpr int SHOW_SKIPBTN_TIMES = 3;  // the first duels, which can't be skipped
constexpr float figureScale = 1.55f;   // the lake has room for larger figures than other maps
constexpr float roomForHeads = 50;     // moves the stage down, below the portraits
constexpr int mirrorLake = 8021, lakeEffect = 32100;

// ---- positions on the stage
struct Places {
    // Offsets from the stage's origin in units of a 1280 x 720 layout. They need stretched()
    // before they reach a node.
    Vec2 start, afterJump, afterRush, fall;
    Vec2 win[4], lose[4];  // positions in each turn, as the winner and as the loser
    Vec2 middle;           // where the third turn starts
    Vec2 petStart, petEnd;
    Vec2 jumpSplash, winSplash;  // winSplash: where the loser has fallen
    Vec2 splashes[2][3];         // where water splashes while this fighter pushes the other one back
};
// Indexed by Side, so the attacker comes first and starts at the lower left, the defender at the
// upper right. The order must match the enum.
constexpr Places places[] = {
    {.start = {-500, -250},
     .afterJump = {-300, -180},
     .afterRush = {-40, -80},
     .fall = {-500, -240},
     .win = {{220, 10}, {170, 10}, {-330, -170}, {-60, -120}},
     .lose = {{-250, -120}, {-350, -180}, {230, 40}, {-120, -100}},
     .middle = {-50, -80},
     .petStart = {-330, -430},
     .petEnd = {-360, -120},
     .jumpSplash = {-530, -260},
     .winSplash = {530, 120},
     .splashes = {{{0, 120}, {90, 150}, {200, 220}}, {{200, -240}, {300, -200}, {500, -150}}}},
    {.start = {430, 70},
     .afterJump = {350, 80},
     .afterRush = {80, -40},
     .fall = {460, 100},
     .win = {{-50, -80}, {-180, -150}, {380, 60}, {60, -60}},
     .lose = {{350, 70}, {360, 50}, {-150, -130}, {90, -90}},
     .middle = {50, -80},
     .petStart = {560, 0},
     .petEnd = {420, 20},
     .jumpSplash = {460, 40},
     .winSplash = {-530, -260},
     .splashes = {{{-170, 100}, {-270, 40}, {-400, 20}}, {{50, -290}, {-40, -360}, {-230, -450}}}},
};
// Where the loser steps and the winner dashes before the last turn. Index: the winner's side.
constexpr Vec2 lastSteps[] = {{-50, -80}, {80, -50}}, lastDashes[] = {{-100, -80}, {180, -50}};
// Added to the hero's position without stretching, so the artifact keeps its distance on each
// screen size.
constexpr Vec2 artifactBesideDefender{-50, -130};

// The skill effects of a fighter's hits. showNextSkill() takes every second one.
constexpr int skillsOfMen[] = {1, 2, 3, 4, 1, 1, 1}, skillsOfWomen[] = {6, 7, 8, 9, 6, 6, 6};

// Kept outside the window, so that closing and opening the battle screen does not start the count
// again.
struct DuelCount {
    int shown = 0;  // duels shown since the client started
};

}

void ArenaBattleUI::build() {
    constexpr int textSkip = 50105006;
    Painting::createIn(*ground)->showPicture(paths::mapView(mirrorLake, "duel"));
    skipButton->setString(lang(textSkip));
    skipButton->onClick = [this] { skipFight(); };
    head(attack).build(false);
    head(defense).build(true);
}

void ArenaBattleUI::initLayout() {
    Panel::initLayout();
    Size size = getContentSize();
    // The ground takes the new size before the picture is fitted to it.
    ground->setContentSize(size);
    ground->setPosition(0, 0);
    ground->getChild<Painting>("picture")->fit();
    // Puts the stage's origin 50 below the middle of the screen; positions of fighters and effects
    // are relative to this point.
    stageNode->setPosition(size.width / 2, size.height / 2 - roomForHeads);
    top->setPosition(top->getPosition().x, size.height - top->getContentSize().height);
}

Vec2 ArenaBattleUI::stretched(Vec2 place) const {
    constexpr Size layout{1280, 720};
    Size size = getContentSize();
    // Each axis scales by itself. On a screen of 1600 x 720, {-500, -250} becomes {-625, -250}.
    return {place.x * size.width / layout.width, place.y * size.height / layout.height};
}

void ArenaBattleUI::onShow() {
    // A copy of its own, because the fighters point into it for as long as they are on the stage.
    duel_ = arenaInfo().getChallengeInfo();
    startTime_ = endTime_ = 0;
    // Steps left from an earlier fight must end before the stage is cleared, since they use the
    // heroes that clearStage() releases.
    steps_.end();
    clearStage();
    putFighters();
    skipButton->setVisible(false);
    updateTime();
    // This timer is not part of steps_, so the clock goes on ticking when the steps are ended.
    every(1, [this] { updateTime(); });
    // Opens the countdown screen through its event handler, while the fight waits two seconds
    // beneath it.
    eventBus().dispatch(Event::StartArenaCount{});
    later(secondsBeforeFight, [this] { startFight(); });
}

void ArenaBattleUI::onHide() {
    steps_.end();
    clearStage();
}

void ArenaBattleUI::clearStage() {
    // Also sets hits and skillIndex back to 0, so the next duel begins with hit 1 and the first
    // effect again.
    for (Fighter& fighter : fighters_) fighter = {};
    for (Control* layer : {backLayer.get(), fighterLayer.get(), frontLayer.get()}) layer->removeAllChildren();
}

// ---- the fighters

void ArenaBattleUI::putFighters() {
    // Set before putFighter() and showHead(), which both read it.
    fighters_[attack].info = &duel_.attackInfo;
    fighters_[defense].info = &duel_.defenseInfo;
    for (Side side : {defense, attack}) {
        putFighter(side);
        showHead(side);
    }
    // Has to wait until both heroes exist, because it reads the life of both sides.
    updateHp();
    for (auto [name, place] : {std::pair{"arenaEffect_1", Vec2{0, 100}}, {"arenaEffect_2", Vec2{0, -250}}}) {
        auto lights = EffectManager::createEffectById(name, lakeEffect);
        lights->setPosition(place);
        backLayer->add(lights)->playAnimation(Loop::yes);
    }
}

// Life and names are at the top of the screen. Fighters in the same clothes would look alike without a name of their own.
static void showNameAtFeet(earlier::Hero& hero, const std::string& name, Color color) {
    constexpr float size = 14, below = -26;
    Ref<Label> label = create<Label>();
    label->setName("name");
    label->setStyle(
        {.size = size, .color = color, .heavier = 0.35f, .outline = Color{36, 18, 31, 242}, .outlineWidth = 1.4f});
    label->setString(name);
    label->setAnchorPoint({0.5f, 0});
    label->setPosition(0, below);
    hero.addChild(label);
}

void ArenaBattleUI::putFighter(Side side) {
    Fighter& fighter = fighters_[side];
    const ArenaFighter& info = *fighter.info;
    bool isAttacker = side == attack;
    Direction direction = isAttacker ? DIRECTION_RIGHT_UP : DIRECTION_LEFT_DOWN;
    // The figure is built from the challenge's data rather than from a player on the map, and
    // begins with full life.
    SeenPlayer seen{.playerId = info.id,
                    .playerName = info.name,
                    .actor = {.hp = info.maxHp, .maxHp = info.maxHp},
                    .sex = info.sex,
                    .dressId = ArenaLogic::dressOf(info),
                    .ride = int(info.rideFigure),
                    .wing = int(info.wingFigure),
                    .arms = int(info.armsFigure),
                    .extKung = int(info.extkungFigure)};
    fighter.hero = create<earlier::Hero>(make<PlayerVo>(seen));
    earlier::Hero& hero = *fighter.hero;
    hero.setName(isAttacker ? "attacker" : "defender");
    hero.maskFigure(false);
    hero.maskWing(false);
    hero.maskHorse(false);
    hero.hideTitle();
    showNameAtFeet(hero, Common::stripServerName(info.name),
                   isAttacker ? BattleDefine::PLAYER_NAME_COLOR : BattleDefine::CAMP_COLOR2);
    // Must come before the artifact is placed, since its position is taken from the hero's.
    hero.setPosition(stretched(places[side].start));
    hero.setScale(figureScale);
    hero.setDirection(direction);
    hero.playStand();
    // The order numbers put heroes at 1 and 2, pets at 3 and 4, artifacts at 5 and 6. Within each
    // pair the attacker is in front.
    fighterLayer->addChild(fighter.hero, isAttacker ? 2 : 1);

    // A figure of 0 means no pet. The pointer then stays null, and the later steps test it before
    // use.
    if (info.petFigure > 0) {
        // The pet gets a way to show its skills in this window's layers, without knowing the
        // window.
        auto cast = [this](ArenaPet& pet, int skillId) { showSkill(pet, skillId); };
        fighter.pet = create<ArenaPet>(info, hero, cast);
        fighter.pet->setName(isAttacker ? "attackPet" : "defensePet");
        fighter.pet->setPosition(stretched(places[side].petStart));
        fighter.pet->setScale(figureScale);
        fighter.pet->setDirection(direction);
        fighter.pet->playStand();
        fighterLayer->addChild(fighter.pet, isAttacker ? 4 : 3);
    }
    if (info.extkungFigure > 0) {
        fighter.artifact = create<earlier::ExtKung>(int(info.extkungFigure), hero);
        fighter.artifact->setName(isAttacker ? "attackArtifact" : "defenseArtifact");
        if (isAttacker) fighter.artifact->updatePosition();
        else fighter.artifact->setPosition(hero.getPosition() + artifactBesideDefender);
        fighter.artifact->setScale(figureScale);
        fighterLayer->addChild(fighter.artifact, isAttacker ? 6 : 5);
    }
}

void ArenaBattleUI::showHead(Side side) {
    const ArenaFighter& info = *fighters_[side].info;
    // An opponent without a player id has no avatar of its own and gets the default one for its
    // sex.
    int avatar = info.id == PlayerId::None ? PlayerChecks::getDefaultAvatrId(info.sex) : info.avatar;
    head(side).show(Settings::getSmallAvatarTextureUrl(avatar, info.sex), info.name, info.fight);
}

void ArenaBattleUI::updateHp() {
    for (Side side : {attack, defense}) head(side).setHp(hero(side).getHp(), fighters_[side].info->maxHp);
}

// ---- the clock. When it has run out, the duel ends, even if the fight is stuck.

std::int64_t ArenaBattleUI::secondsLeft() const {
    // The full time stands until startFight() sets the start, so the countdown takes nothing from
    // it.
    if (startTime_ == 0) return ArenaDefine::CHALLENGE_MAX_TIME;
    // Once endTime_ is set, it replaces the current time and the clock stands still. Parts of a
    // second are dropped: 2500 milliseconds count as 2.
    std::int64_t passed = ((endTime_ ? endTime_ : milliseconds()) - startTime_) / 1000;
    return std::max<std::int64_t>(0, ArenaDefine::CHALLENGE_MAX_TIME - passed);
}

void ArenaBattleUI::updateTime() {
    std::int64_t left = secondsLeft();
    // The full time is shown in minutes and seconds; after the first whole second, only the
    // seconds are shown.
    time->setString(left < ArenaDefine::CHALLENGE_MAX_TIME ? lang(texts::seconds, left)
                                                           : Time::getMSByTime(double(left)));
    // The check of endTime_ keeps a fight that has already finished from being ended again by the
    // next tick.
    if (left > 0 || endTime_) return;
    // Without this, the remaining steps would go on hitting and would call finish() a second time.
    steps_.end();
    uiManager().openUI(Screen::AreanEndEffectUI, duel_.isWon() ? 0 : 1);
    finish(FINISH_TIME);
}

// ---- the fight

void ArenaBattleUI::startFight() {
    DuelCount& count = kept<DuelCount>();
    // Counts first and compares then: duels 1 to 3 hide the button, and duel 4 is the first to
    // show it.
    skipButton->setVisible(++count.shown > SHOW_SKIPBTN_TIMES);
    startTime_ = milliseconds();
    updateTime();
    for (Side side : {attack, defense}) {
        jump(side);
        splash(places[side].jumpSplash, SHOAL_INTERVAL_TIME);
    }
    // Starts as both jumps land. The jump's own duration is the same constant, so the two must
    // change together.
    later(JUMP_TIME, [this] { rush(); });
}

void ArenaBattleUI::jump(Side side) {
    hero(side).playJump();
    hero(side).runAction(engine::jumpTo(JUMP_TIME, stretched(places[side].afterJump), ROLE_JUMP_HEIGHT_LIST[1]));
    audioEngineManager().playEffect(Sound::QINGGONG_JUMP);
    later(JUMP_TIME, [] { audioEngineManager().playEffect(Sound::QINGGONG_LAND); });
}

void ArenaBattleUI::rush() {
    for (Side side : {attack, defense}) {
        dash(side, places[side].afterRush, RUSH_TIME);
        // Pets wait through the jump and move only now, in the same half second as the heroes.
        if (!fighters_[side].pet) continue;
        ArenaPet& pet = *fighters_[side].pet;
        Vec2 to = stretched(places[side].petEnd);
        pet.updateDirection(to);
        pet.playMove();
        pet.runAction(engine::moveTo(RUSH_TIME, to));
    }
    later(RUSH_TIME, [this] { firstExchange(); });
}

void ArenaBattleUI::firstExchange() {
    for (Side side : {attack, defense}) {
        if (!fighters_[side].pet) continue;
        fighters_[side].pet->setDirection(side == attack ? DIRECTION_RIGHT : DIRECTION_LEFT);
        fighters_[side].pet->playStand();
        // Pets get a target only after they have arrived. finish() takes it away again.
        fighters_[side].pet->setTarget(&hero(side == attack ? defense : attack));
    }
    for (Side side : {attack, defense}) hit(side);
    // A crushing duel skips the four turns and goes to the last blow after one hit from each side,
    // 1.3 seconds after the start.
    if (DuelRules::isCrushing(duel_)) fall();
    else turn1();
}

// The loser steps back, and the winner follows.
void ArenaBattleUI::turn1() {
    hero(winner()).playStand();
    // The step takes 0.2 seconds, the winner's dash the next 0.2, and turn 2 begins when both are
    // in place.
    step(loser(), places[loser()].lose[0], stepSeconds);
    later(stepSeconds, [this] { dash(winner(), places[winner()].win[0], stepSeconds); });
    later(2 * stepSeconds, [this] { turn2(); });
}

void ArenaBattleUI::turn2() {
    // Both sides strike at the same time while they move. The winner is the stronger one in both
    // calls, so only its hits have the trail of light.
    attackSequence(winner(), places[winner()].win[1], winner());
    attackSequence(loser(), places[loser()].lose[1], winner());
    splashRows(winner());
    later(exchangeSeconds + stepSeconds, [this] { turn3(); });
}

// The loser returns and drives the winner back.
void ArenaBattleUI::turn3() {
    hero(loser()).playStand();
    step(winner(), places[winner()].middle, stepSeconds);
    later(stepSeconds, [this] {
        hero(winner()).playStand();
        // The loser dashes in half the usual time and is there 0.1 seconds before the exchange
        // begins.
        dash(loser(), places[loser()].middle, stepSeconds / 2);
    });
    later(2 * stepSeconds, [this] {
        // the defender looks stronger here, whoever wins
        attackSequence(winner(), places[winner()].win[2], defense);
        attackSequence(loser(), places[loser()].lose[2], defense);
        splashRows(loser());
    });
    later(2 * stepSeconds + exchangeSeconds, [this] { turn4(); });
}

void ArenaBattleUI::turn4() {
    hero(winner()).playStand();
    // These tables are indexed by the winner even for the loser's step. If the attacker wins, the
    // defender steps to {-50, -80} and the attacker dashes to {-100, -80}, which leaves 50 between
    // them.
    step(loser(), lastSteps[winner()], stepSeconds);
    later(stepSeconds, [this] { dash(winner(), lastDashes[winner()], stepSeconds); });
    later(2 * stepSeconds, [this] {
        attackSequence(winner(), places[winner()].win[3], winner());
        attackSequence(loser(), places[loser()].lose[3], winner());
    });
    later(2 * stepSeconds + exchangeSeconds, [this] { fall(); });
}

void ArenaBattleUI::fall() {
    constexpr int skillBeforeLastHit = 2, bladeOfLastHit = 4;
    earlier::Hero &striking = hero(winner()), &falling = hero(loser());
    // From here the result comes by itself after 0.4 + 2.5 seconds.
    skipButton->setVisible(false);
    striking.setCurrentAttackAction(1);
    striking.playAttackWithBlade([&striking] { striking.playStand(); });
    striking.playDaoguangAudioEffect(bladeOfLastHit);
    // showNextSkill() turns 2 into (2 + 1) % 7 + 1 = 4, so the last blow has effect 4 for a man
    // and 9 for a woman, however many hits came before.
    fighter(winner()).skillIndex = skillBeforeLastHit;
    showNextSkill(winner());

    falling.setHp(0);  // the hits of a weaker winner may have left some life
    updateHp();
    falling.playDie();
    if (!duel_.isWon()) audioEngineManager().playEffect(Sound::DEATH);
    // Ends a movement that may still be running, which would otherwise pull the hero away from the
    // jump to the place of the fall.
    falling.stopAllActions();
    falling.runAction(engine::jumpTo(DEAD_TIME, stretched(places[loser()].fall), FLY_DIE_HEIGHT));
    splash(places[winner()].winSplash, DEAD_TIME + SHOAL_INTERVAL_TIME);
    later(2 * DEAD_TIME, [this] {
        uiManager().openUI(Screen::AreanEndEffectUI, duel_.isWon() ? 0 : 1);
        finish(FINISH_TIME);
    });
}

void ArenaBattleUI::finish(double secondsUntilResult) {
    // At least 1, because 0 stands for a fight that has not ended.
    endTime_ = std::max<std::int64_t>(1, milliseconds());
    for (Fighter& fighter : fighters_)
        if (fighter.pet) fighter.pet->setTarget(nullptr);
    later(secondsUntilResult, [this] { openResultUI(); });
}

void ArenaBattleUI::skipFight() {
    // Comes first, so that no pending hit, movement or splash runs after the skip.
    steps_.end();
    skipButton->setVisible(false);
    for (Fighter& fighter : fighters_) {
        // Ending the steps cancels only what has not begun; movements already running on the
        // heroes have to be stopped here.
        fighter.hero->stopAllActions();
        fighter.hero->playStand();
        if (fighter.pet) fighter.pet->playStand();
    }
    // No end effect is shown after a skip, so there is nothing to wait for before the result.
    finish(0);
}

static auto resultScreen(const ArenaChallenge& duel) { return duel.isWon() ? Screen::ArenaWinUI : Screen::ArenaLoseUI; }

void ArenaBattleUI::openResultUI() {
    // Recorded before the window opens. isResultClosed() can then tell a result that was closed
    // from one that was not shown yet.
    kept<SeenDuel>().duel = duel_;
    showResult(duel_);
}

void ArenaBattleUI::showResult(const ArenaChallenge& duel) {
    // Static, so the packet handler can show a result without a battle screen. The check keeps a
    // second call from opening the window twice.
    if (!uiManager().isUIOpened(resultScreen(duel))) uiManager().openUI(resultScreen(duel), duel);
}

bool ArenaBattleUI::isResultClosed() const {
    // The duel must have been recorded as seen: during the fight the result window is not open
    // either, but the player must stay.
    return kept<SeenDuel>().duel == duel_ && !uiManager().isUIOpened(resultScreen(duel_));
}

// ---- movements and hits

void ArenaBattleUI::go(Side side, Vec2 to, float seconds) {
    // Starts the movement only, so attacks can play while the hero moves.
    hero(side).runAction(engine::moveTo(seconds, stretched(to)));
}

void ArenaBattleUI::step(Side side, Vec2 to, float seconds) {
    hero(side).playStand();
    go(side, to, seconds);
}

void ArenaBattleUI::dash(Side side, Vec2 to, float seconds) {
    hero(side).playFastMove();
    go(side, to, seconds);
}

// Four hits on the way to that place. The stronger fighter has a trail of light, and an effect for each hit; the weaker
// one has only the first effect.
void ArenaBattleUI::attackSequence(Side side, Vec2 to, Side stronger) {
    constexpr int hits = 4;
    const bool isStronger = side == stronger;
    // One movement lasts through the whole exchange, while the hits are spread over it.
    go(side, to, exchangeSeconds);
    for (int i = 0; i < hits; ++i) {
        auto attackNow = [this, side, isStronger, i] {
            if (isStronger) hero(side).playAttackWithBlade();
            else hero(side).playAttack();
            hero(side).playDaoguangAudioEffect(i + 1);
            if (isStronger || i == 0) showNextSkill(side);
            hit(side);
        };
        // The first hit lands at once, the others after 0.45, 0.9 and 1.35 seconds. The last
        // quarter of the exchange is left for the final animation.
        if (i == 0) attackNow();
        else later(exchangeSeconds * i / hits, attackNow);
    }
}

void ArenaBattleUI::hit(Side side) {
    Fighter& hitter = fighters_[side];
    earlier::Hero& victim = hero(side == attack ? defense : attack);
    // Hits are numbered from 1 for each side. A full fight has 1 + 3 x 4 = 13 of them, a crushing
    // one has 1.
    auto [value, isCritical] = DuelRules::damage(duel_, side == attack, ++hitter.hits);
    // Life stops at 0, and a hero at 0 goes on fighting: only fall() lets one die.
    victim.setHp(std::max<std::int64_t>(0, victim.getHp() - value));
    updateHp();
    audioEngineManager().playEffect(conf::skill().at(skillsOfMen[0]).audio_hit.value_or("0"));

    BattleHurtType type = isCritical ? BATTLE_HURT_TYPE_CRIT : BATTLE_HURT_TYPE_NORMAL;
    Vec2 from = hitter.hero->getPosition();
    earlier::doArenaHurtEffect(victim, from, BATTLE_ATTCKER_TYPE_ROLE, type, value, *frontLayer);
    // only a number on the screen: the pet takes no life
    std::int64_t byPet = (value + 9) / 10 + dice().between(1, 10);
    earlier::doArenaHurtEffect(victim, from, BATTLE_ATTCKER_TYPE_PET, type, byPet, *frontLayer);
}

void ArenaBattleUI::showNextSkill(Side side) {
    constexpr int kinds = int(std::size(skillsOfMen));
    Fighter& fighter = fighters_[side];
    // The index runs 2, 4, 6, 1, 3, 5, 7 and then starts again. A man's effects are therefore 2,
    // 4, 1, 1, 3, 1, 1. The result stays between 1 and 7, so the place below is within the tables.
    fighter.skillIndex = (fighter.skillIndex + 1) % kinds + 1;
    std::size_t place = std::size_t(fighter.skillIndex - 1);
    if (fighter.info->sex == SEX_MAN) showSkill(*fighter.hero, skillsOfMen[place]);
    if (fighter.info->sex == SEX_WOMAN) showSkill(*fighter.hero, skillsOfWomen[place]);
}

void ArenaBattleUI::showSkill(earlier::Role& caster, int skillId) {
    auto skill = make<earlier::Skill>(earlier::SkillLogic{.id = skillId, .master = &caster});
    // A skill has two halves, one drawn in front of the fighters and one behind them, so both
    // layers need their part before show().
    frontLayer->addNode(skill->getFrontNode());
    backLayer->addNode(skill->getBackNode());
    skill->show();
}

// ---- the water

void ArenaBattleUI::splash(Vec2 place, double delay) {
    later(delay, [this, place] {
        // The number goes up when the effect starts, not when it is planned, and is not reset
        // between duels.
        auto spray = EffectManager::createEffectById("shoal" + std::to_string(++splashes_), SHOAL_FAST_EFFECT_ID);
        spray->setPosition(stretched(place));
        // The spray removes itself after one run. The callback holds a plain pointer, since a Ref
        // would let the spray keep itself alive through its own callback.
        backLayer->add(spray)->playAnimation(Loop::no, [spray = spray.get()] { spray->removeFromParent(); });
    });
}

void ArenaBattleUI::splashRows(Side side) {
    for (const auto& row : places[side].splashes) {
        // The two rows run side by side, with splashes after 0.2, 0.4 and 0.6 seconds, so the
        // water seems to follow the fighter who is driven back.
        for (int i = 0; i < 3; ++i) splash(row[i], SHOAL_INTERVAL_TIME * (i + 1));
    }
}
