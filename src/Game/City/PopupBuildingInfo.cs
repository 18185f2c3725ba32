using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>What a house is for that the player can't enter yet. Its parameter is the house's type.</summary>
public sealed class PopupBuildingInfo : IPopup
{
    [Part("Description")] private TextView description = null!;
    [Part("Opens")] private TextView opens = null!;

    private CityBuildingManager.eBuildingType mType;

    public override void configure(string parameters)
    {
        if (Enum.TryParse<CityBuildingManager.eBuildingType>(parameters, out var type) && Enum.IsDefined(type)) mType = type;
    }

    public override void translate()
    {
        var texts = TranslationsManager.Instance;
        __setTitleTID(CityBuildingManager.TID(mType, false));
        UIUtils.setText(description, texts.get(CityBuildingManager.TID(mType, true)));
        UIUtils.setText(opens,
            AvatarManager.isBuildingCommingSoon(mType)
                ? texts.get("TID_COMING_SOON")
                : texts.get("TID_UNLOCK_AT_LEVEL", AvatarManager.Instance.unlockLevel(mType).ToString(CultureInfo.InvariantCulture)));
    }

    /// <summary>Nobody has to be told about an open house.</summary>
    public override void update()
    {
        if (AvatarManager.Instance.isBuildingObtained(mType)) forceClose();
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);
}
