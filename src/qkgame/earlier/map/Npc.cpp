/*
 * Builds an NPC's figure and head title from his scene row and turns a tap on the figure into an
 * order to talk. The title is created in init, so the methods that write to it, standAt among
 * them, need an initialised NPC.
 */
#include "qkgame/earlier/map/Npc.h"

#include "core/managers/AudioEngineManager.h"
#include "modules/master/Master.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/BattleInterface.h"
#include "qkgame/earlier/actors/Tap.h"
#include "qkgame/view/render/parts/EffectParts.h"

namespace earlier {

// row_ is a reference, so the scene row must outlive the NPC.
Npc::Npc(const SceneNpc& row) : row_(row) { setName(std::to_string(row.id) + "npc"); }

void Npc::init() {
    using namespace BattleDefine;
    Control::init();
    // The box is centred on his x and starts at his y: a width of 100 would reach from -50 to 50.
    setBBXYWH({-DEFAULT_MODEL_BOUNDINGBOX_WIDTH / 2.0f, 0, DEFAULT_MODEL_BOUNDINGBOX_WIDTH,
               DEFAULT_MODEL_BOUNDINGBOX_HEIGHT});
    figure_ = make<EffectBodyRo>(row_.typeeffid);
    figure_->setOwner(this);
    figure_->setParent(this);
    title_.create(*this, *this, OBJ_TYPE_NPC,
                  {.name = {row_.name_x, row_.name_y}, .question = {row_.question_x, row_.question_y}});
    title_->updateName(row_.npctitle);
    title_->updateNameBgImg();
    updateTaskStatus();
    bindTap(*this, [this] { return figure_.get(); }, [this] {
        constexpr bool flies = false;
        BattleInterface::talkNpc({}, getNpcId(), flies);
    });
}

void Npc::onClear() {
    if (figure_) figure_->destroy();
    title_.remove();
    Control::onClear();
}

void Npc::standAt(Vec2 at, NamePlates& names) {
    setPosition(at);
    title_.standAmong(&names);
}

void Npc::updateTaskStatus() { title_->updateNpcQuestionMarkImg(worldNeeds().npcStatus(getNpcId())); }

void Npc::say() { title_->updateNpcDialogContent(row_.dialogid); }

void Npc::say(const std::string& markup, float seconds) { title_->say(markup, seconds); }

void Npc::playNpcAudioEffect() {
    constexpr int oneVoiceForAll = 0, voiceBySex = 1;
    double now = gameClock().seconds();
    // With other values of audio_sex he stays silent.
    bool speaks = row_.audio_sex == oneVoiceForAll || row_.audio_sex == voiceBySex;
    if (now < silentUntil_ || row_.talkaudios.empty() || !speaks) return;
    // Index 1 is used only if the row tells voices apart by sex and the player isn't SEX_MAN.
    std::size_t voice = row_.audio_sex == voiceBySex && master().attributes().sex != SEX_MAN ? 1 : 0;
    silentUntil_ = now + row_.cd;
    // The list may hold a single voice, and then index 1 plays nothing.
    if (voice < row_.talkaudios.size()) audioEngineManager().playEffect(std::to_string(row_.talkaudios[voice]));
}

}
