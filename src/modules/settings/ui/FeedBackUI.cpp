/*
 * Takes a text of one of three kinds and sends it to the developers, with a pause between two
 * messages. onCommit checks the length and notes the time of sending; onCD, called once a second
 * and after sending, turns that time into the button's state.
 */
#include "modules/settings/ui/FeedBackUI.h"

#include "protocol/Names.h"
#include "protocol/NoticeProtocol.h"

static constexpr std::int64_t COMMIT_CDTIME = 15;
static constexpr int textsOfKinds[] = {130721, 130722, 130723};
static constexpr int textTooShort = 80001, textTooLong = 80002, textHint = 80004, textNotSoOften = 80006;
static constexpr int textSend = 62001;

RadioButton& FeedBackUI::kindButton(int type) const {
    return *types->getChild<RadioButton>("type" + std::to_string(type));
}

void FeedBackUI::build() {
    anchored = true;
    int type = 0;
    for (int text : textsOfKinds) {
        kindButton(++type).setString(lang(text));
        kindButton(type).setData(type);
    }
    types->onChange = [this](RadioButton& chosen) { type_ = chosen.getData<int>(); };
    hint->setString(lang(textHint));
    content->setString("");
    auto showHintIfEmpty = [this] { hint->setVisible(editBox_->getText().empty()); };
    editBox_ = commonUI().createEditBox(*input, CS_ADVICE_FEEDBACK::longest, showHintIfEmpty, content.get());
    commit->onClick = [this] { onCommit(); };
}

void FeedBackUI::onShow() {
    hint->setVisible(editBox_->getText().empty());
    types->unSelectAll();
    kindButton(1).setSelected(true);
    // Set together with the button, so that the kind sent matches the one marked from the start.
    type_ = 1;
    every(1, [this] { onCD(); });
    onCD();
}

void FeedBackUI::onCommit() {
    const std::string& text = editBox_->getText();
    // A text of blanks counts as too short, whatever its length.
    if (isBlank(text) || text.size() < CS_ADVICE_FEEDBACK::shortest) return refuse(textTooShort);
    if (text.size() > CS_ADVICE_FEEDBACK::longest) return refuse(textTooLong);
    // The answer may come after the window is gone, hence the weak reference.
    bool isSent = network().sendMsg(CS_ADVICE_FEEDBACK{type_, text}, [self = WeakRef<FeedBackUI>(this)] {
        if (self) self->editBox_->setText("");
    });
    // A message that wasn't sent starts no pause.
    if (!isSent) return;
    commitTime_ = gameClock().getServerTime();
    onCD();
}

void FeedBackUI::onCD() {
    // Sent at second 1000, the button shows 15s at once and 0s at 1015, and opens at 1016.
    std::int64_t left = commitTime_ ? commitTime_->seconds + COMMIT_CDTIME - gameClock().getServerTime().seconds : -1;
    if (left < 0) {
        enable(*commit);
        commit->setString(lang(textSend));
    } else {
        disable(*commit, [] { refuse(textNotSoOften); });
        commit->setString(std::to_string(left) + "s");
    }
}
