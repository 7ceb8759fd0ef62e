// What a crowd costs: fifty dressed avatars that run, in one picture.
#include "base/Files.h"
#include "bench/Frames.h"
#include "client/looks/AvatarBody.h"
#include "client/view/GenericStorage.h"
#include "engine/Engine.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "tests/client/Dressed.h"

namespace {
const Benchmark crowd{"50 running avatars, without driver", [](Stopwatch& watch) {
                          if (!Sprites::Find("avatar/BasicFace.Face")) Sprites::LoadPack(AssetPath("pictures.pack"));
                          GenericStorage::MakeOnce();
                          Node::Create("Camera")->AddComponent<Camera>();
                          std::vector<std::shared_ptr<PlayerData>> records;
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
