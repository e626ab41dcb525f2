#pragma once
// For tests that open all screens.

#include "core/frames/TabFrame.h"
#include "core/managers/UIManager.h"
#include "modules/battleScene/TestHud.h"

#include <set>

// All screens that may open while a player is in the game, except `others` and those for developers.
inline std::vector<std::string> screensInPlay(const std::set<std::string>& others = {}) {
    static const std::set<std::string> notInPlay{"LoginUI",  "UpdateUI",       "LoadingUI",
                                                 "ServerUI", "CreatePlayerUI", "reloginUI"};
    std::vector<std::string> names = uiManager().names();
    std::erase_if(names, [&](const std::string& name) {
        return notInPlay.contains(name) || others.contains(name) || name.starts_with("Gallery");
    });
    return names;
}

// Opens each window and its tabs, but of the activity halls only the page that opens first.
template <class Look> void onEachPage(TestHud& game, Look look) {  // look(screen, tab): tabs count from 1
    for (const std::string& name : screensInPlay({"ArenaBattleUI", "BattleUI"})) {
        uiManager().openUI(name, {});
        game.run(1);
        auto* window = dynamic_cast<TabFrame*>(uiManager().getOpenedUI(name));
        const int tabs = window ? int(window->tabs().size()) : 1;
        for (int tab = 1; tab <= tabs; ++tab) {
            auto* frame = dynamic_cast<TabFrame*>(uiManager().getOpenedUI(name));  // null if `look` has closed it
            if (frame) frame->choosePage(tab);
            if (frame) game.run(1);
            if (Panel* screen = uiManager().getOpenedUI(name)) look(*screen, tab);
        }
        for (const std::string& other : uiManager().names())
            if (other != "BattleUI" && uiManager().isUIOpened(other)) uiManager().closeSilently(other);
        game.run(0.3);
    }
}
