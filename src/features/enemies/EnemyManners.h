// How each kind of enemy shows what it does: the third table of its kind, beside the two of the model.
#pragma once
#include "base/Vectors.h"
#include "model/config/Avatar.h"
#include "model/config/EnemyTypes.h"
#include "model/world/enemies/Kinds.h"

class AIEnemySceneActorBase;

struct EnemyManners {
    using Actor = AIEnemySceneActorBase;
    using Animation = AIEnemyAnimationAnimationNames;
    enum Turning { Never, ByMove, ToAvatar };

    AIEnemyType type;
    Turning turning = ByMove;
    Animation gait = Animation::Idle;  // while it moves; None: its own functions see to that
    Vector2 bobs = {};                 // so many pixels to and fro, and up and down, in the air

    // So many seconds before a charge or a shot, something begins: of a shot it is its shooter's animation, the second
    // one when it comes out below the middle.
    float lead = 0;
    Animation shooterPlays = Animation::None, lowShooterPlays = Animation::None;
    bool turnsShooter = false;  // as soon as it is there, unseen
    bool stays = false;         // a shot that isn't spent when it strikes

    Vector2 from = {}, tiles{1, 1};  // what it fills, from the tile in which it is
    float width = 0.75f;             // the share of that which can be touched
    // From its middle: how far a finger may be, also to the side. Squared, the first is its own reach, too.
    float reach = ConfigData::playerMaxTouchDistance, sideways = ConfigData::playerMaxTouchXAxelDistanceAIEnemy;

    void (*changed)(Actor&, AIBehaviorType before) = nullptr;  // it does something else now; None: it is new here
    void (*step)(Actor&) = nullptr;                            // every frame
    void (*died)(Actor&) = nullptr;

    static const EnemyManners& Of(AIEnemyType type);
};
