using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Runes;

/// <summary>Chooses all free runes of a set that are of some kind. Its parameter is the set; its template says which kinds there are.</summary>
public sealed class PopupRuneMassSellFastSelect : IPopup
{
    [Part("FilterAmount")] private TextView mGOFilterAmount = null!;

    private List<TRune> mRunes = [];
    private List<CheckToggle> mToggles = [];

    /// <summary>Of several filters of one kind one must let a rune through, of each kind.</summary>
    private string[] mValidSkus
    {
        get
        {
            var chosen = mToggles.Where(static toggle => toggle.IsOn)
                .Select(static toggle => toggle.Get<RunesFastSelectFilter>()!)
                .ToLookup(static filter => filter.GetType());
            return [.. mRunes.Where(rune => chosen.Count > 0 && chosen.All(kind => kind.Any(filter => filter.passFilter(rune))))
                .Select(static rune => rune.ID)];
        }
    }

    private static PopupRuneMassSell? Sale => PopupManager.Instance.get<PopupRuneMassSell>("RuneMassSell");

    public override void configure(string parameters)
    {
        mRunes = RuneManager.Instance.getObtainedByTypeAndShape(parameters);
        mToggles = Owner.GetAllBelow<CheckToggle>();
        foreach (var toggle in mToggles)
        {
            toggle.Changed += _ => translate();
            if (toggle.Get<RunesFastSelectFilterRarity>().Exists(out var filter)
                && RuneManager.Instance.getType(parameters) is { } type && RuneManager.Instance.getRarity(filter.Rarity) is { } rarity)
                toggle.Owner.FindBelow("Icon")!.Get<ImageView>()!.Sprite =
                    World.Current.Assets.Load<Sprite>($"UI/Assets/Runes/Runes Art/icon-base-{type.IconName}-R{rarity.Path}");
        }
    }

    public override void translate() =>
        mGOFilterAmount.Text = TranslationsManager.Instance.get("TID_SELL_RUNES_POPUP_TOTAL_RUNES", mValidSkus.Length.ToString(CultureInfo.InvariantCulture));

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL, close);

    [Tap("ButtonDone")]
    private void __donePressed()
    {
        if (Sale.Exists(out var sale)) sale.addToFilter(mValidSkus);
        forceClose();
    }
}

/// <summary>Stands on a toggle and says which runes it chooses.</summary>
public abstract class RunesFastSelectFilter : Component
{
    public abstract bool passFilter(TRune rune);
}

public sealed class RunesFastSelectFilterRarity : RunesFastSelectFilter
{
    [TemplateField] public string Rarity { get; set; } = "";
    public override bool passFilter(TRune rune) => rune.RaritySku == Rarity;
}

public sealed class RunesFastSelectFilterShape : RunesFastSelectFilter
{
    [TemplateField] public string Shape { get; set; } = "";
    public override bool passFilter(TRune rune) => rune.ShapeSku == Shape;
}

public sealed class RunesFastSelectFilterMainStat : RunesFastSelectFilter
{
    [TemplateField] public string MainStat { get; set; } = "";
    public override bool passFilter(TRune rune) => rune.MainStatName == MainStat;
}

public sealed class RunesFastSelectFilterLevelOne : RunesFastSelectFilter
{
    public override bool passFilter(TRune rune) => rune.Level == 1;
}

public sealed class RunesFastSelectFilterNoSecondaryStats : RunesFastSelectFilter
{
    public override bool passFilter(TRune rune) => rune.SecondaryStats.Count == 0;
}

public sealed class RunesFastSelectFilterLessThanThreeStats : RunesFastSelectFilter
{
    public override bool passFilter(TRune rune) => rune.getSecondaryStats().Count < 3;
}
