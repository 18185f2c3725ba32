using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tutorial;

/// <summary>A sign over something that the player may tap. It waits until that is there, and hides while something else lies over it.</summary>
/// <param name="find">Looks for the target.</param>
internal sealed class TutorialPointer(Func<SceneObject?> find)
{
    /// <summary>Taps after which somebody who does not go on is let go.</summary>
    private const int MostTaps = 6;
    private const float FarthestHand = 150, Fingertip = 24;

    /// <summary>What rings before this one have lifted. It goes back with this one's target, so that nobody stays behind a veil.</summary>
    private readonly List<SceneObject?> before = [];
    private SceneObject? target;
    private double missing;
    private int taps;

    /// <summary>The rest of the screen is veiled.</summary>
    public bool Lifts { get; set; }

    /// <summary>A ring around the target; otherwise an arrow above it.</summary>
    public bool IsRing { get; init; } = true;
    public float Above { get; init; }

    /// <summary>Takes the place of the last arrow.</summary>
    public bool ReplacesArrow { get; init; }

    /// <summary>Where the target is seen, in pixels; none takes the middle of an element.</summary>
    public Func<Vector3?>? Place { get; init; }

    /// <summary>The player can go on without it.</summary>
    public bool IsOptional { get; init; }

    public TutorialGroupInfo? Group { get; set; }
    public SceneObject? Sign { get; private set; }

    public void ToFront()
    {
        if (Sign.Exists()) Sign.Node.SiblingIndex = int.MaxValue;
    }

    /// <summary>Takes the place of another ring, whose target stays above the veil.</summary>
    public void Replace(TutorialPointer other)
    {
        if (other.Lifts) before.AddRange([.. other.before, other.target]);
        other.Lifts = false;
    }

    public void Hide()
    {
        if (Lifts) PutBack();
        if (!Sign.Exists()) return;
        UIManager.Instance.removeElementFromLayer(Sign);
        Sign.DestroyNow();
    }

    /// <summary>Called once a frame.</summary>
    /// <returns>Seconds for which there has been no target.</returns>
    public double Follow()
    {
        if (!Lifts || !IsUsable(target))
        {
            // What is lifted would not be found, and the next one in a list may be another one by now.
            if (Lifts && target != null) PutBack();
            target = find();
        }
        // In a battle a window doesn't cover the fighters for us.
        var isSeen = IsUsable(target) && !(IsOptional && PopupManager.Instance.PopupsOpen);
        var seen = !isSeen ? null : Place is null ? new Vector3(MiddleOf((RectNode)target!.Node), 0) : Place();
        if (seen is not { } place)
        {
            Hide();
            return missing = IsOptional || PopupManager.Instance.PopupsOpen || TutorialManager.IsOnTheWay || ScreenManager.Instance.IsAnyLoading
                ? 0
                : missing + World.Current.Clock.RealDelta;
        }
        missing = 0;
        if (Lifts && UIUtils.hasPressed() && ++taps == MostTaps) PutBack();
        if (Lifts && taps < MostTaps) TutorialManager.Instance.VeilObject(target);
        if (!Sign.Exists()) Sign = TutorialFactory.Show(IsRing ? "TutorialPointerCircles" : "TutorialPointerArrowDown");
        Sign.Node.Position = place + new Vector3(0, Above * Sign.Node.WorldScale.Y, 0);
        if (Sign.FindBelow("Hand").Exists(out var hand)) Lay((RectNode)hand.Node);
        return 0;
    }

    /// <summary>Of what its list still shows.</summary>
    private static Vector2 MiddleOf(RectNode target)
    {
        var area = target.WorldRect;
        return target.Owner.GetAbove<ScrollView>().Exists(out var list)
            ? (Vector2.Max(area.Min, list.RectNode.WorldRect.Min) + Vector2.Min(area.Max, list.RectNode.WorldRect.Max)) / 2
            : area.Center;
    }

    private void PutBack()
    {
        foreach (var thing in before.Append(target)) TutorialManager.Instance.Release(thing);
        before.Clear();
    }

    /// <summary>The hand comes from the side, so that one can still read what it points at, and never from outside of the window.</summary>
    private void Lay(RectNode hand)
    {
        var scale = Sign!.Node.WorldScale.X;
        var half = Place is null ? HalfOf((RectNode)target!.Node, scale) : 0;
        var room = (World.Current.Window.Size.X - Sign.Node.Position.X) / scale;
        var side = half + hand.Rect.Width > room ? -1 : 1;
        hand.LocalScale = new Vector3(side, 1, 1);
        hand.AnchoredPosition = new Vector2(side * (half + hand.Rect.Width / 2),
            Math.Max(-hand.Rect.Height / 2, hand.Rect.Height / 2 - Sign.Node.Position.Y / scale));
    }

    /// <summary>What is written at its foot or below it counts as well.</summary>
    private static float HalfOf(RectNode target, float scale)
    {
        var area = target.WorldRect;
        var half = area.Width / 2 - Fingertip * scale;
        foreach (var name in target.Owner.GetAllBelow<TextView>())
            if (name.Text.Length > 0 && name.RectNode.WorldRect.Center.Y < area.Center.Y - area.Height / 4)
                half = MathF.Max(half, name.RectNode.WorldRect.Width / 2);
        return Math.Clamp(half / scale, 0, FarthestHand);
    }

    /// <summary>It is seen, nothing lies over it, and its place is not on the way in or out.</summary>
    private static bool IsUsable(SceneObject? thing)
    {
        if (!thing.Exists() || !thing.ActiveInTree || UIUtils.getAlpha(thing) == 0) return false;
        var home = TutorialManager.Instance.HomeOf(thing);
        for (var node = home.Node; node != null; node = node.Parent)
            if (node.Owner.Get<AlphaGroup>().Exists(out var group) && group.Alpha == 0) return false;
        return !home.GetAbove<UIBase>().Exists(out var place) || place.Loaded && !UIManager.Instance.isCovered(place);
    }
}
