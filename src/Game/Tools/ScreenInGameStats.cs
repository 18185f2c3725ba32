using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>Frame rate, time scale and, in a battle, the figures of those whose turn it is.</summary>
public sealed class ScreenInGameStats : IScreen
{
    [Part("FPS")] private TextView mGOFPS = null!;
    [Part("Time")] private TextView mGOTime = null!;

    private FPS? mFPS;

    public override Action? BackCallback => null;

    public override void update()
    {
        if (mFPS == null && GameLoop.getThis().Exists(out var loop)) mFPS = loop.Get<FPS>();
        if (mFPS == null) return;
        UIUtils.setText(mGOFPS, string.Create(CultureInfo.InvariantCulture, $"FPSs: {mFPS.Frames} ({mFPS.MS:0.00}ms)"));
        UIUtils.setText(mGOTime, string.Create(CultureInfo.InvariantCulture, $"Time scale: {World.Current.Clock.TimeScale}"));
    }

    protected override bool StepsWhen(bool covered) => true;
}

/// <summary>Points two panels at the creature that acts and at its target.</summary>
public sealed class PopupDebugCreatureStats : Component
{
    [Part("Launcher")] private CreatureDebugStatsPanelIngame panelLauncher = null!;
    [Part("Target")] private CreatureDebugStatsPanelIngame panelTarget = null!;

    protected override void OnFrame()
    {
        var battle = ScreenManager.getGameScene();
        panelLauncher.setCreature(battle?.GetThisTurnAttackerCreature());
        panelTarget.setCreature(battle?.GetThisTurnTargetCreature());
    }
}

public sealed class CreatureDebugStatsPanelIngame : Component
{
    [Part("Name")] private TextView creatureName = null!;
    [Part("Stats")] private TextView stats = null!;

    /// <summary>Hidden without one.</summary>
    public void setCreature(Creature? creature)
    {
        Owner.SetActive(creature.Exists());
        if (!creature.Exists()) return;
        UIUtils.setText(creatureName, creature.Data is { } data ? TranslationsManager.Instance.get(data.NameTID) : "");
        UIUtils.setText(stats, string.Join('\n',
            Line("hp", creature.TotalLife), Line("atk", creature.getTotalAttack()),
            Line("def", creature.getTotalDefense()), Line("critChance", creature.getTotalCriticalChance()),
            Line("critDmg", creature.getTotalCriticalDamage()), Line("spd", creature.getTotalSpeed()),
            Line("acc", creature.getTotalAccuracy()), Line("res", creature.getTotalResistance())));
    }

    private static string Line(string name, float value) => string.Create(CultureInfo.InvariantCulture, $"{name}: {value:G7}");
}
