using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>One effect of a unit: its picture, the turns that are left and, for some, an amount.</summary>
public sealed class Icons : Component
{
    [Part("Icon")] private ImageView icon = null!;
    [Part("Turns")] private TextView turns = null!;
    [Part("Amount")] private TextView? amount = null;

    public bool Enabled { set => Owner.SetActive(value); }

    public void configure(string texture, int turnsLeft = 0, string secAmount = "")
    {
        icon.Sprite = World.Current.Assets.Load<Sprite>(texture);
        turns.Text = turnsLeft >= 1 ? turnsLeft.ToString(CultureInfo.InvariantCulture) : "";
        if (amount != null) amount.Text = secAmount;
    }
}

/// <summary>A radial picture that an angle takes away: nothing at 0, all of it at 360.</summary>
public sealed class PieChart : Component
{
    public float Angle
    {
        set
        {
            if (Get<ImageView>().Exists(out var image)) image.FillAmount = (360 - value) / 360;
        }
    }
}
