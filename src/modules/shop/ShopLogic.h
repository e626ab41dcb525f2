#pragma once

#include "modules/shop/ShopDefine.h"

// A purchase, as every screen of the shop makes it: the server is asked, or the player is told why not. The reply
// closes the dialogs and tells the lists.
void buyFromShop(const ShopRow& row, const ShopPage& page, std::int64_t count, bool mayRecharge);
