// Screens about one pet of this world, which close when it is gone.
#pragma once
#include "client/ui/framework/PopupMenuUI.h"

class PetFigure;
class WorldPet;
enum class AIPetAnimationNames : std::int32_t;
struct IPet;

class PetScreen : public PopupMenuUI {
public:
    static void Open(Screen screen, int petId);
    // The server has answered the open screen's request.
    static void AnswerCame(Screen screen, bool success);

    void Update() override;

protected:
    static inline int petId = -1;
    WorldPet* Pet() const;
    const IPet* Record() const;                         // null once it is gone
    AIPetAnimationNames PoseOf(const IPet& pet) const;  // frozen, unwell or as it rests
    // Shows the pet on the stage at that path. The animation goes on while the poses are the same.
    PetFigure& Show(std::string_view figure, const IPet& pet, std::initializer_list<AIPetAnimationNames> poses) const;
    void ShowGender(const IPet& pet) const;
    void ShowLevel(const IPet& pet);  // its number, and how far it is to the next one
    static void Wait(const char* text = "LOADING");

    virtual void Refresh(const IPet&) {}  // every frame
    virtual void TakeAnswer(bool /*success*/) {}
};

Color ColorOfNeed(double need);  // good, fair, low
std::string FactLine(const char* key, const std::string& value);
std::string FactsOf(const IPet& pet);  // race, age and owner
