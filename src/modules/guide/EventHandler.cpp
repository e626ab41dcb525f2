/*
 * Connects the guide to the rest of the client. Events about skills, maps, windows and equipment
 * come in here and either queue a presentation in popUps(), move the guide on or take down the
 * highlight mask. Windows that a guide introduces are registered through addIntroducedWindow(),
 * and closing one during its guide counts as finishing the step. The feature at the end registers
 * the screens, the handlers and the functions that the HUD and the world call.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/scene/MainScene.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/guide/GuideArrow.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guide/ui/GuideRideUI.h"
#include "modules/guide/ui/GuideSkillUI.h"
#include "modules/guide/ui/MainUIGuides.h"
#include "modules/master/Bag.h"
#include "modules/master/SkillBook.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"

static void onRoleSkillUpdate(const Event::RoleSkillUpdate& update) {
    constexpr int rageSkill = 5;
    // Only a skill that had level 0 before is new; further levels pass without a show. Skills
    // outside the guide's list are skipped too.
    if (update.preLevel != 0 || !checkNewGuideSkillId(update.skillID)) return;
    GuideInterface::noteNewSkill(update.skillID);
    // Takes the id by value, because the event is gone by the time the queue runs this.
    auto show = [skillId = update.skillID] {
        if (skillId == rageSkill) GuideInterface::playXinfaGuide();
        else GuideInterface::showSkillGainUI(skillId);
    };
    popUps().add({.turn = Turn::announcement, .inFights = true, .show = show});  // the main quest waits for it
}

// Takes the mask down at the end, after any change of map, since it was laid around a widget's
// earlier place.
static void onMapChangeEnd(const Event::MapChangeEnd& change) {
    GuideInterface::checkDupOnHookGuide();
    // After a reconnect, the player's own choice of buttons stays.
    if (!change.isReturn() && guideInfo().isDuringNewGuide())
        BattleUIInterface::switchButton(HudCorner::skills, Motion::none);
    GuideInterface::clearHighLightBg();
}

// Pairs of guide and window, so the same window may belong to several guides. Registering a pair
// twice changes nothing.
struct IntroducedWindows {
    std::set<std::pair<int, std::string>> all;  // guides and the windows that they introduce
};

void GuideInterface::addIntroducedWindow(int guideId, const char* window) {
    kept<IntroducedWindows>().all.emplace(guideId, window);
}

// Moves the guide on only if one is running and the closed window belongs to the current step's
// guide. Other windows may close without any effect on it.
static void onUIClose(const Event::UIClose& closed) {
    using namespace GUIDE_ID;
    GuideInfo& guide = guideInfo();
    if (!guide.isGuide()) return;
    if (!kept<IntroducedWindows>().all.contains({guide.getCurGuideStep().guideId, closed.name})) return;
    GuideInterface::clearHighLightBg();
    constexpr float secondsOfSkill = 3;
    // The last step of LUOMO_GUIDE presents a skill.
    bool presentsSkill = guide.getCurGuideStep() == GuidePosition{LUOMO_GUIDE, -1};
    guide.setCurGuideStep();
    // Leaves three seconds for the skill before the player's task goes on; other steps go on at
    // once.
    if (presentsSkill) mainScene().delayCall(GuideInterface::continueRunTask, secondsOfSkill);
    else GuideInterface::continueRunTask();
}

static void onNewlyWorn(const Event::NewlyWorn& piece) {
    // Copies the event, as the show may have to wait for its turn in the queue.
    popUps().add({.kind = "new piece", .turn = Turn::gain, .inFights = true, .show = [piece] {
        GuideInterface::showEquipGet(piece.pos, piece.itemTId, piece.oldItemTId);
    }});
}

// A mask takes the touches on the whole screen, so it must not outlive the connection or stay over
// the login.
static void onDisconnect(const Event::Disconnect&) { GuideInterface::clearHighLightBg(); }
static void onBackLogin(const Event::BackLogin&) { GuideInterface::clearHighLightBg(); }

static const Feature guideFeature("guide", [](Client& client) {
    hud().addPiece<MainUIGuides>();
    // Handed over as functions, so the HUD and the world can ask the guide without calling it by
    // name.
    hud().takesFinger = GuideInterface::takesTouchOnWords;
    worldNeeds().isGuideInDup = GuideInterface::isGuideInDup;
    client.uiManager.add<GuideSkillUI>(
        Screen::GuideSkillUI, {.foreground = Foreground::presentation, .isAnchored = true, .canNotCloseByKeyEsc = true},
        2);
    client.uiManager.add<GuideRideUI>(
        Screen::GuideRideUI, {.foreground = Foreground::presentation, .isFullScreen = true, .isAnchored = true});
    client.hear(onRoleSkillUpdate);
    client.hear(onMapChangeEnd);
    client.hear(onUIClose);
    client.hear(onNewlyWorn);
    client.hear(onDisconnect);
    client.hear(onBackLogin);
});
