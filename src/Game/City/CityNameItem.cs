using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Game.City.Buildings;

namespace Stonewake.Game.City;

/// <summary>The name over a house, with the level that opens it or what waits there.</summary>
public sealed class CityNameItem : Component
{
    public enum EActive { E_ACTIVE, E_COMING_SOON, E_LOCKED }

    private const float Farthest = 112, Fading = 14, Gap = 8;

    [Part("BuildingName")] private TextView title = null!;
    [Part("Locked")] private SceneObject locked = null!;
    [Part("Lvl")] private TextView level = null!;
    [Part("Timer")] private SceneObject timer = null!;
    [Part("TimeLeftData")] private TextView left = null!;

    [Part("Filling")] private SceneObject filling = null!;
    [Part("Crown")] private SceneObject crown = null!;
    [Part("Plate")] private RectNode plate = null!;
    [Part("notificationParent")] private SceneObject badge = null!;

    private IScreenCityBuilding? mBuilding;
    private long shownSeconds;
    private string shownCrown = "";

    /// <summary>How far it has moved from its house, to stay in sight.</summary>
    public float Aside { get; set; }

    /// <summary>From 0 to 1, and more for a name that has moved only a little: it stays clear.</summary>
    public float Strength => (Farthest - Aside) / Fading;

    public void configure(EActive state, IScreenCityBuilding building)
    {
        mBuilding = building;
        building.NamePlate = plate;
        if (state == EActive.E_ACTIVE)
            GameNotificationsManager.Instance.addNotification(building.Badge, badge,
                () => building.Exists() && building.Waits, null, GameNotificationsManager.NotificationGlobeType.RED);
        locked.SetActive(state != EActive.E_ACTIVE);
        timer.SetActive(false);
        shownSeconds = -1;
        filling.SetActive(state == EActive.E_ACTIVE && building.Type == CityBuildingManager.eBuildingType.hard);
        translate();
    }

    public void translate()
    {
        if (!mBuilding.Exists()) return;
        UIUtils.setText(title, TranslationsManager.Instance.get(CityBuildingManager.TID(mBuilding.Type, false)));
        UIUtils.setText(level, AvatarManager.isBuildingCommingSoon(mBuilding.Type)
            ? TranslationsManager.Instance.get("TID_COMING_SOON")
            : TranslationsManager.Instance.get("TID_LEVEL", AvatarManager.Instance.unlockLevel(mBuilding.Type).ToString(CultureInfo.InvariantCulture)));
    }

    /// <summary>Only a corner of it would be seen.</summary>
    public bool IsUnderBanner => ScreenCityBuildingFeedback.Instance.Exists(out var banner) && banner.RectNode.WorldRect.Overlaps(plate.WorldRect);

    /// <summary>It would cover another name, which is nearer to its own house.</summary>
    public bool GivesWayTo(CityNameItem other) => other.Aside < Aside && Covers(other) > 0;

    /// <summary>Two names at their houses move apart until both can be read. One that has come to the window's edge stays there.</summary>
    public void MakeRoomFor(CityNameItem other)
    {
        if (other == this || Strength < 1 || other.Strength < 1 || (Aside > 0 && other.Aside > 0) || Covers(other) is not (> 0 and var width)) return;
        var way = new Vector2(RectNode.AnchoredPosition.X < other.RectNode.AnchoredPosition.X ? width : -width, 0);
        var own = Aside > 0 ? 0 : other.Aside > 0 ? 1 : 0.5f;
        RectNode.AnchoredPosition -= way * own;
        other.RectNode.AnchoredPosition += way * (1 - own);
    }

    /// <summary>How wide the part is that both plates need.</summary>
    private float Covers(CityNameItem other)
    {
        var (apart, room) = (RectNode.AnchoredPosition - other.RectNode.AnchoredPosition, (plate.Rect.Size + other.plate.Rect.Size) / 2 + new Vector2(Gap));
        return MathF.Abs(apart.Y) < room.Y ? room.X - MathF.Abs(apart.X) : 0;
    }

    /// <param name="strength">From 0 to 1. What can't be seen can't be tapped.</param>
    public void Show(float strength)
    {
        if (Owner.ActiveSelf != strength > 0) Owner.SetActive(strength > 0);
        if (strength > 0) UIUtils.setAlpha(Owner, MathF.Min(1, strength));
    }

    /// <summary>Shows what goes on in the house.</summary>
    public void update()
    {
        if (!mBuilding.Exists()) return;
        if ((long)Math.Ceiling(mBuilding.SecondsLeft) is var seconds && seconds != shownSeconds)
        {
            shownSeconds = seconds;
            timer.SetActive(seconds > 0 || seconds == 0 && mBuilding.Type == CityBuildingManager.eBuildingType.expeditions);
            if (timer.ActiveSelf) UIUtils.setText(left, TimeUtils.getShortTime(seconds));
        }
        if (mBuilding.Crown == shownCrown) return;
        shownCrown = mBuilding.Crown;
        crown.Node.DestroyChildren();
        mBuilding.ShownCrown = shownCrown.Length > 0 ? (RectNode)crown.Node.Make(shownCrown).Node : null;
    }
}
