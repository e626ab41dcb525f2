#pragma once

#include "core/managers/UIManager.h"

SCREEN(CharUI, std::string pageName);  // "char", "skill", "dress", "title"

// Without a name: the first available page. If the page isn't available, says so and returns null.
Panel* openCharUI(const std::string& pageName = {});
