/*
 * Builds a tab for each entry of MountDefine::TAB_LIST and keeps the marks on the tabs current.
 * The tabs share one page kind and page key, and differ in the MountType stored as their argument.
 * The refresh reads that argument back to decide on the red point and the recommendation mark, so
 * both loops depend on it. Closing goes through closeGuarded(), which may ask the player first and
 * also ends a mount guide.
 */
#include "modules/mount/ui/MountUI.h"

#include "core/dialogs/TipsUI.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/mount/MountReminders.h"
#include "modules/mount/ui/LineTab.h"
#include "modules/mount/ui/MountContentUINew.h"

void MountUI::build() {
    FrameBigTabUI::build();
    close->onClick = [this] { closeGuarded(); };
}

void MountUI::onShow(const std::string& funStr) { TabFrame::onShow(funStr); }

std::vector<TabCnf> MountUI::getTabList() {
    std::vector<TabCnf> tabs;
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        TabCnf& tab = tabs.emplace_back(tabOfLine(kind));
        tab.page = pageKind<MountContentUINew>("mount/newMountUISkin");
        tab.pageKey = "mount";
        tab.argument = kind.sType;
        tab.bg = getDefaultBg();  // hides the frame's platform: the page has one
    }
    return tabs;
}

// ---- marks on the tabs

void MountUI::addEvents() {
    listen<Event::ClosedEntryUpdate, Event::PassDay>(&MountUI::onUpdateTabs);
    listen<Event::BadgeRefresh>([this](const Event::BadgeRefresh& badge) {
        // A result of 0 is taken as "no tab with this name", which works because tab indexes start
        // at 1.
        if (int index = tabIndex(badge.name)) setRedPointByPageIndex(index, badges().isOn({badge.name}));
    });
}

static void setRecommend(Control& tab, bool show) {
    constexpr float scale = 0.8f;
    constexpr Vec2 fromCorner{-83, 0};
    // The mark is created when it is first needed and afterwards only shown or hidden, so repeated
    // refreshes don't stack several marks.
    if (show && !tab.getChild("recommend")) {
        auto mark = Image::createWithFrame("recommend", "qk.img.dup03");
        tab.addChild(mark, 100);
        mark->setAnchorPoint(1, 1);
        mark->setScale(scale);
        mark->setPosition(tab.rightTopInner() + fromCorner);
    }
    if (DisplayObject* mark = tab.getChild("recommend")) mark->setVisible(show);
}

void MountUI::onUpdateTabs() {
    for (int index = 1; index <= std::ssize(tabs()); ++index) {
        // The cast throws unless the argument holds exactly a MountType, so getTabList() must keep
        // storing kind.sType itself.
        auto type = std::any_cast<MountType>(tab(index).argument);
        setRedPointByPageIndex(index, mountInfo().checkPageNotice(type));
        setRecommend(item(index), MountInfo::checkJinjieRecommend(type));
    }
}

// ---- closing

static void endMountGuide() {
    GuideInfo& guide = guideInfo();
    if (!MountContentUINew::isMountGuide(guide.getCurGuideStep().guideId)) return;
    guide.setCurGuideStep(GUIDE_ID::OVER_GUIDE);
    GuideInterface::continueRunTask();
}

void MountUI::closeGuarded() {
    constexpr int textStopRun = 86018;
    auto leave = [] { uiManager().closeUI(Screen::MountUI); };
    auto* content = page<MountContentUINew>();
    if (content && content->stepUp.run().isOn()) {
        // The run stops before the question appears, so no further attempt is sent while the
        // player decides. Cancelling starts it again through startRun(). Without a run,
        // showLuckClearTips() may take over: if it returns true, leaving is up to the callback it
        // was given.
        content->stepUp.stopRun();
        auto resume = [&stepUp = content->stepUp] {
            // an automatic run must not spend gold that has just been recharged
            if (int why = stepUp.run().interruptedBy()) say(why);
            else stepUp.startRun();
        };
        showTips(scope(), {.text = lang(textStopRun),
                           .title = lang(texts::hint),
                           .key = "mounttip",
                           .confirm = leave,
                           .cancel = resume,
                           .yes = lang(texts::confirm),
                           .no = lang(texts::cancel)});
    } else if (!content || !MountLogic::showLuckClearTips(leave)) {
        leave();
    }
    // Reached on each path, even while a question is still open.
    endMountGuide();
}
