/*
 * Stores what features add to the main screen and dispatches an event after a change of buttons,
 * badges or message icons, so that the screen can follow.
 */
#include "modules/battleScene/Hud.h"

#include "core/Kept.h"

Hud& hud() { return kept<Hud>(); }

void Hud::addButton(FUNCBTNDEFINE btnId, HudButton button) {
    // try_emplace leaves an existing entry as it is, so a second feature can't silently replace
    // the first one's button.
    bool isNew = buttons.try_emplace(btnId, std::move(button)).second;
    require(isNew, "two features add button " + std::to_string(int(btnId)));
    refreshButtons();
}

void Hud::addBadge(FUNCBTNDEFINE btnId, std::string badge) {
    buttonBadges[btnId].push_back(std::move(badge));
    refreshButtons();
}

void Hud::refreshButtons() { eventBus().dispatch(Event::HudButtonsChange{}); }

void Hud::showMessageIcon(MessageIcon icon, bool on, bool withSound) {
    // The event doesn't say on or off, so the set must be up to date before it goes out.
    if (on) shownMessages.insert(icon);
    else shownMessages.erase(icon);
    eventBus().dispatch(Event::MessageIconChange{icon, withSound});
}
