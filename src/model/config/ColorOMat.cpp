#include "model/config/Economy.h"
#include "model/config/rules/WorldBlocks.h"

using enum BlockType;

// clang-format off
constexpr std::array<BlockType, 43> ConfigData::colorOMatBlocks{
    PixelBlockToledo, PixelBlockCabSav, PixelBlockTawnyPort, PixelBlockCopperRust, PixelBlockChestnutRose,
    PixelBlockRajah, PixelBlockAlbescentWhite, PixelBlockBracken, PixelBlockCafeRoyale, PixelBlockKorma,
    PixelBlockTuscany, PixelBlockStarship, PixelBlockApple, PixelBlockForestGreen, PixelBlockJapaneseLaurel,
    PixelBlockSalem, PixelBlockEden, PixelBlockBlack, PixelBlockBalticSea, PixelBlockShipGray, PixelBlockSaltBox,
    PixelBlockAmethystSmoke, PixelBlockMoonRaker, PixelBlockWhite, PixelBlockAnakiwa, PixelBlockCyan,
    PixelBlockDodgerBlue, PixelBlockScienceBlue, PixelBlockEndeavour, PixelBlockResolutionBlue, PixelBlockBlackRock,
    PixelBlockValhalla, PixelBlockSeance, PixelBlockBrilliantRose, PixelBlockClassicRose, PixelBlockSaffron,
    PixelBlockTango, PixelBlockBittersweet, PixelBlockRed, PixelBlockTamarillo, PixelBlockDarkTan, PixelBlockDeluge,
    PixelBlockAstronaut
};
constexpr std::array<BlockType, 43> ConfigData::colorOMatBlockBackgrounds{
    PixelBackgroundToledo, PixelBackgroundCabSav, PixelBackgroundTawnyPort, PixelBackgroundCopperRust,
    PixelBackgroundChestnutRose, PixelBackgroundRajah, PixelBackgroundAlbescentWhite, PixelBackgroundBracken,
    PixelBackgroundCafeRoyale, PixelBackgroundKorma, PixelBackgroundTuscany, PixelBackgroundStarship,
    PixelBackgroundApple, PixelBackgroundForestGreen, PixelBackgroundJapaneseLaurel, PixelBackgroundSalem,
    PixelBackgroundEden, PixelBackgroundBlack, PixelBackgroundBalticSea, PixelBackgroundShipGray,
    PixelBackgroundSaltBox, PixelBackgroundAmethystSmoke, PixelBackgroundMoonRaker, PixelBackgroundWhite,
    PixelBackgroundAnakiwa, PixelBackgroundCyan, PixelBackgroundDodgerBlue, PixelBackgroundScienceBlue,
    PixelBackgroundEndeavour, PixelBackgroundResolutionBlue, PixelBackgroundBlackRock, PixelBackgroundValhalla,
    PixelBackgroundSeance, PixelBackgroundBrilliantRose, PixelBackgroundClassicRose, PixelBackgroundSaffron,
    PixelBackgroundTango, PixelBackgroundBittersweet, PixelBackgroundRed, PixelBackgroundTamarillo,
    PixelBackgroundDarkTan, PixelBackgroundDeluge, PixelBackgroundAstronaut
};
constexpr std::array<BlockType, 43> ConfigData::colorOMatBlockPlatforms{
    PixelPlatformToledo, PixelPlatformCabSav, PixelPlatformTawnyPort, PixelPlatformCopperRust,
    PixelPlatformChestnutRose, PixelPlatformRajah, PixelPlatformAlbescentWhite, PixelPlatformBracken,
    PixelPlatformCafeRoyale, PixelPlatformKorma, PixelPlatformTuscany, PixelPlatformStarship, PixelPlatformApple,
    PixelPlatformForestGreen, PixelPlatformJapaneseLaurel, PixelPlatformSalem, PixelPlatformEden,
    PixelPlatformBlack, PixelPlatformBalticSea, PixelPlatformShipGray, PixelPlatformSaltBox,
    PixelPlatformAmethystSmoke, PixelPlatformMoonRaker, PixelPlatformWhite, PixelPlatformAnakiwa, PixelPlatformCyan,
    PixelPlatformDodgerBlue, PixelPlatformScienceBlue, PixelPlatformEndeavour, PixelPlatformResolutionBlue,
    PixelPlatformBlackRock, PixelPlatformValhalla, PixelPlatformSeance, PixelPlatformBrilliantRose,
    PixelPlatformClassicRose, PixelPlatformSaffron, PixelPlatformTango, PixelPlatformBittersweet, PixelPlatformRed,
    PixelPlatformTamarillo, PixelPlatformDarkTan, PixelPlatformDeluge, PixelPlatformAstronaut
};
// clang-format on

std::int32_t ConfigData::GetItemBuyPriceInColorOMat(BlockType type, std::int32_t blockCount) {
    return blockCount * (IsBlockPlatform(type) ? 50 : 10);
}
