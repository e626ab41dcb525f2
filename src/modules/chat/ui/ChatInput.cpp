/*
 * Turns typed text, emojis, the player's position and voice into messages for the channel and
 * partner that ChatInfo currently shows. Typed text and the position both go through doSendMsg(),
 * which makes the checks and hands the text to ChatInfo. The edit box is shared by all channels,
 * and audience_ tells whose text is in it: turnTo() and putAside() store that text before they
 * change audience_. build() has to run first, because it creates the edit box.
 */
#include "modules/chat/ui/ChatInput.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/Offline.h"
#include "core/ui/Helpers.h"
#include "core/utils/Common.h"
#include "modules/chat/ChatInfo.h"
#include "modules/chat/util/ChatUtil.h"
#include "modules/chat/voice/ChatVoiceUtil.h"
#include "modules/public/SensitiveFilter.h"
#include "modules/settings/Settings.h"
#include "platform/base/Utf8.h"
#include "platform/engine/Director.h"
#include "protocol/Names.h"
#include "qkgame/DebugConfig.h"

#include <fmt/format.h>

static constexpr int textCannotBeSaid = 43, textTypeHere = 86610;

// "@gm timeScale 2", "@gm debugVolume 1"
static void runDebugCommand(std::string_view command) {
    std::vector<std::string> words = Common::split(command, " ");
    // Makes sure that words[1] exists. A lone "timeScale" then has an empty value and changes
    // nothing, while a lone "debugVolume" switches that drawing off.
    words.resize(2);
    if (words[0] == "timeScale" && !words[1].empty()) director().setTimeScale(float(std::atof(words[1].c_str())));
    static constexpr std::pair<std::string_view, bool DebugConfig::*> drawings[] = {
        {"debugMonBoundingBox", &DebugConfig::debugMonBoundingBox},
        {"debugVolume", &DebugConfig::debugVolume},
        {"debugMapGrid", &DebugConfig::debugMapGrid},
        {"debugSynLine", &DebugConfig::debugSynLine},
        {"debugMapBlock", &DebugConfig::debugMapBlock}};
    for (const auto& [name, drawing] : drawings) {
        if (words[0] == name) debugConfig().*drawing = words[1] == "1";
    }
}

// False: the text stays in the input line.
static bool doSendMsg(const std::string& text, Call<void()> refused = {}) {
    constexpr std::string_view debugCommand = "@gm ";
    if (isBlank(text) || sensitiveFilter().hasSensitiveWord(text)) {
        refuse(textCannotBeSaid);
        return false;
    }
    if (config().Debug && text.starts_with(debugCommand)) {
        runDebugCommand(text.substr(debugCommand.size()));
        // Nothing was sent, and the command stays in the line, ready to be changed and entered
        // again.
        return false;
    }
    ChatInfo& info = kept<ChatInfo>();
    if (sayIfOffline() || !info.mayTalkToOrSay(info.shownChannel, info.shownPartner)) return false;
    // The last check, so a text that was turned down by the earlier ones starts no cooldown.
    if (!info.beginSendMsgCDOrSay(info.shownChannel)) return false;
    info.setChatMsg(info.shownChannel, {text}, info.shownPartner, std::move(refused));
    return true;
}

void ChatInput::build() {
    constexpr int textSend = 120029;
    edit_ = commonUI().createEditBox(*txtinputbg, longestChatText).get();
    edit_->setHorizontalAlignment(engine::HAlign::left);
    edit_->setPlaceHolder(lang(textTypeHere));
    sendtxt->setString(lang(textSend));
    edit_->onEnter = send->onClick = [this] { sendTyped(); };
    // Doesn't touch the edit box, so a half-written text survives sending the position.
    sendpos->onClick = [] { doSendMsg(ChatUtil::getRolePosSendStr()); };
    buildFaces();
    buildVoice();
    buildSettings();
}

void ChatInput::sendTyped() {
    showFaces(false);
    std::string text = edit_->getText();
    // May run long after sending, when the player has moved to another channel or the window is
    // gone. So it holds its own copy of the audience and the text, and a weak reference to the
    // edit box that is tested before anything else is used.
    auto giveBack = [this, to = audience_, text, edit = edit_] {
        if (!edit) return;
        // Stores what is in the box now, so that the next check sees it. If "hello" is refused
        // after the player has begun to type "hey", "hey" stays; if the box is empty, "hello"
        // comes back. On another channel the box is left alone, and "hello" waits among the unsent
        // texts of its own audience.
        keepUnsent();
        std::string& unsent = kept<ChatInfo>().unsent[*to];
        if (unsent.empty()) unsent = text;
        if (audience_ == to) edit_->setText(unsent);
    };
    if (!doSendMsg(text, giveBack)) return;
    edit_->setText("");
    setTapTarget(*send, ++sent_);  // an accidental second tap mustn't complain about an empty line
}

void ChatInput::keepUnsent() {
    if (audience_) kept<ChatInfo>().unsent[*audience_] = edit_->getText();
}

void ChatInput::turnTo(ChannelType channel, PlayerId partner) {
    ChatInfo::Audience next{channel, partner};
    if (audience_ == next) return;
    keepUnsent();
    audience_ = next;
    // An audience seen for the first time gets an empty entry here, which clears the box.
    edit_->setText(kept<ChatInfo>().unsent[next]);
}

void ChatInput::putAside() {
    keepUnsent();
    // Without this, opening the window again on the same channel would make turnTo() return early
    // and leave the box empty, although a text was kept. It must follow keepUnsent(), which needs
    // the audience.
    audience_.reset();
    edit_->setText("");
    showFaces(false);
}

// ---- emojis

void ChatInput::buildFaces() {
    faceicon->onClick = [this] { showFaces(!faces->isVisible()); };
    onTap(*touchcon, [this] { showFaces(false); });
    touchcon->adjustTouchBox(stage().width());
    for (int number = 1; number <= ChatDefine::MAX_FACE_NUM; ++number) {
        std::string name = fmt::format("{}{:02}", ChatDefine::FaceSrcCharacter, number);
        auto& button = *faces->getChild<Button>(name);
        // Dropping one character relies on FaceSrcCharacter being a single character. Number 7
        // then yields FaceCharacter followed by "07".
        button.onClick = [this, marker = ChatDefine::FaceCharacter + name.substr(1)] {
            std::string longer = edit_->getText() + marker;
            // Counts characters, not bytes. A marker that doesn't fit is left out as a whole,
            // since a cut one would be no emoji.
            if (utf8::count(longer) <= longestChatText) edit_->setText(longer);
        };
    }
}

void ChatInput::showFaces(bool on) {
    faces->setVisible(on);
    touchcon->setVisible(on);
}

// ---- voice

void ChatInput::buildVoice() {
    toVoice->onClick = [this] { changeInputModel(true); };
    keybord->onClick = [this] { changeInputModel(false); };
    speak->on<Event::TouchEvent>([](const Event::TouchEvent& event) {
        // Read at each touch, because the channel may have changed since build().
        const ChatInfo& info = kept<ChatInfo>();
        ChatVoiceUtil::uiTouchHandler(info.shownChannel, info.shownPartner, event.touch);
    });
}

void ChatInput::changeInputModel(bool wantsVoice) {
    // panel() depends on isVoiceMode_, so the old panel must be hidden before the switch and the
    // new one shown after it.
    panel().setVisible(false);
    isVoiceMode_ = wantsVoice;
    panel().setVisible(true);
}

void ChatInput::buildSettings() {
    auto box = [this](const char* name) -> CheckBox& { return *settingcontainer->getChild<CheckBox>(name); };
    const std::pair<const char*, ChannelType> autoPlayBoxes[] = {{"audioworld", ChannelType::WORLD},
                                                                 {"audioguild", ChannelType::GUILD},
                                                                 {"audioscene", ChannelType::SCENE},
                                                                 {"audioprivatechat", ChannelType::PRIVATE}};
    for (auto [name, channel] : autoPlayBoxes) {
        box(name).onChange = [channel](bool on) { kept<ChatInfo>().settingVo.setChannelSoundAutoPlay(channel, on); };
    }
    box("systemworld").onChange = [](bool on) { kept<ChatInfo>().settingVo.shieldWorldSystem = on; };
    box("translate").onChange = [](bool on) { Settings::setSettings(SETTINGS_CHATVOICE_AUTO_TRANSLATE, on); };
    setting->onClick = [this, &translate = box("translate")] {
        // The setting is read anew at each opening. Tell::nobody keeps onChange from writing the
        // same value back.
        translate.setSelected(Settings::isOn(SETTINGS_CHATVOICE_AUTO_TRANSLATE), CheckBox::Tell::nobody);
        settingcontainer->setVisible(true);
    };
    settingclose->onClick = [this] { settingcontainer->setVisible(false); };
}
