#pragma once

#include "core/Kept.h"
#include "modules/chat/ChatVo.h"

// kept<AutoPlay>() plays others' voice messages automatically, on the player's chosen channels.
class AutoPlay : public NewAtLogin {
public:
    void tryAddAutoPlayVoice(const ChatVo& message);
    void pauseAllAutoPlay();  // while the player records or listens; waiting messages are dropped
    void resumeAllAutoPlay() { isPaused_ = false; }

private:
    void tryAutoPlayOneVoice();

    ChatMessages waiting_;
    bool isPlaying_ = false, isPaused_ = false;
};
