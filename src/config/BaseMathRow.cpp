/*
 * Defines the tables for experience, hero quality and recruited heroes.
 */
#include "config/BaseMathRow.h"

#include "core/utils/TableLoader.h"

TABLE(ExpConfig, ExpRow)
TABLE(HeroQualityConfig, HeroQualityRow)
TABLE(HeroDefine, RecruitedHeroRow)
