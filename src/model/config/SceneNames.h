// The names by which code finds the parts of scenes and templates.
#pragma once

namespace ConfigData {
// --- Portals and their particles
inline constexpr auto jetRaceGroupPortalParticleName = "JetRaceGroupPortalParticle",
                      netherGroupPortalParticleName = "NetherGroupPortalParticle",
                      bluePortalParticleName = "BluePortalParticle",
                      labExitPortalParticleName = "LabExitPortalParticle",
                      riftPortalParticleName = "RiftPortalParticle",
                      portalCrypticParticleName = "PortalCrypticParticle";

// --- Non-player characters and special objects
inline constexpr auto questNPCName = "QuestNPC", dailyQuestNPCName = "DailyQuestNPC", vendorNPCName = "VendorNPC",
                      infoNPCName = "InfoNPC", mannequinName = "Mannequin", tutorialBotName = "TutorialBot",
                      bonusGrandPrizeName = "BonusGrandPrize", displayBlockName = "DisplayBlock",
                      giftBoxPrizeName = "GiftBoxPrize", giftBoxSpriteName = "Wrapper/Sprite",
                      giftBoxStackNumberSpriteName = "Wrapper/StackNumberSprite";

// --- Children of a block's object
inline constexpr auto blockChildSpriteName = "Sprite", blockChildShadowCenterName = "ShadowCenter",
                      blockChildShadowRightName = "ShadowRight", blockChildShadowBottomName = "ShadowBottom",
                      blockChildShadowCornerName = "ShadowCorner", blockQuadName = "Quad",
                      blockQuadAlternativeName = "QuadAlternative", blockChildEffectName = "Effect",
                      blockChildLightName = "Light", blockDamageName = "Damage",
                      blockShakeWithoutDamageName = "ShakeWithoutDamage", treeLeafsEffectName = "TreeLeafsEffect",
                      blockRatingsAverageName = "RatingsAverage", blockRatingsAverageNumber1Name = "Number1",
                      blockRatingsAverageNumber2Name = "Number2",
                      blockEntrancePortalBackgroundSpriteName = "EntrancePortalBackground";

// --- Trees
inline constexpr auto treeChildSpriteTopName = "Wrapper/SpriteTop", treeChildSpriteBotName = "Wrapper/SpriteBot",
                      treeChildShadowName = "Wrapper";

// --- Avatar hierarchy
inline constexpr auto playerWrapper = "Wrapper", playerWrapperDirectionScale = "Wrapper/WrapperDirectionScale",
                      playerUIWrapper = "UIWrapper", playerLegs = "Wrapper/WrapperDirectionScale/Legs",
                      playerTorso = "Wrapper/WrapperDirectionScale/Torso",
                      playerHead = "Wrapper/WrapperDirectionScale/Torso/Wrapper_Head/Head",
                      playerTopArm = "Wrapper/WrapperDirectionScale/Torso/Wrapper_TopArm/TopArm",
                      playerBottomArm = "Wrapper/WrapperDirectionScale/Torso/Wrapper_BottomArm/BottomArm",
                      playerBack = "Wrapper/WrapperDirectionScale/Torso/Wrapper_Back/Back",
                      playerName = "UIWrapper/PlayerName", playerBar = "Bar", playerBarBackground = "Background",
                      familiarName = "UIWrapper/FamiliarName";

// --- Pets and enemies
inline constexpr auto aiPetDirectionWrapper = "Wrapper/DirectionWrapper", aiEnemyDirectionWrapper = "DirectionWrapper",
                      aiEnemyBodySpriteWrapper = "DirectionWrapper/BodySprite",
                      aiEnemyEyeLidsSpriteWrapper = "DirectionWrapper/EyeLidsSprite";

// --- Backgrounds
inline constexpr auto backgroundNoParallax = "NoParallax", backgroundParallax0 = "Parallax0",
                      backgroundParallax1 = "Parallax1", backgroundParallax2 = "Parallax2",
                      backgroundParallax3 = "Parallax3", backgroundParallax4 = "Parallax4",
                      backgroundParticles = "Particles", worldBoundsTop = "Top", worldBoundsRight = "Right",
                      worldBoundsBottom = "Bottom", worldBoundsLeft = "Left";

// --- Input
inline constexpr auto mouseScrollWheelName = "Mouse ScrollWheel";
}  // namespace ConfigData
