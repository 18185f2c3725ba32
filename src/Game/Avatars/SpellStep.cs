using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Avatars;

/// <summary>A step in the tree of a magic house: closed, open for choice, or taken as far as its marks show.</summary>
public sealed class SpellStep : Component
{
    private const float PulseTime = 3, PulseFrom = 0.5f, ClosedAlpha = 0.6f, Hollow = 0.55f;

    private readonly VisualFXManager mFXs = new();

    [Part("Border")] private ImageView border = null!;
    [Part("UpgradeIcon")] private ImageView icon = null!;
    [Part("LockedIcon")] private SceneObject locked = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("Charge01")] private ImageView first = null!;
    [Part("Charge02")] private ImageView second = null!;
    [Part("Charge03")] private ImageView third = null!;
    [Part("Charge04")] private ImageView fourth = null!;
    [Part("Charge05")] private ImageView fifth = null!;

    /// <param name="sku">A main node of any house.</param>
    /// <param name="showsCharges">Shows all marks of a step that is open.</param>
    /// <param name="pulses">An open step draws the eye.</param>
    /// <param name="canPay">Without Knacks no step is open.</param>
    public void setupSpell(string sku, bool showsCharges, bool pulses, bool canPay = true)
    {
        var avatar = AvatarManager.Instance;
        if (avatar.getMainNode(sku) is not { } step) return;
        icon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Avatar and Magic Houses/Spell Upgrade/" + step.ImageNode);
        var isOwn = step.MagicHouse == avatar.HouseSku;
        var bought = isOwn ? avatar.countObtained(step.Column, step.Row) : 0;
        var isOpen = canPay && isOwn && avatar.countObtained(step.Column) == 0 && (step.Column == 1 || avatar.obtainedAll(step.Column - 1));
        Show(isOpen || bought > 0, bought, isOpen && !showsCharges ? 0 : AvatarManager.countNodes(step), isOpen && pulses);
    }

    protected override void OnFrame() => mFXs.update();

    /// <param name="charges">What is learnt.</param>
    /// <param name="places">What there is to learn: the others are hollow.</param>
    private void Show(bool isBright, int charges, int places, bool pulses)
    {
        var house = isBright ? MagicHouseManager.Instance.getMagicHouse(AvatarManager.Instance.HouseSku) : null;
        border.Colour = house?.RaysColor ?? Colour.White;
        icon.Colour = house?.IconColor ?? Colour.White;
        var mark = house?.ChargeColor ?? Colour.White;
        var hollow = Colour.Mix(mark, Theme.Current.ColourOf("night.deep"), Hollow);
        foreach (var (place, shown) in new[] { first, second, third, fourth, fifth }.Index())
        {
            shown.Owner.SetActive(isBright && place < places);
            shown.Colour = place < charges ? mark : hollow;
        }
        UIUtils.setText(amount, charges > 0 ? charges.ToString(CultureInfo.InvariantCulture) : "");
        UIUtils.setAlpha(locked, isBright ? 0 : 1);
        UIUtils.setAlpha(Owner, isBright ? 1 : ClosedAlpha);
        mFXs.clear();
        if (pulses) mFXs.addAlpha(Owner, PulseTime, 0, IEaseFunction.eType.E_ABS_SIN_2_PI, true, true, PulseFrom, 1);
    }
}
