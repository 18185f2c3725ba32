using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Content.Selection;

/// <summary>Chooses the country of a guild that is being founded. Its parameter is the code of the present one.</summary>
public sealed class PopupCountrySelection : ChoicePopup
{
    private string previous = "";

    public override void configure(string parameters)
    {
        previous = CountriesManager.Instance.getCountryByISOCode(parameters)?.ISOCode ?? "";
        Open(previous, UIScrollListFilterClass.idGuildCountries(previous), center: true);
    }

    public override void forceClose()
    {
        Selected = previous;
        Confirm();
    }

    protected override void Confirm() => ManagerGameFlow.getThis().changeState(E_GUILDS_CREATION, close, Selected);
}

public static class CountryLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idGuildCountries(string selectedCode) => new(new UIScrollListFilterTypeCountries(selectedCode));
    }
}

/// <summary>No country, and then all of them with a line between the tiers.</summary>
public sealed class UIScrollListFilterTypeCountries(string selected) : IUIScrollListFilterType
{
    private const string Items = "UI/Popups/PopupGuildCountrySelection Items/";

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var assets = World.Current.Assets;
        if (!assets.Load<ObjectTemplate>(Items + "PopupCountrySelectionItem").Exists(out var template)
            || !assets.Load<ObjectTemplate>(Items + "PopupCountryDivider").Exists(out var divider)) yield break;
        ChoiceItem.Add(box, template, "", "TID_GUILDS_GUILD_CREATION_COUNTRY_NOT_DEFINED", selected.Length == 0);
        string? tier = null;
        foreach (var country in CountriesManager.Instance.Countries)
        {
            if (tier is not null && tier != country.Tier) box.add(divider.Create(box.Content));
            tier = country.Tier;
            ChoiceItem.Add(box, template, country.ISOCode, country.TID, country.ISOCode == selected);
            yield return null;
        }
    }
}
