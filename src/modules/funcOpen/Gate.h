#pragma once
// May the player go there? The conditions are tried in the order in which they are written, and only the first one that
// fails is told:
//     Gate gate = Gate().entry(ENTRY_PLAY_ARENA).func(RANK_1V1).level(30);
//     button->setVisible(gate.ok());
//     if (gate.ask()) uiManager().openUI(Screen::ArenaWindowUI);
// A gate keeps no answers: it may be made once and asked at any time.

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"
#include "platform/base/Call.h"

#include <string>
#include <vector>

class Gate {
public:
    // A last value that is named text is the number of the text that refuses.
    Gate& func(SYSFUNCDEFINE function);  // the player has come to it; he is refused with what it takes to get there
    Gate& entry(ClosedEntry entry, int text = LANG_FUNC_NOT_OPEN);  // the server hasn't closed it
    Gate& level(int min, int text = 21022);                         // the text may have it as its {0}
    Gate& when(Call<bool()> holds, int text);
    Gate& pay(std::string currency, std::int64_t amount);  // as pay::ask

    bool ok() const;  // says nothing
    bool ask() const;

private:
    struct Step {
        Call<bool()> holds;
        Call<void()> refuse;
    };
    const Step* firstFailing() const;
    std::vector<Step> steps_;
};

// Has the player enough of a currency of the purse?
namespace pay {

bool can(std::string_view currency, std::int64_t amount);
bool ask(std::string_view currency, std::int64_t amount);  // too little: gold offers to recharge, others say so

}
