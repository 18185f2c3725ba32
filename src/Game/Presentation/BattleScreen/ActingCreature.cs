using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Who it is whose turn it is.</summary>
public sealed class ActingCreature : Component
{
    [Part("Card")] private ListCreatureCircularCard card = null!;
    [Part("Life")] private ImageView life = null!;
    [Part("LifeText")] private TextView lifeText = null!;
    [Part("Attack")] private TextView attack = null!;
    [Part("Defence")] private TextView defence = null!;
    [Part("Swiftness")] private TextView swiftness = null!;

    public void setUp(Creature unit)
    {
        card.setUp(unit.CreatureSku, CreatureStats.eMode.E_NONE, unit.Data);
        life.FillAmount = unit.TotalLife > 0 ? unit.Life / unit.TotalLife : 0;
        UIUtils.setText(lifeText, Text(unit.Life) + " / " + Text(unit.TotalLife));
        UIUtils.setText(attack, Text(unit.getTotalAttack()));
        UIUtils.setText(defence, Text(unit.getTotalDefense()));
        UIUtils.setText(swiftness, Text(unit.getTotalSpeed() * (StatsManager.Instance.getCreatureStatByName("speed")?.Multiplier ?? 1)));
    }

    private static string Text(float number) => UIUtils.formatWhole(MathF.Ceiling(number));
}
