#pragma once
// The character window.

#include "core/managers/UIManager.h"

SCREEN(CharUI, std::string pageName);  // "char", "skill", "dress", "title"

// Without a name it opens the first available page. If the page is closed, tells the player and returns null.
Panel* openCharUI(const std::string& pageName = {});
