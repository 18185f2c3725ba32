using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>Shows on a creature's card how much life is left.</summary>
public sealed class ListCreatureCircularCardLifeBar : Component
{
    public const string Template = "UI/Prefabs/Lists/ListCreatureCircularCardLifeBar";

    private const float LowLife = 0.3f;

    [Part("ProgressBarForegroundActive")] private ImageView mGOProgressBarForegroundActive = null!;
    [Part("Life")] private TextView amount = null!;

    /// <param name="life">Negative when nobody fights it now.</param>
    public void setUp(ListCreatureCircularCard card, float life)
    {
        Owner.SetActive(life > 0);
        if (life < 0 || card.CreatureData is not { } creature) return;
        var share = Math.Clamp(life / creature.getStat(CreatureData.eStatType.hp), 0, 1);
        UIUtils.setText(amount, MathF.Ceiling(life).ToString(CultureInfo.InvariantCulture));
        mGOProgressBarForegroundActive.FillAmount = share;
        mGOProgressBarForegroundActive.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/BarFill@" + (share > LowLife ? "leaf" : "ember"));
        if (share == 0) card.State = EScrollListElementState.E_DISABLED;
    }
}
