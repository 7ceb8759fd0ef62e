// Makes the script's player chase what an event brings, and strike it by taps.
#include "app/script/Places.h"
#include "app/script/Shown.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/ui/TouchArea.h"
#include "features/events/Events.h"
#include "model/world/World.h"

namespace {
Vector2 MiddleOf(const Player& avatar) { return avatar.GetPlayerCenterPoint(); }

// The place of the creature, or of the nearest block of that type.
std::optional<Vector2> FindPrey(BlockType type) {
    if (type == BlockType::None) {
        const Spirit* creature = Spirit::current;
        return creature ? std::optional(creature->node->Position().XY()) : std::nullopt;
    }
    std::optional<Vector2> nearest;
    const Vector2 here = MiddleOf(ShownAvatar());
    for (const Vector2i p : ShownWorld().world->GetMapPointsOfBlockType(type)) {
        const Vector2 place = Vector2{float(p.x), float(p.y)} * tileSize;
        if (!nearest || Distance(place, here) < Distance(*nearest, here)) nearest = place;
    }
    return nearest;
}

void Steer(const Player& avatar, Vector2 way, int frame) {
    constexpr float nearEnough = 0.5f, above = 1.2f;
    const bool runs = std::abs(way.x) > nearEnough, isHeldUp = runs && std::abs(avatar.velocity.x) < 0.001f;
    Input::PutKey(Key::Left, runs && way.x < 0);
    Input::PutKey(Key::Right, runs && way.x > 0);
    Input::PutKey(Key::Space, (way.y > above || isHeldUp) && (!avatar.IsGrounded() || frame % 2 == 0));
}

// "chase", "chase PotOfGems", "chase PotOfGems 2": a finger strikes the target, and keys take the avatar there.
bool Chase(ScriptStep& step) {
    constexpr double longestChase = 60;  // game seconds
    constexpr float reach = 3;           // tiles
    static std::optional<Vector2> touched;
    static int atFirst;
    const BlockType type = step.words.size() > 1 ? BlockNamed(step.Word(1)) : BlockType::None;
    const int left = int(ShownWorld().world->GetMapPointsOfBlockType(type).size());
    if (step.frame == 0) touched.reset(), atFirst = left;
    const auto letGo = [] {
        if (touched) Input::PutTouch(finger, Input::Phase::Ended, *std::exchange(touched, std::nullopt));
    };
    const bool isEnough = step.words.size() > 2 && atFirst - left >= int(step.Number(2));
    const std::optional<Vector2> prey = isEnough ? std::nullopt : FindPrey(type);
    const Player& avatar = ShownAvatar();
    if (!prey) {
        letGo();
        for (const Key key : {Key::Left, Key::Right, Key::Space}) Input::PutKey(key, false);
        return true;
    }
    if (step.Waited() > longestChase) throw ScriptFailure(fmt::format("it got away; {} are left", left));

    const Vector2 way = (*prey - MiddleOf(avatar)) / tileSize, place = Camera::Main()->SceneToScreen(*prey);
    Steer(avatar, way, step.frame);
    if (way.Length() > reach || (!touched && !Pointers::WhatLiesUnder(place).empty())) return letGo(), false;
    Input::PutTouch(finger, touched ? Input::Phase::Moved : Input::Phase::Began, place);
    touched = place;
    return false;
}
const ScriptVerb ENTRY{"chase",
                       "chase | chases an event's creature and strikes it, until it is caught or gone\n"
                       "chase PotOfGems, chase PotOfGems 2 | the same with blocks of that type, until none are left, "
                       "or that many are broken",
                       Chase};
}  // namespace
