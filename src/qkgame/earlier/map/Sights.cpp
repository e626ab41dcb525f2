// Effects that show for a moment.

#include "config/BuffRow.h"
#include "core/Client.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Label.h"
#include "core/utils/Random.h"
#include "platform/engine/Action.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/render/PictureNode.h"

namespace earlier {

static constexpr int overTheMap = 10;

// ---- clouds on a long jump: a new one each half second, against the player's direction

void BattleScene::showCloud(Vec2 way, float seconds) {
    using namespace BattleDefine;
    using namespace engine;
    // Comes before the checks, so clouds of an earlier jump go even if this one shows none.
    removeCloud();
    // The minimum length also keeps a zero vector out of the division below.
    if (!player_ || player_->getIsFlyMap() || way.length() < CLOUND_LENGTH) return;
    Vec2 ahead = way / way.length(), middle = Vec2{stage().width(), stage().height()} / 2;
    float diagonal = middle.length() * 2;
    constexpr float longest = 10;
    // A jump of 1.2 seconds with half a second per cloud gives 2 clouds.
    int count = int(std::min(seconds, longest) / CLOUND_TIME);
    // The time left over is spent waiting at the start, so that the last cloud ends with the jump:
    // for 1.2 seconds the clouds run from 0.2 to 0.7 and from 0.7 to 1.2. In a jump longer than
    // ten seconds they fill the last ten.
    float first = seconds - float(count) * CLOUND_TIME;
    clouds_ = make<Node>();
    addNode(clouds_, overTheMap);
    for (int i = 0; i < count; ++i) {
        auto cloud = make<PictureNode>("ui/battle/cloud.png");
        cloud->setScale(CLOUND_SCALE);
        float own = Vec2{cloud->getContentSize().width, cloud->getContentSize().height}.length() * CLOUND_SCALE;
        // Half the screen's diagonal plus half the cloud's own puts a cloud wholly outside the
        // screen at both ends of its way, whatever the direction.
        Vec2 half = ahead * ((diagonal + own) / 2);
        // The vector at right angles to the jump, scaled at random by up to half a diagonal to
        // either side: a throw of 50 gives a quarter of the diagonal.
        Vec2 aside = Vec2{ahead.y, -ahead.x} * (diagonal / 2 * (float(dice().between(-100, 100)) / 100));
        cloud->setPosition(middle + half + aside);
        cloud->runAction(
            sequence(delay(first + float(i) * CLOUND_TIME), moveTo(CLOUND_TIME, middle - half + aside), removeSelf()));
        // Each cloud removes itself, but the empty parent node stays until removeCloud.
        clouds_->addNode(cloud);
    }
}

void BattleScene::removeCloud() {
    // The member is null before clear runs, so a second call does nothing.
    if (clouds_) std::exchange(clouds_, nullptr)->clear();
}

// ---- buffs given by the main player

void BattleScene::showBuffWord(int buffId) {
    using namespace engine;
    const BuffRow* buff = conf::buff_data().find(buffId);
    if (!buff || buff->is_fly_effect != 1 || !player_) return;
    auto picture = [](const std::string& name) { return make<PictureNode>("ui/fonts/passive/" + name + ".png"); };
    Ref<PictureNode> ground = picture("bg_" + std::to_string(buff->kind)), word = picture(std::to_string(buff->icon));
    float width = stage().width();
    // The offset serves twice, as the starting place beside the player and as the way the name
    // then drifts. On a stage 1280 wide, x lies between -220 and -130.
    Vec2 aside{-width / 8 + float(dice().between(-60, 30)), -width / 12 + float(dice().between(-30, 60))};
    ground->setAnchorPoint(0, 0);
    ground->setPosition(player_->getPosition() + aside);
    word->setPosition(ground->getContentSize().width / 2, ground->getContentSize().height / 2);
    ground->addNode(word);
    ground->setScale(1.2f);

    // One hit may give several buffs. Each name starts when the previous one has moved away.
    constexpr double secondsOfOne = 0.5;
    // Three buffs at 10.0 start at 10.0, 10.5 and 11.0. After a pause nextBuffWord_ lies in the
    // past, and max starts the next name at once.
    double now = timers().now(), start = std::max(now, nextBuffWord_);
    nextBuffWord_ = start + secondsOfOne;
    // The node joins the layer right away, so it has to stay hidden until its turn.
    ground->setVisible(false);
    ground->runAction(sequence(delay(float(start - now)), engine::show(), scaleTo(0.2f, 1),
                               together(moveBy(0.5f, aside), fadeTo(0.5f, 100)), delay(0.3f), removeSelf()));
    map_->getFrontEffectLayer().addNode(ground, numbersZ);
}

// ---- the new map's name: above the player's head. The gathering bar hides it.

void BattleScene::enterSceneEffect() {
    using namespace engine;
    constexpr const char* sign = "enterSceneEffect";
    constexpr float fadeOut = 2;
    constexpr float belowTheNews = 245;
    constexpr Vec2 middleOfTheLight{150, 4};
    constexpr Color gold{255, 236, 170};
    Panel* screen = uiManager().getOpenedUI(Screen::BattleUI);
    if (!screen) return;
    // The old sign goes before the checks below, or it would stay on a map that shows no name of
    // its own.
    screen->removeChildByName(sign);
    int effectId = map_->getRow().des_image;
    // There the floor's number, or a countdown, is in the same place.
    bool isTaken = MapTypeUtil::isInHuaShan() || MapTypeUtil::isInSyn1v1() || MapTypeUtil::isInArena();
    if (!effectId || isTaken) return;
    auto shown = create<Control>();
    shown->setName(sign);
    shown->touchEnabled = false;
    // Moves the sign left by the label's own x, so that the label and not the sign's origin is in
    // the middle: on a stage 1280 wide the sign is at 490 and the label at 490 + 150 = 640.
    shown->setPosition(stage().width() / 2 - middleOfTheLight.x, stage().height() - belowTheNews);
    Ref<Label> place = Label::createWithText("place", map_->getRow().name, 40, gold);
    place->enableStroke(Color::BLACK);
    place->setAnchorPoint(0.5f, 0.5f);
    place->setPosition(middleOfTheLight);
    Ref<EffectAnimation> light = EffectManager::createEffectById("light", effectId);
    shown->addChild(light);
    shown->addChild(place);
    screen->addChild(shown);
    Control* all = shown.get();
    // Tied to the sign's own lifetime, so the listener ends with it and the plain pointer isn't
    // used afterwards.
    eventBus().listen<Event::MainUIShowCollectBar>(all->lifetime(), [all](auto&) { all->setVisible(false); });
    // The effect plays once, and its end starts the fade that removes the whole sign.
    light->playAnimation(Loop::no, [all] { all->runAction(sequence(fadeTo(fadeOut, 0), removeSelf())); });
}

}
