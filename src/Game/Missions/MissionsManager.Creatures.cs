using System.Globalization;

namespace Stonewake.Game.Missions;

/// <summary>What the player's creatures do for missions.</summary>
public sealed partial class MissionsManager
{
    public void creatureLevelUp(int level, int rank) => Happened?.Invoke("reachCreatureLevel", string.Create(CultureInfo.InvariantCulture, $"{rank}/{level}"), 1);
    public void killCreaturesPVP(string sku) => Happened?.Invoke("killCreature", "pvp/" + sku, 1);
    public void killCreaturesPVE(string sku, string regionSku) => Happened?.Invoke("killCreature", regionSku + "/" + sku, 1);
    public void killCreatureDungeon(string sku, string difficultyLevelSku) => Happened?.Invoke("killCreatureDungeon", difficultyLevelSku + "/" + sku, 1);
    public void usePotions(string sku, int amount) => Happened?.Invoke("usePotions", sku, amount);
}
