/*
 * Shows a new piece of equipment being put on. showEquipGet() checks the button and the slot and
 * opens an overlay, whose play() measures all positions first and then starts two action
 * sequences: one for the panel that comes out of the character button and returns, one for the new
 * piece. They run side by side and are matched only by their equal durations, so waitForWorld()
 * pauses and resumes them together. At the end finish() removes the overlay and may let a held
 * quest go on.
 */
#include "config/ItemDefine.h"
#include "config/TaskDefine.h"
#include "core/base/Panel.h"
#include "core/managers/AudioEngineManager.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guide/ui/Overlay.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"

namespace {

constexpr float GUIDE_EQUIP_TIME1 = 0.8f, GUIDE_EQUIP_TIME2 = 0.8f, GUIDE_EQUIP_TIME3 = 1, GUIDE_EQUIP_TIME4 = 0.2f;
constexpr float newPieceHeight = 300;
constexpr Vec2 overButton{0, 100};  // from the button: the panel's curve bends towards this point

// The player's eight pieces of equipment fly out of the character button. The new piece flies into its slot among them,
// and then they all return.
class GuideEquipGainUI : public Panel {
public:
    using Panel::Panel;

    void play(Control& button, int pos, int itemTId, int oldItemTId) {
        using namespace engine;
        BattleUIInterface::showFunctions(scope(), Motion::none);
        panel->anchorToBottom();
        panel->setAnchorPointInplace(0.5f, 0.5f);
        // Read after the anchor has been changed and before the panel is moved to the button; the
        // flight out ends here and the flight back starts here.
        Vec2 home = panel->getPosition();
        Vec2 source = convertToNodeSpace(button.convertToWorldSpace(button.centerInner()));
        charButton->setPosition(source);

        showWorn();
        ItemGrid* slot = &cell(pos);
        // Has to follow showWorn(), which fills the slot from the bag: the old piece stays visible
        // until putOn() replaces it.
        slot->setIcon(oldItemTId);
        // The slot's position is measured while the panel still stands at home in full size. Once
        // it is moved and scaled to 0 below, the piece would be sent to the button instead.
        flyPiece(itemTId, convertToNodeSpace(slot->convertToWorldSpace(slot->centerInner())));

        auto putOn = [this, slot, itemTId] {
            newEquip->setVisible(false);
            slot->setIcon(itemTId);
            slot->shader(Shader::SHADER_TYPE_HIGHLIGHT);
            audioEngineManager().playEffect(Sound::EQUIP_INLAY);
        };
        // Takes GUIDE_EQUIP_TIME1, as the flight of the new piece does, so that the piece reaches
        // its slot just when putOn() hides it and changes the slot's icon.
        auto comeOut =
            together(scaleTo(GUIDE_EQUIP_TIME1, 1), bezierTo(GUIDE_EQUIP_TIME1, source + overButton, home, home));
        auto goBack =
            together(scaleTo(GUIDE_EQUIP_TIME3, 0), bezierTo(GUIDE_EQUIP_TIME3, home, source + overButton, source));
        panel->setPosition(source);
        panel->setScale(0);
        // Without pauses the whole show lasts 0.8 + 0.8 + 1 + 0.2 = 2.8 seconds.
        panel->runAction(sequence(comeOut, call(putOn), delay(GUIDE_EQUIP_TIME2), call([slot] { slot->shader(); }),
                                  goBack, call([this] { charButton->shader(Shader::SHADER_TYPE_HIGHLIGHT); }),
                                  delay(GUIDE_EQUIP_TIME4), call([this, itemTId] { finish(itemTId); })));
        // Runs on the overlay itself and not on the panel: the check must go on while the panel's
        // actions are paused, or nothing would resume them.
        runAction(repeatForever(sequence(call([this] { waitForWorld(); }), delay(0.02f))));
        setVisible(false);  // until the next frame: the same quest may open a window now
    }

private:
    // One quest may bring a piece, a new function and a conversation: the piece waits for the others.
    void waitForWorld() {
        bool waits = uiManager().foreground() != Foreground::world;
        setVisible(!waits);
        // Both are paused, though hidden: otherwise the show would run out unseen behind a window,
        // or the piece would arrive before its slot does.
        panel->pauseActions(waits);
        newEquip->pauseActions(waits);
    }

    ItemGrid& cell(int pos) const { return *panel->getChild<ItemGrid>("equip" + std::to_string(pos)); }

    void showWorn() {
        // Places are counted from 1, as in the names "equip1", "equip2" and so on. An empty place
        // gets the icon 0.
        for (int pos = 1; pos <= BagDefine::WORN_PLACES; ++pos) {
            const BagUnit* worn = Bag::getItemByPos(BagType::EQUIP, pos);
            cell(pos).setIcon(worn ? worn->itemTId : 0);
        }
    }

    void flyPiece(int itemTId, Vec2 to) {
        using namespace engine;
        newEquip->setIcon(itemTId);
        newEquip->setAnchorPoint(0.5f, 0.5f);
        newEquip->setPosition(getContentSize().width / 2, newPieceHeight);
        newEquip->setCascadeOpacityEnabled(true);
        newEquip->setOpacity(0);
        newEquip->runAction(together(fadeIn(GUIDE_EQUIP_TIME1), moveTo(GUIDE_EQUIP_TIME1, to)));
    }

    void finish(int itemTId) {
        // The overlay is gone before the quest continues, as the quest may open something of its
        // own. Only the argument is used from here on, no member.
        removeFromParent();
        bool hasHeldQuest = itemTId == TaskDefine::CHAPTER1_WEAPON && !guideInfo().isGuide();
        if (hasHeldQuest) GuideInterface::continueRunTask();
    }

    Child<Control> panel{this, "panel"}, charButton{this, "char"};
    Child<ItemGrid> newEquip{this, "newEquip"};
};

}

void GuideInterface::showEquipGet(int pos, int itemTId, int oldItemTId) {
    Control* button = BattleUIInterface::getCharButton();
    // The button must be running because its place on the screen is where the flight starts. The
    // range check protects cell(), which uses the child named after `pos` without testing that it
    // exists.
    if (!button || !button->isRunning() || pos < 1 || pos > BagDefine::WORN_PLACES) return;
    showOverlay<GuideEquipGainUI>("GuideEquipGainUI", "guide/GuideEquipUISkin")
        ->play(*button, pos, itemTId, oldItemTId);
}
