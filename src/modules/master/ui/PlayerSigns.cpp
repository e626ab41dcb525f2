/*
 * Puts short-lived signs on the screen: one announces an unlocked skill, the other counts down to
 * the player's revival. Both are built by showSign() from a layout and added to a layer, which
 * holds them until an action, an event or the end of the countdown removes them.
 */
#include "modules/master/ui/PlayerSigns.h"

#include "config/SkillRow.h"
#include "core/Layouts.h"
#include "core/managers/UIManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/InSight.h"
#include "core/ui/SharedEffects.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"

namespace {
struct Sign : Panel {
    using Panel::Panel;
    Child<Label> text{this, "sign/text"};
    Child<Image> icon{this, "sign/icon"};
    Child<Control> sign{this, "sign"};
};
}

// Replaces an earlier sign with the same name.
static Sign& showSign(Control& layer, const std::string& name, const char* layout) {
    layer.removeChildByName(name);
    auto sign = make<Sign>(loadLayout(layout));
    sign->setName(name);
    layer.addChild(sign);
    sign->touchEnabled = false;
    sign->text->setHAlign();
    return *sign;
}

void showSkillUnlock(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    if (!skill) return warnOnce("no skill " + std::to_string(skillId));
    Sign& shown = showSign(mainScene().uiEffectLayer(), "skillUnlock", "ui/master/SkillUnlockSkin");
    shown.text->setString(skill->name);
    shown.icon->setSpriteFrameByName(getSkillRoundIconRes(skillId));
    createAutoreleaseEffect(*shown.sign, effects::success)->setZOrder(-1);
    using namespace engine;
    // Grows from 0.6 to full size in 0.3 s, stays for 2 s, fades for 0.4 s and then leaves the
    // layer: 2.7 s in all. Without the last step, the invisible sign would stay in the layer.
    shown.setScale(0.6f);
    shown.runAction(sequence(eased(Ease::backOut, scaleTo(0.3f, 1)), delay(2), fadeOut(0.4f), removeSelf()));
}

void AddRevieBuff(int buffId, int seconds) {
    constexpr int textRevivalIn = 120315;
    Panel* mainScreen = uiManager().getOpenedUI(Screen::BattleUI);
    Control& layer = mainScreen ? *mainScreen : mainScene().uiEffectLayer();  // windows cover the main screen
    Sign& shown = showSign(layer, "revieBuff" + std::to_string(buffId), "ui/master/ReviveWaitSkin");
    // This listener refers to the sign, so it is tied to the sign's lifetime and ends when the
    // sign is replaced or removed.
    eventBus().listen<Event::HeroRelive>(shown.lifetime(), [&shown](auto&) { shown.removeFromParent(); });
    showWhileInSight(shown, layer);  // a window about his defeat counts down, too
    countdown(shown, *shown.text, gameClock().getServerTime() + seconds, {.text = [](double left) {
        return lang(textRevivalIn, Time::getMSByTime(left));  // 复活等待 {0}
    }, .onEnd = [&shown] { shown.removeFromParent(); }});
}
