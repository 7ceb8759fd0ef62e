#include "client/session/ShowNetworkIssues.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/text/TextManager.h"

void ShowNetworkIssues::OnEnable() {
    if (!sign) {
        constexpr int aboveAll = 100;
        sign = Canvas::Create("NetworkIssueCanvas", aboveAll, node)->node;
        Layouts::Load("NetworkIssue", sign);
    }
    // Set every time, as the sign is made before the texts are read, and outlives a change of language.
    if (Label* text = sign->GetComponentInChildren<Label>(true)) text->SetText(Text("CONNECTION_LOST"));
    sign->SetActive(true);
}

void ShowNetworkIssues::OnDisable() {
    if (sign) sign->SetActive(false);
}
