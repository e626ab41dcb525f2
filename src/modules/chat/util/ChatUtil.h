#pragma once
// From what is said to what is shown. Players' texts are plain, but for faces ("&07") and positions
// ("{pos;101;80;90}"); nothing else of them becomes markup.

#include "modules/chat/ChatVo.h"

namespace ChatUtil {

std::string getRolePosSendStr();  // where the player stands

// Stars the digits of another player's text beyond the first few, which keeps advertisers' numbers out.
void decodeChatContentNumber(ChatVo& message);

Markup decodeChatContent(std::string_view typed);     // faces, positions, and the filtered words between them
Markup decodeSystemContent(std::string_view markup);  // faces and positions, in what is markup already

// An announcement's text, with each parameter as words or a link in its place (SystemTemplates.cpp).
Markup parseParamList(std::string_view pattern, const std::vector<ChatParam>& paramList);

bool channelHasName(const ChatVo& message);
Markup removeUnderLine(std::string markup);

}
