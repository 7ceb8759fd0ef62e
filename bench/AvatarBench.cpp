// What a crowd costs: fifty dressed avatars that run, in one picture.
#include "base/Files.h"
#include "bench/Frames.h"
#include "client/looks/AvatarBody.h"
#include "client/view/GenericStorage.h"
#include "engine/Engine.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "model/player/PlayerData.h"
#include "model/player/WearableHotSpotsValidity.h"

namespace {
std::unique_ptr<PlayerData> Dressed(int number) {
    using enum BlockType;
    constexpr BlockType hats[] = {HatCapRed, HatWizard, HatSombrero}, backs[] = {CapeGreen, WingsPixie, JetPackSoda},
                        weapons[] = {WeaponShortSword, WeaponGunAK47, WeaponScythe};
    auto record = std::make_unique<PlayerData>();
    const auto kind = std::size_t(number % 3);
    for (const BlockType item : {HairLongBlonde, ShirtHeart, PantsJeansRed, ShoesSneakersRed, GlovesWhite,
                                 GlassesSunBasic, hats[kind], backs[kind], weapons[kind]})
        for (const AnimationHotSpots slot : WearableHotSpotsValidity::GetWearableHotSpots(item))
            record->hotSpotsBlockTypes[slot] = item;
    record->gender = Gender(number % 2);
    record->skinColorIndex = number % 15;
    return record;
}

const Benchmark crowd{"50 running avatars, without driver", [](Stopwatch& watch) {
                          if (!Sprites::Find("avatar/BasicFace.Face")) Sprites::LoadPack(AssetPath("pictures.pack"));
                          GenericStorage::MakeOnce();
                          Node::Create("Camera")->AddComponent<Camera>();
                          std::vector<std::unique_ptr<PlayerData>> records;
                          for (int i = 0; i < 50; i++) {
                              records.push_back(Dressed(i));
                              Node* place = Node::Create("Avatar");
                              place->SetPosition({float(i % 10) - 4.5f, float(i / 10) - 2, 0});
                              const AvatarBody body = AvatarBody::Make(place);
                              body.Wear(*records.back());
                              for (AnimatorBrindle* part : body.All()) part->Play(AnimationNames::Move);
                          }
                          for (int i = 0; i < 30; i++) Engine::RunFrame(1 / 60.0f);
                          LapFrames(watch);
                          Scenes::EndAll();
                      }};
}  // namespace
