#pragma once
// What a member can do from the guild's windows. Each asks first, or tells why he can't.

#include "modules/guild/GuildInfo.h"
#include "modules/playerInfo/PlayerInfo.h"

class CheckBox;
class FigurePortrait;

namespace GuildDeeds {

void takeWelfare();  // once it is taken, it tells what there is today and on the next level
void openSkills();
void goHome();
void editBulletin();
void offerAutoAccept(CheckBox&);  // whether who applies is a member at once; the master's to say
void impeach();                   // begins it, or seconds the one that runs
void leaveGuild();
void showMemberMenu(const GuildMemberVo& member, Vec2 at);
void kick(PlayerId);
void demise(PlayerId);  // hands the guild over to him

std::string fundsText();                       // 2600/9000, with what the next level takes
std::string onlineText(const GuildMemberVo&);  // or how long he has been away
std::string bulletinText();

}

// The master as he looks now, in a place of a page. It asks the server for the looks of others.
class MasterFigure {
public:
    void show(Control& place, bool anew);           // anew: even if it is the same master
    void onFigure(const Event::OtherFigure& told);  // the page listens for it

private:
    void wear(std::int64_t dress, std::int64_t arms, std::int64_t wing);
    PlayerId shown_{};
    Ref<FigurePortrait> figure_;
};
