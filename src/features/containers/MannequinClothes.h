// The player and a mannequin swap what they wear.
#pragma once
#include "base/Vectors.h"

struct IMannequin;

struct ItemMannequinUI {
    static bool IsMannequinSwapRequestAllowed();
    static bool IsMannequinSwapPossible(Vector2i mapPoint);  // it stands under a lock that the player has access to
    static void SendSwapMannequinClothesMessage(Vector2i mapPoint, const IMannequin& mannequin);
    static void GotSwapMannequinClothesMessageReply();
    static void SwapClothes(Vector2i mapPoint, const IMannequin& mannequin);  // or says why it can't be
    static void AskToSwapClothes(Vector2i mapPoint, const IMannequin& mannequin);
};
