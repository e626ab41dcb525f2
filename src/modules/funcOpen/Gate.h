#pragma once
// Checks whether the player may do something. The conditions are tested in the order in which they are written, and
// only the first one that fails is shown:
//     Gate gate = Gate().entry(ENTRY_PLAY_ARENA).func(RANK_1V1).level(30);
//     button->setVisible(gate.ok());
//     if (gate.checkOrSay()) uiManager().openUI(Screen::ArenaWindowUI);

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"
#include "platform/base/Call.h"

#include <string>
#include <vector>

class Gate {
public:
    // `text` is the message when the condition fails.
    Gate& func(SYSFUNCDEFINE function);  // the function is open; else the message says what opens it
    Gate& entry(ClosedEntry entry, int text = LANG_FUNC_NOT_OPEN);  // the server hasn't closed it
    Gate& level(int min, int text = 21022);                         // the text may contain the level as {0}
    Gate& when(Call<bool()> holds, int text);
    Gate& pay(std::string currency, std::int64_t amount);  // only checks, like pay::checkOrSay

    bool ok() const;  // checks without showing a message
    bool checkOrSay() const;

private:
    struct Step {
        Call<bool()> holds;
        Call<void()> refuse;
    };
    const Step* firstFailing() const;
    std::vector<Step> steps_;
};

namespace pay {

bool can(std::string_view currency, std::int64_t amount);
// If it isn't enough, offers a recharge for gold, and shows a message for other currencies.
bool checkOrSay(std::string_view currency, std::int64_t amount);

}
