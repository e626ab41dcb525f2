#include "modules/camp/ui/CampJoinUI.h"

#include "core/dialogs/TipsUI.h"
#include "core/game/BattleCodes.h"
#include "core/net/Network.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Helpers.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/vo/MonsterVo.h"

static constexpr int textRandom = 100702, textAward = 130001, textJoinedJustice = 100700, textJoinedEvil = 100701;
static constexpr int textJustice = 100779, textEvil = 100780, textJoinOne = 50110001, textJoinAny = 50110002;

void CampJoinUI::build() {
    lblJoinRandom->setString(lang(textRandom));
    lblAward->setString(lang(textAward));
    btnJoinPositive->onClick = [this] { choose(CampChoice::justice, lang(textJoinOne, lang(textJustice))); };
    btnJoinEvil->onClick = [this] { choose(CampChoice::evil, lang(textJoinOne, lang(textEvil))); };
    btnRandom->onClick = [this] { choose(CampChoice::random, lang(textJoinAny)); };
}

void CampJoinUI::onPanelOpen() {  // the outer buttons reach to the window's edges
    float beside = btnJoinPositive->home().x;
    btnJoinPositive->adjustTouchBox(beside, 0, 0);
    btnJoinEvil->adjustTouchBox(0, 0, beside);
}

// Each half of the screen is a button, so a question prevents accidental choices.
void CampJoinUI::choose(CampChoice choice, const std::string& question) {
    showTips(scope(), {.text = question, .confirm = [choice] { network().sendMsg(CS_SELECT_CAMP{choice}); }});
}

static bool isAtABoss() {
    auto* enemy = dynamic_cast<const MonsterVo*>(sceneProxy().getPlayerTarget());
    return enemy && enemy->getType() != BattleDefine::MONSTER_TYPE_NORMAL && enemy->getHp() > 0;
}

void CampJoinUI::onShow() {
    lblAwardCnt->setString(std::to_string(boundGoldForJoining));
    if (guideInfo().isDuringNewGuide()) eventBus().dispatch(Event::PlayerStopAutoPath{});
    // The player can't see auto-fight here. In a boss fight it must go on, or the boss would kill him.
    if (!isAtABoss()) onHook().pause();
    listen(&CampJoinUI::onCampJoinScuess);
    listen<Event::ConnectionIsBack>([this](const auto&) {  // the server's answer may have been lost
        if (std::int64_t faction = master().attributes().unionId) onCampJoinScuess({int(faction)});
    });
}

void CampJoinUI::onCampJoinScuess(const Event::CampJoinScuess& joined) {
    say(joined.faction == BattleDefine::UNION_EVIL ? textJoinedEvil : textJoinedJustice);
    closeUI();
    GuideInterface::continueRunTask();
}
