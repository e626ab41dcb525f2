#pragma once
// A guild's line in a list of all, and taps that tell where they were.

#include "core/ui/RankLine.h"
#include "modules/guild/GuildInfo.h"

// As onTap: what a tap on a row does from now on, here with its place in the window.
inline void onTapAt(DisplayObject& node, Call<void(Vec2)> run) {
    struct Tap {
        bool isHeard = false;
        Call<void(Vec2)> run;
    };
    Tap& tap = node.ext<Tap>();
    tap.run = std::move(run);
    if (std::exchange(tap.isHeard, true)) return;
    bindClickEvent(node, [&node](const TouchRecord& touch) {
        Call<void(Vec2)> latest = node.ext<Tap>().run;  // it may give the row another
        latest(touch.p);
    });
}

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

// Those up to the page that has come last, with their ranks.
struct RankedGuild {
    int rank;
    std::shared_ptr<GuildVo> guild;
};
inline std::vector<RankedGuild> knownGuilds() {
    std::vector<RankedGuild> known;
    const GuildInfo::GuildList& all = guildInfo().getGuildVoList();
    int count = std::min(int(all.size()), guildInfo().getCurGuildListPage() * GuildDefine::GUILD_LIST_PAGENUM);
    for (int i = 0; i < count; ++i) {
        if (all[std::size_t(i)]) known.push_back({i + 1, all[std::size_t(i)]});
    }
    return known;
}
