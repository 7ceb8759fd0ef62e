/*
 * Shows a localized connection-lost sign while the component is enabled. The canvas is built on
 * the first enable, kept under this node, and from then on only switched on and off.
 */
#include "net/client/ShowNetworkIssues.h"

#include "config/text/TextManager.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"

void ShowNetworkIssues::OnEnable() {
    if (!sign) {
        constexpr int aboveAll = 100;
        sign = Canvas::Create("NetworkIssueCanvas", aboveAll, node)->node;
        if (const Node* text = Layouts::Find(Layouts::Load("NetworkIssue", sign), "Text"))
            text->GetComponent<Label>()->SetText(TextManager::GetLocalizedText("CONNECTION_LOST"));
    }
    sign->SetActive(true);
}

void ShowNetworkIssues::OnDisable() {
    if (sign) sign->SetActive(false);
}
