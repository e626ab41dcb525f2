#pragma once

#include "core/ui/Button.h"
#include "core/ui/EditBox.h"

// Where the player says something on the channel that the window shows: the line to type into, with the faces and his
// position. The panel to speak into and the voice settings are ready as well, but this edition doesn't offer them.
class ChatInput : public Bound {
public:
    void build();
    DisplayObject& panel() const { return isAudioModel_ ? *audio : *defaultInput; }
    void clear();
    void showFaces(bool on);

private:
    void buildFaces();
    void buildVoice();
    void buildSettings();
    void changeInputModel(bool toVoice);
    void sendTyped();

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
    bool isAudioModel_ = false;
    int sent_ = 0;  // so many messages
};
