#pragma once
// The actions of members in the guild's windows. If one isn't possible, it says why.

#include "modules/guild/GuildInfo.h"
#include "modules/playerInfo/PlayerInfo.h"

class CheckBox;
class FigurePortrait;

namespace GuildActions {

void takeWelfare();  // if it was already taken today, shows the welfare of the guild's current and next level
void openSkills();
void goHome();
void editBulletin();
void offerAutoAccept(CheckBox&);  // whether applicants become members at once; only the master decides
void impeach();                   // starts an impeachment, or supports the current one
void leaveGuild();
void showMemberMenu(const GuildMemberVo& member, Vec2 at);
void kick(PlayerId);
void demise(PlayerId);  // makes that member the guild's master

std::string fundsText();                       // "2600/9000": the funds, and what the next level needs
std::string onlineText(const GuildMemberVo&);  // "在线", or how long the member has been offline
std::string bulletinText();

}

// Shows the master's character on a page. Requests the looks of other players from the server.
class GuildMasterFigure {
public:
    void show(Control& place);  // does nothing if the master is the same
    void showAnew(Control& place);
    void onFigure(const Event::OtherFigure& event);  // to be called by the page

private:
    void wear(std::int64_t dress, std::int64_t arms, std::int64_t wing);
    std::optional<PlayerId> shown_;
    Ref<FigurePortrait> figure_;
};
