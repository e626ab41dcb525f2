#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/ui/Helpers.h"
#include "modules/atlas/Atlas.h"
#include "modules/convoy/Convoy.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Task.h"

static constexpr int textNotOpenYet = 10936, textNotWhileEscorting = 12971, textNowhereToFight = 86305;
static constexpr int feastMap = 103, feastNpc = 8053;  // he also holds the weddings

static void goToFeastNpc(int) { sceneProxy().talkNpc(feastMap, feastNpc, PlayerChecks::checkCanFly()); }

// To where a card's monster lives, or to any monsters of the player's level.
static void goFighting(const ItemRow* wanted) {
    std::optional<Atlas::Home> home = wanted && wanted->type == ATLAS ? Atlas::homeOfCard(wanted->id) : std::nullopt;
    if (home) {
        onHook().stopOnHook();
        sceneProxy().playerMoveTo(home->mapId, home->point, {.fly = true, .onArrive = [] { onHook().startOnHook(); }});
    } else if (Convoy::inConvoyOrGuard()) {
        commonUI().showCenterMsg(lang(textNotWhileEscorting), Color::RED);
    } else if (!TaskLogic::gotoMonsterOnHook()) {
        say(textNowhereToFight);
    }
}

void addGeneralGainWays() {
    gainWays().add(0, [](int) { say(textNotOpenYet); });
    gainWays().add(25, [](int) {});  // it is only a name, and leads nowhere
    gainWays().add(98, goToFeastNpc);
    gainWays().add(100, goToFeastNpc);
    gainWays().addForItem(105, goFighting);
    gainWays().add(106, [](int) { master().openRechargeUI(); });
}
