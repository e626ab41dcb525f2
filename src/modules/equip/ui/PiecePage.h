#pragma once

#include "core/base/Panel.h"
#include "core/ui/FightNumber.h"
#include "modules/equip/EquipInfo.h"

// A piece's model on its platform, with its name and the light of its quality: rowOf<PieceStand>(node)
struct PieceStand : Bound {
    Child<Control> model{this, "model"};
    Child<Label> rtName{this, "rtName"};

    void show(int itemTId);  // 0: none

private:
    void showModel(int effectId);
    void showLight(int color);
    int effectId_ = 0, color_ = 0;
};

// A value now and after the improvement: rowOf<GainCard>(node). Pages hide it in forgetPreviousPiece().
struct GainCard : Bound {
    Child<Control> card{this, "."};
    Child<Label> lblType{this, "lblType"}, lblCur{this, "lblCur"};
    Child<Control> ext{this, "ext"};
    Child<Label> lblNext{this, "ext/lblNext"}, lblDt{this, "ext/lblDt"};

    void makePower();               // shows numbers as pictures
    void setHasNext(bool hasNext);  // without a next value, the current one is centred
    void show(std::optional<std::int64_t> now, std::optional<std::int64_t> next);  // if one is missing, changes nothing

private:
    std::optional<FightEffect> power_, nextPower_;
    float shift_ = 0;  // how far the current value is moved to the centre
};

inline std::optional<std::int64_t> powerOf(const EquipDetail* detail) {
    return detail ? std::optional(detail->power) : std::nullopt;
}
void showMaterialCount(Label& label, std::int64_t has, std::int64_t needed);  // 3/5, in green or red
void fadePartIn(Control& part);

// A page beside the list of worn pieces. It is redrawn when another piece is selected or the selected one changes.
class PiecePage : public Panel {
public:
    using Panel::Panel;

protected:
    void beginWith(int pos);  // call it in onShow
    int position() const { return position_; }
    const BagUnit* piece() const;  // nullptr: nothing is worn there
    void showPieceTip() const;

    virtual void showPiece() = 0;
    virtual void forgetPreviousPiece() {}
    // The details of the worn piece, or of an improved one. nullptr until the server has sent them; then showPiece is
    // called again.
    const EquipDetail* detailOf(const BagUnit& unit);

private:
    int position_ = 1;
    std::vector<BagUnit> asked_;  // the units whose details were requested
};
