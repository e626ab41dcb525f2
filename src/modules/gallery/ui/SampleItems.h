/*
 * Names the item ids that serve as samples.
 */
#pragma once

constexpr int potion = 18020001, book = 2518002, pill = 18020002, peach = 18020003, dress = 21010002, stone = 7170001,
              sword = 9010101, armour = 9010104, ring = 9010103;
