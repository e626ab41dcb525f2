/*
 * Maps the chat tabs to their names and to the channels of the server, and back. One table serves
 * both directions, so a new tab needs a single row, but the way back is not one to one: two server
 * channels have no tab of their own and share another's.
 */
#include "modules/chat/ChatDefine.h"

#include "core/utils/Lang.h"

struct ChannelFacts {
    int name;
    ServerChannel sentAs = ServerChannel::none;
};
// Indexed by the value of ChannelType, so the rows must keep its order. Rows without a second
// value can't be sent to and give `none`.
static constexpr ChannelFacts channelFacts[ChatDefine::ChannelTabNum] = {
    {100122, ServerChannel::world},    // 世界
    {132051, ServerChannel::faction},  // 阵营
    {70903, ServerChannel::guild},     // 帮派
    {100123, ServerChannel::scene},    // 场景
    {100124, ServerChannel::system},   // 系统
    {100125, ServerChannel::whisper},  // 私聊
    {100126},                          // 邮件
    {50115001},                        // 好友
    {132052},                          // 红包
};

std::string ChatDefine::getChannelNameById(ChannelType channel) { return lang(channelFacts[int(channel)].name); }

Color ChatDefine::getChannelC3BColorById(ChannelType, bool highlighted) {
    return highlighted ? Color{255, 69, 0} : Color::WHITE;
}

ServerChannel ChatDefine::clientChannelToServerChannel(ChannelType channel) {
    return channelFacts[int(channel)].sentAs;
}

std::optional<ChannelType> ChatDefine::serverChannelToClientChannel(ServerChannel channel) {
    if (channel == ServerChannel::crossWorld) return ChannelType::WORLD;
    if (channel == ServerChannel::platform) return ChannelType::SYSTEM;
    // Ends at PRIVATE, since the tabs after it have `none`, and a search for `none` would
    // otherwise find the first of them.
    for (int id = 0; id <= int(ChannelType::PRIVATE); ++id) {
        if (channelFacts[id].sentAs == channel) return ChannelType(id);
    }
    return {};
}
