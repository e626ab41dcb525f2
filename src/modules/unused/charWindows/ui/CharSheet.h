#pragma once
// A character's figure, name, power, attributes and equipment.

#include "core/base/Panel.h"
#include "core/ui/FightNumber.h"
#include "modules/item/ui/WornPieces.h"
#include "protocol/OtherPlayerProtocol.h"

class FigurePortrait;

constexpr float CHAR_INFO_FIGURE_SCALE = 1, CHAR_INFO_UI_FIGURE_FADE_TIME = 0.5f;
constexpr Vec2 CHAR_INFO_FIGURE_POS{0, 0};  // from the middle of its place

class CharSheet : public Bound {
public:
    using OnEquip = Call<void(const BagUnit&, ItemGrid& cell)>;

    void build(Control& root, OnEquip onEquip);
    void showInfo(const OtherPlayerData& who);
    void showEquip(const std::vector<BagUnit>& worn, bool showsZeroStrength) { pieces_.show(worn, showsZeroStrength); }
    void showFigureAction();
    void showEquipAction();  // the cells rise, one after the other

private:
    Child<Label> name{this, "name/namelabel"}, level{this, "name/levellabel"}, vipNumber{this, "name/viplabel"};
    Child<DisplayObject> vip{this, "name/vip"};
    Child<Label> fight{this, "fight/fightlabel"};
    Child<Control> attr{this, "attr"}, equip{this, "equip"}, figure{this, "figure"};
    WornPieces pieces_;
    FightEffect fight_;
    Ref<FigurePortrait> portrait_;
};

// The cell rises into its place and fades in. The delay grows with `order`.
void riseIntoPlace(DisplayObject& cell, int order);
std::string percentText(std::int64_t hundredths);  // 1234: "12.3%"
