#pragma once
// Mails, announcements and red packets, which any feature can send.
//     sendMail(player, lang(titleText), lang(bodyText, rank), awardsOf(game, row.award));
//     announce(game, {textFound, {param::player(finder), param::item(award)}});

#include "protocol/Award.h"
#include "protocol/ChatProtocol.h"
#include "protocol/RedPacketProtocol.h"
#include "server/Game.h"

namespace server {

// Title and content are plain texts. Bots get no mail.
void sendMail(Player&, std::string title, std::string content, Awards attachments = {});
// Mails earned awards that weren't taken. Sends nothing if there are none.
void mailWhatIsLeft(Player&, int titleText, int bodyText, const Awards& left);

// ---- announcements

struct Announcement {
    int text;  // a text's id; the placeholders {0} to {9} must stand outside of its markup
    std::vector<ChatParam> params = {};
    int show = SHOW_IN_SYSTEM | SHOW_IN_MARQUEE;
    int minLevel = 0;
};
void announce(Game&, const Announcement&);  // to all players online
void announce(Player&, const Announcement&);
void announceSurely(Player&, const Announcement&);  // a player who is offline gets it at his next login
// Tells the player what `by` has done to him: in the middle of the screen, or announced after his next login.
void inform(Player&, int text, const std::string& by);
void announceToGuild(Game&, GuildId, Announcement);
void announceToFaction(Game&, int faction, Announcement);

// Values for the placeholders. ChatParamType lists all kinds and their fields: param::of(ChatParamType::campName, 1)
namespace param {

ChatParam of(ChatParamType type, const auto&... fields) {
    auto textOf = []<class Field>(const Field& field) {
        if constexpr (std::is_convertible_v<Field, std::string>) return std::string(field);
        else return std::to_string(std::int64_t(field));
    };
    ChatParam param{type};
    [[maybe_unused]] const char* separator = "";
    ((param.msgConent += std::exchange(separator, chatFieldSeparator) + textOf(fields)), ...);
    return param;
}
inline ChatParam player(const Player& one) { return of(ChatParamType::player, one.id, one.data.playerName); }
inline ChatParam item(const Award& thing) { return of(ChatParamType::item, thing.itemTId, thing.step, thing.strength); }
inline ChatParam text(const auto& wordsOrNumber) { return of(ChatParamType::string, wordsOrNumber); }
inline ChatParam monster(const std::string& name) { return of(ChatParamType::monsterName, name); }
inline ChatParam guild(const std::string& name) { return of(ChatParamType::guild, 0, name); }
inline ChatParam place(int mapId, Vec2 at) { return of(ChatParamType::coordinate, mapId, at.x, at.y); }
inline ChatParam link(FunOpenType function) { return of(ChatParamType::funOpenLink, function); }
inline ChatParam link(FunWayfindingType activity) { return of(ChatParamType::joinActivity, activity); }

}

// ---- red packets: bound gold, of which players take shares with CS_REDBAG_GRAB

struct RedPacketGift {
    RedPacketType type;
    std::string from;  // the name that players see
    std::int64_t money;
    int shares;
    GuildId guild{};                  // only its members may take a share
    std::vector<PlayerId> only = {};  // only these players may take one
    double shownAfter = 0;            // seconds until clients show it and bots take shares
};
// Returns the packet's id. Notifies the players who may take a share; for a boss's packet, the boss feature does that.
std::int64_t handOutRedPacket(Game&, const RedPacketGift&, const Player* sender = nullptr);

void onGuildPotSend(Game&, void (*send)(Player&));  // `send` is called when a player sends the guild's shared packet
struct RedPacketGrab {
    std::int64_t id;
    RedPacketType type;
    std::int64_t money, moneyLeft;  // the share taken; what is left
    int sharesLeft;
};
void onRedPacketGrab(Game&, void (*hear)(Player&, const RedPacketGrab&));

}
