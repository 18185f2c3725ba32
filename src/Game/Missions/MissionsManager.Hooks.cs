namespace Stonewake.Game.Missions;

/// <summary>What happens in the game and may count for a mission.</summary>
public sealed partial class MissionsManager
{
    /// <summary>A name of an event, what it happened to, and how often.</summary>
    public event Action<string, string, int>? Happened;

    public void obtainCurrency(string currency, int amount) => Happened?.Invoke("obtainCurrency", currency, amount);
    public void obtainCurrencyDungeon(string difficultyLevelSku, string currency, int amount) => Happened?.Invoke("obtainCurrencyDungeon", difficultyLevelSku + "/" + currency, amount);
    public void obtainRune(string rune) => Happened?.Invoke("obtainRune", rune, 1);
    public void obtainCreature(string creatureId) => Happened?.Invoke("obtainCreature", creatureId, 1);
}
