#include "base/NotBuilt.h"

#include "features/events/Events.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Events::DestroyEventCreature(bool playDyingAudio) { NotBuilt("Events::DestroyEventCreature"); }
void Events::InstantiateRiftWorldParticles() { NotBuilt("Events::InstantiateRiftWorldParticles"); }
void Spirit::DoTakeHitEffect(BlockType weapon) { NotBuilt("Spirit::DoTakeHitEffect"); }
