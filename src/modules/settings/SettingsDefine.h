#pragma once
// The names under which the player's choices are stored. The masks, except maskFps, hide or mute something.

constexpr const char* SETTINGS_ID_MASK_SOUND = "maskSound";
constexpr const char* SETTINGS_ID_MASK_MUSIC = "maskMusic";
constexpr const char* SETTINGS_ID_MASK_EFFECT = "maskEffect";  // of maps, and of other players' skills
constexpr const char* SETTINGS_ID_MASK_FIGURE = "maskFigure";  // other players
constexpr const char* SETTINGS_ID_MASK_TITEL = "maskTitel";    // other players' titles
constexpr const char* SETTINGS_ID_MASK_FPS = "maskFps";        // on: 60 frames a second; off: 45

// Auto-fight's options: cast the skills at the four positions and the rage skill, and respawn in town after a death.
constexpr const char* SETTINGS_ID_HOOK_SKILL1 = "hookSkill1";
constexpr const char* SETTINGS_ID_HOOK_SKILL2 = "hookSkill2";
constexpr const char* SETTINGS_ID_HOOK_SKILL3 = "hookSkill3";
constexpr const char* SETTINGS_ID_HOOK_SKILL4 = "hookSkill4";
constexpr const char* SETTINGS_ID_HOOK_SKILL[] = {SETTINGS_ID_HOOK_SKILL1, SETTINGS_ID_HOOK_SKILL2,
                                                  SETTINGS_ID_HOOK_SKILL3, SETTINGS_ID_HOOK_SKILL4};
constexpr const char* SETTINGS_ID_HOOK_XINFA = "hookXinfa";
constexpr const char* SETTINGS_ID_HOOK_HOME = "hookHome";

// Values that other features store. A new one needs a default in SettingsLogic.cpp, or it isn't read back. The first
// five are times on the server's clock, in seconds.
constexpr const char* SETTINGS_DUP_PUSH_CLOSED = "dupPushClosed";
constexpr const char* SETTINGS_CASH_GIFT_SEEN = "cashGiftSeen";
constexpr const char* SETTINGS_ID_DUP_EXP = "dupExp";
constexpr const char* SETTINGS_OFFLINE_UITIME = "offlineUiTime";
constexpr const char* SETTINGS_EXAM_NOTICE = "examNotice";
constexpr const char* SETTINGS_GAME_NOTICE_VERSION = "gameNoticeVersion";
constexpr const char* SETTINGS_GUIDE_LOG = "guideLog";                               // a text
constexpr const char* SETTINGS_CHATVOICE_AUTO_TRANSLATE = "chatVoiceAutoTranslate";  // a switch

// The server refuses guild invitations, private messages or friend requests. Numbered as in packets.
enum SysServerSetting : int {
    SETTINGS_ID_MASK_GUILD = 1,
    SETTINGS_ID_MASK_PRIVATE_CHAT,
    SETTINGS_ID_MASK_FRIEND,
};
constexpr SysServerSetting SynServerSettingData[] = {SETTINGS_ID_MASK_GUILD, SETTINGS_ID_MASK_PRIVATE_CHAT,
                                                     SETTINGS_ID_MASK_FRIEND};
