#include "modules/battleScene/frame/LeftPanels.h"

#include "core/Layouts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"

void LeftPanels::add(std::string_view name) {
    auto known = hud().leftPanels.find(name);
    if (known == hud().leftPanels.end() || get(name)) return;
    const Hud::LeftPanel& kind = known->second;
    Ref<Panel> panel = kind.make(loadLayout("ui/" + kind.layout));
    panel->setName(std::string(name));
    slot->addChild(panel);
    panel->show({}, kind.show);
}

void LeftPanels::remove(std::string_view name) {
    Ref<Panel> panel = get(name);
    if (!panel) return;
    panel->hide();
    panel->removeFromParent();
}

void LeftPanels::onHide() {
    for (const auto& [name, kind] : hud().leftPanels) remove(name);
}

bool LeftPanels::replacesTask() const {
    return std::ranges::any_of(hud().leftPanels,
                               [&](auto& known) { return known.second.replacesTask && get(known.first); });
}

void BattleUIInterface::addUIToLayLeftMid(std::string_view name, bool replace) {
    auto* panels = hudPiece<LeftPanels>();
    if (!panels) return;
    if (replace) panels->remove(name);
    panels->add(name);
}

void BattleUIInterface::removeLayLeftMidUI(std::string_view name) {
    if (auto* panels = hudPiece<LeftPanels>()) panels->remove(name);
}

Panel* BattleUIInterface::getLayLeftMidUILoad(std::string_view name) {
    auto* panels = hudPiece<LeftPanels>();
    return panels ? panels->get(name) : nullptr;
}
