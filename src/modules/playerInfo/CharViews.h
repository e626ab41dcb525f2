#pragma once
// Pieces of the pages that show a character, the player's own or another's. Their layouts are in sheet.layout.

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/item/ui/WornPieces.h"
#include "protocol/OtherPlayerProtocol.h"

// Fades the node in: at once for index 1, later for each higher index.
void runLoadEffect(DisplayObject& node, int index);

// Fills a list's heading, and its rows "att1", "att2" ...
void showBaseAtt(Control& list, const OtherPlayerData& who);
void showSpecialAtt(Control& list, const OtherPlayerData& who);
void showOtherAtt(Control& list, const OtherPlayerData& who);

// Name, faction, level and VIP level, and the eight worn pieces.
class WornPanel : public Bound {
public:
    void build(Control& bottom, Call<void(const BagUnit&)> onPiece);
    void showName(const OtherPlayerData& who);
    void showEquip(const std::vector<BagUnit>& worn, bool fadesIn);

private:
    Child<Control> name{this, "name"};
    Child<Label> lblName{this, "name/lblName"}, playerlv{this, "playerlv"}, viplv{this, "viplv"};
    Child<Image> imgCampSign{this, "name/imgCampSign"};
    WornPieces pieces_;
};
