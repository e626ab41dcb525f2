#pragma once
// The character window.

#include "core/managers/UIManager.h"

SCREEN(CharUI, std::string pageName);  // "char", "skill", "dress", "title"

// Without a name: the first page that is open. Nullptr, and the player is told, where it is closed.
Panel* openCharUI(const std::string& pageName = {});
