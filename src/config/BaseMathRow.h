#pragma once

#include "core/utils/Conf.h"

struct ExpRow {  // experience for the next level
    int level = 0;
    std::int64_t charExp = 0, heroExp = 0;
    RECORD(level, charExp, heroExp)
};
struct HeroQualityRow {
    int quality = 0;
    int frag = 0;  // fragments needed for this quality
    RECORD(quality, frag)
};
struct RecruitedHeroRow {
    int id = 0;
    int star = 0;
    RECORD(id, star)
};

namespace conf {
const Table<ExpRow>& ExpConfig();
const Table<HeroQualityRow>& HeroQualityConfig();
const Table<RecruitedHeroRow>& HeroDefine();
}
