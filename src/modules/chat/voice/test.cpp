// In tests, SDL reads a file instead of a microphone.

#include "app/Boot.h"
#include "core/dialogs/TipsUI.h"
#include "modules/chat/ChatFixture.h"
#include "modules/chat/voice/ChatVoiceUtil.h"
#include "modules/sdk/SdkXunfei.h"
#include "platform/engine/Audio.h"
#include "platform/engine/Files.h"
#include "platform/engine/Input.h"
#include "server/StandIn.h"
#include "tests/RealTime.h"

#include <SDL.h>

namespace {

const std::string talkButton = "BattleUI/bottommid/chat/quickvoice";

// Adds to the chat fixture a voice server, a sound file that SDL reads as the microphone, and a
// list of the clips played. A test presses with pressAndSpeak(), releases with lift(), and then
// needs webBrings(), because the voice server gets its turns only there.
struct VoiceGame : ChatGame {
    TempFolder folder;
    server::StandIn voiceServer{""};
    std::vector<std::string> played;

    const bool hasMicrophone;

    // The sound file and both driver settings come before SdkXunfei::init(), so that they are in
    // place for whatever opens a device from then on.
    explicit VoiceGame(const char* soundDriver = "disk") : hasMicrophone(std::string_view(soundDriver) == "disk") {
        std::string noise(64000, '\0');
        // The values repeat in each run and stay between 0 and 60, so they fit into a char: i = 8
        // gives 64 % 61 = 3.
        for (std::size_t i = 0; i < noise.size(); ++i) noise[i] = char(i * i % 61);
        engine::writeFile(folder / "voice.raw", noise);
        setenv("SDL_DISKAUDIOFILEIN", (folder / "voice.raw").c_str(), 1);
        // The override priority makes this driver win even if the environment names another.
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, soundDriver, SDL_HINT_OVERRIDE);
        SdkXunfei::init();
        config().ChatVoiceServer = voiceServer.web.address();
        // Other sounds, such as the background music, are left out, so played.size() counts voice
        // clips alone.
        audio().onPlay = [this](const std::string& path) {
            if (path.starts_with(SdkXunfei::ChatVoicePath())) played.push_back(path);
        };
        joinGuild();
    }
    // The callback holds this fixture's address and must go before the fixture does. The hint
    // would otherwise carry over into the next test.
    ~VoiceGame() override {
        audio().onPlay = {};
        SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    }

    // The microphone's id isn't known, but no other device has queued sound.
    static bool hasHeardEnough() {
        constexpr Uint32 tenthOfASecond = 3200;
        // SDL2 keeps id 1 for the old SDL_OpenAudio() and has at most 16 devices open. An id that
        // isn't open reports 0 bytes, so trying them all does no harm.
        for (SDL_AudioDeviceID device = 2; device <= 16; ++device) {
            if (SDL_GetQueuedAudioSize(device) >= tenthOfASecond) return true;
        }
        return false;
    }
    // Leaves the finger down, so the caller has to lift() it. With the disk driver, the seconds
    // start only after SDL has delivered some sound; with another driver there is no such wait.
    void pressAndSpeak(double seconds) {
        run(0.2);
        input().began(1, hand.place(talkButton));
        if (hasMicrophone) EXPECT_TRUE(untilReally([] {}, hasHeardEnough));
        run(seconds);
    }
    void lift(Vec2 away = {}) {
        input().ended(1, hand.place(talkButton) + away);
        run(0.1);
    }
    // Server and game take turns of a millisecond each, so that a request and its answer can both
    // move on. The result tells whether isDone came true.
    bool webBrings(const std::function<bool()>& isDone) {
        auto pass = [this] {
            voiceServer.pass(0.001);
            run(0.001);
        };
        return untilReally(pass, isDone);
    }
    const ChatMessages& guildTalk() const { return kept<ChatInfo>().getChannelData(ChannelType::GUILD); }
    // One paused kind is enough here. A false result therefore proves more than a true one: both
    // music and effects are on again.
    static bool isSilent() { return audioEngineManager().isPauseEffect() || audioEngineManager().isPauseMusic(); }
};

}

TEST(ChatVoice, AVoiceMessageIsRecordedSentAndPlayed) {
    VoiceGame game;
    game.pressAndSpeak(3);
    EXPECT_TRUE(game.isOpen("ChatVoiceUI") && game.isSilent());
    uiManager().openUI(Screen::TopTipsUI, {.text = "有人邀请你"});  // appears while the button is held
    game.run(0.1);
    game.lift();
    EXPECT_FALSE(game.isOpen("ChatVoiceUI") || game.isSilent());
    uiManager().closeUI(Screen::TopTipsUI);
    ASSERT_TRUE(game.webBrings([&] { return !game.guildTalk().empty(); }));
    ChatWords clip = game.peer->next<SC_CHAT>().value().words;
    EXPECT_EQ(clip.voiceTime, 3);

    // Now another member sends the clip. The client's own file is deleted, so that it must load the clip.
    std::string recorded = engine::readFile(SdkXunfei::ChatVoicePath() + "/" + clip.voiceId + ".ogg");
    // The recording was read just before this call, as its file is gone afterwards.
    ChatVoiceUtil::initVoiceFileDic();
    game.other.ask(CS_SEND_CHAT{ServerChannel::guild, clip});
    game.openChat(ChannelType::GUILD);
    std::string bubble = game.lastRow("guild") + "/bubble";
    game.touch(bubble);
    ASSERT_TRUE(game.webBrings([&] { return !game.played.empty(); }));
    EXPECT_EQ(engine::readFile(game.played[0]), recorded);
    EXPECT_TRUE(game.chatText(bubble + "/voice/chatvoicetime") == lang(86613) && game.isSilent());
    // A little longer than the clip's 3 seconds, so the bubble must show the length again instead
    // of the text for a playing clip.
    game.run(3.1);
    EXPECT_TRUE(game.chatText(bubble + "/voice/chatvoicetime") == "3秒" && !game.isSilent());

    // The first touch plays the clip again, which makes the count 2; the second must not add a
    // third.
    game.touch(bubble);
    game.touch(bubble);  // stops the message
    EXPECT_TRUE(game.played.size() == 2 && !game.isSilent());

    kept<ChatInfo>().settingVo.setChannelSoundAutoPlay(ChannelType::GUILD, true);
    // The stated length of 9999 seconds must not block the queue. Of the two messages received,
    // one plays at once, and within 16 seconds the other has its turn.
    clip.voiceTime = 9999;
    for (int twice = 0; twice < 2; ++twice) game.receive(SC_CHAT{ServerChannel::guild, clip, {game.other.id}});
    EXPECT_EQ(game.played.size(), 3u);
    game.run(16);
    EXPECT_EQ(game.played.size(), 4u);
    game.receive(SC_CHAT{ServerChannel::guild, clip, {game.other.id}});
    eventBus().dispatch(Event::BackLogin{});
    EXPECT_EQ(game.played.size(), 4u) << "the waiting message is heard at the title";
}

TEST(ChatVoice, ALostConnectionReportsTheLostMessage) {
    VoiceGame game;
    game.pressAndSpeak(2.5);
    // Set while the button is still held, so the recording ends when the game already counts as
    // left.
    network().isEnterGame = false;
    game.lift();
    EXPECT_TRUE(game.webBrings([&] { return game.hasSaid(86617); }));
    game.run(3);
    // The touch is made directly, because pressAndSpeak() would wait for recorded sound, and this
    // press must be refused.
    input().began(1, game.hand.place(talkButton));
    game.run(0.1);
    EXPECT_TRUE(game.hasSaid(68030) && !game.isOpen("ChatVoiceUI"));
}

TEST(ChatVoice, AnUploadThatEndsLateIsntSentByTheNextCharacter) {
    VoiceGame game;
    game.pressAndSpeak(2.5);
    game.lift();
    // The voice server has had no turn since the button was lifted, so the upload ends under the
    // other player's id.
    master().attributes().playerId = game.other.id;
    // Either outcome ends the wait, so a message sent by mistake is caught by the next line and
    // not by a timeout.
    EXPECT_TRUE(game.webBrings([&] { return game.hasSaid(86617) || !game.guildTalk().empty(); }));
    EXPECT_TRUE(game.guildTalk().empty());
}

TEST(ChatVoice, ShortOrCancelledRecordingsArentSentAndLongOnesAreCut) {
    VoiceGame game;
    game.pressAndSpeak(0.3);
    game.lift();
    EXPECT_TRUE(game.hasSaid(86614));

    game.pressAndSpeak(2.5);
    input().moved(1, game.hand.place(talkButton) + Vec2{0, 40});
    EXPECT_TRUE(game.hand.find("ChatVoiceUI/out").isShown());
    game.lift({0, 40});

    game.pressAndSpeak(2.5);
    EXPECT_TRUE(game.isOpen("ChatVoiceUI"));  // neither recording has started the cooldown
    eventBus().dispatch(Event::EnterBackground{});
    game.lift();
    EXPECT_FALSE(game.isSilent());

    // The recording ends at 15 seconds with the finger still down. The lift that follows must not
    // send it a second time.
    game.pressAndSpeak(15.2);
    EXPECT_TRUE(game.hasSaid(86615));
    game.lift();
    ASSERT_TRUE(game.webBrings([&] { return !game.guildTalk().empty(); }));
    // Four recordings were made, but just the last may be sent: the others were too short,
    // cancelled, or interrupted by the background.
    EXPECT_EQ(game.sent<CS_SEND_CHAT>().size(), 1u);
    EXPECT_EQ(game.guildTalk().back().words.voiceTime, 15);
}

TEST(ChatVoice, AMissingMicrophoneIsReported) {
    VoiceGame game("dummy");
    game.pressAndSpeak(0.1);
    EXPECT_TRUE(game.hasSaid(86618) && !game.isOpen("ChatVoiceUI") && !game.isSilent());
}

TEST(ChatVoice, AMissingOrDamagedClipIsReportedAndTheSoundStaysOn) {
    VoiceGame game;
    std::string sound = files().read(AudioEngineManager::getAudioFileUrl(Sound::DEFAULT_BG_MUSIC_ID).url);
    std::string spoilt = sound;
    // One flipped bit in the middle leaves the length and the beginning as they were, so only a
    // check of the contents can notice it.
    spoilt[spoilt.size() / 2] ^= 1;
    for (auto [name, clip] :
         {std::pair("cut", sound.substr(0, 9000)), {"spoilt", spoilt}, {"page", "<html>"}, {"../up", sound}}) {
        game.voiceServer.game.store.write(0, std::string("/warehouse/") + name + ".ogg", clip);
    }
    // For "../up" a whole sound exists on the server and here too, so its refusal has to come from
    // the id and not from a bad file.
    engine::writeFile(files().writablePath() + "up.ogg", sound);
    for (const char* voiceId : {"missing", "cut", "spoilt", "page", "../up", "a?b", ""}) {
        game.run(3);  // until the notice about the former message has disappeared
        bool isOver = false;
        // The callback has to come after a failure as well, since the loop waits for it with each
        // id.
        ChatVoiceUtil::playChatVoice(voiceId, 5, [&] { isOver = true; });
        EXPECT_TRUE(game.webBrings([&] { return isOver; })) << voiceId;
        EXPECT_TRUE(game.hasSaid(86616) && game.played.empty() && !game.isSilent()) << voiceId;
    }
}
