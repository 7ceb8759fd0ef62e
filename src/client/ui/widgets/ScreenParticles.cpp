#include "client/ui/widgets/ScreenParticles.h"

#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"

ScreenParticles* ScreenParticles::Play(Node* piece, std::string_view look) {
    Node* node = CreatePiece("Particles", piece, {});
    node->rectangle->SetAnchor({0.5f, 0.5f});
    node->rectangle->SetAnchoredPosition({});
    auto* particles = node->AddComponent<ScreenParticles>();
    particles->look = ParticleLooks::Find(look);
    particles->look.staysBehind = false;
    particles->ParticleCloud::Play();
    return particles;
}

ScreenParticles* ScreenParticles::PlayOnTop(Node* piece, std::string_view look) {
    ScreenParticles* particles = Play(piece, look);
    particles->node->SetParent(piece->GetComponentInParent<Canvas>()->node);
    return particles;
}

void ScreenParticles::Update() {
    Advance(Clock::unscaledDeltaTime);
    if (!IsAlive()) Destroy(node);
}

void ScreenParticles::Draw(DrawList& list, const Paint& paint) { DrawAll(list, paint.key, paint.clip, paint.tint); }

Affine ScreenParticles::Place() const {
    constexpr float pixelsPerUnit = 100;
    const float size = pixelsPerUnit * Canvas::ArtPixel();
    return node->ToScene() * Affine{.xx = size, .yy = size};
}
