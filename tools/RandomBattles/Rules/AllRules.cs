namespace Stonewake.RandomBattles.Rules;

internal static class AllRules
{
    /// <summary>New ones for each try.</summary>
    public static IRule[] Make() =>
    [
        new BattlesEnd(), new EverybodyHasOnePlace(), new TheLivingAreSeen(), new TheLivingGetTurns(), new TheDeadDoNotAct(), new TheFallenAreCounted(),
        new TheLivingStayOnTheirSide(), new LifeHasBounds(), new EffectsEnd(), new EffectsKeepToTheirSpells(), new CastsEnd(), new EffectsLandOnTheirSide(),
        new RaidsEndWithTheirBeast(), new AurasFollowTheirHolders()
    ];
}
