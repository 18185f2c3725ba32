using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>Counts how the battles of the simulator end.</summary>
public sealed class PopupGameplaySimResult : PopupInGameEditor
{
    private List<bool> mStats = SimulatedBattle.Last.Results;
    private TabResults mGOTabResults = null!;

    /// <param name="parameters">"won" or "lost" after a single battle.</param>
    public override void configure(string parameters)
    {
        base.configure(parameters);
        mGOTabResults = addTab("Tab1", "Results", "Results", "")!.Get<TabResults>()!;
        if (parameters.Length == 0)
        {
            mGOTabResults.refreshResults(mStats);
            return;
        }
        mStats = [];
        addResult(parameters == "won");
        if (Scene.Current is { } battle) mGOTabResults.describe(battle);
    }

    /// <param name="victory">Whoever of the allies fell.</param>
    public void addResult(bool victory)
    {
        if (!this.Exists()) return;
        mStats.Add(victory);
        mGOTabResults.refreshResults(mStats);
    }

    /// <summary>The battle behind it is of no use any more.</summary>
    public override void close()
    {
        if (!Simulation.Leave()) return;
        mStats.Clear();
        base.close();
    }

    [Tap("ButtonAgain")]
    private void FightAgain()
    {
        if (!ManagerGameFlow.getThis().CanChangeState) return;
        base.close();
        SimulatedBattle.Last.Fight();
    }

    /// <summary>The next battle can have the same stage.</summary>
    [Tap("ButtonSimulator")]
    private void BackToSimulator()
    {
        base.close();
        PopupManager.Instance.open<PopupGameplaySim>(SimulatedBattle.Last.Mode.ToString(), UIManager.eUILayer.E_DEBUG_UI);
    }
}

public sealed class TabResults : ITab
{
    [Part("Text")] private TextView mGOText = null!;
    [Part("Details")] private TextView details = null!;

    public override bool VerticalScroll => false;
    public override bool HorizontalScroll => false;

    public override void configure(string parameters) => refreshResults([]);
    public override void update() { }
    public override void translate() { }

    public void refreshResults(IReadOnlyCollection<bool> stats)
    {
        var won = stats.Count(static won => won);
        UIUtils.setText(mGOText, string.Create(CultureInfo.InvariantCulture, $"Wins: {won} | Loses: {stats.Count - won}"));
        UIUtils.setText(details, stats.Count == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"{100f * won / stats.Count:0.#} % of {stats.Count}"));
    }

    /// <summary>Who is left of a single battle, and with how much life.</summary>
    public void describe(Scene battle)
    {
        var left = battle.Units(enemies: !battle.IsPlayerAlive)
            .Where(static unit => !unit.IsDead)
            .Select(static unit => string.Create(CultureInfo.InvariantCulture,
                $"{TranslationsManager.Instance.get(unit.Data?.NameTID ?? "")} {100 * unit.Life / unit.TotalLife:0} %"));
        UIUtils.setText(details, string.Create(CultureInfo.InvariantCulture, $"{battle.TurnsTaken} turns. Left: {string.Join(", ", left)}"));
    }
}
