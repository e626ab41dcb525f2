#pragma once
// Four eggs, each with a prize that the server has already drawn. A tap opens one with a hammer. One may be the best,
// and looks different.

#include "core/ui/EffectAnimation.h"
#include "modules/festivalGames/ui/GamePage.h"

class KickEggUI : public GamePage {
public:
    explicit KickEggUI(Skin skin) : GamePage(std::move(skin), FestivalGame::eggs) {}

private:
    struct Look : Bound {
        Child<Control> all{this, "."};
        Child<DisplayObject> eggfull{this, "eggfull"}, eggbreak{this, "eggbreak"};
    };
    struct Egg {
        Ref<Control> node;
        Look *normal = nullptr, *special = nullptr;
        DisplayObject* halo = nullptr;  // around the best egg, until it is opened
        EggState state;
        Look& look() const { return state.isBest ? *special : *normal; }
        void show(bool isBroken) const;
    };

    void build() override;
    void onHide() override;
    void addEvents() override;
    void refreshView() override;
    void refreshEggPanel();
    void refreshHitPrice();
    void refreshGoldText();
    void startRollReward(const FestivalReward& reward) override { playEggRewardAni(reward); }
    void stopRoll() override;
    void refused() override;
    void rewardClosed() override;

    void openOne(int index);
    void openAll();
    void reset();

    // ---- the hammer
    void playNormalAni();
    void stopNormalAni();
    void pointAtNextEgg();
    void hammerSelectEgg(int index);

    // ---- the hit
    void playEggRewardAni(const FestivalReward& reward);
    void playAni(int index, bool isLast);
    void knock(int index, bool isLast);
    void burst(int index, bool isLast);
    Ref<EffectAnimation> addEffect(const std::string& name, int effectId, Vec2 at, int z = 0);
    Vec2 middleOf(int index) const;

    Child<Control> halos{this, "halos"}, eggGroup{this, "egg"}, chestGroup{this, "chestGroup"};
    Child<Progress> progress{this, "chestGroup/progress"};
    Child<Label> broken{this, "broken"}, freeText{this, "free"};
    Child<Label> resetCost{this, "reset/cost"}, openCost{this, "allOpen/openCost"};
    Child<Image> freeIcon{this, "freeicon"}, resetIcon{this, "reset/icon"}, openIcon{this, "allOpen/icon"};
    Child<Button> btnReset{this, "reset/btnReset"}, open{this, "allOpen/open"};
    Child<Button> award{this, "award"}, records{this, "record"}, help{this, "help"};

    std::vector<Egg> eggs_;
    GameBoxes boxes_;
    Ref<Control> effectLayer_, clickLayer_;
    Ref<EffectAnimation> hammer_, chosen_;
    Ref<engine::Action> cycle_;
    int timesLaid_ = 0;    // how often new eggs have replaced the old ones
    int cursor_ = 0;       // the egg that the hammer points at, from 0
    int clickIndex_ = -1;  // the egg that was tapped; -1: all eggs
};
