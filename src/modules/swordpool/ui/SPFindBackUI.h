#pragma once

#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "modules/swordpool/SwordPoolInfo.h"

namespace Event {
struct PoolRetrievalChange {};
}

// Yesterday's missed experience, which the player can buy back for gold: of one event, or all.
class SPFindBackUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_SCALE; }
    void onShow();

private:
    struct Cell;
    void build() override;
    void updateShow();
    void ask(int eventId, std::int64_t exp, std::int64_t money);
    void onRetrievalChange();
    void greyAll();

    Child<ListView> list{this, "list"};
    Child<Button> findback{this, "findback"};
    Child<Label> findbacktxt{this, "findbacktxt"}, empty{this, "empty"};
    struct Awaited {
        int eventId;  // 0: all
        std::int64_t exp;
    };
    std::optional<Awaited> awaited_;
};
