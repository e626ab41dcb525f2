#include "qkgame/view/flyText/FlyTexts.h"

static constexpr int triedTracks = 6;
static constexpr float allowedCover = 0.04f, highestLift = 110, liftSpeed = 10, secondsToFade = 0.15f;
static constexpr float sameSpot = 60, secondsApart = 0.08f, longestDelay = 0.4f;

void FlyTexts::add(const FlyNumber& number) {
    if (int(waiting_.size()) >= maxWaiting) return;
    if (number.isPlainHit() && plainHits_ >= maxPlainHits) return;
    if (number.isPlainHit()) ++plainHits_;
    waiting_.push_back(number);
}

Ref<Label> FlyTexts::writeLabel(const std::string& text) {
    if (free_.empty()) {
        Label& made = *free_.emplace_back(create<Label>());
        made.setFontName("battleFight");
        made.setAnchorPoint(0.5f, 0);
    }
    Ref<Label> label = std::move(free_.back());
    free_.pop_back();
    label->setString(text);
    return label;
}

// One hit may bring several buffs. Each name waits until the one before has left their common start.
void FlyTexts::showName(const std::string& text, FlyTrack track, engine::Node& layer) {
    constexpr float secondsOfOne = 0.5f;
    float wait = 0;
    for (const Flying& other : flying_) {
        bool isNear = (other.track.start() - track.start()).length() < 2 * sameSpot;
        if (other.isName && isNear) wait = std::max(wait, other.untilStart() + secondsOfOne);
    }
    track.waitLonger(wait);
    constexpr bool isPlainHit = false;
    fly(writeLabel(text), track, layer, isPlainHit);
    flying_.back().isName = true;
}

// A line of the font is as high as its largest signs; most numbers only fill part of it.
static Rect standingOn(Vec2 at, Size line) {
    constexpr float filled = 0.7f;
    return {at.x - line.width / 2, at.y, line.width, line.height * filled};
}

static float areaOf(const Rect& box) { return box.width * box.height; }

Rect FlyTexts::Flying::place() const { return standingOn(track.rest() + Vec2{0, liftTo}, label->getContentSize()); }

// Tries a few random tracks, and takes the one whose end covers other numbers least.
FlyTrack FlyTexts::findTrack(const FlyNumber& number, Size size) const {
    std::optional<FlyTrack> best;
    float minCovered = 0;
    for (int i = 0; i < triedTracks; ++i) {
        FlyTrack track = FlyTrack::of(number);
        Rect place = standingOn(track.rest(), size);
        float covered = 0;
        for (const Flying& other : flying_) {
            if (!other.hasNoRoom) covered += areaOf(place.intersection(other.place()));
        }
        if (best && covered >= minCovered) continue;
        best = track;
        minCovered = covered;
        if (covered == 0) break;
    }
    return *best;
}

// The seconds to wait, so that no other number starts from the same spot at nearly the same time.
float FlyTexts::findDelay(const FlyTrack& track) const {
    auto startsThen = [&](float seconds) {
        return std::ranges::any_of(flying_, [&](const Flying& other) {
            return std::abs(other.untilStart() - seconds) < secondsApart &&
                   (other.track.start() - track.start()).length() < sameSpot;
        });
    };
    float delay = 0;
    while (delay < longestDelay && startsThen(track.pause() + delay)) delay += secondsApart;
    return delay;
}

void FlyTexts::fly(Ref<Label> label, const FlyTrack& track, engine::Node& layer, bool plainHit, int z) {
    float delay = findDelay(track);
    Flying& flying = flying_.emplace_back(Flying{std::move(label), track, plainHit});
    flying.track.waitLonger(delay);
    layer.addNode(flying.label, z);
    show(flying);
    makeRoom();
}

// Goes from the newest number to the oldest, and raises each above the newer ones that it would cover.
void FlyTexts::makeRoom() {
    for (std::size_t i = flying_.size(); i-- > 0;) {
        Flying& older = flying_[i];
        for (std::size_t newer = i + 1; newer < flying_.size() && !older.hasNoRoom; ++newer) {
            if (flying_[newer].hasNoRoom) continue;
            Rect place = older.place(), taken = flying_[newer].place();
            if (areaOf(place.intersection(taken)) <= areaOf(place) * allowedCover) continue;
            older.liftTo += taken.maxY() - place.minY();
            older.hasNoRoom = older.liftTo > highestLift;
        }
    }
}

void FlyTexts::update(float seconds, engine::Node& layer) {
    for (int i = 0; i < maxNewPerFrame && !waiting_.empty(); ++i) {
        FlyNumber number = waiting_.back();
        waiting_.pop_back();
        auto text = number.text();
        if (!text) continue;
        Ref<Label> label = writeLabel(*text);
        FlyTrack track = findTrack(number, label->getContentSize());
        fly(std::move(label), track, layer, number.isPlainHit(), number.isImportant());
    }
    for (Flying& flying : flying_) {
        flying.time += seconds;
        flying.lift += (flying.liftTo - flying.lift) * std::min(1.0f, liftSpeed * seconds);
        if (flying.hasNoRoom) flying.opacity = std::max(0.0f, flying.opacity - seconds / secondsToFade);
        if (show(flying)) continue;
        if (flying.plainHit) --plainHits_;
        flying.label->detach();
        free_.push_back(std::move(flying.label));
    }
    std::erase_if(flying_, [](const Flying& flying) { return !flying.label; });
}

bool FlyTexts::show(const Flying& flying) {
    std::optional<FlyTrack::Pose> pose = flying.track.poseAt(flying.time);
    if (!pose) return false;
    flying.label->setVisible(flying.opacity > 0 && !flying.track.isHiddenAt(flying.time));
    flying.label->setPosition(pose->at + Vec2{0, flying.lift});
    flying.label->setScale(pose->scale.x, pose->scale.y);
    // The opacity is squared, so that a fading number is soon too faint to be taken for a new one.
    flying.label->setOpacity(int(pose->opacity * pose->opacity / 255 * flying.opacity));
    return true;
}

void FlyTexts::clear() {
    for (Flying& flying : flying_) flying.label->clear();
    flying_.clear();
    free_.clear();
    waiting_.clear();
    plainHits_ = 0;
}
