namespace Stonewake.Monkeys;

/// <summary>The few things that the game itself has to tell: they cannot be seen.</summary>
internal static class Known
{
    /// <summary>Who asks for a manager too early makes it himself.</summary>
    public static bool IsUp(World world) => world.Roots.Any(static root => root.Get<ManagerGameFlow>().Exists());

    public static string State => ManagerGameFlow.getThis().CurrentState.ToString();
    public static string[] AllStates => Enum.GetNames<ManagerGameFlow.eGameState>();
    public static bool HasSession => GameSessionManager.SharedInstance.IsLogged();
    public static bool IsSettled => ManagerGameFlow.getThis().finishedPendingActions();
    public static void Flush() => GameSessionManager.SharedInstance.FlushAllGamePlayActions();

    /// <summary>Everything that the player has, as numbers to compare.</summary>
    public static SortedDictionary<string, double> Holdings()
    {
        var all = new SortedDictionary<string, double>(StringComparer.Ordinal);
        for (var type = Currency.eType.E_SOFT; type < Currency.eType.E_COUNT; type++)
            if (type is not (Currency.eType.E_REAL or Currency.eType.E_MAP_DETAIL)) all["balance " + type] = PlayerProfile.Instance.getCurrency(type);
        all["avatar level"] = AvatarManager.Instance.Level;
        all["avatar experience"] = AvatarManager.Instance.XP;
        foreach (var (id, rune) in RuneManager.Instance.Obtained) all[$"rune {id} {rune.Sku}, level"] = rune.Level;
        foreach (var level in LevelManager.Instance.DifficultyLevelsCompleted) all["won " + level] = 1;
        foreach (var sku in EvolveItemsManager.Instance.Skus) all["goods " + sku] = EvolveItemsManager.Instance.countObtainedItem(sku);
        foreach (var sku in PotionsManager.Instance.Skus) all["goods " + sku] = PotionsManager.Instance.countObtained(sku);
        foreach (var sku in GatchaManager.Instance.ChestsSkus) all["goods " + sku] = GatchaManager.Instance.countObtainedChest(sku);
        foreach (var creature in CreatureManager.Instance.Obtained.items())
        {
            all[$"creature {creature.ID} {creature.Sku}, level"] = creature.Level;
            all[$"creature {creature.ID} {creature.Sku}, rank"] = creature.Rank;
        }
        return all;
    }
}
