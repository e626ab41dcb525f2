#pragma once

#include "modules/item/Tips.h"
#include "protocol/MarketProtocol.h"

class DisplayObject;
class ItemGrid;
class Label;

constexpr int textUnitPrice = 132012, textTotalPrice = 132013;

BagUnit toBagUnit(const SaleItem& offer);
void showOffer(const SaleItem& offer, ItemGrid& cell, Label& name);
// Opens the offer's tip, with the button that buys the item or takes it back.
void showSaleTip(const SaleItem& offer, EquipTipType tipType);
void showMarketHelp(DisplayObject& anchor);
