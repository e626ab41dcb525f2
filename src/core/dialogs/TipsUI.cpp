/*
 * Shows questions in dialogs, one at a time for each screen name, and keeps the others in a queue.
 * ask() turns a Tips into a Question, gives it an owner, and then either shows it or lets it wait.
 * Once a dialog hides, the first waiting question whose screen is free follows a moment later. A
 * question and its dialog end together: clearing the question closes the dialog, and hiding the
 * dialog clears the question. The queue and the prices agreed to since login lie in one shared
 * Questions object.
 */
#include "core/dialogs/TipsUI.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "core/SystemEvents.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/base/TapMeaning.h"
#include "core/base/Timers.h"
#include "core/base/UserAction.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/ui/RichText.h"
#include "core/ui/Rt.h"

#include <deque>
#include <map>

static constexpr int textTitle = 50101044, textYes = 50101045, textNo = 50101046, textHasChanged = 50101047;
static constexpr float tipSpace = 8;

namespace {

// Exists until its dialog or the screen that asked closes.
struct Question : Counted {
    Question(ScreenName<void(Tips)> form, Tips asked) : screen(form), tips(std::move(asked)) {}

    ScreenName<void(Tips)> screen;
    Tips tips;
    WeakRef<Panel> dialog;  // set while the question is shown
    bool isByPlayer = false;

protected:
    // forget() unsets `dialog` before it clears the question, so a dialog that is already hiding
    // isn't closed again from here.
    void onClear() override {
        if (dialog) dialog->closeUI();
    }
};

struct Questions {
    // In the order of asking. Dead and outdated questions may stay in it until showNext() removes
    // them.
    std::deque<Ref<Question>> waiting;
    std::map<std::pair<std::string, std::string>, std::int64_t>
        confirmedSinceLogin;  // key, thing: highest agreed price
};

}

static Questions& questions() { return kept<Questions>(); }

// A key alone isn't enough: a notice with one button gets no box and is never skipped.
static bool canRemember(const Tips& tips) { return !tips.key.empty() && !tips.onlyConfirm; }

// With the key "bag", no thing and price 0, the text is the second part. With price 120 it is "",
// so a text that names another price still finds the same entry.
static std::pair<std::string, std::string> subjectOf(const Tips& tips) {
    return {tips.key, tips.thing.empty() && tips.price == 0 ? tips.text : tips.thing};
}

// After the player has agreed to 120, the prices 100 and 120 pass, but 150 is asked again.
static bool isAlreadyConfirmed(const Tips& tips) {
    auto* known = findIn(questions().confirmedSinceLogin, subjectOf(tips));
    return canRemember(tips) && known && tips.price <= *known;
}

// Declared early because TipsDialog::onHide() schedules it, while its body needs the finished
// TipsDialog.
static void showNext();

namespace {

// For both layouts. TipsUISkin has its nodes in "ui", and a dark background.
class TipsDialog : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return find("ui") ? kTransparent : kGray; }
    // Unlike the cross, the back key doesn't confirm a question that must be confirmed. It does
    // nothing then.
    void onBackKey() override {
        if (!mustConfirm()) onDismiss();
    }

    const Ref<Question>& question() const { return question_; }
    // Comes after openUI(), whose onShow() has filled tips_. A question set before that would be
    // cleared by the forget() in onShow().
    void ask(Ref<Question> question) {
        question_ = std::move(question);
        question_->dialog = this;
        if (tips_.seconds > 0) pressAfter(buttonPressedAtEnd(), tips_.seconds);
        // Called even without a condition, since the call also ends the watch that an earlier
        // question left on this dialog.
        closeOnceChanged(*this, tips_.validWhileSame, [this] { closeOutdated(); });
    }

    // One dialog object can show several questions in turn, so each part that depends on `tips` is
    // set again here, also to its default.
    void onShow(const Tips& tips) {
        // Must come before the assignment, because forget() empties tips_.
        forget();
        tips_ = tips;
        setTapTarget(*this, std::int64_t(std::hash<std::string>{}(tips.text)));
        showText();
        keepClearOf(*parts_.bg);
        setTitle(tips.title.empty() ? lang(textTitle) : tips.title);
        parts_.yes->setVisible(!tips.onlyConfirm);
        parts_.no->setVisible(!tips.onlyConfirm);
        parts_.confirm->setVisible(tips.onlyConfirm);
        parts_.nomore->setVisible(canRemember(tips));
        // A tick left from the previous question must not count for this one.
        parts_.nomore->setSelected(false, CheckBox::Tell::nobody);
        if (cross_) {
            cross_->setVisible(!tips.mustAnswer);
            setHarmless(*cross_, false);  // a hasty tap would close the question unread
        }
        showCaptions();
    }

private:
    struct Parts : Bound {
        Child<Button> yes{this, "yes"}, no{this, "no"}, confirm{this, "confirm"};
        Child<RichText> text{this, "rttipcontent"};
        Child<DisplayObject> bg{this, "bg"}, title{this, "title"};
        Child<CheckBox> nomore{this, "nomoretip"};
    };

    // "yes" and "confirm" share a handler, as onShow() makes just one of them visible. Only "no"
    // runs `cancel`; the cross goes through onDismiss().
    void build() override {
        auto ui = find<Control>("ui");
        parts_.bind(ui ? *ui : *this, getName());
        parts_.text->setHorizontalAlignment(engine::HAlign::centre);
        parts_.text->setVerticalAlignment(engine::VAlign::middle);
        parts_.text->setVerticalSpace(tipSpace);
        parts_.text->onClick = [this](const RichTextElement& tapped) { followLink(rt::linkOf(tapped).kind); };
        parts_.yes->onClick = parts_.confirm->onClick = [this] { onConfirm(); };
        parts_.no->onClick = [this] { close(tips_.cancel); };
        cross_ = find<Button>("ui/close");
        if (cross_) cross_->onClick = [this] { onDismiss(); };
    }

    void initLayout() override {
        Panel::initLayout();
        if (DisplayObject* baffle = find("ui/baffleBg")) {  // also covers the sides of wide windows
            baffle->setAnchorPoint(0.5f, 0.5f);
            baffle->setContentSize(stage().winSize());
            baffle->moveToCenter();
        }
    }

    // The timer lets close() run its answer first, so a question opened by the answer comes before
    // the waiting ones. It belongs to the manager's scope, as this dialog is going away.
    void onHide() override {
        forget();
        if (!questions().waiting.empty()) timers().after(uiManager().scope(), 0, showNext);
    }

    // Takes the question out of the dialog before clearing it, so neither refers to the other when
    // onClear() runs. The local Ref keeps it alive until the end.
    void forget() {
        tips_ = {};
        Ref<Question> gone = std::exchange(question_, {});
        if (!gone) return;
        gone->dialog = {};
        gone->clear();
    }

    void showText() {
        RichText& text = *parts_.text;
        text.setString(tips_.text);
        const LayoutNode &box = *text.getSkin(), &around = *text.getParent()->getSkin();
        // Shrinks a text that is too high, but never enlarges one: in a box of 200, a height of
        // 250 gives 0.8 and a height of 100 gives 1. The inner max() prevents a division by zero
        // for an empty text.
        text.setScale(std::min(1.0f, box.height / std::max(1.0f, text.getContentSize().height)));
        text.setAnchorPoint(0.5f, 0.5f);
        // The offset counts from the parent's middle. A box at x = 50, 400 wide, in a parent of
        // 600 gives 50 + (400 - 600) / 2 = -50: its middle is 250, the parent's 300.
        text.moveToCenter(box.x + (box.width - around.width) / 2, box.y + (box.height - around.height) / 2);
    }

    // The title node is a RichText or a Label, depending on the layout. With another type, the
    // cast to a reference throws.
    void setTitle(const std::string& title) {
        if (auto* rich = dynamic_cast<RichText*>(parts_.title.get())) {
            rich->setHorizontalAlignment(engine::HAlign::centre);
            rich->setString(title);
        } else {
            auto& label = dynamic_cast<Label&>(*parts_.title);
            label.setHAlign();
            label.setString(title);
        }
    }

    // With a single button, `atEnd` is ignored.
    Button& buttonPressedAtEnd() {
        if (tips_.onlyConfirm) return *parts_.confirm;
        return tips_.atEnd == TipsButton::yes ? *parts_.yes : *parts_.no;
    }

    // Stops countdowns of the previous question before it writes the captions; ask() starts the
    // new one afterwards. The single button also takes its caption from `yes`.
    void showCaptions() {
        for (Button* button : {parts_.yes.get(), parts_.no.get(), parts_.confirm.get()}) stopCountdown(*button);
        std::string yes = tips_.yes.empty() ? lang(textYes) : tips_.yes;
        parts_.yes->setString(yes);
        parts_.confirm->setString(yes);
        parts_.no->setString(tips_.no.empty() ? lang(textNo) : tips_.no);
    }

    // If the player's own tap opened the question, he is told why it closes. An invitation just disappears.
    void closeOutdated() {
        // Read before closeUI(), because hiding drops question_.
        bool isMissed = question_ && question_->isByPlayer;
        closeUI();
        if (isMissed) say(textHasChanged);
    }

    void onConfirm() {
        // The watch looks only at intervals, so the price may have changed just before this tap.
        if (!tips_.validWhileSame.holds()) return closeOutdated();
        // The tick counts only during a user action; otherwise the question is confirmed but not
        // remembered.
        if (canRemember(tips_) && parts_.nomore->getSelected() && UserAction::isCurrent()) {
            // A new entry starts at 0. Agreeing to 100 after 120 leaves 120, so a cheaper purchase
            // doesn't lower the limit.
            std::int64_t& highest = questions().confirmedSinceLogin[subjectOf(tips_)];
            highest = std::max(highest, tips_.price);
        }
        if (!tips_.staysOpen) return close(tips_.confirm);
        // Calls a copy, since the callback may close the dialog and thereby empty tips_ while it
        // runs.
        if (Call<void()> confirm = tips_.confirm) confirm();
    }

    // A notice over everything must be confirmed before the game goes on, so its cross confirms it.
    bool mustConfirm() const { return tips_.mustAnswer || (tips_.top && tips_.onlyConfirm); }

    // Closing this way gives no answer: `cancel` isn't called either.
    void onDismiss() {
        if (mustConfirm()) onConfirm();
        else closeUI();
    }

    // A link counts as neither yes nor no: only the event is sent, after the dialog has closed.
    void followLink(int kind) {
        close([kind] { eventBus().dispatch(Event::TipsLinkClick{kind}); });
    }

    // Closes the dialog first, as the answer may open the next one.
    void close(Call<void()> answer) {
        // Hiding empties tips_, so `answer` has to be a copy and not a reference into it.
        closeUI();
        if (answer) answer();
    }

    Parts parts_;
    // Null if the layout has no "ui/close".
    Button* cross_ = nullptr;
    Tips tips_;
    // Empty from hiding until the next ask(). It holds the question strongly, while the question
    // refers back weakly, so they don't keep each other alive.
    Ref<Question> question_;
};

}

// Null if the screen isn't open. The cast is unchecked, so pass only screens that addTipsUI()
// registers.
static TipsDialog* openDialog(ScreenName<void(Tips)> screen) {
    return static_cast<TipsDialog*>(uiManager().getOpenedUI(screen));
}

static void show(Ref<Question> question) {
    auto* dialog = static_cast<TipsDialog*>(uiManager().openUI(question->screen, question->tips));
    if (dialog) dialog->ask(std::move(question));
}

// Shows at most one question per call. If TipsUI is still open and a TipsUI and a TopTipsUI
// question wait, the second is shown and the first keeps its place.
static void showNext() {
    std::deque<Ref<Question>>& waiting = questions().waiting;
    std::erase_if(waiting, [](const Ref<Question>& question) {
        return question->dead() || !question->tips.validWhileSame.holds();
    });
    auto next = std::ranges::find_if(waiting, [](const Ref<Question>& one) { return !openDialog(one->screen); });
    if (next == waiting.end()) return;
    // Copied before the erase, which destroys the element that `next` points to.
    Ref<Question> question = *next;
    waiting.erase(next);
    show(question);
}

// Price and key aren't compared. The same text with another tag is a different question.
static bool isSame(const Ref<Question>& one, const Question& other) {
    return !one->dead() && one->screen.name == other.screen.name && one->tips.text == other.tips.text &&
           one->tips.tag == other.tips.tag;
}

static void ask(const Asker& asker, ScreenName<void(Tips)> screen, Tips tips) {
    if (isAlreadyConfirmed(tips) && UserAction::isCurrent()) {
        if (tips.confirm) tips.confirm();
        return;
    }
    auto question = make<Question>(screen, std::move(tips));
    question->isByPlayer = UserAction::isCurrent();
    asker.own(question);
    // A question that has already ended with its owner is neither shown nor queued.
    if (question->dead()) return;
    TipsDialog* before = openDialog(screen);
    // Asking the open question again replaces it, so the newer callbacks and price apply.
    if (!before || (before->question() && isSame(before->question(), *question))) return show(question);
    // The newer one goes to the end: with A and B waiting, asking A again leaves B, A.
    std::erase_if(questions().waiting, [&](const Ref<Question>& one) { return isSame(one, *question); });
    questions().waiting.push_back(question);
}

static bool isDialog(Panel* screen) { return dynamic_cast<TipsDialog*>(screen); }

// Skips question dialogs; otherwise a question would belong to another one and close with it.
// Without a window, the manager's scope is the owner.
static Scope& scopeOfWindowInFront() {
    for (Panel* screen : uiManager().frontToBack()) {
        if (!isDialog(screen) && uiManager().foregroundBy(*screen) == Foreground::window) return screen->scope();
    }
    return uiManager().scope();
}

// The screen that asks may close at once. So the window in front is looked up a moment later.
void Asker::own(const Ref<Counted>& question) const {
    // Gives the question an owner at once, even while the window in front is still to be looked
    // up.
    uiManager().scope().add(question);
    if (scope_) scope_->add(question);
    else timers().after(uiManager().scope(), 0, [question] { scopeOfWindowInFront().add(question); });
}

void showTips(const Asker& asker, Tips tips) {
    ScreenName<void(Tips)> screen = tips.top ? Screen::TopTipsUI : Screen::TipsUI;
    ask(asker, screen, std::move(tips));
}

void showTipsOnlyConfirm(std::string text, std::string title) {
    showTips(uiManager().scope(), {.text = std::move(text), .title = std::move(title), .onlyConfirm = true});
}

void showTipsCooldown(const Asker& asker, Tips tips, int seconds, TipsButton button) {
    tips.seconds = seconds;
    tips.atEnd = button;
    showTips(asker, std::move(tips));
}

void showTopTips(const Asker& asker, Tips tips) {
    tips.top = true;
    showTips(asker, std::move(tips));
}

void showTopTipsOnlyConfirm(const Asker& asker, std::string text, Call<void()> confirm, std::string title) {
    showTopTips(asker, {.text = std::move(text), .title = std::move(title), .confirm = confirm, .onlyConfirm = true});
}

// Doesn't set `top`, so with one button the cross closes this dialog without confirming, unless
// the caller sets `top` or `mustAnswer`.
void TipsUI2::showTopTips(const Asker& asker, Tips tips) { ask(asker, Screen::TipsUI2, std::move(tips)); }

void forgetConfirmed(const Event::BackLogin&) { questions().confirmedSinceLogin.clear(); }

// Pass a tag other than 0: that is the default, and would match all questions without a tag.
void closeTips(std::int64_t tag) {
    // Loops over a copy, so the queue may change while questions are cleared. They go first, lest
    // one with this tag follow a dialog closed below.
    for (const Ref<Question>& question : std::deque(questions().waiting)) {
        if (question->tips.tag == tag) question->clear();
    }
    // reloginUI isn't among these, so its dialog stays open.
    for (TipsDialog* shown : {openDialog(Screen::TipsUI), openDialog(Screen::TopTipsUI), openDialog(Screen::TipsUI2)}) {
        if (shown && shown->question() && shown->question()->tips.tag == tag) shown->closeUI();
    }
}

void addTipsUI(UIManager& manager) {
    constexpr const char* layout = "common/TipsUISkin";
    Tips example{.text = "确定花费 <font color='#f1cf86'>120</font> 元宝，将背包扩充五格吗？<br/>扩充后不能退回。"};
    auto over = [&](int z) { return ScreenEntry{.layout = layout, .isAnchored = true, .zOrder = z}; };
    manager.add<TipsDialog>(Screen::TipsUI, {.layout = layout, .needCache = true, .isAnchored = true, .zOrder = 900},
                            example);
    manager.add<TipsDialog>(Screen::TopTipsUI, over(9990), example);
    manager.add<TipsDialog>(Screen::reloginUI, over(9980), example);
    example.key = "bag";
    manager.add<TipsDialog>(Screen::TipsUI2, {.needCache = true, .isAnchored = true, .zOrder = 9970}, example);
}
