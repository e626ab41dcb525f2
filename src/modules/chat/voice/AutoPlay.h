#pragma once

#include "modules/chat/ChatVo.h"

// Others' voice clips that play by themselves, one after the other, on the channels for which the player has chosen so.
// untilConnect<AutoPlay>()
class AutoPlay {
public:
    void tryAddAutoPlayVoice(const ChatVo& message);
    void pauseAllAutoPlay();  // while he records or listens; what waits is dropped
    void resumeAllAutoPlay() { isPaused_ = false; }

private:
    void tryAutoPlayOneVoice();

    ChatMessages waiting_;
    bool isPlaying_ = false, isPaused_ = false;
};
