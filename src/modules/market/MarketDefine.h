#pragma once

constexpr int VIP_0_FEE = 2000;  // without a VIP level
// rows of system_param: how long offers last, and how many a player may have
constexpr int saleSecondsParam = 277, saleLimitParam = 278;
int saleFee(int vipLevel);  // in ten-thousandths
