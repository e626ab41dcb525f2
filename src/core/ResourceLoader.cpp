/*
 * Passes requests for pictures on to the platform's textures and frames, and keeps no state of its
 * own.
 */
#include "core/ResourceLoader.h"

#include "core/Platform.h"

Ref<engine::Texture> ResourceLoader::loadImageSync(const std::string& path) { return textures().loadNow(path); }

void ResourceLoader::loadCSpriteAsync(Scope& scope, const std::string& path, int priority,
                                      Call<void(engine::Sheet&)> done) {
    // The priority is given twice: to the request for the sheet and to the wait for it.
    frames().packed(path, priority)->whenLoaded(scope, priority, std::move(done));
}

void ResourceLoader::clearWorkingQueue(int priority) { textures().clearQueue(priority); }
void ResourceLoader::enableFastMode(bool on) { textures().fastMode(on); }
