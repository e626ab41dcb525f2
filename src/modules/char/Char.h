#pragma once

#include "core/managers/UIManager.h"

#include <optional>

// pageName: "char", "skill", "dress", "title". chosen: the SkillType or the costume that the page selects
SCREEN(CharUI, std::string pageName, std::optional<int> chosen);

// Without a name: the first available page. If the page isn't available, says so and returns null.
Panel* openCharUI(const std::string& pageName = {}, std::optional<int> chosen = {});
