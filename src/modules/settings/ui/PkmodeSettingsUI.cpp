/*
 * Lists the five attack modes, marks the present one and asks the server for another when it is
 * tapped. The mark follows the player's data and not the tap, so it moves when the changed mode
 * arrives.
 */
#include "modules/settings/ui/PkmodeSettingsUI.h"

#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/settings/Settings.h"
#include "protocol/NoticeProtocol.h"
#include "protocol/PlayerProtocol.h"

static constexpr PkMode offeredModes[] = {PK_MODE_PEACE, PK_MODE_GUILD, PK_MODE_ALL, PK_MODE_EVIL, PK_MODE_UNION};

struct PkModeLine : Bound {
    Child<Button> button{this, "."};
    Child<DisplayObject> select{this, "select"};
};

void PkmodeSettingsUI::initLayout() {
    Panel::initLayout();
    panel->anchorToLeftTop();
}

void PkmodeSettingsUI::onShow() {
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::pkMode)) showModes();
    });
    showModes();
}

// The panel stays open until the server has changed the mode.
void PkmodeSettingsUI::showModes() {
    int number = 0;
    for (PkMode mode : offeredModes) {
        // The children are numbered from 1 in the order of offeredModes, so mode1 is peace and
        // mode5 union; a new mode needs its own child in the layout.
        PkModeLine& line = rowOf<PkModeLine>(*panel->getChild("mode" + std::to_string(++number)));
        line.button->setString(Settings::getPkModeName(mode));
        line.select->setVisible(mode == master().attributes().pkMode);
        line.button->onClick = [this, mode] {
            // The mode is read at the time of the tap, since it may have changed after the line
            // was filled.
            if (mode == master().attributes().pkMode) return closeUI();
            network().sendMsg(CS_PLAYER_CHANGE_PK_MODE{mode}, [] { uiManager().closeUI(Screen::PkmodeSettingsUI); });
        };
    }
}
