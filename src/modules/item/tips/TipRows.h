#pragma once
// The texts of an item's tip. modules/itemTips/TipHeads.h makes its head, and the rows of runes.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"
#include "protocol/ItemProtocol.h"

struct ItemRow;

// All texts are markup.
struct TipHead {
    BagUnit unit;
    std::string name, typeLine, lvLine;
    std::string numLine = {};
    bool isWorn = false, notDestroyable = false;
};

struct TipRow {
    std::string left, right = {};  // `left` may use the whole width and wraps; a long one can overlap `right`
    bool isTitle = false;
    Call<void()> onTap = {};
    friend std::int64_t idOf(const TipRow& row) { return std::int64_t(std::hash<std::string>()(row.left + row.right)); }
};
using TipRows = std::vector<TipRow>;

namespace Tip {

inline constexpr Color dimInk{182, 162, 133}, goodInk{99, 212, 113}, badInk{255, 99, 84};
inline constexpr double smallPicture = 0.8;  // scale of a picture in a line of text

std::string colorCode(int color);                           // "#rrggbb" of a quality
std::string labelled(int title, const std::string& value);  // for the head
std::string attributeName(int key);                         // the number if it has no name
std::string attributeText(const EquipAttribute& attribute);
std::string stars(int strength);             // five stars; each level gives one of them the next colour
std::string expiry(std::int64_t validTime);  // validTime: a point in time, or a number of seconds

std::string nameOfLineEquip(const BagUnit& unit);  // with its step and strength

TipRow title(int text, std::string right = {});
TipRows description(int title, const std::string& markup);
std::string descriptionOf(const ItemRow& item, std::int64_t count);  // for experience, with the amount

// `whole` includes sections that are empty for this piece.
enum class Length { brief, whole };
TipRows equipRows(const EquipDetail& detail, Length length);
TipRows mainAttributeRows(const EquipDetail& detail);  // the first base attribute, and the first one from strength
TipRows stoneRows(const std::vector<int>& holes);

void append(TipRows& rows, TipRows more);

}
