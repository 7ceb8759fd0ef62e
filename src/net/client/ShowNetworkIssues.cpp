#include "net/client/ShowNetworkIssues.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

void ShowNetworkIssues::OnEnable() {
    if (!sign) {
        constexpr int aboveAll = 100;
        sign = Canvas::Create("NetworkIssue", aboveAll, node)->node;
        Image* symbol = CreatePiece("Symbol", sign)->AddComponent<Image>();
        symbol->isTouchTarget = false;
        symbol->SetSprite("ui/disconnected");
        symbol->SetNativeSize();
    }
    sign->SetActive(true);
}

void ShowNetworkIssues::OnDisable() {
    if (sign) sign->SetActive(false);
}
