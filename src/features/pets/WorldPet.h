// A pet in the current world. It does what the server says, at a pace that keeps it next to the server's position.
#pragma once
#include "engine/scene/Component.h"
#include "model/world/pets/PetConduct.h"

struct IPet;
class ParticleSystem;
class PetFigure;
class PetSign;

class WorldPet : public Component {
public:
    int id = 0;  // that of the item where it lives
    PetConduct conduct;

    static WorldPet* Find(int id);
    static std::vector<WorldPet*> All();
    static void Take(const CreaturePacket& packet);

    IPet* Record() const;    // null once it is gone
    Vector2 Center() const;  // in the scene
    Vector2i Home() const { return home; }
    bool MayBeOpened() const;  // by the wrench
    void CelebrateLevel() const;

    void Update() override;

private:
    static void Appear(const CreaturePacket& packet);
    void Correct(const CreaturePacket& packet);
    void Live(const IPet& pet);
    void ShowChange(AIPetBehaviorType before);
    void Burst(const char* look) const;  // particles around it
    void Face(const IPet& pet);
    void ShowLastingEffects(const IPet& pet);
    void Sound(const IPet& pet, float before) const;

    Vector2i home;
    Drift drift;
    std::int64_t now = 0;  // the time up to which it has lived
    std::int64_t shownSince = -1;
    float heardUntil = 0;  // its sounds were played up to this time of the poses, in seconds
    AIPetBehaviorType shownBehavior = AIPetBehaviorType::None;
    Ref<PetFigure> figure;
    Ref<PetSign> sign;
    Ref<Node> awaySign, wrench;
    Ref<ParticleSystem> dozing, flies, wanderlust;
};
