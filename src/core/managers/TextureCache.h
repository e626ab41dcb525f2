#pragma once
// Keeps the world's pictures (tiles, models, effects) after their last use. A change of map drops them, except marked
// ones. If memory is short, the longest unused pictures are dropped, even marked ones, and loaded again for their next
// use. Only marked sheets of the interface always stay, because a button would flicker while its picture loads.

#include "core/Current.h"
#include "core/ResourceLoader.h"
#include "platform/engine/Texture.h"

#include <map>
#include <set>

class TextureCache : public Current<TextureCache> {
public:
    // also called if the picture failed; not called once the picture has been removed from the cache
    using Done = Call<void(engine::Texture&)>;

    engine::Texture* getTexture(const std::string& path) const;  // nullptr: not loaded
    // `path`: a picture file, a sheet's image, or a packed sprite, which adds its frames when it is loaded.
    Ref<engine::Texture> addGTextureSync(const std::string& path);
    // If the picture is loaded already, `done` is called before this returns.
    void addGTextureAsync(const std::string& path, Done done, int priority = ResourceLoader::PRIORITY_ROLE);
    void removeTexture(const std::string& path);

    void setGTextureMark(const std::string& path);  // a change of map doesn't drop it
    void delGTextureMark(const std::string& path);
    void delAllGTextureMark();
    // Drops all unmarked pictures except `keep`, also those that are still loading.
    void removeAllTempTexture(const std::set<std::string>& keep = {});
    void clearAsyncRequestList();  // cancels all `done` callbacks
    void clearScene();             // the same, and cancels the old map's waiting loads

private:
    struct Record {
        engine::Spare texture;
        Ref<engine::Texture> held;  // keeps a marked sheet of the interface in memory
        bool isMarked = false;
        std::unique_ptr<Scope> waiting = std::make_unique<Scope>();
    };
    void requireKnown(const std::string& path) const;
    std::map<std::string, Record> records_;
};

inline TextureCache& textureCache() { return TextureCache::current(); }
