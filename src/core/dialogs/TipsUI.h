#pragma once
// "Are you sure?": a text and one or two buttons.
//     showTips({.text = lang(6012, price), .confirm = [] { ... }});
//     showTipsOnlyConfirm(lang(68010));
// A second dialog takes the first one's place, which counts as declined. Top dialogs stand over everything else: the login,
// lost connections, errors.

#include "core/managers/UIManager.h"

class TipsUI;

struct Tips {
    std::string text;                                   // markup; names of players are to be escaped
    std::string title = {};                             // "": 提示
    std::string key = {};                               // what it is about; see `nomore`
    Call<void()> confirm = {}, cancel = {};
    std::string yes = {}, no = {};                      // captions
    bool onlyConfirm = false;
    bool nomore = false;                                // with a box: confirmed at once from then on, for this key
    double seconds = 0;                                 // closes by itself after so long
    Call<void()> timeout = {};
    int tag = 0;                                        // whoever opened it may look for it by this
    bool top = false;
    bool staysOpen = false;                             // confirming leaves it open; it is closed by code
};

void showTips(Tips tips);
void showTipsOnlyConfirm(std::string text, Call<void()> confirm = {}, std::string title = {});
void showTopTips(Tips tips);
void showTopTipsOnlyConfirm(std::string text, Call<void()> confirm = {}, std::string title = {});
int openTipsTag();                                      // of the dialog that is open; 0: none
void closeTips();                                       // without an answer

SCREEN(TipsUI, Tips);
SCREEN(TopTipsUI, Tips);
SCREEN(TipsUI2, Tips);
SCREEN(reloginUI, Tips);                                // the connection is lost: no other dialog takes its place
