/*
 * Runs the parts that dungeon panels share: texts, goal list, awards, clock and the sliding boxes.
 * A subclass passes the path of its corner box, calls begin() when shown, and then feeds in awards
 * and the end time. begin() clears what the last run left and starts the listeners that mark the
 * attacked goal and slide the corner.
 */
#include "modules/dup/trace/RunPanel.h"

#include "core/ui/Helpers.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/dup/Dup.h"
#include "modules/dup/ui/AwardCells.h"
#include "modules/onHook/OnHook.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

static constexpr int textAwards = 88000, textTimeLimit = 70339;
static constexpr int lastSeconds = 10;
static constexpr Color timeEnough{114, 255, 76}, timeShort{255, 0, 0};
// Moves the exit and the clock below the tab that opens the panel again.
static constexpr Vec2 whileCollapsed{-272, -56};
static constexpr float cornerAway = 200, slideSeconds = 0.5f;

RunPanel::RunPanel(Skin skin, TraceNodes nodes, const char* cornerBox)
    : TracePanel(std::move(skin), nodes), corner(this, cornerBox) {}

void RunPanel::build() {
    TracePanel::build();
    isClickThrough = true;
    remainTimeTxtGroup->noBoundingBox = corner->noBoundingBox = true;
    exit->setButtonPressEffectType(PressEffect::smaller);
    exit->onClick = [this] { onExitTapped(); };
    panel->getChild("hidePanel")->touchParent = false;
    // With the anchor at the upper left, showAwards can change the height and only the lower edge
    // moves.
    sheet().ground->setAnchorPointInplace(0, 1);
    auto startAutoFight = [] { onHook().startOnHook(0.1); };
    onTap(*panel, startAutoFight);
    onTap(*sheet().killList, startAutoFight);  // the list keeps its touches for scrolling
}

void RunPanel::initLayout() {
    TracePanel::initLayout();
    corner->anchorToRightTop();
}

void RunPanel::begin() {
    const DupRow* row = conf::duplicate().find(Dup::getDupId());
    sheet().title->setString(row ? row->name : "");
    sheet().passWord->setString("");
    sheet().passReward->setString(lang(textAwards));
    // An empty list makes the next GoalList::show lay out its items again, so no stamps of the
    // last run remain.
    sheet().killList->clearAllItems();
    remainTimeTxt->setString("");
    BattleUIInterface::hideTask();
    BattleUIInterface::hideLayMid();
    listen<Event::MainPlayerAttack>([this](auto&) { goalList().markTarget(*sheet().killList); });
    listen<Event::MultiDamageRankVisible>([this](auto& room) { slideCorner(room.flag); });
}

void RunPanel::onHide() { eventBus().dispatch(Event::FuncnoticeRefresh{}); }

void RunPanel::onSlide(Motion how) {
    using namespace engine;
    if (how == Motion::none) return;
    // The target is counted from the home position, not the current one, so a slide broken off
    // halfway adds no offset to the next.
    Vec2 shift = isSlidIn() ? Vec2{} : whileCollapsed;
    for (Control* node : std::initializer_list<Control*>{exit.get(), remainTimeTxtGroup.get()}) {
        node->stopAllActions();
        // On collapsing, the exit and the clock wait 0.3 seconds before they move; on opening,
        // they start at once.
        node->runAction(sequence(delay(isSlidIn() ? 0 : 0.3f), moveTo(slideSeconds, node->home() + shift)));
    }
}

void RunPanel::slideCorner(bool in) {
    using namespace engine;
    corner->stopAllActions();
    corner->runAction(eased(Ease::exponentialOut, moveTo(slideSeconds, corner->home() + Vec2{0, in ? 0 : cornerAway})));
}

void RunPanel::showTimeLimit(const DupMission& mission) {
    // Dividing by 60.0 keeps fractions: a total_time of 90 is passed on as 1.5.
    sheet().passWord->setString(lang(textTimeLimit, mission.total_time / 60.0));
}

void RunPanel::showAwards(const Awards& awards) {
    Sheet& nodes = sheet();
    showAwardList(*nodes.rewardList, awards);
    nodes.passReward->setVisible(!awards.empty());
    nodes.rewardList->setVisible(!awards.empty());
    // Heights come from the skins, so repeated calls don't shrink the ground further. A ground of
    // 300, a list of 80 and a caption of 20 leave 200 without awards.
    float folded = awards.empty() ? nodes.rewardList->getSkin()->height + nodes.passReward->getSkin()->height : 0;
    nodes.ground->setContentSize({nodes.ground->getSkin()->width, nodes.ground->getSkin()->height - folded});
}

std::int64_t RunPanel::showTimeLeft(ServerTime end) {
    ServerTime now = gameClock().getServerTime();
    // An end that has passed counts as 0, so neither the clock nor the caller gets a negative
    // time. The colour changes at ten: 11 seconds are green, 10 are red.
    std::int64_t left = end > now ? end - now : 0;
    remainTimeTxt->setString(Time::getMSByTime(double(left)));
    remainTimeTxt->setFontColor(left > lastSeconds ? timeEnough : timeShort);
    return left;
}
