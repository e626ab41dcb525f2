#pragma once
// Distribution channels and editions with special treatment.

inline constexpr const char* CHANNEL_TALMOR = "59";  // its orders name SdkInfo::sdkUid as the account
inline constexpr const char* CHANNEL_VIETNAM = "63";
inline constexpr const char* AREA_VIETNAM = "vietnam";

inline constexpr const char* CHAT_VOICE_FOLDER = "vkrospeech";  // for voice clips, below the user's folder
