/*
 * Builds the rows of a message list: system messages, speech bubbles with text or voice, and lines
 * with a time or a note. makeMessageRow() picks the list's row model and lets SystemRow or
 * SpeechRow fill it once; the caller inserts the finished row. Heights follow the content, so each
 * row measures its text first, then sets its own size, and then places its parts. A voice bubble
 * also plays its clip on a tap and shares the player and AutoPlay with the rest of the chat.
 */
#include "modules/chat/ui/MessageRows.h"

#include "core/game/BattleCodes.h"
#include "core/ui/Effects.h"
#include "core/ui/Pieces.h"
#include "core/utils/SharedTexts.h"
#include "modules/chat/ui/ChatPage.h"
#include "modules/chat/util/ChatLinks.h"
#include "modules/chat/voice/AutoPlay.h"
#include "modules/chat/voice/ChatVoiceUtil.h"
#include "modules/guild/GuildInfo.h"

#include <fmt/format.h>

namespace {

constexpr int textPlaying = 86613, playingEffect = 34227;
constexpr float besideHead = 66, nameHeight = 27, tipHeight = 24, belowRow = 6;
constexpr float widestText = 290, voiceHeight = 26, voiceWidth = 96;
constexpr Vec2 bubblePad{14, 8};

// Shared by system rows and bubbles, so links in both lead to the same handler.
void prepareText(RichText& text, const ChatVo& message) {
    text.setDefaultFontColor(ChatDefine::getChannelC3BColorById(message.channel, message.isPlatformMsg));
    text.setVerticalAlignment(engine::VAlign::middle);
    text.on<Event::RichClick>([](const Event::RichClick& tap) { ChatUtil::linkClickHandler(tap.elementNode, tap.p); });
}

struct SystemRow : Bound {
    Child<Control> row{this, "."};
    Child<RichText> text{this, "listviewsystemconent"};
    Child<DisplayObject> flag{this, "channelflagsystem"};

    void show(const ChatVo& message) {
        constexpr float margin = 7;
        prepareText(*text, message);
        text->setVerticalSpace(6);
        text->setString(message.content);
        // A text 40 high gives a row of 54. A flag 20 high then sits at 54 - 7 - 20 = 27, with its
        // top level with the top of the text at 47.
        float height = text->getContentSize().height + 2 * margin;
        row->setContentSize({row->getContentSize().width, height});
        text->setPositionY(margin);
        flag->setPositionY(height - margin - flag->getContentSize().height);
    }
};

// The speaker's head at one side; beside it the name, and below that the bubble. The player's own messages are
// mirrored.
class SpeechRow : public Bound {
public:
    // The order matters: the bubble's size decides the row's height, and put() measures from the
    // row's top and width, so the row must have its final size before anything is placed.
    void show(const ChatVo& message) {
        isOwn_ = message.isSelfSend();
        fillBubble(message);
        tips->setVisible(message.isLenNumber && !message.isVoice());
        float bubbleEnd = nameHeight + bubble->getContentSize().height;
        // One short line of text gives a bubble 24 + 2 * 8 = 40 high, which ends at 27 + 40 = 67.
        // The row is then 73 high, or 97 with the tips below the bubble.
        row->setContentSize({row->getContentSize().width, bubbleEnd + (tips->isVisible() ? tipHeight : 0) + belowRow});
        put(*bubble, besideHead, nameHeight);
        // Zero dimensions let the label take the size of its text, which put() needs for the
        // mirrored side.
        tips->setDimensions(0, 0);
        put(*tips, besideHead + 4, bubbleEnd + 3);
        showHead(message.sender);
        showName(message);
    }

private:
    // Places a node at these distances from the speaker's side and the top. Returns where it ends.
    float put(DisplayObject& node, float fromSide, float fromTop) {
        Size all = row->getContentSize(), size = node.getContentSize();
        // y grows upwards, so the distance from the top is subtracted. In a row 400 wide, a node
        // 100 wide at distance 66 gets x 66, or 400 - 66 - 100 = 234 in the player's own message.
        // Both return 166.
        node.setPosition(isOwn_ ? all.width - fromSide - size.width : fromSide, all.height - fromTop - size.height);
        return fromSide + size.width;
    }

    void showHead(const ChatSender& sender) {
        put(*head, 2, 2);
        changeHead(*headicon, sender.headIcon, sender.sex);
        // The player's own head opens no menu.
        if (isOwn_) return;
        bindClickEvent(*head, [sender, halfHead = head->getContentSize().height / 2](const TouchRecord& touch) {
            // The menu's point lies half a head's height below the touch.
            ChatUtil::showSpeakerMenu(sender, touch.p - Vec2{0, halfHead});
        });
    }

    void showName(const ChatVo& message) {
        using namespace BattleDefine;
        const ChatSender& sender = message.sender;
        bool inGuild = message.channel == ChannelType::GUILD;
        name->setString(sender.name);
        name->setDimensions(0, 0);
        vip->setVisible(sender.vipLv > 0);
        // In the guild channel the sender's position takes the place of the camp. A sender who
        // isn't found among the members gets neither.
        camp->setVisible(!inGuild && (sender.campId == UNION_EVIL || sender.campId == UNION_JUSTICE));
        if (sender.campId == UNION_EVIL) campIcon->setSpriteFrameByName("qk.img.evil4");
        if (const GuildMemberVo* member = inGuild ? guildInfo().getMemberVo(sender.id) : nullptr) {
            guildPosition->setVisible(true);
            guildPosition->setString(GuildDefine::getPositionName(member->position));
            guildPosition->setFontColor(GuildDefine::getPositionColor(member->position));
            guildPosition->setDimensions(0, 0);
        }
        // Lines the visible parts up from the speaker's side, 5 apart; hidden ones take no room. A
        // name 60 wide starts at 68 and ends at 128, so the next part starts at 133.
        float along = besideHead + 2;
        for (DisplayObject* part :
             std::array<DisplayObject*, 4>{name.get(), vip.get(), camp.get(), guildPosition.get()}) {
            if (part->isVisible()) along = put(*part, along, (nameHeight - 3 - part->getContentSize().height) / 2) + 5;
        }
    }

    void fillBubble(const ChatVo& message) {
        Size inside;
        // A voice message shows text only once it is translated.
        text->setVisible(!message.content.empty() && (!message.isVoice() || message.isVoiceTranslated()));
        if (text->isVisible()) {
            prepareText(*text, message);
            inside = fitText(*text, message.content, widestText);
            text->setPosition(bubblePad);
        }
        if (message.isVoice()) {
            // The voice line sits above the translation, so it needs the text's height before its
            // own is added.
            showVoice(message.words, inside.height);
            inside = {std::max(inside.width, voiceWidth), inside.height + voiceHeight};
        }
        // A voice clip without text is 96 by 26 inside, which gives a bubble of 124 by 42. The
        // minimum of 24 keeps small texts from making the bubble too flat.
        Size size{inside.width + 2 * bubblePad.x, std::max(inside.height, 24.0f) + 2 * bubblePad.y};
        bubble->setContentSize(size);
        fitBackground(*background, size);
    }

    void showVoice(const ChatWords& clip, float aboveText) {
        voice->setVisible(true);
        voice->setPosition(bubblePad + Vec2{0, aboveText});
        voiceTime->setString(lang(texts::seconds, clip.voiceTime));
        onTap(*bubble, [this, clip] { play(clip); });
    }

    // A tap on the clip that is playing only stops it; a tap on another one stops the current clip
    // and starts this one.
    void play(const ChatWords& clip) {
        kept<AutoPlay>().pauseAllAutoPlay();
        // Read before the stop, because the stop can run this row's own end callback, which resets
        // isPlaying_.
        bool wasPlaying = isPlaying_;
        ChatVoiceUtil::stopCurPlayingVoice();
        if (wasPlaying) return;
        kept<AutoPlay>().pauseAllAutoPlay();  // again: the end of the other message has resumed AutoPlay
        showPlaying(true, clip);
        // The row may be removed from the list during playback. AutoPlay has to resume even then,
        // but `this` may be used only while the row is alive.
        ChatVoiceUtil::playChatVoice(clip.voiceId, clip.voiceTime, [this, clip, alive = WeakRef(row.get())] {
            kept<AutoPlay>().resumeAllAutoPlay();
            if (alive) showPlaying(false, clip);
        });
    }

    void showPlaying(bool isPlaying, const ChatWords& clip) {
        constexpr const char* effectName = "voicePlayingEff";
        isPlaying_ = isPlaying;
        voiceTime->setString(isPlaying ? lang(textPlaying) : lang(texts::seconds, clip.voiceTime));
        waveIcon->setVisible(!isPlaying);
        // The effect is added under a fixed name so that the end of playback can find and remove
        // it.
        if (isPlaying) createEffect(*wave, playingEffect, effectName, Loop::yes)->setScale(0.6f);
        else wave->removeChildByName(effectName);
    }

    Child<Control> row{this, "."}, head{this, "head"}, vip{this, "chatvip"}, camp{this, "camp"};
    Child<Image> headicon{this, "head/headicon"}, campIcon{this, "camp/imgCampIcon"};
    Child<Label> name{this, "txtchatname"}, guildPosition{this, "guildPosition"}, tips{this, "tips"};
    Child<Control> bubble{this, "bubble"}, voice{this, "bubble/voice"}, wave{this, "bubble/voice/wave"};
    Child<DisplayObject> background{this, "bubble/chatconentlbg"}, waveIcon{this, "bubble/voice/wave/chatvoicewave"};
    Child<RichText> text{this, "bubble/chatconent"};
    Child<Label> voiceTime{this, "bubble/voice/chatvoicetime"};
    bool isOwn_ = false, isPlaying_ = false;
};

}

Ref<DisplayObject> makeMessageRow(const ListView& list, const ChatVo& message) {
    // A system message gets the system model whoever sent it. The other two models share
    // SpeechRow, which mirrors its layout by isSelfSend().
    const char* model = message.isSystem ? "listitemsystem" : message.isSelfSend() ? "listitemself" : "listitemothers";
    auto row = create<Control>(list.model(model));
    // Tap handlers set in show() keep a pointer to the object from rowOf(), so it has to live as
    // long as the row.
    if (message.isSystem) rowOf<SystemRow>(*row).show(message);
    else rowOf<SpeechRow>(*row).show(message);
    return row;
}

// Serves both for the time line above a message and for notes; the list must have a model "time"
// with a "timetxt" label.
Ref<DisplayObject> makeNoteRow(const ListView& list, const std::string& text) {
    auto row = create<Control>(list.model("time"));
    row->getChild<Label>("timetxt")->setString(text);
    return row;
}

// Month before day, without a year, padded to two digits: "03/05 09:07".
std::string timeLineText(ServerTime time) {
    engine::DateTime at = gameClock().dateTime(time.seconds);
    return fmt::format("{:02}/{:02} {:02}:{:02}", at.month, at.day, at.hour, at.min);
}
