/*
 * These two panels deal with calls between players of a faction: one asks before sending the
 * player's own call, the other lists calls he can answer. Both read the shared unionInfo(). The
 * first fills its labels once, when shown, and closes when the free calls or the price behind them
 * change. The second rebuilds its list on two events and once a second, and closes when the list
 * is empty.
 */
#include "modules/union/ui/UnionCallUI.h"

#include "config/SystemParamRow.h"
#include "config/UnionRow.h"
#include "core/dialogs/ValidWhileSame.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "modules/master/Master.h"
#include "modules/union/UnionDefine.h"
#include "protocol/PlayerProtocol.h"

using namespace Union;

// Row n holds the price after n paid calls, and the last row holds for all later ones: with 3
// rows, 5 paid calls give min(2, 5), so row 2. A negative count is raised to 0 first, since as a
// size_t it would be huge and pick the last row. The table needs at least one row.
static int priceOfCall() {
    const std::vector<GvgTogetherRow>& prices = conf::gvg_together_cfg().rows();
    std::int64_t paid = std::max(0, unionInfo().scoreInfo.usePayCallTimes);
    return prices.at(std::min(prices.size() - 1, std::size_t(paid))).gold;
}

// With a space at the end, for the name that follows.
static std::string postName(int post) {
    std::string name = getPositionName(rowOfPost(post, int(master().attributes().unionId)));
    return post == 0 || name.empty() ? "" : name + " ";
}

void UnionCallUI::build() {
    constexpr int textCost = 134093, textCall = 134091;
    lblCost->setString(lang(textCost));
    btnAffirm->setString(lang(textCall));
    btnAffirm->onClick = [this] { call(); };
    btnCancel->onClick = [this] { closeUI(); };
}

void UnionCallUI::onShow() {
    constexpr int textWhoCalls = 134036, textLimit = 134124;
    const UnionInfo& info = unionInfo();
    bool isFree = info.freeCallsLeft() > 0;
    tips->setString(richLang(textWhoCalls, postName(info.scoreInfo.job), master().attributes().playerName,
                             cityName(master().getCurMapId())));
    tips2->setString(richLang(textLimit, conf::systemParam(paramTopCallPrice)));
    freeCall->setVisible(isFree);
    gold->setVisible(!isFree);
    number->setString("×" + std::to_string(isFree ? 1 : priceOfCall()));
    // The price and the free call shown above aren't refreshed, so the panel must not outlive
    // them.
    closeOnceChanged(*this, [] { return std::pair(unionInfo().freeCallsLeft(), priceOfCall()); });
}

void UnionCallUI::call() {
    constexpr int textCalled = 135142;
    // A free call skips the gold check. Otherwise the price is worked out anew at the tap.
    if (unionInfo().freeCallsLeft() == 0 && !master().checkGold(priceOfCall())) return;
    // If the message can't be sent, the panel stays open and the player can tap again.
    if (network().sendMsg(CS_GVG_CALL_UP{}, [] { say(textCalled); })) closeUI();
}

namespace {

struct CallRow : Bound {
    Child<RichText> tips{this, "tips"}, rtAnswerNum{this, "rtAnswerNum"};
    Child<Button> yes{this, "yes"};

    void show(const GvgCall& call) {
        constexpr int textCall = 134037, textAnswers = 134090, textAnswer = 134040;
        constexpr Color full{255, 0, 0}, open{34, 198, 26};
        // A call can still be listed after its time: 1000 - 1003 shows 0, not -3.
        std::int64_t left = std::max<std::int64_t>(0, call.time - gameClock().getServerTime());
        tips->setString(richLang(textCall, postName(call.callerJob), call.callerName, left, cityName(call.sceneId)));
        int answers = int(call.answerPlayerIdList.size());
        std::string count = std::to_string(answers) + "/" + std::to_string(maxAnswers());
        rtAnswerNum->setString(richLang(textAnswers, rt::color(answers >= maxAnswers() ? full : open, count)));
        yes->setString(lang(textAnswer));
        // The handler keeps a copy of the id, because `call` is only a reference for the length of
        // this method.
        yes->onClick = [id = call.callId] { reqEnterUnionBattle(GvgEntry::call, id); };
    }
};

}

void UnionCallAnswerUI::onShow() {
    listen<Event::UnionCallListRefresh>([this](auto&) { refresh(); });
    listen<Event::UnionOneCallRefresh>([this](auto&) { refresh(); });
    // The seconds left in the rows change without an event.
    every(1, [this] { refresh(); });
    refresh();
}

void UnionCallAnswerUI::refresh() {
    std::vector<GvgCall> calls = unionInfo().getCallListExpectMyCall();
    if (calls.empty()) return closeUI();
    // A short list is centred on the screen.
    float rows = tbList->rowStep() * float(calls.size()), room = tbList->getContentSize().height;
    // Half the free room is taken off the height: 2 rows of 100 in a room of 400 move the list
    // down by 100. Counting from home() keeps repeated refreshes from adding up, and a list longer
    // than the room isn't moved.
    answerTips->setPositionY(answerTips->home().y - std::max(0.0f, room - rows) / 2);
    // The list is filled again each second, so it mustn't jump to the top while the player
    // scrolls.
    fill(*tbList, std::move(calls), [](CallRow& row, const GvgCall& call, int) { row.show(call); },
         {.jumpToTop = false});
}
