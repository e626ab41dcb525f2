/*
 * Fills and drives the battle screen's main panel: the hero's status, the buttons that open other
 * windows, the small map, and the skill buttons. build() collects the skill buttons, and onShow()
 * fills the panel before it starts a repeating refresh and listens for events that redraw single
 * parts. Most values are read afresh from master() at each redraw; the panel itself keeps just the
 * skill buttons and the sex of the drawn portrait. A click on a skill goes through cast(), which
 * starts the cool-down and then asks the scene proxy to use the skill.
 */
#include "modules/battleScene/ui/BattleUI.h"

#include "config/SceneRow.h"
#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/game/MapUtil.h"
#include "core/ui/Button.h"
#include "core/ui/Messages.h"
#include "core/ui/Notch.h"
#include "core/utils/Lang.h"
#include "modules/gm/Gm.h"
#include "modules/master/Master.h"
#include "modules/master/Portrait.h"
#include "modules/master/SkillBook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/summary/CharScreens.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

static constexpr double refreshSeconds = 0.5;
// One pixel of the small map stands for 14 pixels of the scene. Both the picture's size and the
// player's place must use this scale, or the two drift apart.
static constexpr float mapScale = 1 / 14.0f;
static constexpr int fullAnger = 100, attackSkill = 1;

// What can be opened from here, by the place of its button: two rows, each filled from the map on. Features that aren't
// there have none.
struct Entry {
    const char* screen;
    int name;
    const char* icon;
    // If null, a click opens the window by its screen name with empty arguments.
    void (*open)() = nullptr;
};
// The split between the rows is by index: entries 0 to 5 belong to the upper row, with the places
// entry1 to entry6, and the other four to the lower one, with entry7 to entry10. A new entry must
// go into the right part of the table, and its row must have a place for it.
static constexpr int upperRow = 6;
static constexpr Entry entries[] = {{"ShopUI", 130701, "icon.shop"},
                                    {"WelfareHallUI", 130702, "icon.gifts"},
                                    {"RechargeUI", 130703, "icon.redpacket"},
                                    {"PlayHallUI", 130704, "icon.dungeon"},
                                    {"TreasureUI", 130705, "icon.treasure"},
                                    {"UnionUI", 130706, "icon.arena"},
                                    {"BagUI", 130707, "icon.bag"},
                                    {"CharUI", 130708, "icon.hero", [] { openCharUI(); }},
                                    {"MountUI", 130709, "icon.mounts"},
                                    {"EquipUI", 130710, "icon.forge"}};

void BattleUI::build() {
    isClickThrough = true;
    world->clipToMask("battle.round");
    for (const char* name : {"attack", "skill1", "skill2", "skill3", "skill4"}) {
        auto* node = static_cast<Button*>(bottomRight->find(name));
        // The lambda keeps an index, because skills_ can move its elements as it grows. The size
        // is read before the button is added, so "attack" gets 0. The skill is looked up at the
        // click, since showSkills() can change it later.
        node->onClick = [this, i = skills_.size()] { cast(skills_[i].skill); };
        SkillButton& button = skills_.emplace_back(
            SkillButton{node, static_cast<Progress*>(node->find("cd")), static_cast<Label*>(node->find("cdTxt"))});
        button.cd->setReverseDirection(true);
    }
}

void BattleUI::initLayout() {
    Panel::initLayout();
    hero->anchorToLeftTop();
    topRight->anchorToRightTop();
    bottomRight->anchorToRightBottom();
    bottom->anchorToLeftBottom();
    // Stretches the strip over the panel's full width: a strip 600 wide in a panel of 1200 gets a
    // scale of 2.
    bottom->setScaleX(getContentSize().width / bottom->getContentSize().width);
    gmbtn->anchorToLeftBottom();
}

void BattleUI::clearOfNotch() { adjustUIForIphoneX({{hero.get()}}, {{topRight.get()}, {bottomRight.get()}}); }

void BattleUI::onShow() {
    showEntries();
    showMap();
    showSkills();
    refresh();
    clearOfNotch();
    every(refreshSeconds, [this] { refresh(); });
    listen<Event::GmRightUpdate>(&BattleUI::showEntries);
    listen<Event::UpdateExpAction>(&BattleUI::refresh);
    listen(&BattleUI::showAddExpTextAni);
    listen<Event::RoleSkillInit>(&BattleUI::showSkills);
    listen<Event::SkillCdUpdate>(&BattleUI::refreshCd);
    listen<Event::EnterGameEnd, Event::MiniMapChange>(&BattleUI::showMap);
    listen<Event::IosOrientationChangedEvent>(&BattleUI::clearOfNotch);
}

// ---- the player

static std::string grouped(std::int64_t number) {  // 128,560
    // Commas go in from the right, so the positions still to come stay valid: 1234567 becomes
    // 1234,567 and then 1,234,567. The loop stops at 0, so 128560 gets no comma in front.
    std::string digits = std::to_string(number);
    for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(std::size_t(at), ",");
    return digits;
}

// An empty or unknown maximum gives 0 instead of a division by zero. The conversion to double
// keeps the fractions.
static double percent(std::int64_t part, std::int64_t whole) {
    return whole > 0 ? 100.0 * double(part) / double(whole) : 0;
}

void BattleUI::refresh() {
    const PlayerData& player = master().attributes();
    // The portrait is drawn again only when the sex differs from the last one drawn, as this runs
    // twice a second. The exchange has already stored the new value when showPortrait() reads
    // sex_.
    if (std::exchange(sex_, player.sex) != player.sex) showPortrait(*face, sex_);
    nameTxt->setString(player.playerName);
    fightTxt->setString(lang(130700, grouped(player.fight)));
    lvTxt->setString(std::to_string(player.level));
    hpTxt->setString(grouped(player.hp) + " / " + grouped(player.maxHp));
    hp->setPercent(percent(player.hp, player.maxHp));
    anger->setPercent(percent(player.anger, fullAnger));
    exp->setPercent(percent(player.exp, player.maxExp));
}

void BattleUI::showAddExpTextAni(const Event::ShowAddExpText& gain) { showMsg(gain.text); }

// ---- what he can open, and where he is

void BattleUI::showEntries() {
    int shown[2] = {};
    for (int row : {0, 1}) {
        int places = row == 0 ? upperRow : 4, first = row == 0 ? 1 : upperRow + 1;
        for (int i = 0; i < places; ++i) topRight->find("entry" + std::to_string(first + i))->setVisible(false);
    }
    for (const Entry& entry : entries) {
        // The index comes from the distance to the start of the table, which works because the
        // loop takes entries by reference. BagUI has index 6 and so starts row 1.
        int row = &entry - entries >= upperRow;
        // A skipped entry uses up no place, so the next one moves up and the row has no gap.
        if (!uiManager().isRegistered(entry.screen)) continue;
        int last = row == 0 ? upperRow : upperRow + 4;
        // Places are filled from the highest number down. ShopUI gets entry6 and WelfareHallUI
        // entry5; without ShopUI, WelfareHallUI gets entry6.
        auto* button = static_cast<Button*>(topRight->find("entry" + std::to_string(last - shown[row]++)));
        button->setVisible(true);
        static_cast<Image*>(button->getChild("icon"))->setSpriteFrameByName(entry.icon);
        static_cast<Label*>(button->getChild("txt"))->setString(lang(entry.name));
        button->onClick = [screen = entry.screen] { uiManager().openUI(screen, {}); };
        if (entry.open) button->onClick = entry.open;
    }
    gmbtn->setVisible(isGmOpen());
    gmbtn->onClick = [] { uiManager().openUI(Screen::GMUI); };
}

void BattleUI::showMap() {
    const PlayerData& player = master().attributes();
    const SceneRow* scene = conf::scene().find(player.mapId);
    // Done before the check for the scene, so that the picture of the former map goes even if the
    // new map has no row.
    world->removeChildByName("picture");
    if (!scene) return;
    Vec2 place{float(player.x), float(player.y)};
    // The label shows the grid cell, while the picture below is placed by pixels.
    GridCell cell = MapUtil::getGridByPixel(place);
    mapTxt->setString(scene->name + " " + std::to_string(cell.x) + "," + std::to_string(cell.y));
    const MapRecord& map = mapGround(scene->resid).map();
    std::string id = std::to_string(scene->resid);
    auto picture = Image::createWithFile("picture", "map/" + id + "/" + id + ".jpg");
    picture->setContentSize({float(map.width) * mapScale, float(map.height) * mapScale});
    Size view = world->getContentSize();
    // Shifts the picture against the player's place, to bring that place to the middle of the
    // view. In a view of 140 by 140, a player at (1400, 700) gives (70 - 100, 70 - 50), which is
    // (-30, 20).
    picture->setPosition(Vec2{view.width / 2, view.height / 2} - place * mapScale);
    world->addChild(picture);
}

// ---- skills

void BattleUI::showSkills() {
    int sex = int(master().attributes().sex), position = 0;
    for (SkillButton& button : skills_) {
        // The first button has the fixed attack skill. The others depend on their position, from 1
        // to 4, and on the player's sex.
        button.skill = position == 0 ? attackSkill : getSkillIdWithPos(position, sex);
        ++position;
        bool knows = master().skills().skillList.contains(button.skill);
        button.node->setVisible(knows);
        if (knows)
            static_cast<Image*>(button.node->getChild("icon"))
                ->setSpriteFrameByName(getSkillRoundIconRes(button.skill));
    }
    // The buttons may have other skills now, so their cool-downs are read again at once.
    refreshCd();
}

void BattleUI::cast(int skill) {
    // A click during the cool-down does nothing. Otherwise the cool-down is set before the skill
    // is sent, so that a quick second click is stopped here.
    if (master().skills().isSkillCd(skill)) return;
    master().skills().setSkillCd(skill);
    sceneProxy().useSkill(skill);
}

void BattleUI::refreshCd() {
    for (SkillButton& button : skills_) {
        auto known = master().skills().skillList.find(button.skill);
        double left = known == master().skills().skillList.end() ? 0 : known->second.cd;
        // The full length isn't given, so the longest rest seen since the last zero stands for it.
        // A rest of 8 seconds gives 100 percent, and 6 seconds later on gives 75. At 0 it is
        // forgotten, so that a shorter cool-down can start full again.
        button.whole = left > 0 ? std::max(button.whole, left) : 0;
        button.cd->setVisible(left > 0);
        button.cdTxt->setVisible(left > 0);
        if (left <= 0) continue;
        button.cd->setPercent(100 * left / button.whole);
        // Rounded up, so the last fraction of a second still reads 1 and not 0.
        button.cdTxt->setString(std::to_string(int(std::ceil(left))));
    }
}
