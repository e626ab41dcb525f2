/*
 * Registers the keypad as a screen, placed at 640, 360.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/numKeyboard/ui/NumKeyboardUI.h"

static const Feature numKeyboard("numKeyboard", [](Client& client) {
    client.uiManager.add<NumKeyboardUI>(Screen::NumKeyboardUI, {}, {.at = {640, 360}});
});
