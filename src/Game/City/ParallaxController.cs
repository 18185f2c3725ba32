using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Game.City.Buildings;

namespace Stonewake.Game.City;

/// <summary>Lets the player drag the town sideways, and keeps the names over its houses.</summary>
public sealed class ParallaxController : Component
{
    public enum eState { E_IDLE, E_TOUCHING, E_RECOVER, E_MOVING, E_INTERPOLATING }

    private const string Label = "UI/Prefabs/Lists/CityNameItem";
    private const float BackRow = 2;
    /// <summary>Above the buttons of the lower edge.</summary>
    private const float LowestLabel = 186;
    /// <summary>The columns of buttons at both sides. A name stops before them.</summary>
    private const float Column = 176;
    /// <summary>A finger that trembles on the panel of a house doesn't move the town.</summary>
    private const float Trembling = 10;
    private const float Aside = 0.05f;
    private const float Slowing = 0.85f, Rest = 5, Width = 1920, Approach = 0.05f, Keeping = 0.95f, LongestCentring = 3;

    /// <summary>Speeds are counted for each of these, however long a frame takes.</summary>
    private const double Step = 1 / 60.0;

    /// <summary>Frames in which the cameras follow the window.</summary>
    private const int Settling = 3;

    private readonly Dictionary<IScreenCityBuilding, CityNameItem> mBuildingLabels = [];
    private CityBuildingScene? mGOBase;
    private ViewCamera? mCamera;
    private eState mState;
    private float mLengthX, mLastSpeedX;
    private double steps, centringEnds;
    private Vector2 mTouchPosition;
    private float mShape;
    private int mSettling;
    private IScreenCityBuilding? mGOBuildingToCenter;
    private bool mBlocked;
    private readonly VisualFXManager mFXsMoving = new();
    private BuildingNav? mGONavItem;
    private (IScreenCityBuilding Building, string Path) toOpen;

    public bool ScrollEnabled { get; set; } = true;

    private static bool IsDown => InputState.Current.IsHeld && PointerRouter.Current.Under == null;

    public void configure(CityBuildingScene town, ViewCamera camera)
    {
        (mGOBase, mCamera) = (town, camera);
        if (!town.anchorLeft.Exists() || !town.anchorRight.Exists()) return;
        Widen(town.anchorLeft, -0.05f, static (x, edge) => x > edge);
        Widen(town.anchorRight, 1.05f, static (x, edge) => x < edge);
        mLengthX = town.anchorRight.Position.X - town.anchorLeft.Position.X;
    }

    public void block(bool blocked) => mBlocked = blocked;

    public void centerToBuilding(IScreenCityBuilding? building)
    {
        if (building == null || mLengthX == 0) return;
        (mGOBuildingToCenter, mState, mLastSpeedX) = (building, eState.E_INTERPOLATING, 0);
        centringEnds = World.Current.Clock.RealTime + LongestCentring;
    }

    public bool IsBuildingNavOpen => mGONavItem.Exists();
    public bool IsMouseOverNavigation => mGONavItem.Exists(out var panel) && panel.IsMouseOver;

    /// <summary>A panel over a house. The town makes room for it first where it would leave the window.</summary>
    public void openNavigation(IScreenCityBuilding building, string path)
    {
        closeNavigation();
        if (!mCamera.Exists(out var camera) || !mGOBase.Exists(out var town) || !World.Current.Assets.Load<ObjectTemplate>(path).Exists(out var template)) return;
        toOpen = (building, path);
        var (seen, width) = (camera.WorldToViewport(building.Node.Position), RectNode.Rect.Size.X);
        var half = ((RectNode)template.Root.Node).Rect.Width / 2;
        var (left, right) = (seen.X * width - half, seen.X * width + half);
        if (left >= 0 && right <= width)
        {
            OpenPanel();
            return;
        }
        var over = left < 0 ? left : right;
        var way = building.Node.Position.X - camera.ViewportToWorld(seen with { X = over / width }).X;
        mFXsMoving.clear();
        mFXsMoving.addMovementOffset(town.Owner, Aside, 0, IEaseFunction.eType.E_LINEAL, false, false, new Vector3(way, 0, 0));
        mState = eState.E_MOVING;
    }

    public void closeNavigation()
    {
        if (mGONavItem.Exists(out var panel)) panel.Owner.DestroyNow();
        mGONavItem = null;
    }

    public void add2DBuildingLabel(IScreenCityBuilding building, CityNameItem.EActive state)
    {
        var label = RectNode.Make<CityNameItem>(Label);
        label.configure(state, building);
        mBuildingLabels[building] = label;
        Place(label, building);
        label.Show(label.Strength);
    }

    public void translate()
    {
        foreach (var label in mBuildingLabels.Values) label.translate();
    }

    public void update()
    {
        if (BattleCameraManager.ScreenShape != mShape) (mShape, mSettling) = (BattleCameraManager.ScreenShape, Settling);
        if (mSettling > 0 && --mSettling == 0) KeepEndsOut();
        if (PopupManager.Instance.PopupsOpen) return;
        steps = Math.Min(steps + World.Current.Clock.RealDelta / Step, 6);
        if (mGOBase.Exists()) Move();
        foreach (var (building, label) in mBuildingLabels)
        {
            label.update();
            Place(label, building);
        }
        foreach (var label in mBuildingLabels.Values)
            foreach (var other in mBuildingLabels.Values) label.MakeRoomFor(other);
        foreach (var label in mBuildingLabels.Values) label.Show(mBuildingLabels.Values.Any(label.GivesWayTo) || label.IsUnderBanner ? 0 : label.Strength);
    }

    private void Move()
    {
        var pointer = InputState.Current.Position;
        switch (mState)
        {
            case eState.E_IDLE or eState.E_RECOVER when ScrollEnabled && IsDown:
                (mTouchPosition, mState) = (pointer, eState.E_TOUCHING);
                break;
            case eState.E_TOUCHING when InputState.Current.IsHeld:
                var way = (mTouchPosition.X - pointer.X) * Width / World.Current.Window.Size.X;
                mLastSpeedX = way / MathF.Max(World.Current.Clock.RealDelta / (float)Step, 1);
                if (GlobalConfiguration.SHOW_CITYBUILDING_NAVIGATION && MathF.Abs(way) <= Trembling) break;
                closeNavigation();
                __move(way);
                mTouchPosition = pointer;
                break;
            case eState.E_TOUCHING:
                mState = eState.E_RECOVER;
                break;
            case eState.E_MOVING:
                mFXsMoving.update();
                if (mFXsMoving.Updating) break;
                mState = eState.E_IDLE;
                OpenPanel();
                break;
        }
        for (; steps >= 1; steps--)
        {
            if (mState == eState.E_RECOVER) Slow();
            else if (mState == eState.E_INTERPOLATING) Centre();
        }
    }

    private void OpenPanel()
    {
        mGONavItem = RectNode.Make<BuildingNav>(toOpen.Path);
        mGONavItem.configure(toOpen.Building.Type, closeNavigation);
        var seen = mCamera!.WorldToViewport(toOpen.Building.Node.Position);
        mGONavItem.RectNode.AnchoredPosition = (new Vector2(seen.X, seen.Y) - new Vector2(0.5f)) * RectNode.Rect.Size;
    }

    private void Slow()
    {
        mLastSpeedX *= Slowing;
        if (MathF.Abs(mLastSpeedX) < Rest) (mLastSpeedX, mState) = (0, eState.E_IDLE);
        __move(mLastSpeedX);
    }

    /// <summary>Ends when the town no longer moves: at its house, or at the end of the land.</summary>
    private void Centre()
    {
        var town = mGOBase!.Node;
        var before = town.LocalPosition.X;
        mLastSpeedX = mGOBuildingToCenter!.Node.Position.X * Approach * Width * 2 / mLengthX + mLastSpeedX * Keeping * 0.5f;
        __move(mLastSpeedX);
        if (MathF.Abs(town.LocalPosition.X - before) > 0.004f && World.Current.Clock.RealTime < centringEnds) return;
        (mLastSpeedX, mState) = (0, eState.E_IDLE);
    }

    /// <summary>A positive speed moves the town to the left. Its ends never come into sight.</summary>
    private void __move(float speed)
    {
        if (speed == 0 || mBlocked || !mGOBase.Exists(out var town) || !town.anchorLeft.Exists(out var leftEnd)
            || !town.anchorRight.Exists(out var rightEnd) || !mCamera.Exists(out var camera)) return;
        var way = mLengthX * -0.5f * speed / Width;
        float left = camera.WorldToViewport(leftEnd.Position).X, right = camera.WorldToViewport(rightEnd.Position).X;
        float nextLeft = camera.WorldToViewport(leftEnd.Position + way * Vector3.UnitX).X,
            nextRight = camera.WorldToViewport(rightEnd.Position + way * Vector3.UnitX).X;
        var share = left > 0 && right < 1 ? 0
            : nextLeft < 0 && nextRight > 1 ? 1
            : speed < 0 ? -left / (nextLeft - left)
            : (1 - right) / (nextRight - right);
        // An end is in sight when the window was made wider there. It leaves as fast as the hand moves.
        town.Node.LocalPosition += way * Math.Clamp(share, 0, 1) * Vector3.UnitX;
    }

    /// <summary>Whoever makes the window wider at an end of the town would look beyond it.</summary>
    private void KeepEndsOut()
    {
        if (!mGOBase.Exists(out var town) || !town.anchorLeft.Exists(out var leftEnd) || !town.anchorRight.Exists(out var rightEnd) || !mCamera.Exists(out var camera)) return;
        Vector3 left = camera.WorldToViewport(leftEnd.Position), right = camera.WorldToViewport(rightEnd.Position);
        if (left.X > 0 == right.X < 1) return;
        var (end, seen) = left.X > 0 ? (leftEnd, left with { X = 0 }) : (rightEnd, right with { X = 1 });
        town.Node.Position += (camera.ViewportToWorld(seen).X - end.Position.X) * Vector3.UnitX;
    }

    private void Widen(Node end, float edge, Func<float, float, bool> isInside)
    {
        var seen = mCamera!.WorldToViewport(end.Position);
        if (isInside(seen.X, edge)) end.Position = mCamera.ViewportToWorld(seen with { X = edge });
    }

    private void Place(CityNameItem label, IScreenCityBuilding building)
    {
        if (!mCamera.Exists(out var camera)) return;
        var seen = camera.WorldToViewport(building.Node.Position + Vector3.UnitY * Height(building));
        var area = RectNode.Rect.Size;
        var wanted = (seen.X - 0.5f) * area.X;
        var room = MathF.Max(0, area.X / 2 - Column - (building.NamePlate.Exists(out var plate) ? plate.Rect.Width / 2 : 0));
        var x = Math.Clamp(wanted, -room, room);
        ((RectNode)label.Node).AnchoredPosition = new Vector2(x, MathF.Max((seen.Y - 0.5f) * area.Y, LowestLabel - area.Y / 2));
        label.Aside = MathF.Abs(wanted - x);
    }

    /// <summary>Houses at the back have their name over the roof, those in front below the door: so one doesn't hide the other.</summary>
    private static float Height(IScreenCityBuilding building) =>
        building.Node.Parent!.LocalPosition.Z < BackRow ? -0.6f : building.Owner.GetBelow<BoxShape>().Exists(out var box) ? box.Size.Y * 1.05f : 0;
}
