/*
 * Defines the accessors of the tables for flowers, weddings and pet talk.
 */
#include "config/SocialRows.h"

#include "core/utils/TableLoader.h"

TABLE(flowers, FlowerRow)
TABLE(marry_config, WeddingRow)
TABLE(pet_talk_data, PetTalkRow)
