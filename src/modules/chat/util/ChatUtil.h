#pragma once
// Turns received texts into markup. In players' texts only emojis ("&07") and positions ("{pos;101;80;90}") become
// markup.

#include "modules/chat/ChatVo.h"

namespace ChatUtil {

std::string getRolePosSendStr();

// Masks digits in other players' texts, except for the first few, against advertisers' numbers. Texts with a position
// stay as they are.
void decodeChatContentNumber(ChatVo& message);

Markup decodeChatContent(std::string_view typed);     // a player's text; bad words are masked
Markup decodeSystemContent(std::string_view markup);  // a text that is markup already

// An announcement's text, with each placeholder replaced by words or a link (SystemTemplates.cpp).
Markup parseParamList(std::string_view pattern, const std::vector<ChatParam>& paramList);

bool channelHasName(const ChatVo& message);  // the main screen shows the sender's name
Markup removeUnderLine(std::string markup);

}
