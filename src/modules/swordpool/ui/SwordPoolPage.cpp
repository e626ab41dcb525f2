/*
 * Joins the pool's vessel, swords, events and boxes into one page and times the changes among
 * them. Server data reaches the parts through the events that onShow() listens to. When a box
 * sends a spark, awaitSpark() holds back the water and the boxes; onSpark() releases them,
 * onFrame() lets the water rise, and once it has settled, the new level is celebrated. onHide()
 * cuts this short.
 */
#include "modules/swordpool/ui/SwordPoolPage.h"

#include "config/SystemParamRow.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "modules/dup/Dup.h"
#include "modules/master/Master.h"
#include "modules/swordpool/ui/PoolResult.h"
#include "modules/swordpool/ui/PoolWords.h"
#include "modules/swordpool/ui/SPFindBackUI.h"
#include "modules/vip/Vip.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/SceneEvents.h"

#include <fmt/format.h>

void SwordPoolPage::build() {
    power_ = createFightEffectWithAdjustCenter(*powertxt, 0.8f);
    vessel.build(*this);
    swords.build(*this);
    events.build();
    boxes.build();
    // Lets the texts on the panel fade together with it.
    tips->setCascadeOpacityEnabled(true);
    btnTips->onClick = [this] { toggleTips(); };
    tips->touchChildren = false;
    onTap(*tips, [this] { toggleTips(); });  // a tap closes the panel, which covers the first boxes
}

void SwordPoolPage::onShow() {
    awaitsSpark_ = delaysLevelUp_ = false;
    tips->setVisible(false);
    // The page shows the kept values at once, and the events below bring in the answer.
    network().sendMsg(CS_ROMO_DATA{});
    listen<Event::SwordPoolRedIcon, Event::DupStateUpdate>(&SwordPoolPage::refresh);
    listen<Event::PoolActivityChange>(&SwordPoolPage::onActivity);
    listen<Event::PoolRetrievalChange>([this](auto&) { events.refreshRetrieval(); });
    listen<Event::VipStateChange>([this](auto&) { events.refreshRetrieval(); });
    listen<Event::PlayerDataChanged_SwordModel>([this](const Event::PlayerDataChanged_SwordModel& change) {
        swords.onWorn(change.preModelId, change.curModelId);
    });
    openFrameEvent();
    vessel.begin();
    swords.begin();
    events.begin();
    boxes.refresh(false);
    refreshNumbers();
    showDailyGuide();
}

void SwordPoolPage::onHide() {
    boxes.closeContents();
    events.removeGuide();
    // Cleared so that the next opening doesn't wait for a spark that never arrives.
    awaitsSpark_ = delaysLevelUp_ = false;
    celebratePoolLevel();  // if a new level was waiting for the water to rise
}

void SwordPoolPage::refresh() {
    events.refresh();
    refreshNumbers();
    // While a spark is flying, the vessel keeps its old values.
    if (!awaitsSpark_) vessel.refresh();
}

void SwordPoolPage::refreshNumbers() {
    constexpr int textAtLevel = 50156003;
    power_.setString(poolInfo().getPower());
    std::optional<SwordPoolInfo::NextPro> next = poolInfo().getNextPro();
    nextpro->setVisible(next.has_value());
    if (!next) return;
    proname->setString(poolAttributeName(next->type));
    // The values are in 0.01%: 300 is shown as 3%.
    prochange->setString(fmt::format("+{}% → +{}%", next->before / 100, next->value / 100));
    prolevel->setString(lang(textAtLevel, next->level));
}

void SwordPoolPage::onFrame(double seconds) {
    // Rises first, so the celebration can start in the very frame in which the water settles.
    vessel.rise(seconds);
    if (!delaysLevelUp_ || awaitsSpark_ || !vessel.isSettled()) return;
    delaysLevelUp_ = false;
    celebratePoolLevel();
}

void SwordPoolPage::awaitSpark() {
    awaitsSpark_ = delaysLevelUp_ = true;
    vessel.setWaiting(true);
}

void SwordPoolPage::onSpark() {
    constexpr int splash = 71041;
    // delaysLevelUp_ stays set here, as the water has yet to rise; onFrame() clears it.
    awaitsSpark_ = false;
    vessel.setWaiting(false);
    createAutoreleaseEffect(vessel.window(), splash);
    boxes.refresh(true);
}

void SwordPoolPage::onActivity() {
    // During the spark's flight the boxes wait for onSpark(), which refreshes them.
    if (!awaitsSpark_) boxes.refresh(true);
    showDailyGuide();
}

void SwordPoolPage::showDailyGuide() {
    constexpr int paramGuidedUntil = 267;
    boxes.guide();
    bool isGrown = master().attributes().level >= conf::systemParam(paramGuidedUntil);
    // A box to take matters more than an event, and grown players need no arrow to the events.
    if (poolInfo().firstBoxToTake() != 0 || isGrown) return events.removeGuide();
    after(1, [this] {
        // Asked again, as a box may have filled up during the second of waiting.
        int event = poolInfo().firstBoxToTake() == 0 ? poolInfo().getCommendEventId() : 0;
        if (event != 0) events.pointAt(event);
    });
}

void SwordPoolPage::toggleTips() {
    using namespace engine;
    constexpr float time = 0.3f;
    struct Row : Bound {
        Child<Label> attType{this, "attType"}, attValue{this, "attValue"};
    };
    bool willShow = !tips->isVisible();
    tips->stopAllActions();
    // Hiding comes after the fade, since the next toggle goes by the panel's visibility.
    if (!willShow) return void(tips->runAction(sequence(fadeOut(time), engine::hide())));
    tips->setVisible(true);
    tips->setOpacity(0);
    tips->runAction(fadeIn(time));
    EquipAttribs attributes = attributesOfLevel(*SwordPoolInfo::getSPConfig(poolInfo().getLevel()));
    noAttribute->setVisible(attributes.empty());
    fill(*attList, attributes, [](Row& row, const EquipAttrib& attribute, int) {
        row.attType->setString(poolAttributeName(attribute.type));
        row.attValue->setString(poolAttributeValue(attribute));
    });
}
