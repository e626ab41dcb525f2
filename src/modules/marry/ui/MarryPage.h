#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/Ids.h"

class MarryMainUI;

// One of the two who are to marry, or have.
struct MarryPartner {
    PlayerId id{};  // None: nobody is chosen yet
    std::string name;
    int avatar = 0;
};

// A page of the marriage window. It keeps what the player has chosen on it for as long as the window is open.
class MarryPage : public Bound {
public:
    explicit MarryPage(MarryMainUI& window) : window(window) {}
    virtual ~MarryPage() = default;

    virtual void build() = 0;
    virtual void onShow() = 0;

    Child<Control> node{this, "."};
    Scope shown;  // what it listens to ends when another page comes

protected:
    MarryMainUI& window;

    static constexpr int textNoTarget = 100337;
    static bool isMan();  // the player
    static void showOwnHead(Image& head);
    static void showPartnerHead(Image& head, int avatar);
};
