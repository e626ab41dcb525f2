#pragma once

#include "modules/battleScene/controls/SkillFace.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/SkillBook.h"

// The player's skills in the lower right corner, with their locks and cool-downs. A tap casts; a finger that rests on
// one is told what it does.
class SkillButtons : public HudPiece {
public:
    void build() override;
    void refresh() override;
    Button* getskillIcon(int position) const;

private:
    SkillFace& addFace(const char* path, int position, bool showsCurrentHalo = false);
    void onRoleSkillUpdate(const Event::RoleSkillUpdate& update);
    void updateSkillCd();

    std::vector<SkillFace*> faces_;  // the selector's come last
};
