#include "qkgame/view/skill/SkillView.h"

#include "qkgame/view/render/FlyTextUtil.h"
#include "qkgame/view/skill/SkillEffectFilterUtil.h"

// Least answer: no skill shows anything, and no number flies.

SkillView::SkillView() = default;
SkillView::~SkillView() = default;

void SkillView::setNode(engine::Node* backLayer, engine::Node* frontLayer) {
    back_ = backLayer;
    front_ = frontLayer;
}
void SkillView::playSkill(int, ActorSo&, const std::vector<ActorId>&, std::optional<Vec2>) {}
void SkillView::playHurtSkill(int, ActorId, const std::vector<SkillResult>&) {}
void SkillView::shakeScreen(int, float, int, int, Call<void()>) {}
void SkillView::clearPool() {}

bool SkillEffectFilterUtil::checkShowKnifelight(const ActorSo&) { return true; }
void SkillEffectFilterUtil::removeOneKnifeCount() {}
void SkillEffectFilterUtil::reset() {}

void FlyTextUtil::createPlayerFlyText(ActorId, Vec2, const std::vector<SkillResult>&) {}
void FlyTextUtil::createPetFlyText(ActorId, Vec2, const std::vector<SkillResult>&) {}
void FlyTextUtil::createFabaoFlyText(ActorId, Vec2, const std::vector<SkillResult>&) {}
void FlyTextUtil::createNotSkillFlyText(ActorId, const std::vector<Hurt>&) {}
void FlyTextUtil::createBuffFlyText(int, Vec2) {}
void FlyTextUtil::update(float) {}
void FlyTextUtil::clear() {}
