#pragma once
// Feasts in the capital, each hour of the activity. Players can book one of each kind. If nobody has, a bot hosts one.

#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "core/utils/Clock.h"
#include "protocol/FeastProtocol.h"

#include <map>

namespace FeastDefine {
inline constexpr int Feast_Monster_Tid1 = 30350, Feast_Monster_Tid2 = 30351;  // monsters that stand for the tables
inline constexpr int Feast_MapId = 103;
struct PlaceParams {
    int x, y;  // rows of system_param
};
inline constexpr PlaceParams Feast_Pos[] = {{191, 192}, {193, 194}};  // the place for each kind of feast
}

struct BookedFeast {
    std::string index;  // its start: 202403051930
    int feastType = 0;
    int year = 0, month = 0, day = 0, hour = 0, minute = 0;
    ServerTime start() const;
};

struct FeastInfo : NewAtLogin {
    std::map<int, SC_FEAST_TABLE_INFO> tableInfo;        // by Feast_Monster_Tid
    std::optional<std::vector<BookedFeast>> myBookList;  // the next feast first; none: the server hasn't answered yet
    struct Running {
        ServerTime endTime;
        std::vector<RunningFeast> activityInfo;
    };
    std::optional<Running> runingActivity;

    void setMyBookInfo(const std::vector<FeastBooking>& list);
};

namespace Feast {

bool getIsMyBookInfoByIndex(const std::string& index);
std::string getFeastNameStrByTid(int tableTid);  // requests the host's name; "" until the server has sent it
void gotoFeast();
enum class Ground { dark, paper };  // what the text stands on
// Returns markup.
std::string timeOf(int year, int month, int day, int hour, int minute, bool isToday, Ground ground = Ground::dark);

}

SCREEN(FeastUI);      // booking; no button opens it
SCREEN(FeastBookUI);  // the player's bookings
