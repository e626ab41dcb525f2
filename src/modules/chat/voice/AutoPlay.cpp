/*
 * Queues other players' voice messages and plays them one at a time, the end of one starting the
 * next. Pausing empties the queue but leaves a running clip alone, so callers who need silence
 * must stop that too.
 */
#include "modules/chat/voice/AutoPlay.h"

#include "modules/chat/ChatInfo.h"
#include "modules/chat/voice/ChatVoiceUtil.h"

static constexpr double pauseBetweenClips = 0.5;

static bool playsByItself(const ChatVo& message) {
    return kept<ChatInfo>().settingVo.isChannelSoundAutoPlay(message.channel);
}

void AutoPlay::tryAddAutoPlayVoice(const ChatVo& message) {
    if (!message.isVoice() || message.isSelfSend() || isPaused_ || !playsByItself(message)) return;
    if (waiting_.size() < ChatDefine::MAX_CHAT_ITEM_NUM) waiting_.push_back(message);
    tryAutoPlayOneVoice();
}

void AutoPlay::tryAutoPlayOneVoice() {
    std::erase_if(waiting_, std::not_fn(playsByItself));  // the player may have changed the setting
    if (isPlaying_ || isPaused_ || waiting_.empty()) return;
    // A copy, since pop_front destroys the message.
    ChatWords clip = waiting_.front().words;
    waiting_.pop_front();
    isPlaying_ = true;
    ChatVoiceUtil::playChatVoice(clip.voiceId, clip.voiceTime + pauseBetweenClips, [this] {
        // Must come first, or the next call would return at once.
        isPlaying_ = false;
        tryAutoPlayOneVoice();
    });
}

void AutoPlay::pauseAllAutoPlay() {
    waiting_.clear();
    isPaused_ = true;
}
