using System.Globalization;

namespace Stonewake.Game.Tools;

/// <summary>What a developer lets fight. It stays as it was put together last, so that it can be fought again or changed a little.</summary>
public sealed class SimulatedBattle
{
    /// <summary>One side, and the filters with which it was chosen.</summary>
    public sealed class Side
    {
        public List<(string Sku, int Level)> Team { get; set; } = [];
        public HashSet<string> Hidden { get; } = [];
        public string Filter { get; set; } = "";
        public bool UseAvatar { get; set; } = true;

        /// <summary>As levels describe who stands there.</summary>
        public string Description => string.Join(';', Team.Select(static one => string.Create(CultureInfo.InvariantCulture, $"{one.Sku},level:{one.Level}")));
    }

    private const string UsualEnemy = "creature_0024";

    private static readonly PerWorld<SimulatedBattle> last = new(static () => new());

    public static SimulatedBattle Last => last.Value;

    public PopupGameplaySim.eMode Mode { get; set; }
    public string LevelSku { get; set; } = "";
    public string DifficultyLevelSku { get; set; } = "";

    /// <summary>How the battles against the usual enemy have ended since somebody began to count them.</summary>
    public List<bool> Results { get; } = [];

    public Side Allies { get; } = new();
    public Side Enemies { get; } = new();

    public void Fight()
    {
        var (loader, team) = (Simulation.Enter(), Allies.Team.ConvertAll(static one => one.Sku));
        if (Mode == PopupGameplaySim.eMode.E_SINGLE_BATTLE)
        {
            loader.loadScenario(LevelSku, DifficultyLevelSku, team, Enemies.UseAvatar, enemies: "sku:" + Enemies.Description.Replace(";", ";sku:"));
            return;
        }
        // The others of the team wait for single battles.
        team = team[..1];
        var results = PopupManager.Instance.open<PopupGameplaySimResult>(layer: UIManager.eUILayer.E_DEBUG_UI);
        var battles = new SceneSimulationData(1);
        battles.Fought += results.addResult;
        loader.loadScenarioSimulator(LevelSku, LevelManager.Instance.addFakeDifficultyLevelForSimulation(false, UsualEnemy), team, false, battles);
    }
}
