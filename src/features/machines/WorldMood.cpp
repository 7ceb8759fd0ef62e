// Machines that change the whole world: its gravity and its music. Both are saved with the world, not with the machine.
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/view/GenericStorage.h"
#include "client/world/WorldController.h"
#include "model/config/rules/Npcs.h"
#include "model/config/rules/WornItems.h"
#include "model/config/text/TextManager.h"
#include "model/requests/BlockRequests.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
class ItemGravityModifierUI : public ItemSettingsUI {
    std::string Header() const override { return TextManager::GetBlockTypeName(opening->item->blockType); }
    std::string Body() const override { return Text("SET_GRAVITY_MODE_LONG"); }
    void Show() override {
        gravity = CurrentWorld().gravityMode;
        ItemSettingsUI::Show();
    }
    void Fill(Form& form) override {
        std::vector<std::pair<GravityMode, const Sprite*>> pictures;
        GenericStorage* storage = ControllerHelper::genericStorage;
        for (const GravityMode mode : {GravityMode::Low, GravityMode::Normal, GravityMode::High})
            pictures.emplace_back(
                mode,
                storage ? storage->GetBlockUISprite(edited->blockType, ConfigData::GetBlockDirectionByGravityMode(mode))
                        : nullptr);
        form.Pick("SELECT", gravity, pictures);
    }
    void Write(WorldItemBase&) const override { CurrentWorld().SetGravityMode(gravity); }
    void Send(const WorldItemBase&) const override {
        OutgoingMessages::SendGravityModifierMessage(opening->mapPoint, gravity);
    }
    GravityMode gravity = GravityMode::Normal;
};

// Each track plays at once, to try it out.
class ItemMusicUI : public PlacedItemUI {
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] { Accept(); });
        OnPress("NegativeButton", &ItemMusicUI::Close);
        OnPress("Tracks/Previous", [this] { Step(&AudioManager::PlayPreviousMusic); });
        OnPress("Tracks/Next", [this] { Step(&AudioManager::PlayNextMusic); });
    }
    void Show() override {
        const int now = CurrentWorld().musicIndex;
        chosen = ConfigData::GetMusicRealIndex(now) == 0 ? 0 : now;
        SetLabel("HeaderText", TextManager::GetBlockTypeName(opening->item->blockType));
        SetLabel("BodyText", Text("NOW_PLAYING") + ":");
        ShowName();
    }
    void Step(int (AudioManager::*play)(int)) {
        if (AudioManager* audio = ControllerHelper::audioManager) chosen = (audio->*play)(chosen);
        ShowName();
    }
    void ShowName() {
        if (const AudioManager* audio = ControllerHelper::audioManager)
            SetLabel("Tracks/SongText", audio->GetMusicName(chosen));
    }

    void Write(WorldItemBase&) const override { ControllerHelper::worldController->PlayMusic(chosen); }
    void Send(const WorldItemBase&) const override {
        OutgoingMessages::SendChangeWorldMusicMessage(opening->mapPoint, chosen, PlayerTool::WrenchTool);
    }
    // If the player hasn't accepted the last track, the world's own music returns.
    void Ended() override {
        const WorldController* controller = ControllerHelper::worldController;
        AudioManager* audio = ControllerHelper::audioManager;
        if (!controller || !controller->world || !audio || controller->world->musicIndex == chosen) return;
        if (controller->world->ShouldPlayMusicByRandomEventStatus()) audio->PlayMusic(controller->world->musicIndex);
    }

    int chosen = 0;
};

const ScreenMaker<ItemGravityModifierUI> gravity{Screen::ItemGravityModifierUI};
const ScreenMaker<ItemMusicUI> music{Screen::ItemMusicUI};
}  // namespace
