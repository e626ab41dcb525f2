#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/Ids.h"

class MarryMainUI;

// The player or his partner.
struct MarryPartner {
    PlayerId id{};  // None: nobody is chosen yet
    std::string name;
    int avatar = 0;
};

// A page of the marriage window. It keeps the player's choices until the window closes.
class MarryPage : public Bound {
public:
    explicit MarryPage(MarryMainUI& window) : window(window) {}
    virtual ~MarryPage() = default;

    virtual void build() = 0;
    virtual void onShow() = 0;

    Child<Control> node{this, "."};
    Scope shown;  // ends the page's listeners when the page is hidden

protected:
    MarryMainUI& window;

    static constexpr int textNoTarget = 100337;
    static bool isMan();
    static void showOwnHead(Image& head);
    static void showPartnerHead(Image& head, int avatar);
};
