using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>Counts how the battles of the simulator end.</summary>
public sealed class PopupGameplaySimResult : PopupInGameEditor
{
    private readonly List<bool> mStats = [];
    private TabResults mGOTabResults = null!;

    /// <param name="parameters">"won" or "lost" after a single battle.</param>
    public override void configure(string parameters)
    {
        base.configure(parameters);
        mGOTabResults = addTab("Tab1", "Results", "Results", "")!.Get<TabResults>()!;
        if (parameters.Length > 0) addResult(parameters == "won");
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
        if (Simulation.Leave()) base.close();
    }

    /// <summary>The next battle can have the same stage.</summary>
    [Tap("ButtonAgain")]
    private void BackToSimulator()
    {
        base.close();
        PopupManager.Instance.open<PopupGameplaySim>(nameof(PopupGameplaySim.eMode.E_SINGLE_BATTLE), UIManager.eUILayer.E_DEBUG_UI);
    }
}

public sealed class TabResults : ITab
{
    [Part("Text")] private TextView mGOText = null!;

    public override bool VerticalScroll => false;
    public override bool HorizontalScroll => false;

    public override void configure(string parameters) => refreshResults([]);
    public override void update() { }
    public override void translate() { }

    public void refreshResults(IReadOnlyCollection<bool> stats) =>
        UIUtils.setText(mGOText, string.Create(CultureInfo.InvariantCulture, $"Wins: {stats.Count(static won => won)} | Loses: {stats.Count(static won => !won)}"));
}
