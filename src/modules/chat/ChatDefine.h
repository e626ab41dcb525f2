#pragma once

#include "core/game/Chat.h"
#include "platform/base/Geometry.h"
#include "protocol/ChatProtocol.h"

#include <optional>

namespace ChatDefine {

constexpr int ChannelTabNum = 9;
constexpr std::size_t MAX_CHAT_ITEM_NUM = 40;    // messages per channel, and rows per list
constexpr std::size_t MAX_PRIVATECHAT_NUM = 15;  // conversations
constexpr std::size_t CACHE_MAX_NUM = 100;       // messages on the world channel that wait to be shown
constexpr int SEND_CD = 5;                       // seconds between two messages on one channel
constexpr int TIME_LINE_GAP = 300;               // seconds of silence after which a list shows the time

// An emoji is typed as "&07", and its picture is "f07".
constexpr int MAX_FACE_NUM = 36;
constexpr char FaceCharacter = '&', FaceSrcCharacter = 'f';

// Rows of system_param. paramPayPacketsPerDay: packets of the type `pay` from which a player may take.
constexpr int paramFewestShares = 290, paramPayPacketsPerDay = 291, paramLevelToBuyPackets = 296;

std::string getChannelNameById(ChannelType channel);
Color getChannelC3BColorById(ChannelType channel, bool highlighted = false);  // the same for all channels
ServerChannel clientChannelToServerChannel(ChannelType channel);
std::optional<ChannelType> serverChannelToClientChannel(ServerChannel channel);

}
