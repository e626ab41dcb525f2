/*
 * Creates and removes the activity panels registered in hud().leftPanels and lets the corner
 * panels take turns with the quests. refresh() compares the registry with what is in the slot;
 * add() and remove() do the work, and turnTo() makes each change of front. front_ is null while
 * the quests are in front, and before_ remembers whom a newly opened panel has displaced. Each
 * turn also places the turn button and checks whether a feature hides the quests.
 */
#include "modules/battleScene/frame/LeftPanels.h"

#include "core/Layouts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/frame/Groups.h"
#include "modules/battleScene/frame/Placement.h"
#include "modules/master/Master.h"
#include "qkgame/SceneEvents.h"

static constexpr double turnSeconds = 0.15;

void LeftPanels::build() {
    listen<Event::HudGroupsChange>([this](auto&) { hidePanelsWithQuests(); });
    listen<Event::MainSceneHideLeftView>([this](const Event::MainSceneHideLeftView& view) {
        if (view.isVisible) turnTo(nullptr);
    });
    listen<Event::TaskTraceZoomAct>([this](const Event::TaskTraceZoomAct& zoom) {
        areQuestsFolded_ = !zoom.isShow;
        placeTurnButton(Motion::animated);
    });
    listen<Event::MapChangeEnd, Event::LeftPanelsChange, Event::ClosedEntryUpdate>(&LeftPanels::refresh);
}

void LeftPanels::refresh() {
    for (const auto& [name, kind] : hud().leftPanels) {
        // Without this test a panel is not managed here; it comes and goes by name, through
        // addUIToLayLeftMid().
        if (!kind.belongs) continue;
        if (kind.belongs()) add(name);
        else remove(name);
    }
}

void LeftPanels::add(std::string_view name) {
    auto* known = findIn(hud().leftPanels, name);
    if (!known || get(name)) return;
    const Hud::LeftPanel& kind = *known;
    Ref<Panel> panel = kind.make(loadLayout("ui/" + kind.layout));
    // get() finds a panel by this name, which is also compared with chosen_.
    panel->setName(std::string(name));
    slot->addChild(panel);
    panel->show({}, kind.show);
    auto* corner = dynamic_cast<CornerPanel*>(panel.get());
    if (!corner) return;
    CornerPanel* last = front_.get();
    // The player's choice stays in front, so the new panel only joins the turns.
    if (last && last->getName() == chosen_) return placeTurnButton(Motion::none);
    turnTo(corner);
    // After turnTo(), which clears before_. If B opens over A, A is remembered and returns when B
    // closes.
    before_ = last;
}

void LeftPanels::choose(std::string_view name) {
    // Kept even if the panel does not exist yet; once it is added, later panels no longer displace
    // it.
    chosen_ = name;
    if (auto* corner = dynamic_cast<CornerPanel*>(get(name))) turnTo(corner);
}

void LeftPanels::remove(std::string_view name) {
    Ref<Panel> panel = get(name);
    if (!panel) return;
    // Forgotten first, so that the turn below cannot bring back the panel that is being removed.
    // The Ref keeps the panel alive until the end.
    if (panel.get() == before_.get()) before_ = nullptr;
    if (panel.get() == front_.get()) turnTo(before_.get());
    panel->hide();
    panel->removeFromParent();
    // Only now is the panel out of the slot, so the button goes to one that remains.
    placeTurnButton(Motion::none);
}

void LeftPanels::onHide() {
    for (const auto& [name, kind] : hud().leftPanels) remove(name);
}

bool LeftPanels::replacesTask() const {
    return std::ranges::any_of(hud().leftPanels,
                               [&](auto& known) { return known.second.replacesTask && get(known.first); });
}

// ---- taking turns with the quests

std::vector<CornerPanel*> LeftPanels::cornerPanels() const {
    std::vector<CornerPanel*> panels;
    slot->eachChild([&](DisplayObject& panel) {
        if (auto* corner = dynamic_cast<CornerPanel*>(&panel)) panels.push_back(corner);
    });
    return panels;
}

void LeftPanels::turnTo(CornerPanel* panel) {
    CornerPanel* last = front_.get();
    // Forgotten even if the panel is already in front: asking for it again makes it stay on its
    // own account.
    before_ = nullptr;
    if (panel == last) return;
    front_ = panel;
    if (last) last->stepBack();
    if (panel) panel->comeForward();

    // The quests must be visible while they slide.
    Placement& place = Placement::of(*quests);
    if (!panel) place.hide(Hidden::behindPanel, false);
    if (!panel) eventBus().dispatch(Event::TaskTraceZoomShow{});
    else if (!last) eventBus().dispatch(Event::TaskTraceZoomHide{});
    // The timer reads front_ when it fires, not now. If the quests have come back within the 0.15
    // seconds, it does not hide them.
    turning_ = after(turnSeconds, [this, &place] { place.hide(Hidden::behindPanel, bool(front_)); });
    hidePanelsWithQuests();
    placeTurnButton(Motion::animated);
    eventBus().dispatch(Event::FuncnoticeRefresh{});
}

void LeftPanels::giveWay(CornerPanel& panel) {
    if (&panel == before_.get()) before_ = nullptr;
    if (&panel == front_.get()) turnTo(before_.get());
}

void LeftPanels::turnPage() {
    // A tap during a turn is ignored, so the slides do not overlap.
    if (turning_ && !turning_->dead()) return;
    // Paging ends the earlier choice; panels that open later may come forward again.
    chosen_.clear();
    std::vector<CornerPanel*> panels = cornerPanels();
    std::size_t next = front_ ? std::size_t(placeIn(panels, front_.get())) : 0;
    turnTo(next < panels.size() ? panels[next] : nullptr);
}

// Each panel has this button in its layout. Only one of them shows.
void LeftPanels::placeTurnButton(Motion how) {
    std::vector<CornerPanel*> panels = cornerPanels();
    if (panels.empty()) return;
    // While the quests are in front, the first panel lends its button, which then follows the
    // folding of the quests.
    CornerPanel* shown = front_ ? front_.get() : panels.front();
    for (CornerPanel* panel : panels) panel->change_->setVisible(panel == shown);
    shown->placeButton(front_ ? !shown->isSlidIn() : areQuestsFolded_, how);
}

// A feature that hides the quests needs their place, so the panels there are hidden, too.
void LeftPanels::hidePanelsWithQuests() {
    // Asks only for the byFeature reason. Quests hidden behind a panel do not count, or the panel
    // in front would hide itself.
    bool isPlaceTaken = BattleUIInterface::isHidden(BattleUIInterface::Area::task);
    for (CornerPanel* panel : cornerPanels()) panel->setVisible(!isPlaceTaken);
}

Control* BattleUIInterface::getTurnButton() {
    auto* panels = hudPiece<LeftPanels>();
    return panels ? panels->turnButton() : nullptr;
}

void BattleUIInterface::addUIToLayLeftMid(std::string_view name, bool replace) {
    auto* panels = hudPiece<LeftPanels>();
    if (!panels) return;
    // Without the removal, add() would find the name and keep the old panel.
    if (replace) panels->remove(name);
    panels->add(name);
}

void BattleUIInterface::choosePanel(std::string_view name) {
    if (auto* panels = hudPiece<LeftPanels>()) panels->choose(name);
}

Panel* BattleUIInterface::getLayLeftMidUILoad(std::string_view name) {
    auto* panels = hudPiece<LeftPanels>();
    return panels ? panels->get(name) : nullptr;
}
