#pragma once

#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/HudPiece.h"

// The small bars above the chat. They stay when the main screen's groups slide out.
class IconBars : public HudPiece {
public:
    using Kind = BattleUIInterface::IconBar;
    void build() override;
    void onHide() override;

    void show(Kind kind, Ref<Control> bar);
    void hide(Kind kind);
    Control* get(Kind kind) const { return bars_[std::size_t(kind)].get(); }

private:
    void sortIcons();
    void refreshTreasureIcon();

    std::array<Ref<Control>, 3> bars_;
};
