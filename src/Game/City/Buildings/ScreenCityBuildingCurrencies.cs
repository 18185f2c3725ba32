using Stonewake.Engine.Ui;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;
using static Stonewake.Game.Ui.Navigation.INavBar.eItem;

namespace Stonewake.Game.City.Buildings;

/// <summary>The Star Cellar: its treasure grows while nobody is there, and flies to the counters when it was taken.</summary>
public sealed class ScreenCityBuildingCurrencies : IScreenCityBuilding
{
    private const float FlightTime = 1, AppearTime = 0.25f, FirstStart = 0.25f, LongestDelay = 0.2f, IconSize = 70, Bow = 75;

    private static readonly (TSingleReward.eRewardType Good, int Icons, float Scatter)[] Flights = [(sc, 8, 80), (hc, 5, 50), (amber, 3, 50)];

    private readonly VisualFXManager flights = new();
    private readonly List<SceneObject> icons = [];

    private static RudovuDuzuvoManager Idle => RudovuDuzuvoManager.Instance;

    public override CityBuildingManager.eBuildingType Type => CityBuildingManager.eBuildingType.hard;

    /// <summary>Counts up: how long the treasure has grown.</summary>
    public override double SecondsLeft => isBuildingEnabled ? Idle.TimeToExpire : 0;

    public override string Crown => isBuildingEnabled && Idle.TreasureLevel > 0 ? $"Particles/2D/UIVFX/UITreasureVFX_{Idle.TreasureLevel}" : "";

    protected override void __update()
    {
        if (Idle.CollectingRewards is { } brought && ScreenManager.Instance.get(ScreenCityBuilding.NAME).Exists(out var town))
        {
            Idle.CollectingRewards = null;
            Fly(brought, town.Get<ScreenCityBuilding>()!);
        }
        flights.update();
        if (icons.Count > 0 && !flights.Updating) Clear();
    }

    protected override void OnDestroyed()
    {
        Clear();
        base.OnDestroyed();
    }

    private void Fly(TRewardPack brought, ScreenCityBuilding town)
    {
        if (!town.getProjected(Type, out var start) || !town.GONavBar.Exists(out var found) || !found.Get<INavBar>().Exists(out var bar)) return;
        foreach (var (good, count, scatter) in Flights)
        {
            if (brought.Rewards.FirstOrDefault(reward => reward.Type == good) is not { } reward) continue;
            var target = good == sc ? bar.getAnchorPoint(E_CURRENCY_SOFT)
                : good == hc ? bar.getAnchorPoint(E_CURRENCY_HARD)
                : town.Owner.FindBelow("InventoryButton")!.Node.Position;
            for (var i = 0; i < count; i++) Send(reward, town.Owner, start, target, scatter);
            if (good == sc) bar.hightlightSoftCurrency(0.5f, FirstStart + FlightTime, 0.5f);
            if (good == hc) bar.hightlightHardCurrency(0.5f, FirstStart + FlightTime, 0.5f);
        }
        GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "collect_coins");
    }

    private void Send(TSingleReward reward, SceneObject town, Vector3 start, Vector3 target, float scatter)
    {
        var icon = new SceneObject("Treasure", town.Node, rect: true);
        icon.Add<ImageView>().IsTouchTarget = false;
        reward.loadIconInGO(icon);
        ((RectNode)icon.Node).SetSize(new Vector2(IconSize));
        var turn = World.Current.Random.Range(0, MathF.Tau);
        var delay = FirstStart + World.Current.Random.Range(0, LongestDelay);
        icon.Node.Position = start + scatter * new Vector3(MathF.Cos(turn), MathF.Sin(turn), 0);
        flights.addSinMovement(icon, FlightTime, delay, IEaseFunction.eType.E_ACCEL_BREAK, false, false, icon.Node.Position, target, MathF.PI, Bow);
        flights.addAlpha(icon, AppearTime, 0, IEaseFunction.eType.E_ACCEL_BREAK, false, false, 0, 1);
        flights.addScale(icon, AppearTime, 0, IEaseFunction.eType.E_ACCEL_BREAK, false, false, Vector3.Zero, Vector3.One);
        icons.Add(icon);
    }

    private void Clear()
    {
        icons.ForEach(static icon => icon.DestroyNow());
        icons.Clear();
        flights.clear();
    }
}
