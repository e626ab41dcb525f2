#pragma once

constexpr int tenDraws = 10;
constexpr int wheelMedal = 8300004;  // item that pays for the wheel instead of gold

namespace GameText {
constexpr int underWay = 50550, help = 70179, timeLeft = 100852, freeDraws = 71352, skip = 130161, records = 100855,
              one = 130274, ten = 130275, draws = 100850;
}
