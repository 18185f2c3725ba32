namespace Stonewake.Game.Ui.Navigation;

/// <summary>Shows what the level in view is paid with.</summary>
public sealed class CurrencyMapDetail : ICurrency
{
    [Part("Icon")] private SceneObject mGOIcon = null!;

    protected override void OnFrame()
    {
        if (Price?.getRewardAt(0) is { } price && Economy.Currency.nameStrToEnum(price.CurrencyName) is var paid && paid != Currency)
        {
            Currency = paid;
            price.loadIconInGO(mGOIcon);
        }
        base.OnFrame();
    }

    private static TRewardPack? Price =>
        Open<ScreenCharacterSelection>("CharacterSelection").Exists(out var team) ? team.PricePerLevel
        : Open<ScreenMapDetail>("MapDetail").Exists(out var region) ? region.PricePerLevel
        : ScreenManager.Instance.getStartsWith("MapSDDetail").Exists(out var place)
            && place.Get<ScreenMapSDDetail>().Exists(out var dungeon) ? dungeon.PricePerLevel
            : null;

    private static T? Open<T>(string name) where T : Component => ScreenManager.Instance.get(name).Exists(out var screen) ? screen.Get<T>() : null;
}
