/*
 * Fills list rows with the data of a guild or a guild member, and supplies the ranked guilds for
 * such rows. knownGuilds() cuts the shared guild list down to the pages received so far and pairs
 * each guild with its rank, which the caller then hands to GuildLine::show().
 */
#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/RankLine.h"
#include "modules/guild/GuildActions.h"

struct GuildLine : RankLine {
    Child<Label> name{this, "name"}, leader{this, "master"}, lv{this, "lv"}, num{this, "num"}, fight{this, "fight"};

    void show(const GuildVo& guild, int rank) {
        showRank(rank);
        showShortened(*name, guild.name);
        showShortened(*leader, guild.mastName);
        lv->setString(guild.lv);
        num->setString(std::to_string(guild.curNum) + "/" + std::to_string(guild.maxNum));
        fight->setString(guild.fighting);
    }
};

struct RankedGuild {
    int rank;
    // Shared, so a row's tap handler can hold on to its guild even if the list is replaced
    // meanwhile.
    std::shared_ptr<GuildVo> guild;
};
// The guilds of the list, up to the page that was received last.
inline std::vector<RankedGuild> knownGuilds() {
    std::vector<RankedGuild> known;
    const GuildInfo::GuildList& all = guildInfo().getGuildVoList();
    // If a page held 10 guilds, page 2 of a list with 15 entries would give min(15, 20) = 15.
    int count = std::min(int(all.size()), guildInfo().getCurGuildListPage() * GuildDefine::GUILD_LIST_PAGENUM);
    for (int i = 0; i < count; ++i) {
        // The rank comes from the index, so an empty slot is skipped without moving up the guilds
        // behind it: if the second slot is empty, ranks 1 and 3 remain.
        if (all[std::size_t(i)]) known.push_back({i + 1, all[std::size_t(i)]});
    }
    return known;
}

struct GuildMemberLine : Bound {
    Child<Control> line{this, "."};
    Child<DisplayObject> chosen{this, "chosen"}, vip{this, "vip"};
    Child<Label> name{this, "name"}, position{this, "position"}, lv{this, "lv"}, fight{this, "fight"};
    Child<Label> contribute{this, "contribute"}, online{this, "online"};

    // ink colours only members who are online; the others turn grey.
    void show(const GuildMemberVo& member, Color ink) {
        constexpr Color away{142, 138, 127};
        vip->setVisible(member.vipLv > 0);
        showShortened(*name, member.name);
        position->setString(GuildDefine::getPositionName(member.position));
        lv->setString(member.lv);
        fight->setString(member.fighting);
        contribute->setString(member.contribute);
        online->setString(GuildActions::onlineText(member));
        for (Label* label : {name.get(), position.get(), lv.get(), fight.get(), contribute.get(), online.get()})
            label->setFontColor(member.isOnline > 0 ? ink : away);
    }
};
