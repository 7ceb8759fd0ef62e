// Volumes, and how sounds fade with distance. Each pair is the distance up to which a sound has its full volume and the
// distance from there to silence, in scene units.
#pragma once

namespace ConfigData {
inline constexpr float audioMixerMusicFadeInTime = 0.5f, audioMixerMusicFadeOutTime = 0.5f;

inline constexpr float fake3DSoundFullDistanceShorterThanShort = 0.24f,
                       fake3DSoundDistanceFromFullShorterThanShort = 0.96f, fake3DSoundFullDistanceShort = 0.32f,
                       fake3DSoundDistanceFromFullShort = 1.28f, fake3DSoundFullDistanceMedium = 0.64f,
                       fake3DSoundDistanceFromFullMedium = 2.56f, fake3DSoundFullDistanceLong = 1.28f,
                       fake3DSoundDistanceFromFullLong = 5.12f, fakeLava3DSoundFullDistance = 0.5f,
                       fakeLava3DSoundDistanceFromFull = 2.5f, fakeJetRaceSaw3DSoundFullDistance = 0.5f,
                       fakeJetRaceSaw3DSoundDistanceFromFull = 2.5f;
// The shortest time between the sounds of two other players dying, in seconds.
inline constexpr float canPlayOtherPlayerDyingAudioTimeSeconds = 2.3f;
}  // namespace ConfigData
