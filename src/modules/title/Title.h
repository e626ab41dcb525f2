#pragma once
// Titles, which players wear above their heads

class Image;

namespace Event {
struct PlayerTitleUpdate {};  // the worn titles have changed
struct TitleRefresh {};       // the owned titles have changed
struct TitlePowerInit {};     // the titles' powers have arrived
struct TitleGranted {         // the server has put on a title that the player wasn't wearing; a pop-up presents it
    int titleId;
};
}

namespace Title {

void showPicture(Image& image, int titleId);  // at its own size and scale; hidden if there is no such title

bool mayChangeHere();  // not during the siege of a city
constexpr int textNotHere = 69944;

}
