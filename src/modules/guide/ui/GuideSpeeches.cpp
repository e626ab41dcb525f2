/*
 * Shows short speeches over the game: a character's words beside a portrait, and a boss's
 * announcement. Both are overlays that take no touches and remove themselves when their animation
 * ends. The character's overlay has a fixed name, and whether a node of that name exists is the
 * whole record of somebody speaking. One particular boss line also starts a hint about jumping.
 */
#include "config/MonsterRow.h"
#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/InSight.h"
#include "core/ui/Label.h"
#include "core/ui/Messages.h"
#include "core/ui/RichText.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guide/ui/Overlay.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/master/Portrait.h"
#include "protocol/PlayerProtocol.h"

namespace {

// A portrait and a text band, at the left or right of the centre.
class GuideNpcWordUI : public Panel {
public:
    using Panel::Panel;

    void speak(const std::string& words, int avatar, bool onTheLeft, float duration) {
        using namespace engine;
        Control& side = onTheLeft ? *left : *right;
        side.setVisible(true);
        side.anchorToTop();
        keepClearOf(side);
        auto& portrait = *side.getChild<Control>("npc");
        showPicture(portrait, "ui/npc/" + std::to_string(avatar) + ".png");
        // The portrait is mirrored on the right side, so one picture serves both sides.
        portrait.getChild<::Image>("picture")->setFlipX(!onTheLeft);
        auto& text = *side.getChild<RichText>("text");
        text.setString(words);
        // The text's height depends on the words, so it is centred on the band after they are set.
        text.setPositionY(side.getChild("bg")->getBoundingBox().centre().y - text.getContentSize().height / 2);

        setCascadeOpacityEnabled(true);
        setOpacity(0);
        // The fades come on top of the duration: with a duration of 3 the words are gone after 4
        // seconds.
        runAction(sequence(fadeIn(0.5f), delay(duration), fadeOut(0.5f), removeSelf()));
        playOutsideWindows(*this);
    }

private:
    Child<Control> left{this, "left"}, right{this, "right"};
};

class GuideBossTalkUI : public Panel {
public:
    using Panel::Panel;

    void speak(const MonsterRow& boss, const std::string& words) {
        using namespace engine;
        showPicture(*headImg, "ui/avatar/" + std::to_string(boss.headid) + ".png");
        wordTxt->setVerticalAlignment(VAlign::middle);
        wordTxt->setString(words);
        setCascadeOpacityEnabled(true);
        // The panel stands still for 1.5 seconds, then slides 300 to the left while it fades out.
        runAction(sequence(delay(1.5f), together(moveBy(0.5f, {-300, 0}), fadeOut(0.5f)), removeSelf()));
        if (Panel* main = uiManager().getOpenedUI(Screen::BattleUI)) showWhileInSight(*this, *main);
    }

private:
    Child<Control> headImg{this, "panel/headImg"};
    Child<Label> wordTxt{this, "panel/wordTxt"};
};

}

static constexpr const char* npcWord = "guideNpcWord";

bool GuideInterface::isSomebodySpeaking() { return mainScene().uiEffectLayer().getChild(npcWord); }
void GuideInterface::endNpcWordUI() { mainScene().uiEffectLayer().removeChildByName(npcWord); }

// An avatar of 0 stands for the player himself, whose portrait depends on his sex. Direction 1 is
// the left side, and other values mean the right. A new speech replaces the current one, as both
// have the same name.
void GuideInterface::showNpcWordUI(float duration, int languageId, int npcAvatar, int direction) {
    if (duration <= 0) return;
    if (npcAvatar == 0) npcAvatar = PlayerChecks::getPlayerNpcAvatar(int(master().attributes().sex));
    showOverlay<GuideNpcWordUI>(npcWord, "guide/GuideNpcWordUISkin")
        ->speak(lang(languageId), npcAvatar, direction == 1, duration);
}

// When a boss announces the big attack, a hint tells the player to jump.
static void showJumpTip() {
    constexpr int GUIDE_JUMP_TIPS_TIME = 2;  // how often it is shown
    // With 1 in the log the step is 2 and the hint still appears; with 2 in the log the step is 3
    // and it doesn't. Without the main screen there is no button to point at.
    int step = GuideInterface::getGuideLog(GUIDE_JUMP_TIPS) + 1;
    Panel* main = uiManager().getOpenedUI(Screen::BattleUI);
    auto jump = main ? main->find<Control>("bottomright/skill/skilljump") : nullptr;
    if (step > GUIDE_JUMP_TIPS_TIME || !jump) return;
    GuideInterface::doGuide(jump, GUIDE_ID::JUMP_FLASH_TIPS_GUIDE, step, {.waitTime = 3, .onlyExplains = true});
}

void GuideInterface::showBossTalkUI(const MonsterRow& cfg, int langId) {
    constexpr int textGreatHit = 105173;
    showOverlay<GuideBossTalkUI>("GuideBossTalkUI", "guide/GuideBossTalkUISkin")->speak(cfg, lang(langId));
    if (langId == textGreatHit) showJumpTip();
}
