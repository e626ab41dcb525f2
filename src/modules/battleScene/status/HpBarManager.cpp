/*
 * Shows the player's current target: name, life, shield and, for players, robots and bosses, a
 * portrait. Target events and a distance check lead to updateTargetInfo(), which hands a role or
 * null to setTargetRole(), where role_ changes. From there the head and name are drawn once, while
 * updateHp() feeds DrainingHp 60 times a second and draws what it returns. hasPortrait_ chooses
 * between the plain bar and the layered ones, so it must be set before either is drawn. The same
 * path announces the start and end of a boss fight.
 */
#include "modules/battleScene/status/HpBarManager.h"

#include "config/BuffRow.h"
#include "config/MonsterRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/status/BuffUI.h"
#include "modules/master/Portrait.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/settings/Settings.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

using namespace BattleDefine;

static constexpr int textTargetPower = 6010, textNoMenuHere = 12527;
// Order from back to front: the full bar of the next layer, the trailing bar, the current layer,
// then head and layer count.
static constexpr int zBelow = 101, zGhost = 200, zCurrent = 201, zOverBars = 500;
static constexpr Color fifthLook{255, 150, 255};  // tints the fifth bar, which uses the fourth one's blue picture

// Monsters of these types get the portrait and the layered bars; others, except robots, get the
// plain bar.
static constexpr int bossTypes[] = {MONSTER_TYPE_BOSS, MONSTER_TYPE_ELITE, MONSTER_TYPE_UNION_BOSS,
                                    MONSTER_TYPE_NIANSHOU_BOSS};
// Type 6 has no name: no monster of the tables has it.
static constexpr int immuneTypes[] = {MONSTER_TYPE_BOSS, MONSTER_TYPE_ROBOT, 6, MONSTER_TYPE_CITY_BOSS,
                                      MONSTER_TYPE_UNION_BOSS};

static const MonsterVo* asMonster(const ActorVo& role) { return dynamic_cast<const MonsterVo*>(&role); }
// An actor that isn't a monster counts as a player here.
static bool isPlayerOrRobot(const ActorVo& role) {
    const MonsterVo* monster = asMonster(role);
    return !monster || monster->getType() == MONSTER_TYPE_ROBOT;
}
static bool isToGather(const ActorVo& role) { return dynamic_cast<const CollectDropVo*>(&role); }

HpBarManager::HpBarManager() = default;
HpBarManager::~HpBarManager() = default;

void HpBarManager::build() {
    for (std::size_t i = 0; i < layerBars_.size(); ++i) {
        layerBars_[i] = &*target->find<Progress>("targethp" + std::to_string(i + 1));
        layerBars_[i]->touchEnabled = false;
    }
    layerBars_.back()->setColor(fifthLook);
    tempBar->shader(Shader::SHADER_TYPE_HIGHLIGHT);
    tempBar->touchEnabled = targethp->touchEnabled = targethead->touchEnabled = false;
    tempBar->setZOrder(zGhost);
    targethp->setZOrder(zCurrent);
    targethead->setZOrder(zOverBars);
    hplabel->setZOrder(zOverBars);

    bindClickEvent(*targetbg, [this](const TouchRecord& touch) { openPlayerMenu(touch.p); });
    immune->onClick = [this] {
        uiManager().openUI(Screen::InfoTips2UI, {immune.get(), getBuffConfig(immunityBuff).des});
    };
    listen<Event::MainPlayerTargetChange>(&HpBarManager::updateTargetInfo);
    listen<Event::RemoveHpBar>([this](auto&) { setTargetRole(nullptr); });
    every(0.2, [this] { checkDistance(); });
    // At this rate the six ticks of a life loss take about a tenth of a second.
    every(1.0 / 60, [this] { updateHp(); });
}

// ---- the target

ActorVo* HpBarManager::getTargetRole() const { return role_.get(); }

// On an open map the player may have left his target far behind.
static bool isFar(const ActorVo* role) { return role && AttackRules::isLeftBehind(*role); }

void HpBarManager::updateTargetInfo() {
    // On maps of this type a change of target leaves the bar as it is.
    if (currentMapType() == MAP_TYPE_SYN_1V1) return;
    ActorVo* role = sceneProxy().getPlayerTarget();
    // Remembered so that checkDistance() can compare and update just when the target crosses the
    // limit, in either direction.
    isTargetFar_ = isFar(role);
    setTargetRole(role && role->getIsTargetHp() && !isTargetFar_ ? role : nullptr);
}

void HpBarManager::checkDistance() {
    if (isFar(sceneProxy().getPlayerTarget()) != isTargetFar_) updateTargetInfo();
}

void HpBarManager::setTargetRole(ActorVo* role) {
    // The same target again must not restart its life bar. Null goes through even when there is no
    // target, so the view is hidden in that case too.
    if (role && role == role_.get()) return;
    role_ = role;
    // Ends listening to the old target first; otherwise its leaving would clear the new one.
    following_.end();
    target->setVisible(role);
    // Reads role_, so it comes after the assignment, and before the return so that losing a boss
    // ends the fight.
    notifyBossFight();
    if (!role) return;
    role->listen<ObjectConsts::Events::UnRegisterToAoi>(following_, [this](auto&) { setTargetRole(nullptr); });
    hasPortrait_ = isPlayerOrRobot(*role) || contains(bossTypes, asMonster(*role)->getType());
    // A fresh state makes the first tick show the new target's life at once instead of draining
    // from the old one's.
    hp_ = {};
    shield->setVisible(false);
    updateHeadAndName();
    updateHp();
}

void HpBarManager::notifyBossFight() {
    const MonsterVo* monster = role_ ? asMonster(*role_.get()) : nullptr;
    bool isOn = monster && monster->isBoss();
    // Sent on a change only: going from one boss straight to another sends nothing. The message
    // icons hide while it is on.
    if (isBossFight_ != isOn) {
        isBossFight_ = isOn;
        eventBus().dispatch(Event::BossFight{isOn});
    }
}

void HpBarManager::updateHeadAndName() {
    const ActorVo& actor = *role_.get();
    const MonsterVo* monster = asMonster(actor);
    std::string level = isToGather(actor) ? "" : "[" + lang(texts::level, actor.getLevel()) + "]";
    namelabel->setString(actor.getName() + level);

    targetnbg->setVisible(!hasPortrait_);
    targethp->setVisible(!hasPortrait_);
    targetbg->setVisible(hasPortrait_);
    targethead->setVisible(hasPortrait_);
    // Cleared first, as monsters and humans with no power set nothing below.
    txtfightpower->setString("");
    auto showHuman = [this](const auto& human) {
        showPicture(*targethead, Settings::getAvatarTextureUrl(human.getAvatar(), human.getSex()));
        if (human.getFight() > 0) txtfightpower->setString(lang(textTargetPower, human.getFight()));
    };
    if (auto* player = dynamic_cast<const PlayerVo*>(&actor)) showHuman(*player);
    else if (auto* robot = dynamic_cast<const RobotVo*>(&actor)) showHuman(*robot);
    else if (hasPortrait_ && monster)
        showPicture(*targethead, "ui/avatar/" + std::to_string(monster->getConfig().headid) + ".png");
    immune->setVisible(hasPortrait_ && monster && contains(immuneTypes, monster->getType()));
}

// ---- the target's life

void HpBarManager::updateHp() {
    if (!target->isVisible()) return;
    // If the player walks to an NPC, he loses his target without an event.
    if (!role_ || sceneProxy().getPlayerTargetId() == ActorId::None) return setTargetRole(nullptr);
    const ActorVo& actor = *role_.get();
    const MonsterVo* monster = asMonster(actor);
    int layerCount = hasPortrait_ && monster ? monster->getHpBarCount() : 1;
    // Things to gather have no life to show, so 1 of 1 keeps the bar full.
    if (isToGather(actor)) hp_.tick(1, 1, 1);
    else hp_.tick(double(actor.getHp()), double(actor.getMaxHp()), layerCount);
    targethp->setPercent(hp_.percent());
    tempBar->setPercent(hp_.ghostPercent());
    showLayers(layerCount);
}

void HpBarManager::showLayers(int layerCount) {
    hplabel->setString(layerCount > 1 ? "×" + std::to_string(hp_.layer()) : "");
    for (Progress* look : layerBars_) look->setVisible(false);
    if (!hasPortrait_) return;
    auto show = [this](int layer, double percent, int z) {
        if (layer < 1) return;
        // Neighbouring layers get different looks. Layer 7 uses bar 3 + 7 % 3 = 4, and layer 6
        // below it uses bar 3.
        Progress& look = *layerBars_[std::size_t(DrainingHp::lookOf(layer) - 1)];
        look.setVisible(true);
        look.setPercent(percent);
        if (look.getZOrder() != z) look.setZOrder(z);
    };
    // The next layer lies full behind the current one and shows where that has drained. On the
    // last layer this is layer 0, which is skipped.
    show(hp_.layer() - 1, 100, zBelow);
    show(hp_.layer(), hp_.percent(), zCurrent);
}

void HpBarManager::updateShield(std::int64_t maxValue, std::int64_t value) {
    if (!role_ || !asMonster(*role_.get())) return;
    defprogress->setPercent(percentOf(double(value), double(maxValue)));
    txtdef->setString(std::to_string(value) + "/" + std::to_string(maxValue));
    // A used-up shield is hidden; setShieldVisible() still ignores targets without a portrait.
    setShieldVisible(value != 0);
}

void HpBarManager::setShieldVisible(bool visible) {
    if (role_ && hasPortrait_) shield->setVisible(visible);
}

// On some battle maps the menu is shorter, on two kinds there is none.
void HpBarManager::openPlayerMenu(Vec2 at) {
    using enum PlayerMenu;
    if (!role_ || !isPlayerOrRobot(*role_.get())) return;
    MapType map = currentMapType();
    if (map == MAP_TYPE_CROSS_MUL_PVP || map == MAP_TYPE_BUEL_HUASHAN) return refuse(textNoMenuHere);
    std::vector actions{CheckInfo, AddFriend, PrivateChat, InviteGuild, CopyName, BlackName, PresentFlower};
    if (contains(std::array{MAP_TYPE_CROSS_MUL_DUPLICATE, MAP_TYPE_SYN_1V1, MAP_TYPE_CITY_BATTLE, MAP_TYPE_CROSS_BOSS},
                 map)) {
        actions = {CheckInfo, PrivateChat, CopyName};
    }
    PlayerMenuData menu{.at = at,
                        .playerId = PlayerId(role_->getObjId()),
                        .playerName = role_->getName(),
                        .btnList = actions,
                        .playerLv = role_->getLevel()};
    auto addPortrait = [&menu](const auto& human) {
        menu.headIcon = Settings::getSmallAvatarTextureUrl(human.getAvatar(), human.getSex());
    };
    // Robots get a portrait in the menu but no guild name.
    if (auto* player = dynamic_cast<const PlayerVo*>(role_.get())) {
        menu.guildName = player->getGuildName();
        addPortrait(*player);
    } else if (auto* robot = dynamic_cast<const RobotVo*>(role_.get())) addPortrait(*robot);
    showPlayerMenyUI(std::move(menu));
}

// Null both without a target and while the HUD piece doesn't exist, so callers have to test the
// result.
ActorVo* BattleUIInterface::getTargetRole() {
    auto* bar = hudPiece<HpBarManager>();
    return bar ? bar->getTargetRole() : nullptr;
}

void BattleUIInterface::updateShield(std::int64_t maxValue, std::int64_t value) {
    if (auto* bar = hudPiece<HpBarManager>()) bar->updateShield(maxValue, value);
}

void BattleUIInterface::setShieldVisible(bool visible) {
    if (auto* bar = hudPiece<HpBarManager>()) bar->setShieldVisible(visible);
}
