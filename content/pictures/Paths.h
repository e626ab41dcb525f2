#pragma once

namespace content {

// Each kind of content that paints picture sheets writes a packed PictureIndex into this folder. The kind "picture-index"
// joins them into ui/pictures.index, and must list those kinds in `after`.
inline constexpr const char* sheetRecords = "parts/sheets/";

}
