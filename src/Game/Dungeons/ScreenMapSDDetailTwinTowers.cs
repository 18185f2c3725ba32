using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Dungeons;

/// <summary>The twin towers: one floor at a time, with buttons for the others. A swipe or the wheel leads up or down.</summary>
public sealed class ScreenMapSDDetailTwinTowers : ScreenMapSDDetail, IWheelTurn
{
    private const int mFloors = 10, mLevelsXFloor = 10;
    private const string InfoSeen = "TwinTowers";

    /// <summary>Seconds for a floor. A touchpad tells of one turn in many small parts.</summary>
    private const double WheelPause = 0.2;

    /// <summary>A floor comes from so far away, in so many seconds.</summary>
    private const float Away = 400, SlideTime = 0.25f;

    [Part("Image")] private SceneObject picture = null!;
    [Part("MapAnchor")] private SceneObject path = null!;
    [Part("Floors")] private SceneObject floors = null!;
    [Part("FloorName")] private TextView floorName = null!;
    [Part("InfoGlow")] private SceneObject infoGlow = null!;

    private readonly List<FloorButton> mToggles = [];
    private readonly VisualFXManager slides = new();
    private int mCurrentPage;
    private double wheelRests;
    private Action<int> show = static _ => { };

    public override void configure(string parameters)
    {
        if (mToggles.Count == 0)
        {
            foreach (var place in new[] { picture, path }) place.Add<SwipeArea>().Swiped += way => Turn(-(int)way.Y);
            for (var floor = mFloors - 1; floor >= 0; floor--)
            {
                var number = floor;
                var button = floors.Node.Make<FloorButton>("UI/Screens/ScreenMapSDDetail Items/Floor");
                button.setUp(floor, () => show(number));
                mToggles.Insert(0, button);
            }
        }
        infoGlow.SetActive(PersistenceManager.Instance.InfoButtons?.Contains(InfoSeen) != true);
        base.configure(parameters);
    }

    public override void update()
    {
        base.update();
        slides.update();
    }

    public void OnWheelTurn(PointerEvent pointer)
    {
        var now = World.Current.Clock.RealTime;
        if (now < wheelRests) return;
        wheelRests = now + WheelPause;
        Turn(MathF.Sign(pointer.Wheel.Y));
    }

    protected override string Begins => "";

    /// <summary>The title stays that of both towers, and the floor that of the lit one.</summary>
    protected override void TabPressed(TRegion region)
    {
        if (region != Region) elementSelected(region, "");
    }

    private void Turn(int floors)
    {
        if (Math.Clamp(mCurrentPage + floors, 0, mFloors - 1) is var floor && floor != mCurrentPage) show(floor);
    }

    protected override void ShowPath(IScreenMapSDDetailMap map, TRegion region, TLevel level)
    {
        var (dungeons, levels) = (SpecialDungeonManager.Instance, region.Levels.ToList());
        var look = region == dungeons.getGroupRegions(region.Group).First() ? "Medium" : "Hard";
        var progress = dungeons.getLastUnlocked(region) is { } next ? levels.IndexOf(next) / mLevelsXFloor : 0;
        show = floor =>
        {
            // A lower tower has fewer floors.
            if (floor * mLevelsXFloor >= levels.Count) return;
            if (floor != mCurrentPage) Slide(Math.Sign(floor - mCurrentPage));
            mCurrentPage = floor;
            foreach (var (number, button) in mToggles.Index()) button.Mark(number == floor, isNext: number == progress);
            floorName.Text = TranslationsManager.Instance.get(levels[floor * mLevelsXFloor].Name);
            map.setUp(region, look, Open, floor * mLevelsXFloor);
            map.Choose(Opened);
        };
        show(mCurrentPage = levels.IndexOf(level) / mLevelsXFloor);
    }

    private void Slide(int way)
    {
        slides.clear();
        slides.addMovementRT(path, SlideTime, 0, IEaseFunction.eType.E_LINEAL, false, false, new Vector3(0, way * Away, 0), Vector3.Zero, local: true);
        slides.addAlpha(path, SlideTime, 0, IEaseFunction.eType.E_LINEAL, false, false, 0, 1);
    }

    [Tap("ButtonInfo")]
    private void __buttonInfoPressed()
    {
        PersistenceManager.Instance.addInfoButton(InfoSeen);
        infoGlow.SetActive(false);
        ManagerGameFlow.getThis().changeState(E_TWIN_TOWERS_INFO, null, nameof(E_SD_MAP_DETAIL));
    }
}

/// <summary>Leads to a floor of a tower.</summary>
public sealed class FloorButton : Component
{
    [Part("Text")] private TextView text = null!;
    [Part("Next")] private SceneObject next = null!;

    public void setUp(int floor, Action press)
    {
        Owner.Name = string.Create(CultureInfo.InvariantCulture, $"ButtonArea{floor}");
        text.Text = (floor + 1).ToString(CultureInfo.InvariantCulture);
        if (Get<PushButton>().Exists(out var button)) button.Clicked += press;
    }

    /// <param name="isNext">The player will want to go on there.</param>
    public void Mark(bool shown, bool isNext)
    {
        UIUtils.enableButton(Owner, shown);
        next.SetActive(isNext);
    }
}

/// <summary>A page of rules.</summary>
public sealed class PopupDungeonInfo : IPopup
{
    public override void forceClose()
    {
        if (ManagerGameFlow.getThis().CurrentState == E_TWIN_TOWERS_INFO) ManagerGameFlow.getThis().changeState(E_SD_MAP_DETAIL, close);
        else close();
    }
}
