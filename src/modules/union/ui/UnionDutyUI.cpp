/*
 * This panel shows the officers of one faction at a time and switches to the other at a tap on the
 * flag. When shown, it asks the server for the posts of both factions, draws what unionInfo()
 * already holds, and draws again when the jobs event arrives. refreshFaction() goes through the
 * slots of the layout and hands each to showOfficer(), with an officer or with null for a vacant
 * post.
 */
#include "modules/union/ui/UnionDutyUI.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/Master.h"
#include "modules/union/UnionDefine.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textNextPosts = 133216, textHowPostsAreGiven = 133217, textOfBothFactions = 133218;
static constexpr int textVacant = 6184, textHelpOfPosts = 135123, textWorship = 50160059;
// The layout names them "item1" to "item5". Officers past the fifth aren't shown.
static constexpr int officerSlots = 5;

void UnionDutyUI::build() {
    flag->onClick = [this] {
        // No request is needed here, since onShow() has asked for both factions.
        faction_ = Union::enemyOf(faction_);
        refreshFaction();
    };
    help->onClick = [this] { showHelp(lang(texts::rules), lang(textHelpOfPosts), help.get()); };
}

void UnionDutyUI::onShow() {
    using namespace Union;
    // Chosen only while unset, so a later showing of this panel keeps the faction last looked at.
    // A player without a faction starts with UNION_JUSTIC.
    if (faction_ == UNION_NONE) faction_ = master().attributes().unionId == UNION_EVIL ? UNION_EVIL : UNION_JUSTIC;
    for (int faction : {UNION_JUSTIC, UNION_EVIL}) network().sendMsg(CS_GVG_UNION_JOBS{faction});
    listen<Event::UnionJobsRefresh>([this](auto&) { refreshFaction(); });
    refreshFaction();
}

void UnionDutyUI::refreshFaction() {
    using namespace Union;
    just->setVisible(faction_ == UNION_JUSTIC);
    evil->setVisible(faction_ == UNION_EVIL);
    countdown(*this, *timeTips, unionInfo().unionJobCd, {.text = timeLeft, .textWithTime = textNextPosts});
    // Not const, because operator[] adds an empty list for a faction that has no entry yet. Its
    // slots then show as vacant.
    std::map<int, std::vector<GvgOfficer>>& jobs = unionInfo().unionJobArr;
    tipsLable->setString(lang(jobs[UNION_EVIL].empty() ? textHowPostsAreGiven : textOfBothFactions));
    const std::vector<GvgOfficer>& officers = jobs[faction_];
    for (int i = 0; i < officerSlots; ++i) {
        auto& slot = *find<Control>("item" + std::to_string(i + 1));
        // With 3 officers, slots 4 and 5 get null.
        showOfficer(slot, i < std::ssize(officers) ? &officers[std::size_t(i)] : nullptr);
    }
}

// A slot is used again for the other faction and for new data, so each part is set or hidden for
// both cases, and the old figure is removed before a new one is added.
void UnionDutyUI::showOfficer(Control& slot, const GvgOfficer* officer) {
    auto label = [&](const char* name) -> Label& { return *slot.find<Label>(name); };
    auto& model = *slot.find<Control>("model");
    model.removeAllChildren();
    slot.find("playerbg")->setVisible(!officer);
    slot.find("title")->setVisible(officer);
    slot.find("worship")->setVisible(officer);
    label("none").setVisible(!officer);
    label("none").setString(lang(textVacant));
    label("name").setString(officer ? officer->playername : "");
    // The empty handler replaces the one of an officer shown here before, whose menu would
    // otherwise still open.
    if (!officer) return onTap(model, {});
    label("title/lblTitle").setString(Union::getPositionName(Union::rowOfPost(officer->playerPos, faction_)));
    Ref<FigurePortrait> figure = model.add(createFigurePortrait());
    figure->updateFigure(officer->dressId, officer->armsFigure);
    fitInto(model, *figure);
    slot.find<Button>("worship")->onClick = [] { say(textWorship); };
    // Copies the id and name, as the list that `officer` points into may change before the tap.
    onTapAt(model, [id = officer->playerid, name = officer->playername](Vec2 at) {
        using enum PlayerMenu;
        showPlayerMenyUI({.at = at,
                          .playerId = id,
                          .playerName = name,
                          .btnList = {CheckInfo, PrivateChat, AddFriend, BlackName, InviteGuild}});
    });
}
