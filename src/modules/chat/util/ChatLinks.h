#pragma once
// Links in messages. The markup has only a number, under which the client stores a link's data, so no message can forge
// it. Of links with data, only the latest 500 work.

#include "core/utils/ColorText.h"
#include "core/utils/Markup.h"
#include "modules/convoy/ConvoyCall.h"
#include "protocol/BagProtocol.h"
#include "protocol/ChatProtocol.h"

#include <variant>

enum class ClickType : int {
    POS = 1,  // a position that a player has sent
    PLAYER,
    MultiDup,
    PosLink,  // a position in an announcement
    ItemLink,
    ConvoyProtect_Friend,
    ConvoyProtect_Guild,
    JoinGuildBoss,
    UrlLink,  // only in the fixed texts of announcements, with the attribute linkUrl
    Convoy_join,
    EquipLink,
    FeedGuildBoss,
    OpenWorldBossUI,
    TreasureMonster,
    OpenCampUI,
    OpenCrossServerArena,
    OpenGuild,
    OpenGuildMineUI,
    SendFlower,
    Arena,
    HeavenBox,
    CatchMice,
    Maze = 25,
    OpenHundredFeedbackUI,
    OpenFirstChargeUI,
    OpenWorldBossReveice = 29,
    SystemName = 43,  // a player in an announcement
    Treasure,
    UnionCall = 46,
};

struct PlaceLink {
    int mapId = 0, xPos = 0, yPos = 0;
    int mID = 0;  // a monster at that place
};
struct TeamLink {
    int id = 0, dupid = 0;
};
struct UnionCallLink {
    std::int64_t callId = 0;
};
using LinkData = std::variant<std::monostate, PlaceLink, ChatSender, TeamLink, BagUnit, ConvoyCall, UnionCallLink>;

namespace ChatUtil {

constexpr const char *ClickTypeStr = "clicktype", *LinkDataIndexStr = "dataId";
constexpr Color linkColor{0x00, 0xff, 0x00}, nameColor{0xff, 0xce, 0x38};

Markup link(ClickType type, std::string_view text, LinkData data = {}, Color color = linkColor);
void linkClickHandler(const RichTextElement& tapped, Vec2 at);

void showSpeakerMenu(const ChatSender& speaker, Vec2 at, bool isFriend = false);

}
