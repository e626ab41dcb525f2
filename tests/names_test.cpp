// Players and guilds may bear names of the greatest length. Each is read whole in every screen, and covers no other words.

#include "core/frames/TabFrame.h"
#include "core/ui/Label.h"
#include "core/ui/ScrollView.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guild/GuildDefine.h"
#include "modules/guild/GuildRecords.h"
#include "platform/base/Utf8.h"
#include "protocol/FriendProtocol.h"
#include "protocol/Names.h"

namespace {

// The mark by which faultsOf() tells names from other words. longestName() puts it right behind
// the first letter.
const std::string inEachName = "鸣九";

// Builds a name from a bird chosen by number and the first letters of a fixed row of six. Number 1
// with 6 letters gives 鹤鸣九皋闻天. It takes at least 3 letters to hold the whole mark, and no more
// than 7 can be had. There are 26 birds, so number 26 gets the first one again.
std::string longestName(std::size_t number, int letters) {
    static const std::vector<std::string> birds = utf8::split("鸾鹤鹭鹰雁燕莺鹃鹂鸥鹏鸿鹊鸦雀鸽鸠鹅鸳鸯鹦鹉鸵枭隼雕");
    return birds[number % birds.size()] + std::string(utf8::left(inEachName + "皋闻天野", std::size_t(letters - 1)));
}

void renameAll(server::Game& game) {
    std::size_t number = 0;
    for (server::Player* one : game.everybody()) one->set(UPDATE_PLAYER_NAME, longestName(number++, longestPlayerName));
    for (server::Guild* guild : server::guildsByRank(game)) {
        guild->name = longestName(number++, GuildDefine::MOST_LETTERS_OF_NAME);
        // Members carry the guild's name among their own data, so it is changed there too.
        for (server::Player* member : membersOf(game, *guild)) member->set(UPDATE_GUILD_NAME, guild->name);
    }
}

Rect inWindow(const DisplayObject& node, Rect own) {
    Vec2 from = node.convertToWorldSpace({own.minX(), own.minY()}),
         to = node.convertToWorldSpace({own.maxX(), own.maxY()});
    return Rect::between(from.x, from.y, to.x, to.y);
}

// Of the letters themselves, which may be narrower than the box that they stand in.
Rect boxOf(const Label& label) {
    engine::TextStyle oneLine = label.getStyle();
    oneLine.width = oneLine.height = 0;
    engine::Text line(fonts());
    line.set(label.getString(), oneLine);
    Size box = label.getContentSize();
    // In a box 200 wide, a line of 120 leaves 80 free: centered letters begin at 40, right-aligned
    // ones at 80. A line wider than its box leaves 0, and the whole width counts.
    float space = std::max(0.0f, box.width - line.size().width), left = space / 2;
    if (oneLine.across == engine::HAlign::left) left = 0;
    if (oneLine.across == engine::HAlign::right) left = space;
    return inWindow(label, {left, 0, box.width - space, box.height});
}

struct Words {
    std::string path, text;
    Rect box;
};

// What is to be read in a screen; rows beyond the end of their list aren't.
void gather(const Control& parent, const std::string& path, Rect seen, std::vector<Words>& all) {
    if (dynamic_cast<const ScrollView*>(&parent)) {
        Size size = parent.getContentSize();
        // A list within a list narrows the visible part further. A label whose box is cut to
        // nothing isn't collected.
        seen = seen.cut(inWindow(parent, {0, 0, size.width, size.height}));
    }
    parent.eachChild([&](DisplayObject& child) {
        if (!child.isVisible()) return;
        std::string own = path + "/" + child.getName();
        if (auto* control = dynamic_cast<Control*>(&child)) gather(*control, own, seen, all);
        auto* label = dynamic_cast<Label*>(&child);
        Rect box = label ? boxOf(*label).cut(seen) : Rect();
        if (!box.empty()) all.push_back({own, label->getString(), box});
    });
}

std::set<std::string> faultsOf(const std::vector<Words>& all) {
    std::set<std::string> faults;
    for (const Words& one : all) {
        if (one.text.find(inEachName) == one.text.npos) continue;
        if (one.text.ends_with("…")) faults.insert(one.path + " is cut: " + one.text);
        for (const Words& other : all) {
            Rect shared = one.box.cut(other.box);
            // Boxes have the full height of their labels, so a slight overlap is let through: 10
            // by 8 passes, 10 by 9 doesn't. Two names that overlap are reported twice, once from
            // each side.
            if (&one != &other && shared.width > 4 && shared.height > 8)
                faults.insert(one.path + " " + one.text + " covers " + other.path + " " + other.text);
        }
    }
    return faults;
}

}

TEST(LongestNames, AreReadWholeAndCoverNoOtherWords) {
    TestHud game(60);
    renameAll(game.server);
    game.server.command("marry");
    game.server.command("siege hold");
    network().sendMsg(CS_FRIEND_LIST{});
    game.run(0.5);

    auto faultsIn = [](const std::string& name) {
        std::vector<Words> all;
        if (Panel* screen = uiManager().getOpenedUI(name)) gather(*screen, name, {0, 0, 1280, 720}, all);
        return faultsOf(all);
    };
    // BattleUI is looked at by itself and stays open while the others come and go, so the loop
    // leaves it out.
    std::set<std::string> faults = faultsIn("BattleUI");
    const std::set<std::string> notInPlay{"LoginUI", "reloginUI", "BattleUI"};
    for (const std::string& name : uiManager().names()) {
        if (notInPlay.contains(name) || name.starts_with("Gallery")) continue;
        uiManager().openUI(name, {});
        game.run(1);
        auto* frame = dynamic_cast<TabFrame*>(uiManager().getOpenedUI(name));
        // A screen without tabs gets one round, a TabFrame one for each tab, counted from 1.
        for (int tab = 1; tab <= (frame ? int(frame->tabs().size()) : 1); ++tab) {
            if (frame) frame->choosePage(tab);
            if (frame) game.run(1);
            faults.merge(faultsIn(name));
        }
        // Closes whatever else has opened along with the screen, so that the next one is looked at
        // without it.
        for (const std::string& other : uiManager().names())
            if (other != "BattleUI" && uiManager().isUIOpened(other)) uiManager().closeUI(other, true);
        game.run(0.3);
    }
    for (const std::string& fault : faults) ADD_FAILURE() << fault;
}
