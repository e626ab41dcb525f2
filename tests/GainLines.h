/*
 * Collects texts from the message layer, only of children whose names start with "msg"; the
 * "centerMsg" ones belong to TestClient::said().
 */
#pragma once

#include "core/scene/MainScene.h"
#include "core/ui/RichText.h"

// The oldest line first.
inline std::vector<std::string> gainLines() {
    std::vector<std::string> lines;
    mainScene().messageLayer().eachChild([&](DisplayObject& line) {
        if (!line.getName().starts_with("msg")) return;
        lines.push_back(dynamic_cast<RichText&>(*static_cast<Control&>(line).getChild("text")).getString());
    });
    return lines;
}
