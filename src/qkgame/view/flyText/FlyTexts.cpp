#include "qkgame/view/flyText/FlyTexts.h"

void FlyTexts::add(const FlyNumber& number) {
    if (int(waiting_.size()) >= mostWaiting) return;
    if (number.isPlainHit() && plainHits_ >= mostPlainHits) return;
    if (number.isPlainHit()) ++plainHits_;
    waiting_.push_back(number);
}

void FlyTexts::show(const std::string& text, const FlyTrack& track, engine::Node& layer, bool plainHit) {
    if (free_.empty()) {
        Label& made = *free_.emplace_back(create<Label>());
        made.setFontName("battleFight");
        made.setAnchorPoint(0.5f, 0);
    }
    Flying& flying = flying_.emplace_back(Flying{free_.back(), track, plainHit});
    free_.pop_back();
    flying.label->setString(text);
    layer.addNode(flying.label);
    place(flying);
}

void FlyTexts::update(float seconds, engine::Node& layer) {
    for (int i = 0; i < mostNewInAFrame && !waiting_.empty(); ++i) {
        FlyNumber number = waiting_.back();
        waiting_.pop_back();
        if (auto text = number.text()) show(*text, FlyTrack::of(number), layer, number.isPlainHit());
    }
    for (Flying& flying : flying_) {
        flying.time += seconds;
        if (place(flying)) continue;
        if (flying.plainHit) --plainHits_;
        flying.label->detach();
        free_.push_back(std::move(flying.label));
    }
    std::erase_if(flying_, [](const Flying& flying) { return !flying.label; });
}

bool FlyTexts::place(const Flying& flying) {
    std::optional<FlyTrack::Pose> pose = flying.track.poseAt(flying.time);
    if (!pose) return false;
    flying.label->setVisible(!flying.track.isHiddenAt(flying.time));
    flying.label->setPosition(pose->at);
    flying.label->setScale(pose->scale.x, pose->scale.y);
    flying.label->setOpacity(int(pose->opacity));
    return true;
}

void FlyTexts::clear() {
    for (Flying& flying : flying_) flying.label->clear();
    flying_.clear();
    free_.clear();
    waiting_.clear();
    plainHits_ = 0;
}
