/*
 * Watches the finger that holds the talk button, while ChatVoiceUtil does the recording. Lifted
 * near the point where it was pressed, it sends the message; lifted 30 or more away, it cancels.
 */
#include "modules/chat/voice/ChatVoiceUI.h"

#include "core/scene/MainScene.h"
#include "modules/chat/voice/ChatVoiceUtil.h"

static constexpr float cancelDistance = 30;
static constexpr int levelBars = 3;

void ChatVoiceUI::build() {
    isClickThrough = touchChildren = false;  // the window takes all touches
}

void ChatVoiceUI::onShow() {
    setViewType(false);
    showLevel(0);
    mainScene().handFingerTo(scope(), [this](const TouchRecord& touch) { onTouch(touch); });
    // Shows 1, 2, 3 and 0 bars in turn, whatever the loudness.
    every(0.2, [this, step = 0]() mutable { showLevel(++step % (levelBars + 1)); });
}

// Hiding the window before the finger is lifted, as with the back key, cancels the recording.
void ChatVoiceUI::onHide() { ChatVoiceUtil::cancelSendMsg(); }

void ChatVoiceUI::onTouch(const TouchRecord& touch) {
    bool isOut = (touch.p - ChatVoiceUtil::pressedAt()).length() >= cancelDistance;
    bool isLifted = touch.etype == TouchPhase::ended;
    setViewType(isOut);
    // Closing is enough to cancel, because onHide ends the recording.
    if (touch.cancelled || (isLifted && isOut)) closeUI();
    else if (isLifted) ChatVoiceUtil::sendMsg();
}

void ChatVoiceUI::setViewType(bool isOut) {
    out->setVisible(isOut);
    pressed->setVisible(!isOut);
}

void ChatVoiceUI::showLevel(int bars) {
    for (int bar = 1; bar <= levelBars; ++bar)
        voiceaction->getChild("voice" + std::to_string(bar))->setVisible(bar <= bars);
}
