using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Navigation;

/// <summary>Shows what the player has of a currency. One that can be bought leads to the shop.</summary>
public class ICurrency : Component
{
    private const float CountsASecond = 1 / 0.6f;

    [Part("Text")] private TextView text = null!;
    private NumericUpdater number = null!;
    private double before;
    private int most;

    [TemplateField] public Currency.eType Currency { get; set; }
    [TemplateField] public bool OpensShop { get; set; }
    [TemplateField] public UIUtils.eNumberFormatType Format { get; set; }

    /// <summary>Draws the eye to the number after it has grown.</summary>
    public IEnumerator<Wait?> highlightValue(float time, float delay, float timeBetweenFades)
    {
        yield return Wait.Seconds(delay);
        var glow = Theme.Current.ColourOf(Currency == Economy.Currency.eType.E_HARD ? "plum.light" : "gold");
        for (var start = World.Current.Clock.RealTime; ;)
        {
            var passed = (float)(World.Current.Clock.RealTime - start);
            var share = passed < timeBetweenFades ? passed / time : 1 - (passed - timeBetweenFades) / time;
            text.Colour = Colour.Mix(Colour.White, glow, Math.Clamp(share, 0, 1));
            if (passed >= timeBetweenFades + time) yield break;
            yield return null;
        }
    }

    protected override void OnCreated()
    {
        if (OpensShop && Owner.GetBelow<PushButton>().Exists(out var button)) button.Clicked += OpenShop;
        // So does the number, unless a tap on it tells when more comes.
        if (OpensShop && !Owner.GetBelow<RefillTooltip>().Exists()) Owner.GetOrAdd<PushButton>().Clicked += OpenShop;
        number = text.Owner.GetOrAdd<NumericUpdater>();
        before = Amount;
        number.configure(before, CountsASecond, Format, false, "", "");
    }

    protected override void OnFrame()
    {
        if (Amount is var now && now > before && SoundOf(Currency) is { } sound)
            GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + sound);
        number.setValue(before = now);
        if (most == Most) return;
        most = Most;
        number.Post = most > 0 ? "/" + most.ToString(CultureInfo.InvariantCulture) : "";
    }

    /// <summary>What falls into the purse. Energy that comes back by itself is silent.</summary>
    private static string? SoundOf(Currency.eType currency) => currency switch
    {
        Economy.Currency.eType.E_SOFT => "coins",
        Economy.Currency.eType.E_HARD => "marbles",
        _ => null,
    };

    private double Amount => PlayerProfile.Instance.getCurrency(Currency);

    /// <summary>To how much it comes back by itself; 0 if it does not. Grows with the player.</summary>
    private int Most => Currency switch
    {
        Economy.Currency.eType.E_ENERGY => (int)AvatarManager.Instance.MaxRefillEnergy,
        Economy.Currency.eType.E_PVP_ENERGY => CurrenciesManager.Instance.MaxPVPEnergy,
        Economy.Currency.eType.E_EXCLUSIVE_TICKET => (int)(CurrenciesManager.Instance.RateOf(Currency)?.Max ?? 0),
        _ => 0,
    };

    /// <summary>A tap while the screen still opens does nothing.</summary>
    private void OpenShop()
    {
        if (!Owner.GetAbove<UIBase>().Exists(out var around) || around.IsFullyLoaded) ManagerGameFlow.getThis().openShop(Owner.Name, Currency.ToString());
    }
}
