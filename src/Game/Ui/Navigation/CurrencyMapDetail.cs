namespace Stonewake.Game.Ui.Navigation;

/// <summary>Shows what the level in view is paid with.</summary>
public sealed class CurrencyMapDetail : ICurrency
{
    [Part("Icon")] private SceneObject mGOIcon = null!;
    [Part("ButtonAdd")] private SceneObject add = null!;

    protected override void OnFrame()
    {
        if (Price?.getRewardAt(0) is { } price && Economy.Currency.nameStrToEnum(price.CurrencyName) is var paid && paid != Currency)
        {
            Currency = paid;
            price.loadIconInGO(mGOIcon);
            // The shop sells nothing else that opens a level.
            add.SetActive(Currency is Economy.Currency.eType.E_ENERGY or Economy.Currency.eType.E_EXCLUSIVE_TICKET);
        }
        // Nothing is paid for a fight against the beast of a guild.
        if (Owner.GetAbove<ScreenCharacterSelection>().Exists(out var team) && team.IsForRaid) Owner.SetActive(false);
        base.OnFrame();
    }

    private static TRewardPack? Price =>
        ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection").Exists(out var team) ? team.PricePerLevel
        : ScreenManager.Instance.get<ScreenMapDetail>("MapDetail").Exists(out var region) ? region.PricePerLevel
        : ScreenManager.Instance.getStartsWith("MapSDDetail").Exists(out var place)
            && place.Get<ScreenMapSDDetail>().Exists(out var dungeon) ? dungeon.PricePerLevel
            : null;
}
