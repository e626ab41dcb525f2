/*
 * Starts guides at the main screen's buttons in answer to events. build() connects the events;
 * each handler checks whether its guide is due, brings the button into view where needed, and
 * leaves the arrow and the steps to GuideInterface. Guides that go through switchGuidedIcon()
 * share one remembered button, so a new one takes the arrow away from the last. The others, for
 * jumping, auto-fight and the skills, don't touch that memory.
 */
#include "modules/guide/ui/MainUIGuides.h"

#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"
#include "qkgame/SceneEvents.h"

using namespace GUIDE_ID;

static constexpr int textTapMounts = 70838;
static constexpr int levelForJumpGuide = 10, overNeighbours = 100;

void MainUIGuides::build() {
    listen(&MainUIGuides::onNewFuncOpen);
    listen(&MainUIGuides::guideJumpLoss);
    listen<Event::FunctionLanded>([this](auto& landed) { checkMainUIGuide(landed.btnId, landed.guideId); });
    listen(&MainUIGuides::guideFoldedIcon);
    listen<Event::AngerSkillTurn>([](auto&) { GuideInterface::checkXinFaSkillGuide(); });
    listen(&MainUIGuides::guideNewHalo);
    // The arrows at these buttons are about a fight on this map.
    listen<Event::MapChangeBegin>([this](auto&) {
        for (Control* button : {jump.get(), hook.get()}) GuideInterface::removeGuideArrow(button);
    });
    listen<Event::MainUIGuideMsg>([this](const Event::MainUIGuideMsg& wanted) {
        if (wanted.guideId == MOUNT_GUIDE1) guideMount();
        if (wanted.guideId == ONHOOK_GUIDE) guideHook();
        if (wanted.guideId == XINFA_SKILL_GUIDE) guideXinfaSkill();
    });
}

// The quests continue if there is no button to point at.
void MainUIGuides::checkMainUIGuide(FUNCBTNDEFINE btnId, int guideId) {
    // The corner that holds the button is unfolded before the button is looked at, as a hidden
    // button would end the guide here.
    if (FuncOpenDefine::rowOf(btnId) == ROW_BOTTOM)
        BattleUIInterface::switchButton(HudCorner::functions, Motion::animated);
    else BattleUIInterface::showRightBtns();
    Control* button = BattleUIInterface::getButton(btnId);
    if (!button || !button->isVisible()) return GuideInterface::continueRunTask();
    if (guideId == SWORDPOOL_GUIDE || guideId == GUIDE_ID::BOSS_HALL || guideId == RUNE_GUIDE)
        guideInfo().setCurGuideStep(guideId, 1);
    guideIcon(*button, guideId);
    GuideInterface::awaitTouch(*button);
}

void MainUIGuides::switchGuidedIcon(Control& icon) {
    // The reference is weak, so it is null if the last button has been destroyed in the meantime.
    GuideInterface::removeGuideArrow(lastGuideIcon_.get());
    lastGuideIcon_ = &icon;
}

void MainUIGuides::guideIcon(Control& icon, int guideId) {
    // Raised so that the neighbouring buttons don't cover it.
    icon.setZOrder(overNeighbours);
    switchGuidedIcon(icon);
    GuideInterface::doGuide(&icon, guideId, 1);
}

// If the exploration's icon is folded away, the arrow first points at the button that unfolds it.
void MainUIGuides::onNewFuncOpen(const Event::NotifyNewFuncOpen& opened) {
    if (opened.changeType != FuncChange::add || opened.functionId != SYSFUNCDEFINE::EXPLORATION) return;
    // A button without a classification counts as not folded, just as one with the value 1.
    bool folded = FuncOpenDefine::checkInClassify(FUNCBTNDEFINE::EXPLORATION).value_or(1) != 1;
    Control& icon = *BattleUIInterface::getButton(folded ? FUNCBTNDEFINE::CLASSIFY : FUNCBTNDEFINE::EXPLORATION);
    if (!icon.isVisible()) return;
    int guideId = folded ? EXPLORATION_GUIDE2 : EXPLORATION_GUIDE3;
    // The step is recorded because guideFoldedIcon() looks for guide EXPLORATION_GUIDE2 at step 1
    // before it shows the second arrow.
    guideInfo().setCurGuideStep(guideId, 1);
    guideIcon(icon, guideId);
    constexpr int secondsToNotice = 30;  // then the arrow disappears, as the player seems not to be interested
    // The countdown runs on the icon itself, which its callback refers to.
    setCountdown(icon, secondsToNotice, [&icon](int left) {
        if (left == 0) GuideInterface::removeGuideArrow(&icon);
    });
}

void MainUIGuides::guideFoldedIcon(const Event::FoldedIconsShown& shown) {
    GuideInterface::endNpcWordUI();  // the speech would cover the icons
    auto icon = shown.icons.getChild<Control>(FuncOpenDefine::btnInfo(FUNCBTNDEFINE::EXPLORATION)->btnName);
    // The second arrow appears just for a player whom the first one led here, and not for one who
    // unfolds the icons on his own.
    bool ledHere = guideInfo().getCurGuideStep() == GuidePosition{EXPLORATION_GUIDE2, 1};
    if (icon && ledHere) GuideInterface::doGuide(icon, EXPLORATION_GUIDE2, 2);
}

// This guide has an arrow with a text but no recorded step. Without the button nothing happens.
void MainUIGuides::guideMount() {
    Control* mounts = BattleUIInterface::getButton(FUNCBTNDEFINE::PET);
    if (!mounts) return;
    switchGuidedIcon(*mounts);
    GuideInterface::createGuideArrow(*mounts, lang(textTapMounts));
    GuideInterface::awaitTouch(*mounts);
}

void MainUIGuides::guideHook() {
    guideInfo().setCurGuideStep(ONHOOK_GUIDE, 1);
    GuideInterface::doGuide(hook.get(), ONHOOK_GUIDE, 1, {.isUrgent = true});  // monsters attack him meanwhile
}

// Points at the rage bar first, and when it is full, at the button of the rage skill.
void MainUIGuides::guideXinfaSkill() {
    auto isAt = [](int step) { return guideInfo().checkInGuide(XINFA_SKILL_GUIDE, step); };
    if (isAt(2)) GuideInterface::doGuide(skillxinfa.get(), XINFA_SKILL_GUIDE, 3);
    else if (!isAt(-1) && !isAt(1) && !isAt(3)) GuideInterface::doGuide(nullptr, XINFA_SKILL_GUIDE, 1);
}

// From the second halo on, the player can choose one.
void MainUIGuides::guideNewHalo(const Event::RoleSkillUpdate& update) {
    bool hasChoiceNow = update.isNewSkill && checkIsRomoSkillId(update.skillID) &&
                        !checkNewGuideSkillId(update.skillID) && master().skills().getHaloSkillOpenNum() >= 2;
    if (!hasChoiceNow) return;
    Control* halo = BattleUIInterface::getskillIcon(SKILL_POS_ROMO);
    // The button is raised and the skills' corner unfolded before the arrow is shown, so the
    // player can see what it points at.
    halo->setZOrder(overNeighbours);
    BattleUIInterface::switchButton(HudCorner::skills, Motion::none);
    GuideInterface::doGuide(halo, LUOMO_SKILL_GUIDE, 1);
}

void MainUIGuides::guideJumpLoss(const Event::PlayerDataUpdate& update) {
    const PlayerData& now = master().attributes();
    // A fall from 3 to 2 counts as a loss, while a rise from 2 to 3 doesn't.
    bool lostCharge = update.changed(&PlayerData::flash) && now.flash < update.before.flash;
    if (!lostCharge || now.level < levelForJumpGuide || GuideInterface::getGuideLog(GUIDE_JUMP_ATTACKED)) return;
    GuideInterface::doGuide(jump.get(), JUMP_FLASH_LOSS_GUIDE, 1, {.waitTime = 3, .onlyExplains = true});
    // The log entry keeps the hint from coming back at the next loss.
    GuideInterface::setGuideLog(GUIDE_JUMP_ATTACKED, 1);
}
