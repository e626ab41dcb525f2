/*
 * Shows copies of function buttons in a box, either as a menu of one group or as a single
 * reminder. The static functions open the panel; showTipsMenu() first picks the next icon, which
 * onShow() and refresh() then read back from the state kept for the login. refresh() filters the
 * icons, rebuilds the box if the list changed, and closes it if nothing is left. The copies are
 * made from the skins of the main screen's buttons, so FunctionButtons has to exist while icons
 * are added.
 */
#include "modules/battleScene/entries/RightupClassifyActivityUI.h"

#include "core/base/Stage.h"
#include "core/dialogs/Popup.h"
#include "core/ui/Pieces.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/entries/ButtonFace.h"
#include "modules/battleScene/entries/FunctionButtons.h"
#include "modules/battleScene/entries/RightIconArea.h"
#include "modules/battleScene/frame/Placement.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr float XOFFSET = 85, YOFFSET = 84, margin = 12;
static constexpr int LINEMAXNUM = 10;
static constexpr int levelForTips = 48;

// The icon that was last shown as a reminder.
struct IconTipsTurn : NewAtLogin {
    FUNCBTNDEFINE btnId = FUNCBTNDEFINE::NONE;
};

static bool isOffered(FUNCBTNDEFINE btnId) {
    auto* buttons = hudPiece<FunctionButtons>();
    // The node is required as well, because addIcons() reads its skin.
    return buttons && buttons->isOffered(btnId) && buttons->node(btnId);
}

static bool staysAsReminder(FUNCBTNDEFINE btnId) {
    auto* button = findIn(hud().buttons, btnId);
    return button && button->staysAsReminder && button->staysAsReminder();
}

static bool mayBeTip(FUNCBTNDEFINE btnId, FUNCBTNDEFINE current) {
    if (!isOffered(btnId)) return false;
    // The first-charge gift depends only on the map, neither on the level nor on the current
    // reminder.
    if (btnId == FUNCBTNDEFINE::FIRSTCHARGEGIFT) {
        return currentMapType() != BattleDefine::MAP_TYPE_CROSS_MUL_DUPLICATE;
    }
    // While the current reminder asks to stay, no function but the first-charge gift qualifies.
    return master().attributes().level >= levelForTips && !staysAsReminder(current);
}

static FuncButtons nextReminder() {
    FUNCBTNDEFINE& current = kept<IconTipsTurn>().btnId;
    FuncButtons tips = FuncOpenDefine::CLASSIFY(BtnGroup::ICON_TIPS);
    std::erase_if(tips, [&](FUNCBTNDEFINE btnId) { return !mayBeTip(btnId, current); });
    // The search continues after the last reminder and wraps around. With A, B and C eligible, B
    // is followed by C, and C by A. If the last one is no longer eligible, the turn starts at A.
    auto next = std::ranges::find(tips, current);
    if (next != tips.end()) ++next;
    if (next == tips.end()) next = tips.begin();
    // The choice is stored through the reference, where refresh() finds it. An empty list resets
    // it, so the next turn starts from the beginning.
    current = tips.empty() ? FUNCBTNDEFINE::NONE : *next;
    return tips.empty() ? FuncButtons{} : FuncButtons{current};
}

void RightupClassifyActivityUI::showMenu(Vec2 upperRight, BtnGroup group) {
    close();
    uiManager().openUI(Screen::RightupClassifyActivityUI, group, upperRight);
}

// Drawn below open windows, like the main screen.
void RightupClassifyActivityUI::showTipsMenu() {
    close();
    FuncButtons tip = nextReminder();
    if (tip.empty()) return;
    auto* area = hudPiece<RightIconArea>();
    auto corner = uiManager().getCachedUI(Screen::BattleUI)->find("topright");
    float slidOut =
        Placement::of(*corner).offset(Offset::shrink).x;  // how far the corner still has to slide to its place
    // Subtracting the remaining slide gives the corner's final edge even in mid-animation. An edge
    // at 1400 with 200 still to go and the radar hidden gives 1400 - 200 - 20 = 1180.
    float right = corner->getBoundingBox().maxX() - slidOut - (area->isRadarShown() ? RadarPlace::slidesBy : 20);
    Vec2 upperRight{right, stage().height() - 100};
    uiManager().openUI(Screen::RightupClassifyActivityUI, BtnGroup::ICON_TIPS, upperRight)->setZOrder(-1);
}

void RightupClassifyActivityUI::close() { uiManager().closeSilently(Screen::RightupClassifyActivityUI); }

void RightupClassifyActivityUI::moveAside(float by, float seconds) {
    if (auto* open = uiManager().opened<RightupClassifyActivityUI>())
        open->content->runAction(engine::moveBy(seconds, {by, 0}));
}

void RightupClassifyActivityUI::onShow(BtnGroup group, Vec2 upperRight) {
    group_ = group;
    upperRight_ = upperRight;
    // An empty list makes refresh() build the box even if the same icons were shown last time.
    shown_.clear();
    // Only a menu follows changes of the functions; a reminder keeps its icon until it is closed
    // or replaced.
    if (!isTips())
        listen<Event::NotifyNewFuncOpen, Event::ClosedEntryUpdate, Event::HudButtonsChange>(
            &RightupClassifyActivityUI::refresh);
    refresh();
}

void RightupClassifyActivityUI::refresh() {
    FuncButtons btnIds = isTips() ? FuncButtons{kept<IconTipsTurn>().btnId} : FuncOpenDefine::CLASSIFY(group_);
    std::erase_if(btnIds, [](FUNCBTNDEFINE btnId) { return !isOffered(btnId); });
    if (btnIds.empty()) return closeUI();
    // An unchanged list returns early, which spares the icons a rebuild and the box a new
    // placement.
    if (btnIds == shown_) return;
    // The old icons are found by their skin's name, so this has to happen before shown_ is
    // replaced.
    for (FUNCBTNDEFINE gone : shown_)
        content->removeChildByName(hudPiece<FunctionButtons>()->node(gone)->getSkin()->name);
    shown_ = btnIds;
    addIcons(btnIds);
    Size size = content->getContentSize();
    // The size depends on the number of icons and is known only after addIcons(). Subtracting it
    // makes the box extend to the left and downwards from its upper right corner.
    placeInWindow(*content, upperRight_ - Vec2{size.width, size.height});
    itembg->setVisible(!isTips());
    content->isClickThrough = isTips();
    if (!isTips()) return eventBus().dispatch(Event::FoldedIconsShown{*content});
    content->setOpacity(0);
    content->runAction(engine::fadeIn(0.3f));
}

void RightupClassifyActivityUI::addIcons(const FuncButtons& btnIds) {
    int count = std::max(1, int(btnIds.size())), lastLine = (count - 1) / LINEMAXNUM;
    // Twelve icons need two lines: the width is 10 * 85 + 24 = 874 and the height 2 * 84 + 15 =
    // 183.
    Size size{float(std::min(count, LINEMAXNUM)) * XOFFSET + 2 * margin, float(lastLine + 1) * YOFFSET + 15};
    content->setContentSize(size);
    fitBackground(*itembg, size);
    for (int i = 0; i < int(btnIds.size()); ++i) {
        FUNCBTNDEFINE btnId = btnIds[std::size_t(i)];
        const Skin& record = hudPiece<FunctionButtons>()->node(btnId)->getSkin();
        // A child that already has this name goes first, so that a later removal by name meets the
        // right icon.
        content->removeChildByName(record->name);
        Ref<Button> icon = content->add(create<Button>(record));
        icon->setVisible(true);
        // Lines fill from the top while y grows upwards. Of twelve icons, the first stands at
        // (54.5, 133) and the last, second in the lower line, at (139.5, 49).
        icon->setPosition((float(i % LINEMAXNUM) + 0.5f) * XOFFSET + margin,
                          (float(lastLine - i / LINEMAXNUM) + 0.5f) * YOFFSET + 7);
        showButtonFace(*icon, btnId);
        makeHudButton(*icon, [this, btnId] { onIconClick(btnId); });
        // The event names this copy as its target, since the main screen's own button isn't the
        // one shown here.
        if (btnId == FUNCBTNDEFINE::FIRSTCHARGEGIFT)
            eventBus().dispatch(Event::RefreshFirstChargeShow{.target = icon.get()});
    }
}

void RightupClassifyActivityUI::onIconClick(FUNCBTNDEFINE btnId) {
    // A menu closes before the function opens, while a reminder stays. openFunction() needs only
    // the number, nothing of the panel.
    if (!isTips()) close();
    openFunction(btnId);
}
