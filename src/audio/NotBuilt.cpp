// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "audio/MountAudioUpdater.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void MountAudioUpdater::Activate() { NotBuilt("MountAudioUpdater::Activate"); }
void MountAudioUpdater::ActivateLogic(BlockType mount) { NotBuilt("MountAudioUpdater::ActivateLogic"); }
void MountAudioUpdater::Deactivate() { NotBuilt("MountAudioUpdater::Deactivate"); }
