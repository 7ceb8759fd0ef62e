// All poses of one kind of pet on a page, each in other colours: "petpage Dog 3".
#include "app/script/Script.h"
#include "base/EnumNames.h"
#include "client/ui/widgets/Figure.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"
#include "features/pets/Pets.h"
#include "model/config/PetTypes.h"
#include "model/data/PetConfigData.h"
#include "model/player/PetState.h"

namespace {
constexpr const char* page = R"(Page | fill | image plain | color #6E88A0 | grid 138 138 0 0 | pad 6 0 0 0
)";

bool ShowPets(ScriptStep& step) {
    static Ref<Canvas> canvas;
    if (canvas) DestroyNow(canvas->node);
    const auto kind = step.words.size() > 1 ? Named<AIPetType>(step.Word(1)) : std::nullopt;
    if (!kind) return true;
    canvas = Canvas::Create("Pets", 100);
    Node* sheet = Layouts::Parse(page, "pets", canvas->node);
    const int level = step.words.size() > 2 ? int(step.Number(2)) : 1;
    for (int i = 1; i < int(AIPetAnimationNames::END_OF_THE_ENUM); i++) {
        PetState pet;
        pet.experienceAmount = PetConfigData::GetTotalExperienceAmountToLevel(level);
        constexpr int colors = PetConfigData::colorCount;
        pet.baseColor = i % colors, pet.section1Color = (i * 5 + 1) % colors, pet.section2Color = (i * 7 + 4) % colors;
        pet.section3Color = (i * 3 + 5) % colors, pet.section4Color = i * 11 % colors, pet.section5Color = i % colors;
        Figure* figure = CreatePiece("Figure", sheet)->AddComponent<Figure>();
        figure->artHeight = 42;
        Pets::Stand(*figure, *kind, pet, AIPetAnimationNames(i));
        Node* name = CreatePiece("Name", figure->node);
        name->rectangle->SetAnchoredPosition({0, -58});
        name->rectangle->SetSize({136, 20});
        name->AddComponent<Label>()->SetText(std::string(NameOf(AIPetAnimationNames(i))));
        name->GetComponent<Label>()->SetFontSize(16);
    }
    return true;
}
const ScriptVerb ENTRY{
    "petpage",
    "petpage Dog 10 | shows all poses of such a pet at that level, on top of everything; petpage: hides them",
    ShowPets};
}  // namespace
