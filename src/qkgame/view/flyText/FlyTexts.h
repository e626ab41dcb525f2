#pragma once
// Labels that fly over the world, in the painted font "battleFight".

#include "core/ui/Label.h"
#include "protocol/BattleProtocol.h"

enum class FlySource { Player = 1, Pet, Fabao, NotSkill };  // Player: the skill of a player or a monster

struct FlyNumber {
    Hurt hurt;
    FlySource kind = FlySource::Player;
    bool onMainPlayer = false;
    Vec2 at, attacker;
    float pause = 0;       // seconds until it shows
    bool isFaint = false;  // small and pale, for damage by companions, so that the boss stays visible

    bool isPlainHit() const;                  // by the main player; at most maxPlainHits of these show at once
    bool isImportant() const;                 // a critical hit, or one on the main player: in front of all others
    std::optional<std::string> text() const;  // in the font's signs; none: it isn't shown
};

std::optional<std::string> buffFlyText(int buffId);

// The poses of a label over time, with an even movement from one to the next.
class FlyTrack {
public:
    struct Pose {
        Vec2 at, scale{1, 1};
        float opacity = 255;
    };
    static FlyTrack of(const FlyNumber& number);
    static FlyTrack ofBuff(Vec2 actor);

    bool isHiddenAt(float time) const { return time < pause_; }
    std::optional<Pose> poseAt(float time) const;  // none: the track is over
    Vec2 start() const { return start_.at; }
    Vec2 rest() const { return rest_; }  // where the label can be read, before it fades
    float pause() const { return pause_; }
    void waitLonger(float seconds) { pause_ += seconds; }

private:
    struct Step {
        float seconds = 0;
        Pose to;
    };
    static FlyTrack trackOf(const FlyNumber& number);
    void makeFaint();
    FlyTrack(Pose start, float pause) : start_(start), pause_(pause), rest_(start.at) {}
    static FlyTrack critical(const FlyNumber& number);
    static FlyTrack plain(const FlyNumber& number);
    // Each adds a step to the track.
    FlyTrack& move(float seconds, Vec2 by);
    FlyTrack& wait(float seconds) { return move(seconds, {}); }
    FlyTrack& shrink(float seconds, Vec2 by = {});  // to its usual size
    FlyTrack& fade(float seconds, float opacity, Vec2 by = {});

    Pose start_;
    float pause_;
    Vec2 rest_;
    std::array<Step, 4> steps_;
    std::size_t count_ = 0;
};

// In a dense fight each number takes the freest place within its reach, and numbers from the same spot start one after
// the other. If a newer number needs the place of an older one, the older one moves up, or fades if it can't.
class FlyTexts {
public:
    static constexpr int maxPlainHits = 12, maxWaiting = 31, maxNewPerFrame = 2;

    void add(const FlyNumber& number);  // shown in its turn, the newest first; ignored if too many wait
    void showName(const std::string& text, FlyTrack track, engine::Node& layer);  // the name of a buff
    void update(float seconds, engine::Node& layer);
    void clear();

    bool masked = false;

private:
    struct Flying {
        Ref<Label> label;
        FlyTrack track;
        bool plainHit;
        float time = 0, opacity = 1, lift = 0, liftTo = 0;
        bool hasNoRoom = false, isName = false;

        Rect place() const;                                        // the area that the label covers when it stops
        float untilStart() const { return track.pause() - time; }  // seconds; negative after its start
    };
    Ref<Label> writeLabel(const std::string& text);
    FlyTrack findTrack(const FlyNumber& number, Size size) const;
    float findDelay(const FlyTrack& track) const;
    void fly(Ref<Label> label, const FlyTrack& track, engine::Node& layer, bool plainHit, int z = 0);
    void makeRoom();
    static bool show(const Flying& flying);  // false: the label's track is over

    std::vector<FlyNumber> waiting_;
    std::vector<Flying> flying_;
    std::vector<Ref<Label>> free_;
    int plainHits_ = 0;  // plain hits that wait or fly
};
