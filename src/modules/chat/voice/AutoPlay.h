#pragma once

#include "modules/chat/ChatVo.h"

// Plays others' voice messages automatically, one after the other, on the channels of ChatSettingVo:
// perLogin<AutoPlay>()
class AutoPlay {
public:
    void tryAddAutoPlayVoice(const ChatVo& message);
    void pauseAllAutoPlay();  // while the player records or listens; waiting messages are dropped
    void resumeAllAutoPlay() { isPaused_ = false; }

private:
    void tryAutoPlayOneVoice();

    ChatMessages waiting_;
    bool isPlaying_ = false, isPaused_ = false;
};
