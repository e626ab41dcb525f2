#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "modules/chat/ChatInfo.h"

// The input area of the chat window. The layout hides the buttons for voice messages and settings.
class ChatInput : public Bound {
public:
    void build();
    DisplayObject& panel() const { return isVoiceMode_ ? *audio : *defaultInput; }
    // Each channel and each partner has its own unsent text.
    void turnTo(ChannelType channel, PlayerId partner);
    void putAside();  // called when the window closes; unsent text is kept
    void showFaces(bool on);

private:
    void buildFaces();
    void buildVoice();
    void buildSettings();
    void changeInputModel(bool toVoice);
    void sendTyped();
    void keepUnsent();

    Child<Control> defaultInput{this, "input/defaultInput"};
    Child<DisplayObject> txtinputbg{this, "input/defaultInput/txtinputbg"};
    Child<Button> send{this, "input/defaultInput/send"}, sendpos{this, "input/defaultInput/sendpos"};
    Child<Label> sendtxt{this, "input/defaultInput/send/sendtxt"};
    Child<Button> faceicon{this, "input/defaultInput/faceicon"}, toVoice{this, "input/defaultInput/audio"};
    Child<Control> faces{this, "faces"}, touchcon{this, "touchcon"};

    Child<Control> audio{this, "input/audio"}, settingcontainer{this, "settingcontainer"};
    Child<Button> keybord{this, "input/audio/keybord"}, speak{this, "input/audio/speak"};
    Child<Button> setting{this, "setting"}, settingclose{this, "settingcontainer/settingclose"};

    WeakRef<EditBox> edit_;
    std::optional<ChatInfo::Audience> audience_;  // none while the window is closed
    bool isVoiceMode_ = false;
    int sent_ = 0;  // number of messages
};
