/*
 * Two small panels of the team lobby: one sends a call for members to the world or the guild and
 * closes, the other shows a dungeon's three kinds of award next to the element that opened it.
 * Both set their layout from fixed values at each onShow(), so repeated showings don't add up
 * their shifts.
 */
#include "modules/dup/team/popups/TeamPopups.h"

#include "config/AwardRow.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "modules/dup/DupInfo.h"
#include "modules/dup/ui/AwardCells.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textInWorld = 130617, textInGuild = 130618, textNoGuild = 18082;

static bool hasGuild() { return master().attributes().guildId != GuildId::None; }

void DupRecruit::onShow(int dupId) {
    auto recruit = [this, dupId](RecruitChannel channel) {
        // Checked at the tap as well, because the player may have lost his guild since the panel
        // was drawn.
        if (channel == RecruitChannel::RecruitInGuild && !hasGuild()) refuse(textNoGuild);
        else network().sendMsg(CS_MULTIDUP_RECRUIT{dupId, channel});
        closeUI();
    };
    worldRecurit->setString(lang(textInWorld));
    worldRecurit->onClick = [recruit] { recruit(RecruitChannel::RecruitInWorld); };
    guildRecruit->setString(lang(textInGuild));
    guildRecruit->onClick = [recruit] { recruit(RecruitChannel::RecruitInGuild); };

    // Without a guild, the only button takes the lower place.
    float unusedHeight = hasGuild() ? 0 : worldRecurit->home().y - guildRecruit->home().y;
    guildRecruit->setVisible(hasGuild());
    // With home heights of 120 and 60 and no guild, the button moves down by 60 to the other's
    // place and the ground becomes 60 shorter.
    worldRecurit->setPositionY(worldRecurit->home().y - unusedHeight);
    ground->setContentSize({ground->getSkin()->width, ground->getSkin()->height - unusedHeight});
}

void MultiDupAwardTipUI::onShow(int dupId, WeakRef<DisplayObject> anchor) {
    constexpr int textDropAward = 70302;
    // If the anchor is already gone, the tip keeps its present position.
    if (anchor) placeBeside(*anchor.get());
    const DupRow* row = conf::duplicate().find(dupId);
    if (!row) return;
    dupnametxt->setString(row->name);
    showBox(1, textFirstAward, row->first_award);
    showBox(2, textPassAward, row->pass_award);
    showBox(3, textDropAward, row->drop_award);
}

void MultiDupAwardTipUI::showBox(int number, int title, int awardId) {
    awardTip->getChild<Label>("title" + std::to_string(number))->setString(lang(title));
    auto& box = *awardTip->getChild<Control>("award" + std::to_string(number));
    showAwardCells(box, "icon", shownForTeam(conf::awardsOf(awardId)));
}

// In the upper half of the screen the panel extends downwards, in the lower half upwards.
void MultiDupAwardTipUI::placeBeside(DisplayObject& anchor) {
    float y = convertToNodeSpace(anchor.convertToWorldSpace({})).y;
    float height = awardTip->getContentSize().height, room = getContentSize().height;
    // With room 1000, a tip 300 high and an anchor at 700 that is 50 high, y becomes 450, so both
    // tops meet at 750. An anchor at 200 leaves y as it is. The clamp below needs a tip no higher
    // than the room.
    if (y > room / 2) y += anchor.getContentSize().height - height;
    awardTip->setPositionY(std::clamp(y, 0.0f, room - height));
}
