/*
 * A stage with two fighters, a pet and a weapon, and buttons that make them act. The scenery, the
 * three layers and the buttons are set up in build; onShow then empties the layers and puts in new
 * figures. The buttons look up hero_ and enemy_ when pressed, so they reach the latest pair, but
 * they need onShow to have run first. Skills add their nodes to the layers behind and in front of
 * the fighters.
 */
#include "modules/gallery/ui/GalleryFightPage.h"

#include "config/SkillRow.h"
#include "core/frames/Painting.h"
#include "protocol/LoginProtocol.h"

using namespace BattleDefine;

static constexpr int firstSkill = 9900;  // the gallery's own skills, one for each kind of effect
// Places are fractions of the stage's size, which innerPoint turns into positions.
static constexpr Vec2 heroPlace{0.26f, 0.3f}, enemyPlace{0.5f, 0.46f}, petPlace{0.12f, 0.2f};

void GalleryFightPage::build() {
    stage->clipToBounds();
    Painting::createIn(*stage)->showPicture("map/802/terrace.jpg");
    // The order of adding is the order of drawing: the back layer lies under the fighters and the
    // front layer over them.
    for (auto [layer, name] : {std::pair{&backLayer_, "back"}, {&fighters_, "fighters"}, {&frontLayer_, "front"}}) {
        *layer = create<Control>();
        (*layer)->setName(name);
        stage->addChild(*layer);
    }
    addActions();
    // Nodes are counted from one but captions and skills from zero: skill1 shows 0 and plays 9900,
    // skill2 shows 1 and plays 9901. The children must be named without gaps, or the lookup
    // misses.
    for (int i = 1; i <= skills->getChildrenCount(); ++i) {
        auto button = skills->getChild<Button>("skill" + std::to_string(i));
        button->setString(std::to_string(i - 1));
        button->onClick = [this, i] {
            // Each press makes a new skill, and both its nodes are in their layers before it is
            // shown.
            auto skill = make<earlier::Skill>(
                earlier::SkillLogic{.id = firstSkill + i - 1, .master = hero_.get(), .targets = {enemy_.get()}});
            frontLayer_->addNode(skill->getFrontNode());
            backLayer_->addNode(skill->getBackNode());
            skill->show();
        };
    }
}

void GalleryFightPage::onShow() {
    // Without this each showing would add another pair of fighters to the old ones. It also
    // removes effects left over from the last time.
    for (Control* layer : {backLayer_.get(), fighters_.get(), frontLayer_.get()}) layer->removeAllChildren();
    hero_ = putFighter(SEX_MAN, heroPlace);
    enemy_ = putFighter(SEX_WOMAN, enemyPlace);
    // The hero stands lower and further left than the enemy, so these two directions make them
    // face each other.
    hero_->setDirection(DIRECTION_RIGHT_UP);
    enemy_->setDirection(DIRECTION_LEFT_DOWN);
    hero_->setTarget(enemy_.get());
    enemy_->setTarget(hero_.get());

    const PlayerVo& owner = hero_->getVo();
    // The pet's record carries the hero's player id, and the hero is also passed as its master.
    SeenPlayer seen{.playerId = owner.getPlayerId(), .petArmour = 10001, .petArms = 10001};
    auto pet = create<earlier::Pet>(make<PetVo>(seen), hero_.get());
    pet->setName("pet");
    pet->setPosition(stage->innerPoint(petPlace.x, petPlace.y));
    fighters_->addChild(pet);
    auto weapon = create<earlier::ExtKung>(10001, *hero_);
    fighters_->addChild(weapon);
}

// Makes a fighter from a hand-filled record and adds it to the middle layer; the caller keeps the
// reference for the buttons. The two differ in id, name and outfit, and the man starts without
// wings (0).
Ref<earlier::Hero> GalleryFightPage::putFighter(int sex, Vec2 place) {
    bool isMan = sex == SEX_MAN;
    SeenPlayer seen{.playerId = PlayerId(isMan ? 1 : 2),
                    .playerName = isMan ? "顾长风" : "沈清秋",
                    .actor = {.hp = 3000, .maxHp = 3000},
                    .sex = sex,
                    .dressId = isMan ? 21010001 : 21010010,
                    .ride = 10001,
                    .wing = isMan ? 0 : 10001,
                    .arms = isMan ? 10003 : 10001};
    auto fighter = create<earlier::Hero>(make<PlayerVo>(seen));
    fighter->setName(isMan ? "hero" : "enemy");
    fighter->setPosition(stage->innerPoint(place.x, place.y));
    fighters_->addChild(fighter);
    return fighter;
}

void GalleryFightPage::addActions() {
    // The counter lives in the lambda, so the order of the calls below decides the button: the
    // first gets act1, the sixteenth act16. A call put in between shifts all that follow.
    auto add = [this, number = 0](const char* name, Call<void()> act) mutable {
        auto button = actions->getChild<Button>("act" + std::to_string(++number));
        button->setString(name);
        button->onClick = std::move(act);
    };
    // Passed to actions that end, to bring the hero back to standing. It is captured by copy,
    // because this local is gone by the time a button is pressed.
    auto stand = [this] { hero_->playStand(); };
    add("站立", stand);
    add("行走", [this] { hero_->playMove(); });
    add("疾行", [this] { hero_->playFastMove(); });
    add("跳跃", [this] { hero_->playJump(); });
    add("出招", [this, stand] { hero_->playAttack(stand); });
    add("刀光", [this, stand] {
        hero_->playDaoguangAudioEffect(hero_->getCurrentAttackAction());
        hero_->playAttackWithBlade(stand);
    });
    add("受击", [this, stand] { hero_->playAction(MODEL_RES_ACTION_HURT, Loop::no, stand); });
    add("倒下", [this] { hero_->playDie(); });
    // Directions run from 1 to GAME_TOTAL_DIR. The remainder turns the last one into 0, and adding
    // 1 makes it the first again.
    add("转身", [this] { hero_->setDirection(Direction(hero_->getDirection() % GAME_TOTAL_DIR + 1)); });
    add("换装", [this] { changeDress(); });
    add("上马", [this] { ride(ROLE_RIDE_STATE_UP); });
    add("立骑", [this] { ride(ROLE_RIDE_STATE_STAND); });
    add("入水", [this, stand] {
        hero_->figure().swims = !hero_->figure().swims;
        stand();
    });
    add("隐翼", [this] { enemy_->maskWing(!enemy_->figure().wingMasked); });
    add("伤害", [this] { hurt(BATTLE_HURT_TYPE_CRIT); });
    add("治疗", [this] { hurt(BATTLE_HURT_TYPE_CURE); });
}

void GalleryFightPage::changeDress() {
    static constexpr int dresses[] = {21010001, 21010002, 21010003};
    // The counter is raised first and used for both choices. At 1 the hero gets the second dress
    // and wing 10002, at 2 the third dress and no wing, at 3 the first dress and wing 10004.
    hero_->getVo().setDressId(dresses[std::size_t(++dress_) % std::size(dresses)]);
    hero_->getVo().setWing(dress_ % 2 ? 10001 + dress_ % 4 : 0);
}

// A second tap on the same button dismounts.
void GalleryFightPage::ride(RideState state) {
    PlayerVo& record = hero_->getVo();
    // Changing from one riding state to the other goes directly, without dismounting; only the
    // state already set leads to ROLE_RIDE_STATE_DOWN.
    record.setIsRide(record.getIsRide() == state ? ROLE_RIDE_STATE_DOWN : state);
    hero_->playStand();
}

// Damage and healing take the same path with the same number, 1286, and both fall on the enemy;
// only the type differs. The effect goes to the front layer, above the fighters.
void GalleryFightPage::hurt(BattleHurtType type) {
    earlier::doArenaHurtEffect(*enemy_, hero_->getPosition(), BATTLE_ATTCKER_TYPE_ROLE, type, 1286, *frontLayer_);
}
