/*
 * Shows one message list for each of five channels, and below it either the input line or a text
 * that tells why the player can't talk. When a tab opens, show() picks the list and the bar,
 * clears the counters and listens for events until the page is left. From then on
 * addOneContentItem() takes each new message and either follows it or counts it as unseen. The
 * methods ask window.channel() which list is meant, so the window must have switched channels
 * before show() runs.
 */
#include "modules/chat/ui/ChannelPage.h"

#include "core/utils/SharedTexts.h"
#include "modules/chat/ChatInfo.h"
#include "modules/chat/ui/ChatUI.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guild/Guild.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"

static constexpr int textNewMessages = 100132;
static constexpr float olderLinesThreshold = 200;  // design units

static constexpr std::pair<ChannelType, const char*> channelLists[] = {{ChannelType::WORLD, "conent"},
                                                                       {ChannelType::UNION, "union"},
                                                                       {ChannelType::GUILD, "guild"},
                                                                       {ChannelType::SCENE, "scene"},
                                                                       {ChannelType::SYSTEM, "system"}};

void ChannelPage::build() {
    constexpr int textLevelTooLow = 132219, textOnlyInGuild = 132218, textOnlyInUnion = 133215;
    constexpr int textSystemOnly = 132221;
    window.setCaption("input/lvlnoenougth/txtlvlnoenougth", textLevelTooLow);
    window.setCaption("input/nocondition/tiptxt", textOnlyInGuild);
    window.setCaption("input/nocondition/addguild/addguildlabel", texts::go);
    window.setCaption("input/unionopen/txtopen", textOnlyInUnion);
    window.setCaption("input/systeminput/detail", textSystemOnly);
    for (auto [channel, name] : channelLists) {
        auto& view = *conent->getChild<ListView>(name);
        // The auto& return type makes the list work on the data kept in ChatInfo; plain deduction
        // would hand it a copy that misses later messages.
        lists_[channel].build(view, [channel]() -> auto& { return kept<ChatInfo>().getChannelData(channel); });
        view.on<Event::ScrollEvent>([this](const Event::ScrollEvent& event) {
            // Once the player has scrolled down to the end there is nothing left to count, and
            // with the count at 0 the list follows new messages again.
            if (event.etype == ScrollKind::bottom) setUnseen(0);
        });
    }
    newMessages->onClick = [this] {
        lists_.at(window.channel()).showNewest();
        setUnseen(0);
    };
    addguild->onClick = [this] {
        if (!Gate().func(GUILD).checkOrSay()) return;
        window.closeUI();
        eventBus().dispatch(Event::GuildPanelOpen{});
    };
}

// The input line, or the text that tells why the player can't talk on that channel.
DisplayObject& ChannelPage::barOf(ChannelType channel) {
    const PlayerData& player = master().attributes();
    bool isPublic = channel == ChannelType::WORLD || channel == ChannelType::SCENE;
    if (channel == ChannelType::SYSTEM) return *input->getChild("systeminput");
    if (isPublic && player.level < publicChatLevel) return *input->getChild("lvlnoenougth");
    if (channel == ChannelType::UNION && player.unionId == 0) return *input->getChild("unionopen");
    if (channel == ChannelType::GUILD && !GuildInterface::getHasGuild()) return *input->getChild("nocondition");
    return window.inputPanel();
}

void ChannelPage::show() {
    ChannelType channel = window.channel();
    showBar();
    // The badge on the guild tab is drawn from this number. ChatUI::changeCurChannel() refreshes
    // the badges after the page has opened, so the badge disappears in the same step.
    if (channel == ChannelType::GUILD) kept<ChatInfo>().guildChatNum = 0;
    setUnseen(0);
    listen(&ChannelPage::addOneContentItem);
    listen<Event::PlayerDataUpdate, Event::SelfGuildInfoChange>(&ChannelPage::refreshBar);
    listen<Event::GuildLeft>(&ChannelPage::showBar);
}

void ChannelPage::showBar() {
    ChannelType channel = window.channel();
    MessageList& list = lists_.at(channel);
    window.showView(list.view(), &barOf(channel));
    list.refreshNoReadChannel();
    // Must come after showView(), which has just made this list visible.
    if (channel == ChannelType::UNION && master().attributes().unionId == 0) list.view().setVisible(false);
    silence->setVisible(kept<ChatInfo>().getChannelData(channel).empty());
}

// The player's level, guild or faction may have changed.
void ChannelPage::refreshBar() {
    // showView() leaves only the chosen bar visible, so a hidden one means that the answer of
    // barOf() has changed, for example when the level reaches publicChatLevel. Otherwise nothing
    // is redrawn, because showBar() would also close the emojis and hide the button for new
    // messages.
    if (!barOf(window.channel()).isVisible()) showBar();
}

void ChannelPage::addOneContentItem(const Event::NewChannelMessage& arrived) {
    if (arrived.data.channel != window.channel()) return;
    silence->setVisible(false);
    MessageList& list = lists_.at(window.channel());
    // The player's own message ends the counting, so the list jumps to it.
    if (arrived.data.isSelfSend()) setUnseen(0);
    else if (list.scrolledUp() > olderLinesThreshold) setUnseen(unseen_ + 1);
    // Follows the message only if nothing is unseen. Scrolled up by 250, the count goes from 0 to
    // 1 and the list stays put; at 150 it stays 0 and the list follows. A count above 0 keeps the
    // list in place even below the threshold.
    list.add(arrived.data, unseen_ == 0);
}

void ChannelPage::setUnseen(int count) {
    unseen_ = count;
    newMessages->setVisible(count > 0);
    if (count > 0) newMessages->setString(lang(textNewMessages) + (count < 99 ? std::to_string(count) : "99+"));
}
