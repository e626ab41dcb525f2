/*
 * Collects conditions, each with the message for its failure, and checks them in the order in
 * which they were added. The adding methods return the gate, so calls can be chained, and nothing
 * is evaluated before ok() or checkOrSay(). Only the first failing step speaks, so the order
 * decides what the player reads.
 */
#include "modules/funcOpen/Gate.h"

#include "core/ui/Helpers.h"
#include "core/ui/Purse.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

Gate& Gate::when(Call<bool()> holds, int text) {
    steps_.push_back({std::move(holds), [text] { refuse(text); }});
    return *this;
}

Gate& Gate::func(SYSFUNCDEFINE function) {
    // The reason is looked up at the moment of refusal, so it fits the function's state at that
    // time.
    steps_.push_back(
        {[=] { return FuncOpen::checkSysFuncOpen(function); }, [=] { refuse(FuncOpen::getOpenCondition(function)); }});
    return *this;
}

Gate& Gate::entry(ClosedEntry entry, int text) {
    return when([entry] { return !master().isClosedEntry(entry); }, text);
}

Gate& Gate::level(int min, int text) {
    // The minimum itself passes: with 30, level 30 is enough and 29 is refused.
    steps_.push_back({[min] { return master().attributes().level >= min; }, [=] { refuse(text, min); }});
    return *this;
}

Gate& Gate::pay(std::string currency, std::int64_t amount) {
    // Both lambdas keep their own copy of the currency's name, so the gate can outlive the
    // argument.
    steps_.push_back({[=] { return pay::can(currency, amount); }, [=] { pay::checkOrSay(currency, amount); }});
    return *this;
}

const Gate::Step* Gate::firstFailing() const {
    return findIf(steps_, [](const Step& step) { return !step.holds(); });
}

bool Gate::ok() const { return !firstFailing(); }

bool Gate::checkOrSay() const {
    const Step* failing = firstFailing();
    if (!failing) return true;
    failing->refuse();
    return false;
}

bool pay::can(std::string_view currency, std::int64_t amount) {
    // checkOrSay() relies on this check when it reads the currency's name.
    require(Purse::find(currency), "no currency " + std::string(currency));
    return purse().amount(currency) >= amount;
}

bool pay::checkOrSay(std::string_view currency, std::int64_t amount) {
    constexpr int textTooLittle = 50101012;
    if (can(currency, amount)) return true;
    if (currency == "gold") master().checkGold(amount);
    else refuse(textTooLittle, lang(Purse::find(currency)->name));
    return false;
}
