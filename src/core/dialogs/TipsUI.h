#pragma once
// "Are you sure?": a text and one or two buttons.
//     showTips({.text = lang(6012, price), .key = "buyStamina", .confirm = [] { ... }});
//     showTipsOnlyConfirm(lang(68010));
// A second dialog takes the first one's place, which counts as declined. Top dialogs stand over everything else: the
// login, lost connections, errors.

#include "core/managers/UIManager.h"

// Kinds of links in a dialog's text: rt::link(TYPE_1V1, ...)
enum TIPS_LINK_CLICKTYPE : int { TYPE_1V1 = 1, GUILD_DONATE_LINK = 5, GUILD_DUNGEON_LINK };

namespace Event {
// The dialog has closed for it.
struct TipsLinkClick {
    int clickType;
};
}

struct Tips {
    std::string text;        // markup; names of players are to be escaped
    std::string title = {};  // "": 提示
    // What the question is about. With one, it has a box "不再提示": who confirms with the box ticked has confirmed
    // all questions of this key until the client starts again.
    std::string key = {};
    Call<void()> confirm = {}, cancel = {};
    std::string yes = {}, no = {};  // captions
    bool onlyConfirm = false;
    double seconds = 0;  // closes by itself after so long
    Call<void()> timeout = {};
    std::int64_t tag = 0;  // whoever opened it may look for it by this
    bool top = false;
    bool staysOpen = false;  // confirming leaves it open; it is closed by code
};

void showTips(Tips tips);
void showTipsOnlyConfirm(std::string text, Call<void()> confirm = {}, std::string title = {});
void showTipsCooldown(Tips tips, double seconds, Call<void()> timeout);
void showTopTips(Tips tips);
void showTopTipsOnlyConfirm(std::string text, Call<void()> confirm = {}, std::string title = {});
std::int64_t openTipsTag();  // of the dialog that is open; 0: none
void closeTips();            // without an answer

// The second form, over all screens.
namespace TipsUI2 {
void showTopTips(std::string key, std::string text, std::string title, Call<void()> confirm);
}

SCREEN(TipsUI, Tips);
SCREEN(TopTipsUI, Tips);
SCREEN(TipsUI2, Tips);
SCREEN(reloginUI, Tips);  // the connection is lost: no other dialog takes its place
