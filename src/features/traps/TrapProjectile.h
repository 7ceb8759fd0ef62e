// What shooting traps fire: it flies straight on until it hits something.
#pragma once
#include "client/avatar/actions/Touchable.h"
#include "engine/draw/Drawable.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

struct Contact;
struct ShotKind;

class TrapProjectile : public Drawable, public Touchable {
public:
    static void Fire(Vector2i trap, BlockType shooter, BlockDirection direction);

    void Update() override;
    void FixedStep() override;
    void Draw(DrawList& list, const Camera& camera) override;
    void OnTouched(Player& avatar) override;

private:
    enum class State { Parked, Flying, Hitting };
    void Begin(Vector2i trap, BlockType shooter, Vector2 way);
    void Touch(const Contact& contact);
    void HitSomething();
    void Park();

    const ShotKind* kind = nullptr;
    BlockType shooter = BlockType::None;
    State state = State::Parked;
    Vector2 way;
    float age = 0;  // of the state
};
