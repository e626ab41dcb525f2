/*
 * Shows the next function on the main screen and moves the preview along with the panel above it.
 * Events lead to updateFuncNotice, which decides whether a preview is due and fills it in.
 * Separately, a timer calls noticeUpdate, which acts only for a short while after startFollowing.
 * Whatever moves the panels must therefore lead to startFollowing, or the preview stays where it
 * was.
 */
#include "modules/funcNotice/ui/FuncNoticUIManager.h"

#include "config/DupRow.h"
#include "core/frames/TracePanel.h"
#include "core/ui/Effects.h"
#include "core/ui/SharedEffects.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/LeftPanels.h"
#include "modules/battleScene/frame/Placement.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupTeam.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/Portrait.h"
#include "modules/playHall/PlayHall.h"
#include "qkgame/SceneEvents.h"

// In seconds. The 1.5 s set by startFollowing give about 50 steps.
static constexpr double followTick = 0.03;

void FuncNoticUIManager::build() {
    makeHudButton(*preshow,
                  [this] { uiManager().openUI(Screen::FunctionNoticeTipUI, funcnotice->getPositionX(), {}); });
    listen<Event::FuncNoticeUpdate, Event::ActivityDataRefresh, Event::ClosedEntryUpdate>(
        &FuncNoticUIManager::updateFuncNotice);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        // The level decides both whether the preview is due and which condition it names.
        if (update.changed(&PlayerData::level)) updateFuncNotice();
    });
    listen<Event::FuncnoticeRefresh, Event::MapChangeEnd>(&FuncNoticUIManager::startFollowing);
    every(followTick, [this] { noticeUpdate(); });
}

void FuncNoticUIManager::updateFuncNotice() {
    const FuncNoticeInfo& next = kept<FuncNoticeInfo>();
    const FunctionNoticeRow* row = next.getResInfo();
    bool isDue = row && FuncNoticeDefine::isFuncNoticeLvEnough() && !master().isClosedEntry(ENTRY_FUNCTION_NOTICE);
    Placement::of(*leftnotice).hide(Hidden::notNeeded, !isDue);
    if (!isDue) {
        // Forgetting the icon makes showPreview run again when the preview returns, even for the
        // same function.
        lastIcon_ = -1;
        return;
    }
    startFollowing();
    btntxt->setString(next.getFuncOpenCond());
    nametxt->setString(row->function_name);
    // The texts are cheap to set on each update, but the picture or model is rebuilt only for
    // another icon. Otherwise each level gained would load it again and replay the effect.
    if (lastIcon_ != row->function_icon) {
        lastIcon_ = row->function_icon;
        showPreview(*row);
    }
}

void FuncNoticUIManager::showPreview(const FunctionNoticeRow& row) {
    showcase->removeAllChildren();
    plantform->setVisible(row.res_type == NOTICE_MODEL);
    if (row.res_type == NOTICE_PICTURE) {
        showPicture(*showcase, "ui/icon/feature/" + std::to_string(row.function_icon) + ".png");
    } else {
        // The model is fitted when it has loaded, since its size may not be known before.
        EffectCallbacks callbacks{.onLoaded = [this](EffectAnimation& model) { fitInto(*showcase, model); }};
        showcase
            ->add(EffectManager::createEffectById("funcNoticeAni", row.function_icon, ResourceLoader::PRIORITY_UI,
                                                  callbacks))
            ->playAnimation(Loop::yes);
    }
    createAutoreleaseEffect(*funcnotice, effects::awakened, "effectName");
}

// What the preview takes from the panel above. With fades set, isVisible is ignored and the
// opacity counts instead.
struct Followed {
    const DisplayObject* node;
    bool fades = false;  // the preview copies the node's opacity
    bool isVisible = true;
};

// Gives nullptr both for a window that isn't open and for one without such a node.
static const DisplayObject* panelOf(auto screen, const char* node) {
    Panel* open = uiManager().getOpenedUI(screen);
    return open ? open->find(node) : nullptr;
}

static bool isInTower() {
    return Dup::getDupType(Dup::getDupIdByMapId(master().getCurMapId()).value_or(0)) == DupType::STRESS;
}

// The panel that the preview follows. Without another panel, that is the quests, and the preview is hidden with them.
static Followed followedPanel(const Control& quests) {
    // The order decides: an open trace panel goes before the quests, which are the fallback and
    // need no window.
    if (auto* trace = panelOf(Screen::DupTraceUI, "tracePanel")) return {trace, isInTower()};
    if (auto* trace = panelOf(Screen::DupMultPlyerTraceUI, "passCondition")) return {trace};
    bool hidden = BattleUIInterface::isHidden(BattleUIInterface::Area::task);
    // If the left panels take the place of the hidden quests, the preview fades with the quest
    // node. If the quests are merely hidden, it disappears with them.
    return {&quests, hidden && hudPiece<LeftPanels>()->replacesTask(), !hidden};
}

void FuncNoticUIManager::noticeUpdate() {
    if (secondsToFollow_ <= 0) return;
    secondsToFollow_ -= followTick;
    Followed panel = followedPanel(*task);
    // The preview goes no further left than the width of the quest panel and never right of 0.
    // With a width of 240, a panel at -300 puts it at -240, and one at 15 puts it at 0.
    funcnotice->setPositionX(std::clamp(panel.node->getPositionX(), -task->getContentSize().width, 0.0f));
    funcnotice->setOpacity(panel.fades ? panel.node->getOpacity() : 255);
    // During a fade the visibility stays as it was.
    if (!panel.fades) funcnotice->setVisible(panel.isVisible);
}
