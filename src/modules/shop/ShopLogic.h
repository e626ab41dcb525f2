#pragma once
// What the shop's screens have in common.

#include "modules/shop/ShopDefine.h"

class DisplayObject;

// The server is asked, or the player is told why not. The reply closes the dialogs and tells the lists.
void buyFromShop(const ShopRow& row, const ShopPage& page, std::int64_t count, bool mayRecharge);

std::string nameOf(const ShopRow& row);                           // of a costume: his own cut's
std::int64_t affordable(std::int64_t money, std::int64_t price);  // how many
std::string signOf(const ShopRow& row);                           // at its corner now; "": none
void strikeOut(DisplayObject& line, const DisplayObject& first, const DisplayObject& last);  // a former price
