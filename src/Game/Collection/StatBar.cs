using Stonewake.Engine.Ui;
using static Stonewake.Game.Collection.IStatBarType;

namespace Stonewake.Game.Collection;

/// <summary>One stat of a creature: its icon, its name and its value.</summary>
public sealed class StatBar : Component
{
    private const string Better = "leaf.light";

    [Part("Value")] private TextView mGOValue = null!;
    [Part("Value2")] private TextView? mGOValueSec = null;
    [Part("Arrow")] private SceneObject? mGOValueArrow = null;
    [Part("2ndValue")] private TextView? mGO2ndValue = null;
    [Part("Icon")] private ImageView? mGOIcon = null;
    [Part("StatName")] private TextView? mGOStatName = null;

    private IStatBarType? mType;
    private float? m1stValue, m2ndValue;

    public static StatBar create(IStatBarType type, Node parent)
    {
        var bar = parent.Make<StatBar>(type.Type == eStatBarType.E_DOUBLE ? "UI/Prefabs/StatBars/DoubleStat" : "UI/Prefabs/StatBars/SingleStat");
        bar.setUp(type);
        return bar;
    }

    public void setUp(IStatBarType type)
    {
        mType = type;
        translate();
    }

    /// <param name="primary">False for the second creature of a comparison.</param>
    public void setValue(bool primary, CreatureData? creature, eIncrementType incrementType)
    {
        if (mType is null) return;
        mType.calculateValues(creature, incrementType);
        UIUtils.setAlpha(Owner, mType.IsValid ? 1 : 0);
        if (!mType.IsValid) return;
        // A bonus learns only now which stat it is.
        translate();
        Write(primary, mType.Value, mType.Increment, incrementType);
    }

    public void resetValue(bool primary) => Write(primary, 0, 0, eIncrementType.E_NONE);

    public void translate()
    {
        if (mType is null) return;
        if (mGOIcon.Exists()) mGOIcon.Sprite = mType.Icon;
        UIUtils.setText(mGOStatName, mType.StatName);
    }

    private void Write(bool primary, float value, float increment, eIncrementType incrementType)
    {
        if (mType is null) return;
        var main = mType.MainValueShowable ? Text(value) : "";
        switch (mType.Type)
        {
            case eStatBarType.E_SINGLE:
                // The value has it already.
                var added = incrementType == eIncrementType.E_RUNE_AS_INCREMENT ? $" ({Text(increment)})" : Text(increment);
                mGOValue.Text = increment == 0 ? main : $"{main}<color={Better}>{added}</color>";
                break;
            case eStatBarType.E_SINGLE_2:
                mGOValue.Text = main;
                UIUtils.setActive(mGOValueArrow, increment != 0);
                UIUtils.setText(mGOValueSec,
                    increment == 0 ? "" : incrementType == eIncrementType.E_MAX_LEVEL ? Text(increment) : $"<color={Better}>{Text(increment)}</color>");
                break;
            default:
                if (primary) m1stValue = value;
                else m2ndValue = value;
                if (m1stValue is { } first) mGOValue.Text = Compared(first, m2ndValue);
                if (m2ndValue is { } second) UIUtils.setText(mGO2ndValue, Compared(second, m1stValue));
                break;
        }
    }

    private string Compared(float value, float? other) => value > other ? $"<color={Better}>{Text(value)}</color>" : Text(value);
    private string Text(float value) => mType!.With(UIUtils.formatNumber(mType.Multiplier * value, UIUtils.eNumberFormatType.E_NONE, false, 2));
}

/// <summary>A column of stat bars for one creature, or for two that are compared.</summary>
public sealed class CreatureStatsPanel : Component
{
    [Part("ParentAnchor")] private SceneObject place = null!;

    private readonly List<StatBar> mBars = [];

    public void setUp(params IStatBarType[] types)
    {
        place.Node.DestroyChildren();
        mBars.Clear();
        foreach (var type in types) mBars.Add(StatBar.create(type, place.Node));
    }

    /// <summary>The eight that every creature has.</summary>
    public void setUp(eStatBarType type) => setUp(new StatBarTypeLife(type),
        new StatBarTypeAttack(type), new StatBarTypeDefense(type), new StatBarTypeSpeed(type),
        new StatBarTypeCriticalProbability(type), new StatBarTypeCriticalDamage(type), new StatBarTypeAccuracy(type), new StatBarTypeResistance(type));

    public void setValues(string id, bool primary, eIncrementType incrementType)
    {
        var creature = CreatureManager.Instance.get(id);
        mBars.ForEach(bar => bar.setValue(primary, creature, incrementType));
    }

    public void reset(bool primary) => mBars.ForEach(bar => bar.resetValue(primary));
    public void translate() => mBars.ForEach(static bar => bar.translate());
}
