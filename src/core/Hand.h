#pragma once
// Plays like a player, for scripts and tests. Each call runs frames for as long as the action takes in the real game.
//     hand.run("tap right/btnBuy; type 12; drag 100,200 400,200; wait 1; shot a.png")
// Before a tap it waits until the place takes taps (core/base/TapGuard.h); "rush right/btnBuy 2" taps twice anyway.
// A path starts in the front-most screen, or with the name of an open one; "640,360" is a point in the window.

#include "core/base/DisplayObject.h"

#include <functional>
#include <string_view>

class Hand {
public:
    explicit Hand(std::function<void()> frame) : frame_(std::move(frame)) {}

    DisplayObject& find(std::string_view path) const;  // the error of a wrong path names the nodes that exist
    Vec2 place(std::string_view path) const;           // the middle of a node's touch box, or the given place

    void tap(std::string_view path);
    void hold(std::string_view path, double seconds);
    void rush(std::string_view path, int taps = 1);
    void drag(std::string_view from, std::string_view to, double seconds = 0.4);
    void type(std::string_view text);
    void wait(double seconds);
    void open(std::string_view screen);  // "ShopUI honor"; "ShopUI" alone uses the example of UIManager.h
    // The node that a tap there reaches, and the class of its screen: "WelfareHallUI/page:monthCard/btnBuy, of
    // MonthCardUI".
    std::string what(std::string_view path) const;

    void run(std::string_view script);
    // The script commands of these names.
    std::function<void(const std::string& file)> shot;
    std::function<void(std::string_view words)> server;
    std::function<void()> restart;

private:
    void runCommand(std::string_view command);
    void waitForScene();                       // waits until the scene takes the next touch
    Vec2 waitForPlace(std::string_view path);  // also waits until the place takes taps
    void press(Vec2 at, double seconds);

    std::function<void()> frame_;
};

void requireScreen(const std::string& name);  // throws if there is no such screen, and names the most similar one
