// What the owner of a world does for a pet: a row of buttons in the chat's strip. It knows the pet by its id, and ends
// with it.
#pragma once
#include "engine/scene/Component.h"
#include "model/config/PetTypes.h"
#include "model/player/InventoryKey.h"

class WorldPet;
struct IPet;

class PetMenu : public Component {
public:
    // Numbered as their pictures.
    enum Role { None, Health, Pet, Clean, Feed, Train, Adventure, Freeze, Info, Help, Item };
    enum class List { Main, Training, Food, Medicine };

    static void Open(int petId);
    static PetMenu* Current();  // null while none is open
    static void Close();

    int PetId() const { return petId; }
    void Show(List list);
    void AnswerCame() { waited = -1; }  // whatever it says
    Node* PieceFor(Role role) const;    // over which the change of a need is told; null when it isn't seen
    Node* Bar(const char* name) const;

    void Update() override;
    void OnDestroy() override;

private:
    struct Entry {
        Role role = None;
        AIPetTrainingType command{};
        BlockType item{};
        int amount = 0;  // of the item
        bool isFirst = false;
        const char* name = nullptr;  // the key of what stands below
        bool operator==(const Entry&) const = default;
    };
    static Routine OpenAgain(int petId);
    const std::vector<Entry>& EntriesNow(const IPet& pet);
    void Fill();
    void Refresh(Node& button, const Entry& entry, const WorldPet& pet, const IPet& record);
    bool IsBusy(const Entry& entry, const WorldPet& pet, const IPet& record) const;
    void Press(const Entry& entry);
    void PressMain(const Entry& entry);
    void Ask(Role awaited);  // has just been sent
    void EndTraining() const;
    void OpenShop(bool forFood);
    void Forget();

    int petId = -1;
    List list = List::Main;
    std::vector<Entry> entries, offered;  // of the list, shown and wanted; the first button stands apart
    Role awaited = None;
    float waited = -1;  // seconds; below 0 nothing is awaited
};
