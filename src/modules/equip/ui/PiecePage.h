#pragma once
// What the four pages share that work on one worn piece.

#include "core/base/Panel.h"
#include "core/ui/FightNumber.h"
#include "modules/equip/EquipInfo.h"

// A piece's model on its platform, in the light of its quality and under its name: rowOf<PieceStand>(node)
struct PieceStand : Bound {
    Child<Control> model{this, "model"};
    Child<Label> rtName{this, "rtName"};

    void show(int itemTId);  // 0: none

private:
    void showModel(int effectId);
    void showLight(int color);
    int effectId_ = 0, color_ = 0;
};

// A value as it is now, and as it will be: rowOf<GainCard>(node). A page hides it for another piece; it comes back with
// that one's values.
struct GainCard : Bound {
    Child<Control> card{this, "."};
    Child<Label> lblType{this, "lblType"}, lblCur{this, "lblCur"};
    Child<Control> ext{this, "ext"};
    Child<Label> lblNext{this, "ext/lblNext"}, lblDt{this, "ext/lblDt"};

    void makePower();               // its numbers are painted
    void setHasNext(bool hasNext);  // without, the present value stands in the middle
    void show(std::optional<std::int64_t> now, std::optional<std::int64_t> next);  // once both are known

private:
    std::optional<FightEffect> power_, nextPower_;
    float shift_ = 0;  // of the present value
};

inline std::optional<std::int64_t> powerOf(const EquipDetail* detail) {
    return detail ? std::optional(detail->power) : std::nullopt;
}
void showMaterialCount(Label& label, std::int64_t has, std::int64_t needed);  // 3/5, green or red
void fadePartIn(Control& part);

// A page beside the list of worn pieces. It follows the player's choice there, and what the server tells of the piece.
class PiecePage : public Panel {
public:
    using Panel::Panel;

protected:
    void beginWith(int pos);  // in onShow
    int position() const { return position_; }
    const BagUnit* piece() const;  // nullptr: nothing is worn there
    void showPieceTip() const;

    virtual void showPiece() = 0;  // all of the page
    virtual void onOtherPiece() {}
    // Of the piece, or of what would become of it; nullptr until the server has told it, and showPiece comes again.
    const EquipDetail* detailOf(const BagUnit& unit);

private:
    int position_ = 1;
    std::vector<BagUnit> asked_;  // the server has been asked for their details
};
