// The player and a mannequin swap what they wear.
#pragma once
#include "base/Vectors.h"

struct IMannequin;

struct ItemMannequinUI {
    static bool IsMannequinSwapRequestAllowed();
    static bool IsMannequinSwapPossible(Vector2i mapPoint);  // it is under a lock that the player has access to
    static void SendSwapMannequinClothesMessage(Vector2i mapPoint, const IMannequin& mannequin);
    static void GotSwapMannequinClothesMessageReply();
    static bool CheckMaySwap(Vector2i mapPoint);  // the same, and tells the player if it isn't
    static void BeginSwap(Vector2i mapPoint, const IMannequin& mannequin);
};
