/*
 * Registers both windows of the line equipment with the client's UI manager: the refining window
 * as a full screen, and the equipment window, which is marked as unused.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/mount/equipment/MountEquipUI.h"
#include "modules/mount/equipment/MountRefineUI.h"

static const Feature lineEquipment("lineEquipment", [](Client& client) {
    constexpr int saddle = 11010001;
    client.uiManager.add<MountRefineUI>(Screen::MountRefineUI, {.layout = MountRefineUI::layout, .isFullScreen = true},
                                        {TYPE_ZQ, 1});
    client.uiManager.add<MountEquipUI>(Screen::MountEquipUI, {.layout = "mount/MountEquipUISkin", .isUnused = true}, 0,
                                       saddle);
});
