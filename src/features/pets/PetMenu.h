// The menu with which a world's owner looks after a pet: a row of buttons in the chat's strip. It closes if the pet is
// gone.
#pragma once
#include "engine/scene/Component.h"
#include "model/config/PetTypes.h"
#include "model/player/InventoryKey.h"

class WorldPet;
struct IPet;

class PetMenu : public Component {
public:
    // Numbered like their pictures.
    enum Role { None, Health, Pet, Clean, Feed, Train, Adventure, Freeze, Info, Help, Item };
    enum class List { Main, Training, Food, Medicine };

    static void Open(int petId);
    static PetMenu* Current();  // null while none is open
    static void Close();

    int PetId() const { return petId; }
    void Show(List list);
    void AnswerCame() { waited = -1; }  // whatever it says
    Node* PieceFor(Role role) const;    // where the change of a need is shown; null if out of sight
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
        const char* name = nullptr;  // the key of the text below it
        bool operator==(const Entry&) const = default;
    };
    static Routine OpenAgain(int petId);
    const std::vector<Entry>& EntriesNow(const IPet& pet);
    void Fill();
    void Refresh(Node& button, const Entry& entry, const WorldPet& pet, const IPet& record);
    bool IsBusy(const Entry& entry, const WorldPet& pet, const IPet& record) const;
    void Press(const Entry& entry);
    void PressMain(const Entry& entry);
    void Ask(Role awaited);  // a request for it has just been sent
    void EndTraining() const;
    void OpenShop(bool forFood);
    void Forget();

    int petId = -1;
    List list = List::Main;
    std::vector<Entry> entries, offered;  // of the list: as shown, and as wanted; the first is apart
    Role awaited = None;
    float waited = -1;  // seconds; below 0 nothing is awaited
};
