/*
 * Defines the accessors of the tables for shop goods and quick-buy advertisements.
 */
#include "config/ShopRow.h"

#include "core/utils/TableLoader.h"

TABLE(shop_data, ShopRow)
TABLE(advertisement_push, AdvertisementRow)
