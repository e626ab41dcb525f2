#pragma once
// Pictures that the world holds beyond their moment: map tiles, models, effects. Each is held by its path until it is
// removed, or until a change of map drops all that nobody marked as resident or asked to keep. When textures need the
// room, what nobody shows goes earlier, the longest unused first, and loads anew for the next who asks. Only the
// interface's resident sheets never do: a figure stands a moment longer until its next picture is in, a button would
// blink.

#include "core/Current.h"
#include "core/ResourceLoader.h"
#include "platform/engine/Texture.h"

#include <map>
#include <set>

class TextureCache : public Current<TextureCache> {
public:
    using Done = Call<void(engine::Texture&)>;  // also for one that has failed; not after its removal

    engine::Texture* getTexture(const std::string& path) const;  // while it is loaded
    // Of a picture file, a sheet's image or a packed sprite: frames are known as soon as their image is.
    Ref<engine::Texture> addGTextureSync(const std::string& path);
    // Where it is there already, `done` comes before this call returns.
    void addGTextureAsync(const std::string& path, Done done, int priority = ResourceLoader::PRIORITY_ROLE);
    void removeTexture(const std::string& path);

    void setGTextureMark(const std::string& path);  // resident
    void delGTextureMark(const std::string& path);
    void delAllGTextureMark();
    void removeAllTempTexture(const std::set<std::string>& keep = {});  // also what is still loading
    void clearAsyncRequestList();                                       // whoever waits is not called

    // What a map leaves behind in the queue: loads of tiles, figures and things that have not begun.
    void clearScene();

private:
    struct Record {
        engine::Spare texture;
        Ref<engine::Texture> held;  // the same, where it is never to go
        bool resident = false;
        std::unique_ptr<Scope> waiting = std::make_unique<Scope>();
    };
    void requireKnown(const std::string& path) const;
    std::map<std::string, Record> records_;
};

inline TextureCache& textureCache() { return TextureCache::current(); }
