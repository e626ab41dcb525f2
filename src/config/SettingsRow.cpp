/*
 * Defines the accessors of the tables for portraits and push notifications.
 */
#include "config/SettingsRow.h"

#include "core/utils/TableLoader.h"

TABLE(avatar, AvatarRow)
TABLE(push, PushRow)
