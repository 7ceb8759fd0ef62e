// What a player without an account on this device sees. Until its screens stand, it starts a new game at once.
#include "account/UserIdent.h"
#include "engine/scene/Scene.h"
#include "net/client/SceneLoader.h"
#include "net/client/startup/Updater.h"

namespace {
class WelcomeSceneLogic : public Component {
public:
    void Start() override { StartNewGame(); }

private:
    void StartNewGame() {
        UserIdent::ForceNewHaldenId();
        if (Node* identity = Scenes::FindByTag("UserIdent")) DestroyNow(identity);
        SceneLoader::LoadTitleScene(HardReconnectReason::None);
    }
};

void BuildWelcomeScene() {
    Node::Create("Updater")->AddComponent<Updater>();
    Node::Create("WelcomeSceneLogic")->AddComponent<WelcomeSceneLogic>();
}
const SceneMaker maker{SceneLoader::welcomeSceneName, BuildWelcomeScene};

// The player's first look is chosen here. Until that screen stands, the default one stays.
void BuildCharacterCreationScene() { Scenes::Load(SceneLoader::mainMenuSceneName); }
const SceneMaker creationMaker{SceneLoader::characterCreationSceneName, BuildCharacterCreationScene};
}  // namespace
