#include "modules/gallery/ui/GalleryFightPage.h"

#include "config/SkillRow.h"
#include "core/frames/Painting.h"
#include "protocol/LoginProtocol.h"

using namespace BattleDefine;

static constexpr int firstSkill = 9900;  // the gallery's own skills, one for each kind of effect
static constexpr const char* actionNames[] = {"站立", "行走", "疾行", "跳跃", "出招", "刀光", "受击", "倒下",
                                              "转身", "换装", "上马", "立骑", "入水", "隐翼", "伤害", "治疗"};
static constexpr Vec2 heroPlace{0.26f, 0.3f}, enemyPlace{0.5f, 0.46f}, petPlace{0.12f, 0.2f};

void GalleryFightPage::build() {
    stage->clipToBounds();
    Painting::createIn(*stage)->showPicture("map/802/terrace.jpg");
    for (auto [layer, name] : {std::pair{&backLayer_, "back"}, {&fighters_, "fighters"}, {&frontLayer_, "front"}}) {
        *layer = create<Control>();
        (*layer)->setName(name);
        stage->addChild(*layer);
    }
    for (int i = 1; i <= actions->getChildrenCount(); ++i) {
        auto button = actions->getChild<Button>("act" + std::to_string(i));
        button->setString(actionNames[i - 1]);
        button->onClick = [this, i] { act(i); };
    }
    for (int i = 1; i <= skills->getChildrenCount(); ++i) {
        auto button = skills->getChild<Button>("skill" + std::to_string(i));
        button->setString(std::to_string(i - 1));
        button->onClick = [this, i] {
            auto skill = make<earlier::Skill>(
                earlier::SkillLogic{.id = firstSkill + i - 1, .master = hero_.get(), .targets = {enemy_.get()}});
            frontLayer_->addNode(skill->getFrontNode());
            backLayer_->addNode(skill->getBackNode());
            skill->show();
        };
    }
}

void GalleryFightPage::onShow() {
    for (Control* layer : {backLayer_.get(), fighters_.get(), frontLayer_.get()}) layer->removeAllChildren();
    hero_ = putFighter(SEX_MAN, heroPlace);
    enemy_ = putFighter(SEX_WOMAN, enemyPlace);
    hero_->setDirection(DIRECTION_RIGHT_UP);
    enemy_->setDirection(DIRECTION_LEFT_DOWN);
    hero_->setTarget(enemy_.get());
    enemy_->setTarget(hero_.get());

    const PlayerVo& owner = hero_->getVo();
    SeenPlayer seen{.playerId = owner.getPlayerId(), .petArmour = 10001, .petArms = 10001};
    auto pet = create<earlier::Pet>(make<PetVo>(seen), hero_.get());
    pet->setName("pet");
    pet->setPosition(stage->innerPoint(petPlace.x, petPlace.y));
    fighters_->addChild(pet);
    auto weapon = create<earlier::ExtKung>(10001, *hero_);
    fighters_->addChild(weapon);
}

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

void GalleryFightPage::act(int number) {
    earlier::Hero& hero = *hero_;
    Call<void()> stand = [&hero] { hero.playStand(); };
    switch (number) {
    case 1: return hero.playStand();
    case 2: return hero.playMove();
    case 3: return hero.playFastMove();
    case 4: return hero.playJump();
    case 5: return hero.playAttack(stand);
    case 6: hero.playDaoguangAudioEffect(hero.getCurrentAttackAction()); return hero.playAttackWithBlade(stand);
    case 7: return hero.playAction(MODEL_RES_ACTION_HURT, Loop::no, stand);
    case 8: return hero.playDie();
    case 9: return hero.setDirection(Direction(hero.getDirection() % GAME_TOTAL_DIR + 1));
    case 10: {
        static constexpr int dresses[] = {21010001, 21010002, 21010003};
        hero.getVo().setDressId(dresses[std::size_t(++dress_) % std::size(dresses)]);
        return hero.getVo().setWing(dress_ % 2 ? 10001 + dress_ % 4 : 0);
    }
    case 11: return ride(ROLE_RIDE_STATE_UP);
    case 12: return ride(ROLE_RIDE_STATE_STAND);
    case 13: hero.figure().swims = !hero.figure().swims; return hero.playStand();
    case 14: return enemy_->maskWing(!enemy_->figure().wingMasked);
    case 15: return hurt(BATTLE_HURT_TYPE_CRIT);
    default: return hurt(BATTLE_HURT_TYPE_CURE);
    }
}

// A second tap on the same button dismounts.
void GalleryFightPage::ride(RideState state) {
    PlayerVo& record = hero_->getVo();
    record.setIsRide(record.getIsRide() == state ? ROLE_RIDE_STATE_DOWN : state);
    hero_->playStand();
}

void GalleryFightPage::hurt(BattleHurtType type) {
    earlier::doArenaHurtEffect(*enemy_, hero_->getPosition(), BATTLE_ATTCKER_TYPE_ROLE, type, 1286, *frontLayer_);
}
