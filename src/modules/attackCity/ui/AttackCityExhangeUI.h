#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "protocol/AttackCityProtocol.h"

// The window of a side's merchant. Purchases cost gold or resources earned in the battle; upgrades cost the guild's
// reputation. The window is empty until the server has sent the level.
class SiegeMerchantUI : public Panel {
public:
    static constexpr const char* layout = "attackCity/AttackCityExhangeUISkin";
    SiegeMerchantUI(Skin skin, AttackCityDefine::Side side) : Panel(std::move(skin)), side_(side) {}
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    // Each updates one price and its button.
    void updateExchangeGoldState();
    void updateExchangeResState();
    void updateUpgradeState();

protected:
    struct Offer {
        std::int64_t gold = 0, resource = 0, upgrade = 0;  // prices
        int level = 1, highest = 1;
        SiegeTowerValues now, next;  // attack and life
        std::string skill;           // markup
    };
    void build() override;
    void showOffer(Offer offer);
    bool hasOffer() const { return offer_.has_value(); }

    virtual void askForLevel() = 0;
    virtual void exchange(AttackCityDefine::Payment payment) = 0;
    virtual void requestUpgrade() = 0;
    virtual int whyNotNow() = 0;      // the text that says why the player can't buy; 0: he can
    virtual int whyNotForGold() = 0;  // the same for purchases with gold

private:
    bool isOfDefenders() const { return side_ == AttackCityDefine::HOLD; }
    void buyForGold();
    void showValues();

    const AttackCityDefine::Side side_;  // HOLD or ATTACK
    std::optional<Offer> offer_;

    Child<Control> units{this, "units"}, panCarBg{this, "bg/panCarBg"}, panTitle{this, "panTitle"};
    Child<DisplayObject> imgTitleCar{this, "imgTitleCar"}, imgTitleArrow{this, "imgTitleArrow"};
    Child<Button> upgrade{this, "units/upgrade"}, exchangeByGold{this, "units/exchangeByGold"};
    Child<Button> exchangeByRes{this, "units/exchangeByRes"};
    Child<RichText> rtCarSkill{this, "units/rtCarSkill"}, rtReputation{this, "units/rtReputation"};
    Child<RichText> rtBindGoldCost{this, "units/rtBindGoldCost"}, rtResCost{this, "units/rtResCost"};
    Child<Label> txtAtt1Name{this, "units/txtAtt1Name"}, txtAtt1Val{this, "units/txtAtt1Val"};
    Child<Label> txtAtt1AddVal{this, "units/txtAtt1AddVal"}, txtAtt2Name{this, "units/txtAtt2Name"};
    Child<Label> txtAtt2Val{this, "units/txtAtt2Val"}, txtAtt2AddVal{this, "units/txtAtt2AddVal"};
    Child<DisplayObject> imgRise1{this, "units/imgRise1"}, imgRise2{this, "units/imgRise2"};
};

// Attackers buy a chariot.
class AttackCityExhangeUI : public SiegeMerchantUI {
public:
    explicit AttackCityExhangeUI(Skin skin) : SiegeMerchantUI(std::move(skin), AttackCityDefine::ATTACK) {}
    void onShow();
    void refreshUI(int worldLevel, int level);
    void onShoneCarLvUpdate(int level) { refreshUI(worldLevel_, level); }

private:
    void askForLevel() override;
    void exchange(AttackCityDefine::Payment payment) override;
    void requestUpgrade() override;
    int whyNotNow() override;
    int whyNotForGold() override { return 0; }

    int worldLevel_ = 0;
};

// Defenders heal a tower.
class AttackCityArrowTowerUI : public SiegeMerchantUI {
public:
    explicit AttackCityArrowTowerUI(Skin skin) : SiegeMerchantUI(std::move(skin), AttackCityDefine::HOLD) {}
    void refreshUI(const SC_ATTACK_CITY_ARROW_INFO& packet);

private:
    void askForLevel() override;
    void exchange(AttackCityDefine::Payment payment) override;
    void requestUpgrade() override;
    int whyNotNow() override { return 0; }
    int whyNotForGold() override;

    int goldTimes_ = 0;
};
