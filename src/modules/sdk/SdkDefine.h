#pragma once
// Distribution channels and editions that are treated in a way of their own.

inline constexpr const char* CHANNEL_TALMOR = "59";  // it knows its payers by the platform's own number
inline constexpr const char* CHANNEL_VIETNAM = "63";
inline constexpr const char* AREA_VIETNAM = "vietnam";

inline constexpr const char* CHAT_VOICE_FOLDER = "vkrospeech";  // for voice clips, below the user's folder
