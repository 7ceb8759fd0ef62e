// The screens behind the options menu, as it sees them. One of them fades in while it fades out.
#pragma once

struct RespawnPopupUI {
    static void UseAlphaTweens();
};
