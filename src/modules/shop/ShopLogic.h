#pragma once

#include "modules/shop/ShopDefine.h"

class DisplayObject;

// Sends the purchase, or tells the player why not. The response closes the dialogs and updates the lists.
void buyFromShop(const ShopRow& row, const ShopPage& page, std::int64_t count, bool mayRecharge);

std::string nameOf(const ShopRow& row);                           // a costume's name differs by the player's sex
std::int64_t affordable(std::int64_t money, std::int64_t price);  // how many the money buys
std::string signOf(const ShopRow& row);                           // the sign at the item's corner; "": none
// stretches the line across the former price, whose nodes are `first` to `last`
void strikeOut(DisplayObject& line, const DisplayObject& first, const DisplayObject& last);
