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
        // Whoever still fights has some.
        UIUtils.setText(lifeText, UIUtils.formatWhole(unit.Life is > 0 and < 1 ? 1 : unit.Life) + " / " + UIUtils.formatWhole(unit.TotalLife));
        UIUtils.setText(attack, UIUtils.formatWhole(unit.getTotalAttack()));
        UIUtils.setText(defence, UIUtils.formatWhole(unit.getTotalDefense()));
        UIUtils.setText(swiftness, UIUtils.formatWhole(unit.getTotalSpeed() * (StatsManager.Instance.getCreatureStatByName("speed")?.Multiplier ?? 1)));
    }
}
