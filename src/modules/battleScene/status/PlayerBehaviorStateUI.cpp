#include "modules/battleScene/status/PlayerBehaviorStateUI.h"

#include "core/Client.h"
#include "core/ui/Effects.h"
#include "modules/master/EscortState.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

struct Behaviour {
    int effectId;
    const char* words;
    bool (*applies)();
};
// On maps with a single monster, the fight needs no sign. If the monster isn't there, the player only waits for it.
// A player who is sent somewhere doesn't fight on the way, even if auto-fight is on.
static constexpr MapTypeUtil::MapType mapsOfOneMonster[] = {
    MapTypeUtil::MAP_TYPE_BOSS, MapTypeUtil::MAP_TYPE_CROSS_BOSS, MapTypeUtil::MAP_TYPE_GUILD_HOME};
static constexpr Behaviour hooking{34205, "BattleUI.onhook", [] {
    return onHook().getIsAutoBattle() && !sceneProxy().playerIsAutoFindPath() &&
           !contains(mapsOfOneMonster, MapTypeUtil::getCurMapType());
}};
static constexpr Behaviour guarding{34016, "BattleUI.guarding", EscortState::inGuarding};
static constexpr Behaviour autoPath{34207, "BattleUI.autopath", [] { return sceneProxy().playerIsAutoFindPath(); }};
static constexpr Behaviour flyMap{34204, "BattleUI.flying",
                                  [] { return sceneProxy().getPlayerState() == StateConsts::States::Fly; }};

static constexpr float behaviourBottom = 160, behaviourHeight = 44;

void PlayerBehaviorStateUI::build() {
    // A hero who lands on his way stops, and runs on at once. The sign mustn't begin anew then.
    auto checkSoon = [this](const auto&) {
        constexpr float shortStop = 0.05f;
        screen().delayCall([this] { onBehaviorChange(); }, shortStop);
    };
    listen<Event::BehaviorChange>(checkSoon);
    listen<Event::MapChangeEnd>(checkSoon);
    listen(&PlayerBehaviorStateUI::onConvoyEffectHandler);
    listen(&PlayerBehaviorStateUI::onStoryWords);
    listen<Event::BossFight>([this](const Event::BossFight& fight) { hideFor(bossFight, fight.isOn); });
}

// Lines of the story may overlap. The sign returns when the last one has ended.
void PlayerBehaviorStateUI::onStoryWords(const Event::StoryWords& words) {
    auto begin = [this] {
        ++linesOfWords_;
        hideFor(storyLine, true);
    };
    if (words.delay > 0) screen().delayCall(begin, words.delay);  // the story's text is delayed in the same way
    else begin();
    screen().delayCall([this] { hideFor(storyLine, --linesOfWords_ > 0); }, words.delay + words.seconds);
}

void PlayerBehaviorStateUI::hideFor(std::size_t reason, bool on) {
    hiddenFor_[reason] = on;
    if (sign_) sign_->setVisible(hiddenFor_.none());
}

// Shows the sign of the first behaviour that applies.
void PlayerBehaviorStateUI::onBehaviorChange() {
    bool mayShow = network().isEnterGame;
    for (const Behaviour* behaviour : {&hooking, &guarding, &autoPath, &flyMap}) {
        bool shows = mayShow && behaviour->applies();
        showEffect(*behaviour, shows);
        if (shows) mayShow = false;
    }
}

void PlayerBehaviorStateUI::onConvoyEffectHandler(const Event::MainUIConvoyEffect& signal) {
    showEffect(autoPath, signal.flag && EscortState::inConvoying());
    showEffect(guarding, signal.flag && EscortState::inGuarding());
}

void PlayerBehaviorStateUI::showEffect(const Behaviour& behaviour, bool show) {
    std::string name = "behaviorEffect" + std::to_string(behaviour.effectId);
    if (!show) return overlay->removeChildByName(name);
    if (overlay->getChild(name)) return;
    Ref<Image> words = Image::createWithFrame("words", behaviour.words);
    Ref<Control> sign = create<Control>();
    sign->setName(name);
    sign->setContentSize({0, behaviourHeight});
    sign->setPosition(stage().width() / 2, behaviourBottom);
    sign->setVisible(hiddenFor_.none());
    overlay->addChild(sign);
    sign_ = sign.get();
    createEffect(*sign, behaviour.effectId, "effect", Loop::yes);
    Ref<Image9> ground = Image9::createWithFrame("ground", "veil.message", {240, 40});
    sign->addChild(ground, -1);
    sign->addChild(words, 100);
    constexpr float overMessageIcons = 10;
    for (DisplayObject* part : {static_cast<DisplayObject*>(ground.get()), static_cast<DisplayObject*>(words.get())}) {
        part->setAnchorPoint(0.5f, 0.5f);
        part->moveToCenter(0, overMessageIcons);
    }
}
