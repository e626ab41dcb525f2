#pragma once
// What is said of an item on its card, in the bag and in all tips: the head, and rows below it. Heads, and the rows of
// runes, are in modules/itemTips/CardTexts.h.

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
    std::string left, right = {};  // without a right half it has the whole width, and wraps
    bool isTitle = false;
    Call<void()> onTap = {};
    friend std::int64_t idOf(const TipRow& row) { return std::int64_t(std::hash<std::string>()(row.left + row.right)); }
};
using TipRows = std::vector<TipRow>;

namespace Tip {

inline constexpr Color dimInk{182, 162, 133}, goodInk{99, 212, 113}, badInk{255, 99, 84};
inline constexpr double smallPicture = 0.8;  // beside a line's text

std::string colorCode(int color);                            // "#rrggbb" of a quality, for the texts that take one
std::string labelled(int title, const std::string& value);   // a line of the head
std::string attributeName(int key);                          // its number, where it has none
std::string attributeText(const EquipAttribute& attribute);  // with what it adds
std::string stars(int strength);                             // five, whose colour rises with every fifth level
std::string expiry(std::int64_t validTime);                  // a moment, or so many seconds

std::string nameOfLineEquip(const BagUnit& unit);  // with its step and strength

TipRow title(int text, std::string right = {});
TipRows description(int title, const std::string& markup);
std::string descriptionOf(const ItemRow& item, std::int64_t count);  // experience tells how much it is

// `whole` also has the sections in which the piece has nothing yet.
enum class Telling { brief, whole };
TipRows equipRows(const EquipDetail& detail, Telling telling);
TipRows mainAttributeRows(const EquipDetail& detail);  // the first of its own, and the first that strength adds
TipRows stoneRows(const std::vector<int>& holes);

void append(TipRows& rows, TipRows more);

}
