#include "qkgame/earlier/actors/Skill.h"

namespace earlier {

Skill::Skill(SkillLogic logic)
    : logic_(std::move(logic)), front_(make<engine::Node>()), back_(make<engine::Node>()) {}

void Skill::show() {
    for (const Ref<engine::Node>& node : {front_, back_}) node->clear();
}

}
