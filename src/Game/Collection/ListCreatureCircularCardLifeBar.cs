using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>A creature's card that also shows how much life is left.</summary>
public sealed class ListCreatureCircularCardLifeBar : ListCreatureCircularCard
{
    public new const string Template = "UI/Prefabs/Lists/ListCreatureCircularCardLifeBar";

    private const float LowLife = 0.3f;

    [Part("LifebarRaidsUI")] private SceneObject mGOLifebarRaidsUI = null!;
    [Part("ProgressBarForegroundActive")] private ImageView mGOProgressBarForegroundActive = null!;

    /// <summary>A boss among the enemies of a wave.</summary>
    /// <param name="life">Negative when nobody fights it now.</param>
    public void setUp(string sku, CreatureStats.eMode statsMode, CreatureData cd, float life, bool showResistanceIcon)
    {
        setUp(sku, statsMode, cd, showResistanceIcon: showResistanceIcon);
        SetLife(life / cd.getStat(CreatureData.eStatType.hp));
    }

    /// <summary>What is left, from 0 to 1. Whoever has none is grey; below 0 there is no bar.</summary>
    public void SetLife(float share)
    {
        mGOLifebarRaidsUI.SetActive(share > 0);
        mGOProgressBarForegroundActive.FillAmount = Math.Clamp(share, 0, 1);
        mGOProgressBarForegroundActive.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/BarFill@" + (share > LowLife ? "leaf" : "ember"));
        if (share == 0) State = EScrollListElementState.E_DISABLED;
    }
}
