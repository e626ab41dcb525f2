#pragma once
// Numbers that the market's screens and its server share.

constexpr int VIP_0_FEE = 2000;                              // for who has no VIP level
constexpr int saleSecondsParam = 277, saleLimitParam = 278;  // of system_param: how long offers stand, how many
int saleFee(int vipLevel);                                   // what the market keeps, in parts of 10000
