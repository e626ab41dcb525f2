/*
 * Opens the main screen in a test world and lets tests look up, read and press its nodes by paths
 * below "BattleUI/". A separate helper lists the buttons a player could press, leaving out hidden
 * ones and those outside the window.
 */
#pragma once

#include "core/base/Stage.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "tests/TestWorld.h"

// The middle decides: a button that is half outside still counts while its centre lies inside.
inline bool isInWindow(const DisplayObject& node) {
    Vec2 middle = node.convertToWorldSpace(node.centerInner());
    return middle.x > 0 && middle.y > 0 && middle.x < stage().width() && middle.y < stage().height();
}

// The paths of all buttons that can be pressed in a screen.
inline std::vector<std::string> buttonsIn(DisplayObject& node, const std::string& path) {
    if (!node.isVisible()) return {};
    // The search ends at a button, even at one outside the window, so nodes inside a button are
    // not listed.
    if (dynamic_cast<Button*>(&node)) return isInWindow(node) ? std::vector{path} : std::vector<std::string>();
    std::vector<std::string> paths;
    if (auto* parent = dynamic_cast<Control*>(&node)) {
        parent->eachChild([&](DisplayObject& child) {
            std::ranges::copy(buttonsIn(child, path + "/" + child.getName()), std::back_inserter(paths));
        });
    }
    return paths;
}

class TestHud : public TestWorld {
public:
    explicit TestHud(int level = server::Game::testPlayerLevel, const std::string& file = ":memory:")
        : TestWorld(level, file) {
        BattleUIInterface::openBattleUI();
        run(0.1);
    }

    void goToTheWild() { goTo(village, {400, 810}); }  // away from the safe village square

    template <class Widget = Control> Widget& node(const std::string& path) const {
        // A cast to a reference throws if the node has another type, so a wrong Widget can't go
        // unnoticed.
        return dynamic_cast<Widget&>(hand.find("BattleUI/" + path));
    }
    bool shows(const std::string& path) const { return hand.find("BattleUI/" + path).isShown(); }
    std::string read(const std::string& path) const { return text("BattleUI/" + path); }
    void press(const std::string& path) { hand.tap("BattleUI/" + path); }

    std::vector<FUNCBTNDEFINE> opened;  // tapped buttons that addAllButtons() has added
    // Buttons that a feature has added keep their own action. The new ones hold `this`, so they
    // must not be pressed after this object is gone. Writing to the map directly needs only one
    // refresh, at the end.
    void addAllButtons() {
        for (const BtnInfo& info : FuncOpenDefine::BTNINFOCNF()) {
            FUNCBTNDEFINE btnId = info.finalPosIndex;
            if (!hud().buttons.contains(btnId))
                hud().buttons[btnId] = {.open = [this, btnId] { opened.push_back(btnId); }};
        }
        hud().refreshButtons();
    }
};
