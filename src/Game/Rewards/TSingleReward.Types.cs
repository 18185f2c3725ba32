namespace Stonewake.Game.Rewards;

public abstract partial class TSingleReward
{
    /// <summary>The goods. Their names are those of server replies, prize formulas and the text form of packs.</summary>
    public enum eRewardType
    {
        sc, hc, instantTicket, book, lightBook, darkBook, smallKey, mediumKey, bigKey, darkKey, smallPotion, mediumPotion, bigPotion,
        smallGatchaChest, mediumGatchaChest, bigGatchaChest, darkGatchaChest, smallGatchaStone, mediumGatchaStone, bigGatchaStone,
        smallGatchaStonePart, mediumGatchaStonePart, bigGatchaStonePart, airGatchaStone, fireGatchaStone, waterGatchaStone, earthGatchaStone,
        darkLightGatchaStone, minorDarkLightGatchaStone, airGatchaStonePart, fireGatchaStonePart, waterGatchaStonePart, earthGatchaStonePart,
        darkLightGatchaStonePart, minorDarkLightGatchaStonePart, creaturePart1, creaturePart2, creaturePart3, creaturePart4, creaturePartX,
        creaturePartGeneric, energy, pvpEnergy, passPoint, reputationPoint, rankingPoint, spellPoint, xpAvatar, xp, firstJokerGatcha,
        secondJokerGatcha, thirdJokerGatcha, fourthJokerGatcha, fifthJokerGatcha, sixthJokerGatcha, seventhJokerGatcha, eighthJokerGatcha,
        ninthJokerGatcha, tenthJokerGatcha, firstJokerGatchaPart, secondJokerGatchaPart, thirdJokerGatchaPart, fourthJokerGatchaPart,
        fifthJokerGatchaPart, sixthJokerGatchaPart, seventhJokerGatchaPart, eighthJokerGatchaPart, ninthJokerGatchaPart, tenthJokerGatchaPart,
        guildCoin, xpGuild, battleCommand, smallFireEvolutionItem, smallWaterEvolutionItem, smallAirEvolutionItem, smallEarthEvolutionItem,
        smallMateriaEvolutionItem, smallChimeraEvolutionItem, smallAnimaEvolutionItem, smallLightEvolutionItem, smallDarkEvolutionItem,
        bigFireEvolutionItem, bigWaterEvolutionItem, bigAirEvolutionItem, bigEarthEvolutionItem, bigMateriaEvolutionItem, bigChimeraEvolutionItem,
        bigAnimaEvolutionItem, bigLightEvolutionItem, bigDarkEvolutionItem, smallGuildXpPotion, mediumGuildXpPotion, bigGuildXpPotion,
        epicGuildXpPotion, legendaryGuildXpPotion, crimsonStone, heroicHP, heroicATK, heroicDEF, heroicSPD, heroicACC, heroicRES, heroicCRIT_CHANCE,
        heroicCRIT_DMG, essence, skinCell, redEnvelope, exclusiveTicket, battleToken, battlePass, expeditionXP, rune, multiRune, evolutionItem,
        creature, guildPotion, amber, exclusiveStone, exclusiveStonePart, heroOfTheMonthStone, heroOfTheMonthStonePart, allStarStone,
        allStarStonePart, none,
    }
}
