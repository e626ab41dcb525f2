#pragma once

#include "core/ui/FightNumber.h"
#include "core/ui/Image.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "modules/item/Tips.h"
#include "modules/item/tips/TipRows.h"
#include "modules/item/ui/ItemGrid.h"

namespace Event {
// One of the player's own offers on the market was sold or withdrawn.
struct OfferGone {
    std::int64_t saleId;
};
}

// An item as the bag and most tips show it: head, power, rows that scroll, and a foot for the owner's buttons. In
// layouts it is called `itemcard`. To fill it:
//     card->showHead(Tip::headOf(unit));
//     card->showRows(Tip::runeRows(unit));
//     card->setHeight(card->wantedHeight());
class ItemCard : public Control, public Bound {
public:
    using Control::Control;
    std::string_view uiType() const override { return "ItemCard"; }

    void showHead(const TipHead& head);
    void showPower(std::optional<std::int64_t> power);  // nullopt: hides it
    void showRows(TipRows rows);
    void showFoot(bool on) { foot->setVisible(on); }
    // For a foot with a `buybox`: shows the price, and the button to buy or withdraw the offer. False for other
    // kinds of tips. The tip closes when the request is sent, or on OfferGone.
    bool showOffer(EquipTipType tipType, const TipOffer& offer, Panel& tip);

    float wantedHeight() const;    // for all its rows, limited by the window
    void setHeight(float height);  // the middle stays in place

    static constexpr float marketHeight = 471;  // as a part of the market's screen

private:
    struct Row;
    void init() override;
    float heightWithoutRows() const;
    void onOfferGone(const Event::OfferGone& gone);

    Child<DisplayObject> bg{this, "bg"}, wearFlag{this, "head/wearFlag"};
    Child<Label> notDestory{this, "head/notDestory"};
    Child<Control> head{this, "head"}, power{this, "power"}, foot{this, "foot"};
    Child<Image> quality{this, "head/quality"};
    Child<ItemGrid> grid{this, "head/grid"};
    Child<RichText> name{this, "head/name"}, typeLine{this, "head/typeLine"}, lvLine{this, "head/lvLine"};
    Child<RichText> numLine{this, "head/numLine"};
    Child<ListView> attList{this, "attList"};
    FightEffect fight_;
    float rowsHeight_ = 0;
    std::int64_t saleId_ = 0;
    Panel* tip_ = nullptr;  // set by showOffer()
};
