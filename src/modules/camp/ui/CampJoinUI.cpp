#include "modules/camp/ui/CampJoinUI.h"

#include "core/game/BattleCodes.h"
#include "core/net/Network.h"
#include "core/net/WindowQuestions.h"
#include "core/ui/Helpers.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/vo/MonsterVo.h"

static constexpr int textRandom = 100702, textAward = 130001, textJoinedJustice = 100700, textJoinedEvil = 100701;
static constexpr int boundGoldForJoining = 100;

void CampJoinUI::build() {
    lblJoinRandom->setString(lang(textRandom));
    lblAward->setString(lang(textAward));
    auto chooses = [](CampChoice choice) { return [choice](auto&&...) { network().sendMsg(CS_SELECT_CAMP{choice}); }; };
    btnJoinPositive->onClick = chooses(CampChoice::justice);
    btnJoinEvil->onClick = chooses(CampChoice::evil);
    btnRandom->onClick = chooses(CampChoice::random);
}

static bool isAtABoss() {
    auto* foe = dynamic_cast<const MonsterVo*>(sceneProxy().getPlayerTarget());
    return foe && foe->getType() != BattleDefine::MONSTER_TYPE_NORMAL && foe->getHp() > 0;
}

void CampJoinUI::onShow() {
    lblAwardCnt->setString(std::to_string(boundGoldForJoining));
    if (moduleInfo<GuideInfo>().isDuringNewGuide()) eventBus().dispatch(Event::PlayerStopAutoPath{});
    // He would hunt on unseen for as long as his player thinks; but he doesn't stand still under the blows of a strong one.
    if (!isAtABoss()) onHook().stopOnHook();
    listen(&CampJoinUI::onCampJoinScuess);
    listen<Event::ConnectionIsBack>([this](const auto&) {  // the choice has arrived, but its answer was lost
        if (std::int64_t faction = master().attributes().unionId) onCampJoinScuess({int(faction)});
    });
}

void CampJoinUI::onCampJoinScuess(const Event::CampJoinScuess& joined) {
    say(joined.faction == BattleDefine::UNION_EVIL ? textJoinedEvil : textJoinedJustice);
    closeUI();
    GuideInterface::continueRunTask();
}
