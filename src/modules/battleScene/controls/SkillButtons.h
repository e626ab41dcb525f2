#pragma once

#include "modules/battleScene/controls/SkillFace.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/SkillBook.h"

// The player's skills in the lower right corner. A tap casts a skill, holding it shows its description.
class SkillButtons : public HudPiece {
public:
    void build() override;
    void refresh() override;
    Button* getskillIcon(int position) const;

private:
    SkillFace& addFace(const char* path, int position);
    void onRoleSkillUpdate(const Event::RoleSkillUpdate& update);
    void updateSkillCd();

    std::vector<SkillFace*> faces_;  // the last ones belong to the halo selector
};
