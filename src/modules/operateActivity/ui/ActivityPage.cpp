/*
 * Helpers that the activity pages share: they put a picture named by the server into an image,
 * keep a countdown text in a label and build short time strings. The wording comes from the caller
 * as a template, whose {0} is filled with the time left.
 */
#include "modules/operateActivity/ui/ActivityPage.h"

#include "core/Platform.h"
#include "core/ui/Inks.h"
#include "platform/engine/Files.h"

static constexpr int textTimeLeft = 82003, textIsOver = 71656;

// Without a slash, a name can't lead to another folder.
static bool isPlainFileName(const std::string& name) {
    constexpr std::string_view others = "._-";
    bool isPlain = std::ranges::all_of(
        name, [&](unsigned char letter) { return std::isalnum(letter) || others.find(char(letter)) != others.npos; });
    // ".." consists of allowed characters, so the test for a leading dot is what refuses it;
    // "bg_1.png" passes.
    return isPlain && !name.empty() && name.front() != '.';
}

void showServersPicture(Image& image, const std::string& fileName) {
    std::string path = "ui/operateActivity/varRes/" + fileName;
    if (isPlainFileName(fileName) && files().exists(path)) image.setTexture(path);
}

std::string twoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

ServerTime nextMidnight() { return Time::onDay(gameClock().getServerTime(), 0, 1); }

// Passing "{0}" as the argument keeps a placeholder in the text for showActivityTime to fill.
std::string activityTimeText() { return lang(textTimeLeft, "{0}"); }
std::string activityOverText() { return lang(textIsOver); }

void showActivityTime(Panel& page, Label& label, std::int64_t end, const std::string& runningText,
                      const std::string& endText) {
    // The label is held by reference and must outlive the countdown; the texts are copied, as
    // callers pass temporaries.
    auto text = [&label, runningText](double seconds) {
        label.setFontColor(seconds >= secondsOfDay ? ink::jade : ink::red);
        return strArgSub(runningText, timeLeft(seconds));
    };
    auto atEnd = [&label, endText] {
        if (!endText.empty()) label.setString(endText);
    };
    countdown(page, label, ServerTime{end}, {.text = text, .onEnd = atEnd});
}
