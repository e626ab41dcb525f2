/*
 * Runs the window as a chain of requests and answers. Choosing a tab sets line_, hides both pages,
 * shows the waiting sign and sends a request; the matching event later fills and shows the page.
 * Since answers can arrive after the player has moved on, each handler first compares them with
 * playerId_, and the two page handlers also with line_.
 */
#include "modules/unused/charWindows/ui/ShowInfoUI.h"

#include "core/Client.h"
#include "modules/item/Tips.h"
#include "modules/master/Master.h"
#include "modules/playerInfo/PlayerInfo.h"

// The tabs of the first six growth lines of MountDefine::TAB_LIST.
static constexpr const char* LABEL_NAME_LIST[] = {"mount", "magicwepon", "pet", "wing", "weapon", "petweapon"};

static const PlayerInfo& info() { return kept<PlayerInfo>(); }

void ShowInfoUI::build() {
    charSheet_.build(*character, [this](const BagUnit& unit, ItemGrid&) {
        // Another player's item is compared, while the player's own opens the tip for worn
        // equipment.
        if (playerId_ != master().attributes().playerId) return Item::compareEquip(unit);
        Item::showEquipTip({.unit = unit, .bagType = BagType::EQUIP, .isWear = true});
    });
    lineSheet_.build(*mount);
    left->onChange = [this](RadioButton& label) {
        // Places count from 1: "wing" is 4 and leads to TAB_LIST[3]. The character's button isn't
        // in the list and so leads to nullptr.
        int place = placeIn(LABEL_NAME_LIST, label.getName());
        updateLabelInfo(place > 0 ? &MountDefine::TAB_LIST[place - 1] : nullptr);
    };
}

void ShowInfoUI::onShow(PlayerId playerId) {
    playerId_ = playerId;
    listen<Event::PlayerMoudleOpen>(&ShowInfoUI::onPlayerMoudleOpen);
    listen<Event::PlayerCheckInfo>(&ShowInfoUI::onPlayerCheckInfo);
    listen<Event::MountCheckInfo>(&ShowInfoUI::onMountCheckInfo);
    // Hides all six line tabs until the answer comes, so those of a player viewed before don't
    // remain.
    checkModuleOpen({});
    network().sendMsg(CS_OTHER_MODULE{playerId});
    // This starts the first data request, so onChange has to run even if the button is still
    // selected from last time.
    charLabel->setSelected(true, RadioButton::Tell::always);
}

void ShowInfoUI::checkModuleOpen(const std::vector<int>& moduleIds) {
    for (std::size_t i = 0; i < std::size(LABEL_NAME_LIST); ++i) {
        // Both lists are read with the same index, so their order must agree.
        bool isOpen = contains(moduleIds, MountDefine::TAB_LIST[i].function);
        left->getChild(LABEL_NAME_LIST[i])->setVisible(isOpen);
    }
    left->layoutVisbileChildren();
}

void ShowInfoUI::updateLabelInfo(const MountKind* line) {
    line_ = line;
    character->setVisible(false);
    mount->setVisible(false);
    waiting->setVisible(true);
    lineSheet_.removeModel();
    title->setSpriteFrameByName(line ? "mount_title_" + std::to_string(line->oldType) : "com.character");
    title->setFrameSize();
    network().sendMsg(CS_OTHER_PLAYER_INFO{playerId_, line ? line->otherInfoType : PLAYER_INFO_SERVER_CHAR});
}

void ShowInfoUI::onPlayerMoudleOpen() {
    if (info().modules && info().modules->playerId == playerId_) checkModuleOpen(info().modules->moduleIds);
}

void ShowInfoUI::onPlayerCheckInfo() {
    const OtherPlayerData& who = info().character;
    if (line_ || who.playerId != playerId_) return;
    waiting->setVisible(false);
    character->setVisible(true);
    charSheet_.showInfo(who);
    charSheet_.showEquip(who.equipList, false);
    charSheet_.showFigureAction();
    charSheet_.showEquipAction();
}

void ShowInfoUI::onMountCheckInfo() {
    const OtherModuleData& data = info().line;
    // All lines share one stored answer, so moduleId tells whether it belongs to the open tab or
    // to one just left.
    if (!line_ || data.playerId != playerId_ || data.moduleId != line_->function) return;
    waiting->setVisible(false);
    mount->setVisible(true);
    lineSheet_.updateShow(*line_, data);
    lineSheet_.updateMasterAttr(data);
}
