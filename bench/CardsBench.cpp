// What a match of battle cards costs while both players think: fifteen cards on the table and fourteen in their hands.
#include "bench/Frames.h"
#include "features/cards/CardMatch.h"
#include "features/cards/Cards.h"

namespace {
const Benchmark frame{"a frame of a full card table, without driver", [](Stopwatch& watch) {
                          const FullWorld world(0);
                          CardRehearsal::Show(MultiplayerMinigameType::CardGameAdvanced, 15);
                          FullWorld::Frames(300);
                          LapFrames(watch);
                          CardMatches::Forget();
                      }};
}  // namespace
