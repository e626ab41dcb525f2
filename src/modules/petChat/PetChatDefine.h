#pragma once

// The events that a pet talks about: the column `type` of pet_talk_data.
enum class PetChatEvent : int {
    LOGINGAME = 1,
    SCENECHAT,
    PLAYERRELIVE,
    LESSHP,
    PETSTEPUP,
    KILLGOLDTHIEF,
    GETPET,
    ATTACKBOSS,
    KILLBOSS,
};

namespace PetChatDefine {

// Seconds.
constexpr int CHAT_QUEUE_WAIT_TIME = 5;  // between two lines
constexpr int CHAT_INTERVAL_TIME = 60;   // before the pet talks about the same event again
constexpr int CHAT_SHOW_TIME = 4;        // for which a line stays in its bubble

constexpr int lessHpPercent = 30;  // the pet worries at this much life, or less

// A map whose `resid` is in this list finds its boss lines in pet_talk_data under that resid, not under its own id.
constexpr int SCENEID_TO_RESID[] = {2054};

}
