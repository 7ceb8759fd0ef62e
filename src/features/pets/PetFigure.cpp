#include "features/pets/PetFigure.h"

#include "base/Random.h"
#include "client/ui/widgets/Figure.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "features/pets/Pets.h"
#include "model/config/CommonValues.h"
#include "model/items/Pets.h"
#include "model/world/pets/PetNeeds.h"

void PetFigure::Wear(const IPet& pet) { coat = PetLooks::CoatOf(PetNeeds::KindOf(pet), pet); }

void Pets::Stand(Figure& figure, AIPetType kind, const PetState& pet, AIPetAnimationNames pose) {
    auto* shown = figure.Stage()->GetOrAddComponent<PetFigure>();
    shown->coat = PetLooks::CoatOf(kind, pet);
    shown->Play({pose});
}

void PetFigure::Play(std::vector<AIPetAnimationNames> wanted) {
    poses = std::move(wanted);
    seconds = 0;
    begins.clear();
    float begin = 0;
    for (const AIPetAnimationNames pose : poses) {
        begins.push_back(begin);
        begin += PetLooks::Length(coat.kind, pose);
    }
}

std::size_t PetFigure::IndexNow() const {
    const auto next = std::upper_bound(begins.begin(), begins.end(), seconds);
    return next == begins.begin() ? 0 : std::size_t(next - begins.begin() - 1);
}

PetLooks::Moment PetFigure::MomentNow() const {
    const std::size_t index = IndexNow();
    return {poses[index], std::max(0.f, seconds - begins[index]), blinks && isBlinking, looksLeft};
}

std::optional<SoundType> PetFigure::SoundSince(float before) const {
    if (poses.empty() || before >= seconds) return std::nullopt;
    const std::size_t index = IndexNow();
    return PetLooks::SoundBetween(coat.kind, poses[index], std::max(0.f, before - begins[index]),
                                  seconds - begins[index]);
}

void PetFigure::Update() {
    seconds += Clock::deltaTime;
    untilNextBlink -= Clock::deltaTime;
    if (untilNextBlink >= 0) return;
    isBlinking = !isBlinking;
    untilNextBlink = isBlinking
                         ? ConfigData::eyeLidsBlinkTime
                         : Random::Range(ConfigData::doEyeLidsBlinkMinCooldown, ConfigData::doEyeLidsBlinkMaxCooldown);
}

void PetFigure::Draw(DrawList& list, const Camera&) {
    if (poses.empty()) return;
    const Affine& place = node->ToScene();
    PetLooks::Draw(list, place, {sortingLayer, sortingOrder, place.z}, coat, MomentNow());
}
