// How each kind of enemy looks and behaves on the screen: the client's table, next to the two in the model.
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
    Animation gait = Animation::Idle;  // while it moves; None: set by its own functions
    Vector2 bobs = {};                 // in the air, pixels to each side, and up and down

    // Seconds before a charge or a shot at which its preparation begins. For a shot that is its shooter's animation;
    // the second one is for shots from below the shooter's middle.
    float lead = 0;
    Animation shooterPlays = Animation::None, lowShooterPlays = Animation::None;
    bool turnsShooter = false;  // as soon as the shot exists, while it is still hidden
    bool stays = false;         // a shot that isn't spent when it strikes

    Vector2 from = {}, tiles{1, 1};  // the tiles that it covers, relative to its own
    float width = 0.75f;             // the share of that which can be touched
    // How far from its middle a finger may be, in any direction and to the side. `reach`, as a squared distance, also
    // limits its touch.
    float reach = ConfigData::playerMaxTouchDistance, sideways = ConfigData::playerMaxTouchXAxelDistanceAIEnemy;

    void (*changed)(Actor&, AIBehaviorType before) = nullptr;  // after a change of behaviour; None: it is new here
    void (*step)(Actor&) = nullptr;                            // every frame
    void (*died)(Actor&) = nullptr;

    static const EnemyManners& Of(AIEnemyType type);
};
