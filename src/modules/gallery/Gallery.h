#pragma once
// Windows that show the parts of the interface, to try them out.

#include "core/managers/UIManager.h"

SCREEN(Gallery);
SCREEN(GalleryWindowUI, std::string pageName);
SCREEN(GalleryListsUI, std::string pageName);
SCREEN(GalleryBigUI, std::string pageName);
SCREEN(GallerySingleUI);
SCREEN(GalleryWeekUI, std::string tab);
SCREEN(GalleryDialogsUI, std::string pageName);
SCREEN(GalleryTraceUI);
