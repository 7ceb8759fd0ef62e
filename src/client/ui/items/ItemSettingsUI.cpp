#include "client/ui/items/ItemSettingsUI.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/FindWorld.h"
#include "client/world/WorldController.h"
#include "engine/ui/InputField.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/text/TextManager.h"
#include "model/items/DataFactory.h"
#include "model/world/World.h"

namespace {
ByteArray Bytes(const BSONValue& value) {
    BSONObject document;
    document.Set("value", value);
    return SimpleBSON::Dump(document).value_or(ByteArray());
}
}  // namespace

void ItemSettingsUI::FindOwnComponents() {
    OnPress("PositiveButton", [this] { AcceptPressed(); });
    OnPress("NegativeButton", [this] { HardwareBackButtonPressed(); });
}

std::string ItemSettingsUI::Header() const {
    return Text("X_SETTINGS", {TextManager::GetBlockTypeName(opening->item->blockType)});
}

void ItemSettingsUI::Show() {
    isOutdated = false;
    before = opening->item->GetAsBSON();
    edited = DataFactory::SpawnFromBSON(before);
    SetLabel("HeaderText", Header());
    ShowIfAny("BodyText", Body());
    Refill();
}

void ItemSettingsUI::RegisterListeners() {
    World::itemChanged.Add(this, [this](const ItemChange& change) {
        if (opening && change.mapPoint == opening->mapPoint) isOutdated = true;
    });
}

// Doesn't interrupt a player who is typing.
void ItemSettingsUI::LateUpdate() {
    if (isOutdated && !InputField::Current()) FollowRecord();
    PlacedItemUI::LateUpdate();
}
void ItemSettingsUI::FollowRecord() {
    isOutdated = false;
    const WorldItem now = opening && edited ? FindWorld()->GetWorldItemData(opening->mapPoint) : nullptr;
    if (!now || now->itemId != edited->itemId || now->blockType != edited->blockType) return;
    const BSONObject own = Changes();
    opening->item = now;
    before = now->GetAsBSON();
    edited = DataFactory::SpawnFromBSON(before);
    Apply(own, *edited);
    ShowIfAny("BodyText", Body());
    Refill();
}

// The new fields show what was typed into the old ones, so a tap beside the window still mustn't lose it.
void ItemSettingsUI::Refill() {
    const auto fields = [this] {
        std::vector<InputField*> found = node->GetComponentsInChildren<InputField>();
        std::erase_if(found, [](const InputField* field) { return !field->severalLines; });
        return found;
    };
    const bool wasTyped = std::ranges::any_of(fields(), &InputField::wasTyped);
    Fill(FindComponent<Form>("Form")->Clear());
    for (InputField* field : fields()) field->wasTyped = wasTyped;
}

void ItemSettingsUI::Update() {
    if (opening) FindComponent<Button>("PositiveButton")->interactable = FindComponent<Form>("Form")->IsValid();
    PlacedItemUI::Update();
}

BSONObject ItemSettingsUI::Changes() const {
    if (InputField* field = InputField::Current()) field->ReleaseKeyboard();  // what is being typed counts, too
    Collect();
    const BSONObject now = edited->GetAsBSON();
    BSONObject changes;
    for (int i = 0; i < now.Count(); i++)
        if (const BSONValue* old = before.Find(now.Key(i)); !old || Bytes(*old) != Bytes(now.At(i)))
            changes.Set(now.Key(i), now.At(i));
    return changes;
}
bool ItemSettingsUI::HasChanged() const { return Changes().Count() > 0; }

void ItemSettingsUI::Write(WorldItemBase& item) const { Apply(Changes(), item); }
void ItemSettingsUI::Apply(BSONObject changes, WorldItemBase& item) const {
    changes.Set("itemId", item.itemId);
    changes.Set("blockType", item.blockType);
    item.SetViaBSON(changes);
}

// What a wire controls can't be switched by hand.
bool ItemSettingsUI::RefuseIfWired(const Node& part) const {
    const WorldController* controller = ControllerHelper::worldController;
    if (!opening || !controller || !controller->world->GetWiringItemData(opening->mapPoint)) return false;
    Say(NotificationType::CantEditWiringConnectedItem, &part);
    return true;
}
