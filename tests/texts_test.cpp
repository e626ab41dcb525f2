// The longest names and numbers of eight digits fit into every window: none is cut or needs more lines than fit, and no
// text overlaps another or a button.

#include "core/ui/PageView.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guild/GuildDefine.h"
#include "modules/guild/GuildRecords.h"
#include "platform/base/Utf8.h"
#include "protocol/FriendProtocol.h"
#include "protocol/Names.h"
#include "tests/EachPage.h"

namespace {

// other nodes may cover a part of these
const std::set<std::string> backgrounds{"guildDupList", "unionMap"};

// Part of each long name, by which isTooLong() recognises a name that was cut.
const std::string inEachName = "鸣九";

std::string longestName(std::size_t number, int letters) {
    static const std::vector<std::string> birds = utf8::split("鸾鹤鹭鹰雁燕莺鹃鹂鸥鹏鸿鹊鸦雀鸽鸠鹅鸳鸯鹦鹉鸵枭隼雕");
    // A bird and then the start of a fixed text: number 0 with 4 letters gives "鸾鸣九皋". The bird
    // tells names apart until the list starts again. At least 3 letters are needed to hold all of
    // inEachName, and 7 are the most there are.
    return birds[number % birds.size()] + std::string(utf8::left(inEachName + "皋闻天野", std::size_t(letters - 1)));
}

void makeAllLarge(server::Game& game) {
    constexpr std::int64_t large = 88888888;
    // Counts on from the players to the guilds, so that these don't start with the same birds.
    std::size_t number = 0;
    for (server::Player* one : game.everybody()) {
        one->set(UPDATE_PLAYER_NAME, longestName(number++, longestPlayerName));
        one->data.vip = 10;
        for (AttrKey key = UPDATE_FIGHT; key <= UPDATE_TENACITY; key = AttrKey(key + 1)) one->set(key, large);
        for (AttrKey key = UPDATE_GOLD; key <= UPDATE_GUILD_DONATE; key = AttrKey(key + 1)) one->set(key, large);
        for (AttrKey key : {UPDATE_EVIL, UPDATE_CHARM, UPDATE_HONEY}) one->set(key, large);
    }
    for (server::Guild* guild : server::guildsByRank(game)) {
        guild->name = longestName(number++, GuildDefine::MAX_LETTERS_OF_NAME);
        // Members carry their guild's name as an attribute of their own, which has to follow.
        for (server::Player* member : membersOf(game, *guild)) member->set(UPDATE_GUILD_NAME, guild->name);
    }
}

// The box is in world coordinates and already cut to what its scrolling parents let through, so
// boxes from different parents can be compared.
struct Seen {
    std::string path, text;  // empty `text`: a button
    Rect box;
};

// The box around the label's letters, in the label's coordinates. Labels are often wider.
Rect lettersOf(const Label& label) {
    engine::TextStyle style = label.getStyle();
    // Without a width and height the copy isn't wrapped or cut, and gives the size that the
    // letters need by themselves. That may exceed the label, hence the minimum below.
    style.width = style.height = 0;
    auto line = create<Label>();
    line->setStyle(style);
    line->setString(label.getString());
    Size box = label.getContentSize(), all = line->getContentSize();
    Size size{std::min(all.width, box.width), std::min(all.height, box.height)};
    if (dynamic_cast<const LabelBMFont*>(&label))
        size.height /= 2;  // digits that are pictures are only half as high as their line
    // Letters 80 wide in a label of 200 start at 0 if aligned left, at 60 if centred, and at 120
    // otherwise.
    float across = label.getStyle().across == engine::HAlign::left ? 0 : box.width - size.width;
    if (label.getStyle().across == engine::HAlign::centre) across /= 2;
    return {across, (box.height - size.height) / 2, size.width, size.height};
}

bool isTooLong(const Label& label) {
    constexpr float tolerance = 6;
    // Only names are judged by the ellipsis, because other texts may end with one on purpose.
    if (label.getString().find(inEachName) != std::string::npos && label.getString().ends_with("…")) return true;
    bool isPainted = dynamic_cast<const LabelBMFont*>(&label);
    // A skin lower than two lines of its font was meant for one line: with font size 20 and a skin
    // of 30, a text 50 high has wrapped and is too long, while 36 is still within the tolerance.
    bool isOneLine = !isPainted && label.getString().find('\n') == std::string::npos && label.getSkin() &&
                     label.getSkin()->height < 2 * label.getFontSize();
    return isOneLine && label.getDimensions().width > 0 &&
           label.getContentSize().height > std::max(label.getSkin()->height, label.getDimensions().height) + tolerance;
}

void gather(const Control& parent, const std::string& path, Rect room, std::vector<Seen>& seen) {
    auto add = [&](const DisplayObject& node, Rect own, const std::string& text) {
        Rect box = node.toWorld().box(own).intersection(room);
        // Drops what is scrolled out of sight, or all but a sliver of it.
        if (box.width > 1 && box.height > 1) seen.push_back({path + "/" + node.getName(), text, box});
    };
    Rect all{0, 0, parent.getContentSize().width, parent.getContentSize().height};
    if (dynamic_cast<const ScrollView*>(&parent) || dynamic_cast<const PageView*>(&parent))
        room = room.intersection(parent.toWorld().box(all));
    for (const Ref<DisplayObject>& child : parent.getChildren()) {
        // Skips the node with everything in it.
        if (!child->isVisible() || backgrounds.contains(child->getName())) continue;
        if (auto* label = dynamic_cast<const Label*>(child.get()); label && !label->getString().empty()) {
            EXPECT_FALSE(isTooLong(*label)) << path << "/" << label->getName() << ": " << label->getString();
            add(*label, lettersOf(*label), label->getString());
        }
        auto* inner = dynamic_cast<const Control*>(child.get());
        constexpr float maxButtonHeight = 200;  // taller ones are more like a background
        // The button is added before its contents. collide() relies on this order, since it looks
        // for the second path within the first, but not the reverse.
        if (dynamic_cast<const Button*>(inner) && inner->getContentSize().height < maxButtonHeight)
            add(*inner, {0, 0, inner->getContentSize().width, inner->getContentSize().height}, "");
        if (inner) gather(*inner, path + "/" + child->getName(), room, seen);
    }
}

// A text may lie within a button, but not across its side. A button's own caption isn't checked.
bool collide(const Seen& one, const Seen& other) {
    constexpr float touch = 5;
    Rect common = one.box.intersection(other.box);
    if (other.path.starts_with(one.path + "/")) return false;
    // Equal texts are passed over, which also covers two buttons, as both have an empty text.
    if (one.text == other.text || common.width < touch || common.height < touch) return false;
    // The width of the text if the other is a button, or 0 for two texts, which may not overlap at
    // all. A text 100 wide may share 95 or more with a button, as it then lies within; sharing 40
    // means that it crosses the side.
    float textWidth = one.text.empty() ? other.box.width : other.text.empty() ? one.box.width : 0;
    return textWidth == 0 || common.width < textWidth - touch;
}

void expectRoom(const Panel& screen) {
    std::vector<Seen> seen;
    gather(screen, screen.getName(), {0, 0, stage().width(), stage().height()}, seen);
    // Takes each pair once, in the order in which gather() found them.
    for (std::size_t i = 0; i < seen.size(); ++i) {
        for (std::size_t j = i + 1; j < seen.size(); ++j) {
            EXPECT_FALSE(collide(seen[i], seen[j])) << seen[i].path << " \"" << seen[i].text << "\"\n"
                                                    << seen[j].path << " \"" << seen[j].text << "\"";
        }
    }
}

}

TEST(Texts, LongNamesAndLargeNumbersHaveRoomInAllWindows) {
    TestHud game(90);
    makeAllLarge(game.server);
    game.server.command("marry");
    game.server.command("siege hold");
    network().sendMsg(CS_FRIEND_LIST{});
    game.run(5);
    expectRoom(*uiManager().getOpenedUI("BattleUI"));
    onEachPage(game, [](const Panel& screen, int) { expectRoom(screen); });
}
