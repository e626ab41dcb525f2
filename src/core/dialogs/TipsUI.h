#pragma once
// "Are you sure?": a text and one or two buttons.
//     showTips(scope(), {.text = lang(6012, price()), .validWhile = [] { return price(); }, .confirm = [this] { ... }});
//     showTipsOnlyConfirm(lang(68010));
// Only its buttons answer. It closes without an answer by its cross, by the back key, with whoever asked, and once what
// it was asked about has changed; a second question waits for the first. Top dialogs stand over everything else: the
// login, lost connections, errors.

#include "core/dialogs/ValidWhile.h"
#include "core/managers/UIManager.h"

// Kinds of links in a dialog's text: rt::link(TYPE_1V1, ...)
enum TIPS_LINK_CLICKTYPE : int { TYPE_1V1 = 1, GUILD_DONATE_LINK = 5, GUILD_DUNGEON_LINK };

namespace Event {
// The dialog has closed for it.
struct TipsLinkClick {
    int clickType;
};
}

enum class TimePresses { no, yes };

struct Tips {
    std::string text;            // markup; names of players are to be escaped
    ValidWhile validWhile = {};  // what makes its text true and its answer right: the price, the offer, who is meant
    std::string title = {};      // "": 提示
    // With a key it has a box "不再提示". Who confirms with the box ticked isn't asked again when he taps for this thing
    // at this price, or a lower one, until he leaves the game. What no finger has asked for is asked about all the same.
    // An invitation, an offer to recharge and what can't be brought back have no key.
    std::string key = {};
    std::string thing = {};  // what it is about; without it and a price, all that its text says
    std::int64_t price = 0;
    Call<void()> confirm = {}, cancel = {};
    std::string yes = {}, no = {};  // captions
    bool onlyConfirm = false;
    int seconds = 0;                       // that he has; they stand on the button that time then presses
    TimePresses inTime = TimePresses::no;  // with one button: that
    std::int64_t tag = 0;                  // for closeTips()
    bool top = false;
    bool staysOpen = false;   // confirming leaves it open; it is closed by code
    bool mustAnswer = false;  // without a cross, nor does the back key close it
};

// Who asks. The question is gone with the scope of a screen or a page; or, for what several windows offer, with the
// window from which the player asked for it:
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
void showTipsCooldown(const Asker& asker, Tips tips, int seconds, TimePresses button);
void showTopTips(const Asker& asker, Tips tips);
void showTopTipsOnlyConfirm(const Asker& asker, std::string text, Call<void()> confirm, std::string title = {});
void showTipsOnlyConfirm(std::string text, std::string title = {});  // a notice, which nobody need own
void closeTips(std::int64_t tag);                                    // what was asked is no longer of interest

// The second form, over all screens.
namespace TipsUI2 {
void showTopTips(const Asker& asker, Tips tips);
}

SCREEN(TipsUI, Tips);
SCREEN(TopTipsUI, Tips);
SCREEN(TipsUI2, Tips);
SCREEN(reloginUI, Tips);  // the connection is lost: no other dialog takes its place
