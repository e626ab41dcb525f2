#pragma once

namespace content {

// Each kind of content that paints sheets writes a packed PictureIndex into this folder. The kind "picture-index" joins
// them into ui/pictures.index, and must come after those kinds.
inline constexpr const char* sheetRecords = "parts/sheets/";

}
