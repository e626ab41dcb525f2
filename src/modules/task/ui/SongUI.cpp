/*
 * Shows a song on the unrolling paper: the base class moves the rollers and counts down, while
 * onShow fills the texts and gives each of the two verses half of the song's length. Hiding the
 * window stops the sound and calls Task::startChorus before the countdown is stopped.
 */
#include "modules/task/ui/SongUI.h"

#include "config/SongRow.h"
#include "core/managers/AudioEngineManager.h"
#include "modules/task/Songs.h"
#include "modules/task/Task.h"

static constexpr float secondsBeforeSong = 0.6f;
static constexpr int secondsAfterSong = 3;

void SongUI::build() {
    PaperScrollUI::build();
    for (Control* verse : {verse1.get(), verse2.get()}) {
        verse->clipToBounds();
        verse->setAnchorPointInplace(0, 1);
    }
}

void SongUI::onShow(int songId) {
    const SongRow* song = conf::song().find(songId);
    if (!song || song->verses.size() != 2) {
        warnOnce("no song " + std::to_string(songId));
        return closeUI();
    }
    titletxt->setString(song->title);
    name->setString(song->name);
    paint(songId);
    float half = song->seconds / 2;
    int line = 0;
    for (Control* verse : {verse1.get(), verse2.get()}) {
        verse->getChild<Label>("text")->setString(song->verses[std::size_t(line)]);
        // For a song of 20 seconds, the first verse is uncovered from 0.6 to 10.6 s and the second
        // from there to 20.6 s.
        write(*verse, secondsBeforeSong + float(line++) * half, half);
    }
    after(secondsBeforeSong, [this, song] { melody_ = audioEngineManager().playEffect(song->sound); });
    unroll(int(song->seconds) + secondsAfterSong);
}

// Uncovers the verse from the top while it is sung.
void SongUI::write(Control& verse, float delay, float seconds) {
    auto text = verse.getChild("text");
    Size whole = text->getContentSize();
    // The verse hangs from its top edge, but its text is placed from the bottom, so the text must
    // shift with each new height to stand still.
    auto writeDownTo = [&verse, text, whole](float height) {
        verse.setContentSize({whole.width, height});
        text->setPositionY(height - whole.height);
    };
    verse.stopAllActions();
    writeDownTo(0);
    verse.runAction(engine::sequence(engine::delay(delay), engine::progress(seconds, 0, whole.height, writeDownTo)));
}

void SongUI::onHide() {
    audioEngineManager().stopEffect(melody_);
    Task::startChorus();
    PaperScrollUI::onHide();
}
