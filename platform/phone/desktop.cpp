/*
 * Answers a phone's calls on a desktop, matched by method name alone; the class serves just for
 * the log. Queries return their answer at once, while the speech calls drive one optional
 * Microphone and report through tell(), so listeners hear of it at the next poll(). The recording
 * folder must be set before a recording is stopped, as the file's path is put together then.
 * getUsedMemory() stands apart and reads Linux's /proc.
 */
#include "platform/phone/Phone.h"

#include "platform/base/Log.h"
#include "platform/engine/Files.h"
#include "platform/phone/Microphone.h"

#include <SDL.h>

#include <cstdio>
#include <fcntl.h>
#include <optional>
#include <string_view>
#include <unistd.h>

static constexpr int wifi = 1;                      // the kind of network
static constexpr const char* noRecorder = "20006";  // the speech recogniser's error code

// Links may come from a server: only web pages are opened.
static void openPage(const std::string& url) {
    if (url.starts_with("http://") || url.starts_with("https://")) SDL_OpenURL(url.c_str());
}

struct DesktopPhone final : Phone {
    explicit DesktopPhone(int versionCode) : versionCode_(versionCode) {}
    System system() const override { return Desktop; }

    Value call(const PhoneClass& service, const char* method, const Value& fields) override {
        static const std::pair<std::string_view, Value> answers[] = {
            {"getInfo", Value::Object{{"isPayGold", true}, {"isPayGoods", true}}},
            {"getOtherInfo", Value::Object()},
            {"isNetworkAvailable", true},
            {"getNetWorkType", wifi},
        };
        // Calls answered from here to the permission query return before the log line.
        for (const auto& [name, answer] : answers)
            if (name == method) return answer;
        std::string_view called = method;
        if (called == "getDeviceInfo") return Value::Object{{"versionCode", versionCode_}};
        if (called == "hasRecordPermission") return Microphone::isPresent() ? "yes" : "no";
        Log::detail(std::string(service.ios) + " " + method);
        const bool hasWindow = SDL_WasInit(SDL_INIT_VIDEO);
        if (called == "setClipboard" && hasWindow) SDL_SetClipboardText(fields["txtStr"].text().c_str());
        if (called == "openUrl" && hasWindow) openPage(fields["urlStr"].text());
        if (called == "setXunFeiPath") recordingFolder_ = fields["path"].text();
        if (called == "startSpeechRecognizer") startRecording(fields["fileName"].text());
        if (called == "stopSpeechRecognizer") finishRecording();
        if (called == "cancelSpeechRecognizer") microphone_.reset();
        return {};
    }

private:
    void startRecording(std::string name) {
        recordingName_ = std::move(name);
        // Replaces a recording that still runs, and its samples are lost. If no microphone opens,
        // the failure shows when the recording is finished, as there are no samples then.
        microphone_.emplace();
        tell(PhoneNews::speechBegin);
    }

    // No speech is recognised, so the clip comes without a text.
    void finishRecording() {
        // A stop without a start, or after a cancel, brings no news.
        if (!microphone_) return;
        // The samples must be taken before the reset, which closes the device together with its
        // queue.
        std::string samples = microphone_->take();
        microphone_.reset();
        if (samples.empty()) return tell(PhoneNews::speechError, noRecorder);
        std::string file = recordingFolder_ + "/" + recordingName_ + ".pcm";
        engine::writeFile(file, samples);
        tell(PhoneNews::speechEnd);
        // With folder "rec" and name "a" the text is "&&rec/a.pcm&a".
        tell(PhoneNews::speechFile, "&&" + file + "&" + recordingName_);
    }

    const int versionCode_;
    std::optional<Microphone> microphone_;
    std::string recordingFolder_, recordingName_;
};

std::unique_ptr<Phone> desktopPhone(int versionCode) { return std::make_unique<DesktopPhone>(versionCode); }

double getUsedMemory() {
    char line[128] = "";  // no stream, as that would allocate memory each second
    double resident = 0;
    int file = open("/proc/self/statm", O_RDONLY | O_CLOEXEC);
    if (file < 0) return 0;
    // One byte is left over, so the text stays terminated. The first number is skipped; the second
    // counts resident pages: 25600 pages of 4096 bytes give 104.9.
    if (::read(file, line, sizeof line - 1) > 0) std::sscanf(line, "%*f %lf", &resident);
    close(file);
    return resident * double(sysconf(_SC_PAGESIZE)) / 1e6;
}
