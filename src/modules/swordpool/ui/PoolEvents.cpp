/*
 * Lists the pool's events and sends a tapped one through onSlip() to goToPoolEvent(). begin()
 * forgets any earlier guide before drawing. guideEventId_ remembers which event the guide points
 * at, so refresh() can put the frame back on the right slip; pointAt() sets it and removeGuide()
 * clears it. refreshRetrieval() shows or hides the button for missed experience, which also
 * affects the hint and the space under the list.
 */
#include "modules/swordpool/ui/PoolEvents.h"

#include "core/base/Shader.h"
#include "core/ui/Image.h"
#include "modules/guide/GuideInfo.h"
#include "modules/guide/GuideInterface.h"
#include "modules/swordpool/ui/PoolGoto.h"
#include "modules/swordpool/ui/SwordPoolPage.h"
#include "modules/task/TaskInfo.h"
#include "modules/vip/Vip.h"

#include <fmt/format.h>

static constexpr Color timesLeft{14, 67, 56}, timesUsed{150, 30, 26};
static constexpr const char* guideNode = "guideNode";

// The parts of one list item. eventId records which event the item shows at present, which is how
// pointAt() finds it.
struct PoolEvents::Slip : Bound {
    Child<Control> slip{this, "."}, ground{this, "ground"};
    Child<Label> name{this, "name"}, times{this, "times"}, exp{this, "exp"};
    // `guided`: a frame, shown while the guide points at the slip
    Child<DisplayObject> add{this, "add"}, guided{this, "guided"};
    int eventId = 0;
};

void PoolEvents::build() {
    bind(page_, "swordpool");
    findback->onClick = [this] { openRetrieval(); };
    constexpr int faint = 90;
    lightimg->setOpacity(faint);
}

void PoolEvents::begin() {
    guideEventId_ = 0;
    refresh();
    refreshRetrieval();
}

// Under a short list, a text says that more events come with higher levels.
void PoolEvents::refreshHint() {
    constexpr int inSight = 8;
    // Seven events without the retrieval button show the text; an eighth event or the button hides
    // it.
    more->setVisible(std::ssize(poolInfo().events()) < inSight && !findback->isVisible());
}

void PoolEvents::refresh() {
    refreshHint();
    fill(*lv, poolInfo().events(), [this](Slip& slip, const PoolEventNow& one, int) {
        bool isFinished = one.order == PoolEventState::FINISHED;
        slip.eventId = one.row->id;
        slip.guided->setVisible(slip.eventId == guideEventId_);
        // An item may be filled more than once, so the background is added only if it isn't there
        // yet.
        if (!slip.ground->getChild("slip")) {
            auto bamboo = Image::createWithFile("slip", "ui/swordpool/slip.png");
            bamboo->setPosition(0, 0);
            slip.ground->addChild(bamboo);
        }
        // The shader is set in both cases, because an item that was grey may now show an
        // unfinished event.
        slip.ground->shader(isFinished ? Shader::SHADER_TYPE_GRAY : "");
        slip.slip->setCascadeOpacityEnabled(true);
        slip.name->setString(one.row->name);
        slip.times->setString(fmt::format("{}/{}", one.event.num, one.event.buyCount));
        slip.times->setColor(one.order == PoolEventState::NO_FINISHED ? timesLeft : timesUsed);
        slip.exp->setString(fmt::format("+{}", one.row->exp));
        slip.add->setVisible(one.order == PoolEventState::CAN_ADD_TIMES);
        // Captures a copy of the event, so a tap acts on the state from the last refresh.
        onTap(*slip.slip, [this, one] { onSlip(one); });
    }, {.jumpToTop = false, .fade = 0.2f, .step = 0.05f, .slide = 20});
}

void PoolEvents::onSlip(const PoolEventNow& one) {
    constexpr int textDone = 70529;
    // Must be read before removeGuide(), which resets guideEventId_ to 0.
    bool isGuided = one.row->id == guideEventId_;
    removeGuide();
    if (one.order == PoolEventState::FINISHED) return refuse(textDone);
    if (isGuided) guideInfo().beginPoolGuide();
    taskInfo().skipGuide();
    goToPoolEvent(one.row->id);
}

// ---- yesterday

static std::int64_t expToRetrieve() { return kept<SwordPoolInfo>().retrieval.retrieveExp; }

void PoolEvents::refreshRetrieval() {
    constexpr int textPoolExp = 70514;
    bool canRetrieve = vipInfo().getVipLv() > 0 && expToRetrieve() > 0;
    findback->setVisible(canRetrieve);
    // Comes after the button's visibility is set, because the hint depends on it.
    refreshHint();
    // Leaves room under the last slip, so that the button doesn't cover it.
    lv->setBottomInterval(canRetrieve ? findback->getContentSize().height : 0);
    backexp->setString(lang(textPoolExp, expToRetrieve()));
}

void PoolEvents::openRetrieval() {
    constexpr int textNothing = 70545;
    if (!click_.take()) return;
    // Checked again at the tap, since the amount may have changed after the button was shown.
    if (expToRetrieve() == 0) return refuse(textNothing);
    uiManager().openUI(Screen::SPFindBackUI);
}

// ---- the guide

void PoolEvents::pointAt(int eventId) {
    // Any former guide ends even if no slip matches the new event.
    removeGuide();
    int place = 0;
    for (const Ref<DisplayObject>& item : lv->getItems()) {
        // Counted before the comparison, so places start at 1: the third slip is jumped to as 3.
        ++place;
        if (rowOf<Slip>(*item).eventId != eventId) continue;
        lv->jumpToItem(place);
        lightimg->setVisible(true);
        auto& slip = static_cast<Control&>(*item);
        auto holder = create<Control>();
        holder->setName(guideNode);
        // Scrolling has to come first, because the position is taken from where the slip is now.
        // It is converted because the holder is a child of `events`, not of the slip's own parent.
        holder->setPosition(events->convertToNodeSpace(slip.convertToWorldSpace(slip.leftInner())));
        events->addChild(holder);
        guideEventId_ = eventId;
        rowOf<Slip>(*item).guided->setVisible(true);
        return GuideInterface::doGuide(holder.get(), GUIDE_ID::SWORDPOOL_TASK_GUIDE, 2, {.pressed = &slip});
    }
}

// Also ends the guide, because the main quest waits for that.
void PoolEvents::removeGuide() {
    guideEventId_ = 0;
    lightimg->setVisible(false);
    for (const Ref<DisplayObject>& item : lv->getItems()) rowOf<Slip>(*item).guided->setVisible(false);
    // Without a holder no guide was started here, so the current guide step is left alone. This
    // makes the method harmless to call at any time.
    if (!events->getChild(guideNode)) return;
    events->removeChildByName(guideNode);
    GuideInfo& guide = guideInfo();
    if (guide.getCurGuideStep().guideId != GUIDE_ID::SWORDPOOL_GUIDE) guide.setCurGuideStep(GUIDE_ID::OVER_GUIDE);
}
