/*
 * Adds the gallery's windows to the UI manager, the tabbed ones inside a shared frame layout, and
 * ties the badge "gallery" to the letters in the kept mailbox. The windows can then be opened by
 * the Screen constants that Gallery.h declares.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "modules/gallery/ui/GalleryBigUI.h"
#include "modules/gallery/ui/GalleryDialogsUI.h"
#include "modules/gallery/ui/GalleryListsUI.h"
#include "modules/gallery/ui/GalleryUI.h"

static const Feature gallery("gallery", [](Client& client) {
    client.uiManager.add<GalleryUI>(Screen::Gallery, {});
    client.uiManager.add<GalleryWindowUI>(Screen::GalleryWindowUI, {.layout = FrameSmallTabUI::layout}, "list");
    client.uiManager.add<GalleryListsUI>(Screen::GalleryListsUI, {.layout = FrameSmallTabUI::layout}, "rank");
    addGalleryLayers(client.uiManager);
    client.uiManager.add<GalleryBigUI>(Screen::GalleryBigUI, {.layout = FrameBigTabUI::layout}, "turn");
    client.uiManager.add<GalleryDialogsUI>(Screen::GalleryDialogsUI, {.layout = FrameSmallTabUI::layout}, "dialogs");
    client.uiManager.add<GalleryTraceUI>(Screen::GalleryTraceUI, {.foreground = Foreground::world});
    // Reads the count from the kept mailbox at each call instead of holding a copy, so the
    // condition turns false when letters is back at 0.
    badges().add<Event::GalleryMail>("gallery", [] { return kept<GalleryMailbox>().letters > 0; });
    client.uiManager.add<GallerySingleUI>(Screen::GallerySingleUI, {.layout = WindowUI::layout});
    client.uiManager.add<GalleryWeekUI>(Screen::GalleryWeekUI, {.layout = FrameOfOpenActivity::layout}, "");
});
