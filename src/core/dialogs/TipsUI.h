#pragma once
// "Are you sure?": a text and one or two buttons.
//     showTips(scope(), {.text = lang(6012, price()), .validWhileSame = price, .confirm = [this] { ... }});
//     showTipsOnlyConfirm(lang(68010));
// Only the buttons answer a question. It closes without an answer by its cross, by the back key, when the screen that
// asked closes, and when the price or offer has changed. A second question waits until the first is closed. Top dialogs
// (login, lost connection, errors) stand over everything else; with one button, they can only be confirmed.

#include "core/dialogs/ValidWhileSame.h"
#include "core/managers/UIManager.h"

// Kinds of links in a dialog's text: rt::link(TYPE_1V1, ...)
enum TIPS_LINK_CLICKTYPE : int { TYPE_1V1 = 1, GUILD_DONATE_LINK = 5, GUILD_DUNGEON_LINK };

namespace Event {
// A link in a dialog was tapped, and the dialog has closed.
struct TipsLinkClick {
    int clickType;
};
}

enum class TipsButton { no, yes };

struct Tips {
    std::string text;                    // markup; escape players' names
    ValidWhileSame validWhileSame = {};  // closes the question when the price, offer or player changes
    std::string title = {};              // "": 提示
    // With a key, the dialog has a box "不再提示" (don't ask again). If the player ticks it and confirms, the same thing at
    // this price or a lower one is confirmed without asking, until he returns to the title screen. A question that no
    // tap has caused is always shown. Invitations, offers to recharge and actions that can't be undone have no key.
    std::string key = {};
    // Tells questions with the same key apart. If there is neither a thing nor a price, `text` does.
    std::string thing = {};
    std::int64_t price = 0;
    Call<void()> confirm = {}, cancel = {};
    std::string yes = {}, no = {};  // captions
    bool onlyConfirm = false;
    int seconds = 0;                    // countdown on a button, which is pressed at its end; 0: none
    TipsButton atEnd = TipsButton::no;  // the button that the countdown presses, if there are two
    std::int64_t tag = 0;               // for closeTips()
    bool top = false;
    bool staysOpen = false;   // confirming doesn't close the dialog: the caller does
    bool mustAnswer = false;  // the dialog has no cross, and the back key doesn't close it
};

// The owner of a question: a screen's or page's scope, with which the question closes. If several windows offer the
// same action, the owner is the window in front:
//     showTips(windowInFront, {...});
struct WindowInFront {};
inline constexpr WindowInFront windowInFront;

class Asker {
public:
    Asker(Scope& scope) : scope_(&scope) {}
    Asker(WindowInFront) {}
    void own(const Ref<Counted>& question) const;

private:
    Scope* scope_ = nullptr;
};

void showTips(const Asker& asker, Tips tips);
void showTipsCooldown(const Asker& asker, Tips tips, int seconds, TipsButton button);  // then presses the button
void showTopTips(const Asker& asker, Tips tips);
void showTopTipsOnlyConfirm(const Asker& asker, std::string text, Call<void()> confirm, std::string title = {});
void showTipsOnlyConfirm(std::string text, std::string title = {});  // a notice without an owner
void closeTips(std::int64_t tag);

// The same dialog with the layout TipsUI2Skin, over all screens but the top dialogs.
namespace TipsUI2 {
void showTopTips(const Asker& asker, Tips tips);
}

SCREEN(TipsUI, Tips);
SCREEN(TopTipsUI, Tips);
SCREEN(TipsUI2, Tips);
SCREEN(reloginUI, Tips);  // for a lost connection; other dialogs don't replace it
