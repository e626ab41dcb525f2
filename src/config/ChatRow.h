#pragma once

#include "core/utils/Conf.h"

// A kind of red packet that players hand out.
struct PlayerRedbagRow {
    int id = 0;
    int item = 0;       // a player who has this item pays with it
    int id_server = 0;  // its id on the server, which is also its price and value
    int maxnumber = 0;  // of shares
    RECORD(id, item, id_server, maxnumber)
};

// The text in the scene channel when the player enters a map.
struct SceneDescriptionRow {
    int id = 0;
    std::string description;
    RECORD(id, description)
};

// The operator's survey: the text of a mail with this title leads to the form.
struct MailSurveyRow {
    std::string title;
    std::string address;  // empty: nothing opens
    RECORD(title, address)
};

// A line that the stand-in's bots say.
struct ResidentTalkRow {
    int id = 0;
    int channel = 0;                   // a ServerChannel; 0: any
    std::vector<std::string> cues;     // words of a player that the bot answers; "*": any. Empty: said unasked
    std::string text;                  // {0}: where the bot stands, as a link; {1}: the player's name
    std::vector<std::string> answers;  // a dialogue: replies to `text`, the first one by a second bot
    RECORD(id, channel, cues, text, answers)
};

namespace conf {
const Table<PlayerRedbagRow>& player_redbag();
const Table<SceneDescriptionRow>& scene_description();
const Table<MailSurveyRow>& mail_survey();
const Table<ResidentTalkRow>& resident_talk();
}
