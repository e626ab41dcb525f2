#pragma once
// One of the two opponents at the top of a duel: picture, name, power and hit points. The right one is mirrored. In a
// layout, `versus` adds both (src/modules/arena/content/versus.layout).

#include "core/base/Panel.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"

struct VersusHead : Bound {
    Child<Image> avatar{this, "avatar"};
    Child<Label> nametxt{this, "nametxt"}, fighttxt{this, "fighttxt"};
    Child<Progress> hp{this, "hp"};

    void build(bool right);
    void show(const std::string& picture, const std::string& name, std::int64_t power);
    void setHp(std::int64_t now, std::int64_t max);

private:
    FightEffect power_;
};
