using System.Globalization;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.City.CityBuildingManager;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>A panel over a house of the town: what it is, whether it is open, and the way in.</summary>
public sealed class BuildingNav : Component
{
    public const string Template = "UI/Prefabs/Navigation/BuildingNav";

    [Part("UnlockedBuilding")] private SceneObject mGOUnlocked = null!;
    [Part("LockedBuilding")] private SceneObject mGOLocked = null!;
    [Part("ComingSoon")] private SceneObject mGOComingSoon = null!;
    [Part("CurrencyBuildingTimer")] private SceneObject mGOCurrencyBuildingTimer = null!;

    private eBuildingType mType;
    private Action mCloseCallback = static () => { };

    public bool IsMouseOver => PointerRouter.Current.Under.Exists(out var under) && UIUtils.is1stChildOf2nd(under, Owner);

    public void configure(eBuildingType type, Action closeCallback)
    {
        (mType, mCloseCallback) = (type, closeCallback);
        var (isComing, makes) = (AvatarManager.isBuildingCommingSoon(type), type is eBuildingType.soft or eBuildingType.hard);
        var section = isComing ? mGOComingSoon
            : !AvatarManager.Instance.isBuildingObtained(type) ? mGOLocked
            : makes ? mGOCurrencyBuildingTimer : mGOUnlocked;
        foreach (var other in new[] { mGOUnlocked, mGOLocked, mGOComingSoon, mGOCurrencyBuildingTimer }) UIUtils.setGOVisible(other, other == section);

        var texts = TranslationsManager.Instance;
        UIUtils.setText(section.FindBelow("BuildingName")!.Get<TextView>(), texts.get(TID(type, description: false)));
        if (!makes && section.FindBelow("Text").Exists(out var words))
            UIUtils.setText(words.Get<TextView>(), isComing ? texts.get("TID_COMING_SOON")
                : texts.get("TID_UNLOCKS_AT", AvatarManager.Instance.unlockLevel(type).ToString(CultureInfo.InvariantCulture)));
        var production = type == eBuildingType.soft ? CurrenciesManager.Instance.SCBuilding : CurrenciesManager.Instance.HCBuilding;
        if (section == mGOCurrencyBuildingTimer && production is not null)
            section.FindBelow("TimerText")!.Get<Countdown>()!.follow(() => production.SecondsLeft);
        foreach (var (name, press) in new (string, Action)[] { ("ButtonEnter", Enter), ("ButtonInfo", Info) })
            if (section.FindBelow(name).Exists(out var button)) button.Get<PushButton>()!.Clicked += press;
    }

    private void Enter() => ScreenCityBuilding.gotoBuilding(mType);

    private void Info()
    {
        ManagerGameFlow.getThis().changeState(E_CITY_BUILDING_INFO, null, mType.ToString());
        mCloseCallback();
    }
}
