namespace Stonewake.Weeks;

/// <summary>While somebody plays to tune the game: enemies that have stopped him for too long become so weak that he beats them, and stay so.</summary>
internal sealed class Mercy(Trials trials, Diary diary, Roads roads)
{
    /// <summary>The share of tries that he wins then. Others have less luck.</summary>
    private const double Chance = 0.7;

    private readonly Dictionary<string, (string[] Written, double Strength)> eased = [];

    /// <summary>The battles that became easier, with the logarithm of a factor on life and force together.</summary>
    public IEnumerable<KeyValuePair<string, double>> Eased => eased.Select(static battle => KeyValuePair.Create(battle.Key, battle.Value.Strength));

    public void Show()
    {
        foreach (var (battle, (written, strength)) in eased) Trials.Show(battle, written, strength);
        foreach (var battle in diary.Walls.Overdue.Where(static battle => !LevelManager.Instance.getPlayed(battle)).ToArray())
        {
            var level = LevelManager.Instance.InGameRegions.SelectMany(static region => region.Levels).First(level => level.DifficultyLevels.Contains(battle));
            var (written, before) = eased.GetValueOrDefault(battle, (Trials.Enemies(battle), 0));
            // A trial that finds him strong enough now means that he only lacked luck.
            var strength = before + Math.Min(0, trials.Try(level, battle, Chance));
            eased[battle] = (written, strength);
            Trials.Show(battle, written, strength);
            roads.Forget(battle);
        }
    }
}
