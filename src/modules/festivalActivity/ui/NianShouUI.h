#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/festivalActivity/NianShou.h"
#include "modules/item/ui/ItemGrid.h"

// The new-year beast: when and where it appears, and its awards.
class NianShouUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void showAwards();
    void showHours();
    void showModel();
    void showTimes();
    void showPlaces();
    void onMapList(const Event::NianshouMapListRefresh& event);
    void goToPlace(int mapId) const;

    Child<Label> restTime{this, "countTime/time"};
    Child<Label> fight{this, "bottom/countTime02/count"}, fightTime{this, "bottom/countTime02/time"};  // a countdown
    Child<Control> award{this, "bottom/award"}, openTime{this, "openTime"}, model{this, "model"};
    Child<Button> btnGo{this, "bottom/btnGo"}, help{this, "help"};

    std::vector<BeastMap> mapList_;
    bool isMapListKnown_ = false;  // the server has sent the number of beasts on each map
    int modelId_ = 0;
    bool clickFlag_ = false;  // the player has asked to be taken to a beast
};
