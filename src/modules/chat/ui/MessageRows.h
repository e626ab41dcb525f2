#pragma once
// Rows for a list of messages, made from the list's models. Each is as high as its text.

#include "modules/chat/ChatVo.h"
#include "platform/base/Ref.h"

class DisplayObject;
class ListView;

Ref<DisplayObject> makeMessageRow(const ListView& list, const ChatVo& message);
Ref<DisplayObject> makeNoteRow(const ListView& list, const std::string& text);  // small and centred
std::string timeLineText(ServerTime time);                                      // 05/01 10:00
