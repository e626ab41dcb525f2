/*
 * Fills the portrait area with the player's name, picture, level, power, money and VIP level.
 * refresh() redraws all of it, while onPlayerDataUpdate() redraws only what an update has changed,
 * through the same small methods. Money takes a longer way: a gain goes through showGain(), which
 * sends coins flying and changes the numbers later. The values are read from master().attributes()
 * at the moment of drawing, so nothing is cached here.
 */
#include "modules/battleScene/status/PlayerHeadUIManager.h"

#include "config/SystemParamRow.h"
#include "core/Config.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/entries/ButtonFace.h"
#include "modules/master/PlayerChecks.h"
#include "modules/master/Portrait.h"
#include "modules/sdk/SdkDefine.h"
#include "modules/sdk/SdkUser.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/settings/Settings.h"
#include "modules/vip/Vip.h"
#include "protocol/MapProtocol.h"

static constexpr int textGoldGained = 311, textBindGoldGained = 312, textMoneyTitle = 6018, textMoneyHelp = 6019;
static constexpr int textFlightsLeft = 132005;
static constexpr double coinFlightSeconds = 1;  // the number changes when the coins arrive

static const PlayerData& player() { return master().attributes(); }

static void openVip() {
    if (master().isClosedEntry(ENTRY_VIP)) return refuse(LANG_FUNC_NOT_OPEN);
    Vip::openVipUI();
}

void PlayerHeadUIManager::build() {
    head->on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onHeadTouch(event.touch); });
    onTap(*head, [] { openFunction(FUNCBTNDEFINE::ROLE); });
    onTap(*gold, [] { showHelp(lang(textMoneyTitle), lang(textMoneyHelp)); });
    // The handlers for touches and taps are on `head`, so the picture itself must not take them.
    avatar->touchEnabled = false;
    makeHudButton(*vip, openVip);
    vip->adjustTouchBox(10, 6, 3, 10);
    vip->setVisible(!config().IsBanshu);
    if (SdkUtil::isArea(AREA_VIETNAM)) add18Add();

    listen(&PlayerHeadUIManager::onPlayerDataUpdate);
    listen<Event::VipStateChange>(&PlayerHeadUIManager::refreshVip);
}

// The age mark that Vietnam requires.
void PlayerHeadUIManager::add18Add() {
    Ref<Image> mark = hero->add(Image::createWithFrame("18Add", "BattleUI.adult"));
    mark->setPosition(hero->getChild("buff4")->getPosition() + Vec2{0, -30});
}

void PlayerHeadUIManager::onHeadTouch(const TouchRecord& touch) {
    // Each phase other than the beginning restores the size, so a touch that ends in another way
    // doesn't leave the picture pressed.
    avatar->setScale(touch.etype == TouchPhase::began ? Button::pressedScale : 1);
}

void PlayerHeadUIManager::refresh() {
    nameTxt->setString(player().playerName);
    refreshAvatar();
    refreshLevel();
    refreshFight();
    refreshGold();
    refreshVip();
}

void PlayerHeadUIManager::onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::playerName)) nameTxt->setString(player().playerName);
    if (update.changed(&PlayerData::fight)) refreshFight();
    // player() already has the new amount here, and update.before the old one. The difference may
    // be negative, which showGain() handles.
    if (update.changed(&PlayerData::gold)) showGain("gold", textGoldGained, player().gold - update.before.gold, update);
    if (update.changed(&PlayerData::bindGold)) {
        showGain("bindGold", textBindGoldGained, player().bindGold - update.before.bindGold, update);
    }
    if (update.changed(&PlayerData::avatar) || update.changed(&PlayerData::sex)) refreshAvatar();
    if (update.changed(&PlayerData::level)) refreshLevel();
    if (update.changed(&PlayerData::vip)) refreshVip();
    // A count that rises, for example when flights are given back, is not a used flight and brings
    // no message.
    bool usedFlight = update.changed(&PlayerData::flyLeftCount) && player().flyLeftCount < update.before.flyLeftCount;
    if (usedFlight && PlayerChecks::checkCanFly() && player().vip == 0) {
        say(textFlightsLeft, player().flyLeftCount, conf::systemParam(paramFreeFlights));
    }
}

void PlayerHeadUIManager::refreshAvatar() {
    // An avatar of 0 means that none is chosen, and the default for the player's sex is taken.
    std::int64_t chosen = player().avatar ? player().avatar : PlayerChecks::getDefaultAvatrId(int(player().sex));
    showPicture(*avatar, Settings::getAvatarTextureUrl(Settings::roundAvatars + chosen, player().sex));
}

void PlayerHeadUIManager::refreshLevel() {
    using namespace engine;
    // This must be compared before the next line, while the label still has the old level. The
    // screen must be ready, so that filling the label for the first time doesn't look like a new
    // level.
    bool rises = levellabel->getString() != std::to_string(player().level) && screen().isReady();
    levellabel->setString(player().level);
    if (rises) levellabel->runAction(sequence(scaleTo(0.2f, 2), scaleTo(0.2f, 1)));
}

static std::string withCommas(std::int64_t number) {
    std::string digits = std::to_string(number);
    // Going from the right keeps the earlier positions valid: 1234567 becomes 1234,567 and then
    // 1,234,567. A number of three digits stays as it is.
    for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(std::size_t(at), ",");
    return digits;
}

void PlayerHeadUIManager::refreshFight() { fightlabel->setString(withCommas(player().fight)); }

void PlayerHeadUIManager::refreshVip() {
    // Each milestone reached so far is reported at each refresh: at VIP 7 these are 1 and 5. The
    // receiver gets the same milestone repeatedly.
    for (int milestone : {1, 5, 10}) {
        if (player().vip >= milestone) SdkUser::notifyVipLevelFinished(milestone);
    }
    viplabel->setString("VIP" + std::to_string(player().vip));
    commonUI().setRedDot(*vip, vipInfo().checkHasReward(), 0, 0, 0.7f);
}

void PlayerHeadUIManager::refreshGold() {
    goldlabel->setString(player().gold);
    bindgoldlabel->setString(player().bindGold);
}

// If UPDATE_PARAM is 1, the coins came from the ground, and have flown to the player already.
void PlayerHeadUIManager::showGain(const char* currency, int text, std::int64_t gain,
                                   const Event::PlayerDataUpdate& update) {
    // Spent money has no coins to wait for, so the numbers change at once.
    if (gain <= 0) return refreshGold();
    // This is null if the update came without UPDATE_PARAM, and the coins then fly as usual.
    auto* how = findIn(update.data, UPDATE_PARAM);
    bool hasFlown = how && *how == AttrValue(std::int64_t(1));
    if (!hasFlown) goldEffect(currency, gain);
    showMsg(lang(text, gain));
    // The amounts are read when the time is up. If 100 grows to 150 and then to 180 within the
    // second, the first of the two refreshes already shows 180.
    after(coinFlightSeconds, [this] { refreshGold(); });
}

// Null while there is no such HUD piece, so callers must check. The node still belongs to the
// piece.
Control* BattleUIInterface::getMasterHeadNode() {
    auto* head = hudPiece<PlayerHeadUIManager>();
    return head ? &head->avatarBox() : nullptr;
}
