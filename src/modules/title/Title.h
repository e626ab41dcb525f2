#pragma once
// What other features may ask of titles, which the player wears over his head. Which he has is in TitleInfo.h.

class Image;

namespace Event {
struct PlayerTitleUpdate {};  // the list of those that he wears has come
struct TitleRefresh {};       // that of those that he owns
struct TitlePowerInit {};     // what each is worth
struct TitleGranted {         // he wears a new one: a pop-up celebrates it
    int titleId;
};
}

namespace Title {

void showPicture(Image& image, int titleId);  // at its own size and scale; hidden where there is no such title

bool mayChangeHere();  // not in the siege of a city
constexpr int textNotHere = 69944;

}
