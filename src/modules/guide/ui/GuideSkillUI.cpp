/*
 * Presents a new skill over a dimmed main screen and then flies its icon to the skill's button.
 * onShow() fills the panel and starts a timer; the timer or a tap on the dark layer leads to
 * fly(), which may first wait until the button is shown. arrive() plays an effect at the end of
 * the flight and closes the screen when that is over. handOver() reports the skill to the main
 * screen and lets the quests go on. It is reached from arrive() and from onHide(), so flags make
 * sure that its work is done once.
 */
#include "modules/guide/ui/GuideSkillUI.h"

#include "config/SkillRow.h"
#include "config/SystemParamRow.h"
#include "config/TaskDefine.h"
#include "core/base/Layer.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/PlayerState.h"
#include "modules/master/SkillBook.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"

static constexpr float GUIDE_SKILL_TIME1 = 2, GUIDE_SKILL_TIME2 = 0.6f, GUIDE_SKILL_EASE = 1.5f;
static constexpr int GUIDE_SKILL_EFFECT_MAN = 34234, GUIDE_SKILL_EFFECT_WOMAN = 34235;
static constexpr int textTapToGoOn = 132227, firstSkillDescription = 50131000;  // plus the skill's id

static Control* buttonOfSkill(int position) {
    return position == SKILL_POS_XINFA ? BattleUIInterface::getMasterHeadNode()
                                       : BattleUIInterface::getskillIcon(position);
}

static bool bringsSkill(int taskId) {
    auto namesIt = [taskId](int param) { return conf::systemParam(param) == taskId; };
    return std::ranges::any_of(TaskDefine::TASK_SYSTEM_PARAM_SKILLS, namesIt);
}

void GuideSkillUI::build() {
    isClickThrough = true;
    panel->touchEnabled = flyIcon->touchEnabled = false;
    contexttxt->setString(lang(textTapToGoOn));
    createEffect(*light, effects::halo, "halo", Loop::yes)->setScale(1.5f);
}

void GuideSkillUI::onPanelOpen() {
    // The layer lies behind the panel and the icon. Those two don't take touches, so a tap on them
    // reaches the layer and starts the flight early.
    bgLayer_ = make<LayerColor>("bgLayer", Color{0, 0, 0, 200}, getContentSize().width, getContentSize().height);
    bgLayer_->touchEnabled = true;
    addChild(bgLayer_, -1);
    onTap(*bgLayer_, [this] { fly(); });
}

void GuideSkillUI::onShow(int skillId) {
    // A skill without a position has no button to fly to. The screen then closes while skillPos_
    // is still 0, which tells onHide() that there is nothing to hand over.
    skillPos_ = checkIsRomoSkillId(skillId) ? SKILL_POS_ROMO : getSkillConfig(skillId).pos;
    if (skillPos_ == 0) return closeUI();
    skillId_ = skillId;
    showSkill(skillId);
    audioEngineManager().playEffect(Sound::OBTAIN);
    BattleUIInterface::switchButton(HudCorner::skills, Motion::none);
    if (guideInfo().isDuringNewGuide()) eventBus().dispatch(Event::PlayerStopAutoPath{});
    after(GUIDE_SKILL_TIME1, [this] { fly(); });
}

void GuideSkillUI::showSkill(int skillId) {
    icon->setSpriteFrameByName(getSkillRoundIconRes(skillId));
    skillnametxt->setString(getSkillConfig(skillId).name);
    // The text's id is the base plus the skill's id, so a skill 12 would have text 50131012.
    // Skills outside the beginner's set get an empty description.
    bool isDescribed = checkNewGuideSkillId(skillId);
    descTxt->setString(isDescribed ? lang(firstSkillDescription + skillId) : "");
}

void GuideSkillUI::fly() {
    using namespace engine;
    constexpr double longestWait = 3, secondsBetweenChecks = 0.1;
    if (isFlying_) return;
    Control* target = buttonOfSkill(skillPos_);
    if (!target) return closeUI();
    // A hidden button is checked again every 0.1 seconds. After about three seconds the icon flies
    // anyway, so the quests can't wait for ever. waited_ doesn't grow while the button is shown.
    if (!target->isShown() && (waited_ += secondsBetweenChecks) < longestWait)
        return void(after(secondsBetweenChecks, [this] { fly(); }));
    isFlying_ = true;
    bgLayer_->setVisible(false);
    panel->setVisible(false);

    // If the main quest teaches the skill, it continues while the icon is still flying.
    int mainTask = master().state().mainTaskId;
    if (mainTask && bringsSkill(mainTask) && !MapTypeUtil::isInDup()) {
        // Set here so that handOver() doesn't continue the quests a second time.
        hasContinuedQuest_ = true;
        eventBus().dispatch(Event::MainQuestGoesOn{.atOnce = true});
    }

    // The main screen may just be sliding back, after a change of map.
    auto approach = [this, from = flyIcon->getPosition(), button = WeakRef<Control>(target)](float part) {
        // The target is worked out again at each step, as the button may move, and the weak
        // reference covers a button that is destroyed during the flight. With the power of 1.5 the
        // icon starts slowly: after half the time it has covered about 0.35 of the way.
        if (!button) return;
        Vec2 to = convertToNodeSpace(button->convertToWorldSpace(button->centerInner()));
        flyIcon->setPosition(from + (to - from) * std::pow(part, GUIDE_SKILL_EASE));
    };
    float endScale = skillPos_ == SKILL_POS_XINFA ? 0.01f : 0.7f;
    auto flight = together(progress(GUIDE_SKILL_TIME2, 0, 1, approach), fadeTo(GUIDE_SKILL_TIME2, 200),
                           scaleTo(GUIDE_SKILL_TIME2, endScale));
    flyIcon->runAction(sequence(flight, call([this] { arrive(); })));
}

void GuideSkillUI::arrive() {
    int effect = master().attributes().sex == SEX_MAN ? GUIDE_SKILL_EFFECT_MAN : GUIDE_SKILL_EFFECT_WOMAN;
    createEffect(*flyIcon, effect, "guideSkillEffect");
    after(EffectManager::getEffectDuration(effect), [this] { uiManager().closeSilently(*this); });
    // The button is updated at once, while the effect is still playing. When the screen closes
    // later, handOver() finds hasArrived_ set and does nothing.
    handOver();
}

// The button now shows the skill, and the quests continue.
void GuideSkillUI::handOver() {
    if (hasArrived_) return;
    hasArrived_ = true;
    BattleUIInterface::onRoleSkillUpdate();
    GuideInterface::offerNewSkill(skillId_);
    if (!hasContinuedQuest_) {
        hasContinuedQuest_ = true;
        GuideInterface::continueRunTask();
    }
}

// The next skill may close this screen before the icon has arrived.
void GuideSkillUI::onHide() {
    // Without this, a flight that was cut short could still call arrive() on a closed screen.
    flyIcon->stopAllActions();
    if (skillPos_ != 0) handOver();
}
