using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;

namespace Stonewake.Game.Economy;

/// <summary>One good in the bag.</summary>
public sealed class ItemInventory : IScrollBoxItem
{
    [Part("Icon")] private ImageView mGOIcon = null!;
    [Part("Amount")] private TextView mGOAmount = null!;
    [Part("Glow")] private SceneObject mGOGlow = null!;
    [Part("SelectedItem")] private SceneObject mGOSelectedItem = null!;

    public TSingleReward Good { get; private set; } = null!;
    public int Amount { get; private set; }
    public string ItemName => TranslationsManager.Instance.get(Good.TID);

    public string RewardType => WaysTo(Good)?.Type ?? Good.Type.ToString();

    public override string Id => Good.CurrencyName;

    public void configure(TSingleReward good, int amount)
    {
        (Good, Amount) = (good, amount);
        Show(good, mGOIcon);
        UIUtils.setText(mGOAmount, UIUtils.formatNumber(amount, UIUtils.eNumberFormatType.E_NORMAL_LETTER_MULTIPLIER_NO_DECIMALS_UNDER_1K, false, 2));
        glow(false);
    }

    public void glow(bool enable)
    {
        mGOGlow.SetActive(enable);
        mGOSelectedItem.SetActive(enable);
    }

    /// <summary>Where more of it is found. Some things are found elsewhere than others of their type, and have a row of their own.</summary>
    public static TCurrencyShortcut? WaysTo(TSingleReward good)
    {
        var goods = DefinitionsManager.SharedInstance.Table<TCurrencyShortcut>();
        return TCurrencyShortcut.getCurrencyChortcutsByType(goods, good.CurrencyName) ?? TCurrencyShortcut.getCurrencyChortcutsByType(goods, good.Type.ToString());
    }

    public static void Show(TSingleReward good, ImageView picture)
    {
        good.loadIconInGO(picture.Owner);
        var scale = TCurrencyShortcut.getCurrencyChortcutsByType(DefinitionsManager.SharedInstance.Table<TCurrencyShortcut>(), good.Type.ToString())?.InventoryScale ?? 1;
        picture.Node.LocalScale = new Vector3(scale, scale, 1);
    }
}
