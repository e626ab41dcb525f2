/*
 * Provides the tables for red packets, map descriptions, the survey mail and bot lines.
 */
#include "config/ChatRow.h"

#include "core/utils/TableLoader.h"

TABLE(player_redbag, PlayerRedbagRow)
TABLE(scene_description, SceneDescriptionRow)
TABLE(mail_survey, MailSurveyRow)
TABLE(resident_talk, ResidentTalkRow)
