using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>How fast the battle is played. The choice outlives the game.</summary>
public sealed class ScreenUISpeed : Component
{
    private const int Highest = 3;

    [Part("Text")] private TextView mGOText = null!;
    [Part("Vel1")] private SceneObject? mGOVel1 = null;
    [Part("Vel2")] private SceneObject? mGOVel2 = null;
    [Part("Vel3")] private SceneObject? mGOVel3 = null;

    public int Multiplier { get; private set; } = 1;

    public void setSpeed(int value)
    {
        if (value is >= 1 and <= Highest) Apply(value);
    }

    public void setNormalSpeed() => Apply(1);

    public void toggle() => Apply(Multiplier < SpeedMultiplierManager.Instance.Count ? Multiplier + 1 : 1);

    protected override void OnCreated()
    {
        if (Get<PushButton>().Exists(out var button)) button.Clicked += toggle;
        setSpeed(PersistenceManager.Instance.SpeedSelected);
    }

    private void Apply(int multiplier)
    {
        Multiplier = PersistenceManager.Instance.SpeedSelected = multiplier;
        UIUtils.setText(mGOText, "x" + multiplier.ToString(CultureInfo.InvariantCulture));
        UIUtils.setAlpha(mGOVel1, multiplier >= 1 ? 1 : 0);
        UIUtils.setAlpha(mGOVel2, multiplier >= 2 ? 1 : 0);
        UIUtils.setAlpha(mGOVel3, multiplier >= 3 ? 1 : 0);
        Scene.Current?.setTimeForCharacterActions(SpeedMultiplierManager.Instance.getMultiplierValueAt(multiplier - 1));
    }
}
