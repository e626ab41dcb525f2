/*
 * Controls the phone's speech recognition and turns its finished recordings into events for the
 * game. A recording starts under a new name, and the phone's begin and end messages note the times
 * in a shared Speech. The file message then brings text and sound together: the sound is converted
 * to Ogg and sent out as SpeechRecorded with its length. Errors from the phone end in a red
 * message on the screen.
 */
#include "modules/sdk/SdkXunfei.h"

#include "core/Client.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/sdk/Sdk.h"
#include "modules/sdk/SdkInfo.h"
#include "platform/base/Log.h"
#include "platform/engine/Files.h"
#include "platform/phone/Phone.h"
#include "platform/zr/Ogg.h"
#include "protocol/PlayerProtocol.h"

static constexpr PhoneClass xunfei{"com/vkrogame/xunfeiSdk/XunFeiSdk", "XunfeiSdk"};
static constexpr const char* noRecorder = "20006";
static constexpr Color red{255, 0, 0, 255};
static constexpr int samplesAtOnce = 4000, channels = 1;

// Filled by two separate messages and read when the file arrives; both times come from
// gameClock().time(), so they can be subtracted.
struct Speech {
    std::int64_t began = 0, ended = 0;
};
static Speech& speech() { return kept<Speech>(); }

// The phone has finished a recording, and sends "text&unused&recording&id". The text may contain "&".
static void onStartUploadFile(const Value& data) {
    constexpr int textVoiceFailed = 100497;
    std::string text = data.isObject() ? data["status"].text() : data.text();
    // Cuts the last field off text and returns it. Working from the end keeps any "&" in the
    // spoken text: "a&b&0&1.pcm&7" yields "7", "1.pcm" and "0", and leaves "a&b".
    auto last = [&] {
        std::size_t place = text.rfind('&');
        require(place != text.npos, "a recording without its fields");
        std::string field = text.substr(place + 1);
        text.resize(place);
        return field;
    };
    // The declarations run from left to right, which takes the id before the recording; ogg starts
    // as a copy of the path. The call below drops the unused field.
    std::string voiceId = last(), pcm = last(), ogg = pcm;
    last();
    // "1.pcm" becomes "1.ogg". The step of 3 moves on past the text just put in.
    for (std::size_t at = 0; (at = ogg.find("pcm", at)) != ogg.npos; at += 3) ogg.replace(at, 3, "ogg");
    // If the conversion fails, the player sees a message and no event is sent.
    if (!zr::pcm2ogg(pcm, ogg, samplesAtOnce, channels)) return commonUI().showCenterMsg(lang(textVoiceFailed), red);
    // If a new recording began at 20 and the last end was at 15, the difference of -5 becomes 0.
    std::int64_t seconds = std::max<std::int64_t>(0, speech().ended - speech().began);
    eventBus().dispatch(Event::SpeechRecorded{ogg, text, voiceId, seconds});
}

static void onError(const Value& code) {
    constexpr int textNoMicrophone = 100495, textNothingHeard = 100496;
    // The code may come as number or text. Every code other than this one shows the message that
    // nothing was heard.
    bool lacksRecorder = code.isNumber() ? std::to_string(code.whole()) == noRecorder : code.text() == noRecorder;
    commonUI().showCenterMsg(lacksRecorder ? lang(textNoMicrophone) : lang(textNothingHeard), red);
}

void SdkXunfei::init() {
    // Results and events are only logged, as the recognized text arrives with the recording.
    phone().listen(PhoneNews::speechResult, [](const Value&) { Log::detail("speech: a result"); });
    phone().listen(PhoneNews::speechEvent, [](const Value&) { Log::detail("speech: an event"); });
    phone().listen(PhoneNews::speechBegin, [](const Value&) { speech().began = gameClock().time(); });
    phone().listen(PhoneNews::speechEnd, [](const Value&) { speech().ended = gameClock().time(); });
    phone().listen(PhoneNews::speechError, onError);
    phone().listen(PhoneNews::speechFile, onStartUploadFile);
    phone().call(xunfei, "setXunFeiPath", Value::Object{{"path", ChatVoicePath()}});
}

// No separator is added, so writablePath() has to end with one.
std::string SdkXunfei::ChatVoicePath() { return files().writablePath() + CHAT_VOICE_FOLDER; }

// An iPhone asks the player for permission itself.
bool SdkXunfei::hasRecordPermission() {
    return sdkInfo().isIos || phone().call(xunfei, "hasRecordPermission").text() == "yes";
}

void SdkXunfei::startSpeechRecognizer() {
    // Player 12 at second 1700 gives "121700", so recordings from different seconds get different
    // names for the same player.
    std::string name = std::to_string(std::int64_t(master().attributes().playerId));
    name += std::to_string(gameClock().getServerTime().seconds);
    phone().call(xunfei, "startSpeechRecognizer", Value::Object{{"fileName", name}});
}
void SdkXunfei::stopSpeechRecognizer() { phone().call(xunfei, "stopSpeechRecognizer"); }
void SdkXunfei::cancelSpeechRecognizer() { phone().call(xunfei, "cancelSpeechRecognizer"); }
