using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tutorial;

/// <summary>An element above the veil. A gap of its size stays where it belongs, so nothing moves up, and it goes along with its old parent.</summary>
public sealed class VeilData
{
    private readonly (Vector2 Min, Vector2 Max, Vector2 Size, Vector2 Position) placement;
    private readonly RectNode gap = null!, holder = null!;
    private readonly bool isLifted;

    public VeilData(SceneObject thing)
    {
        GO = thing;
        if (UIManager.Instance.getLayer(thing, out _) || thing.Node is not RectNode own || own.Parent is not RectNode parent) return;
        isLifted = true;
        placement = (own.AnchorMin, own.AnchorMax, own.SizeDelta, own.AnchoredPosition);
        var (size, isPlaced) = (own.Rect.Size, parent.Owner.Get<LayoutGroup>().Exists() && !thing.Get<IgnoreLayout>().Exists());
        gap = (RectNode)new SceneObject("Gap", parent, rect: true).Node;
        (gap.AnchorMin, gap.AnchorMax, gap.Pivot, gap.AnchoredPosition) = (own.AnchorMin, own.AnchorMax, own.Pivot, own.AnchoredPosition);
        gap.SetSize(size);
        if (!isPlaced) gap.Owner.Add<IgnoreLayout>();
        gap.SiblingIndex = own.SiblingIndex;

        holder = (RectNode)new SceneObject("Lifted", rect: true).Node;
        UIManager.Instance.addElementToLayer(holder.Owner, UIManager.eUILayer.E_TUTORIAL_UI, keepTransform: false);
        holder.Pivot = parent.Pivot;
        holder.SetSize(parent.Rect.Size);
        own.SetParent(holder, keepWorld: false);
        if (isPlaced)
        {
            own.AnchorMin = own.AnchorMax = new Vector2(0.5f);
            own.SetSize(size);
            own.LocalPosition = gap.LocalPosition;
        }
        Follow();
    }

    public SceneObject GO { get; }

    /// <summary>The place to which it belongs.</summary>
    public SceneObject? Home => isLifted && gap.Exists() ? gap.Owner : null;

    /// <summary>What belongs to a screen that has gone goes too.</summary>
    public void Follow()
    {
        if (!isLifted || !GO.Exists()) return;
        if (!gap.Exists())
        {
            PutBack();
            return;
        }
        // The window may get another shape meanwhile.
        holder.SetSize(((RectNode)gap.Parent!).Rect.Size);
        holder.Position = gap.Parent.Position;
        holder.LocalScale = gap.Parent.WorldScale / holder.Parent!.WorldScale;
    }

    public void PutBack()
    {
        if (!isLifted) return;
        if (gap.Exists() && GO.Exists())
        {
            var own = (RectNode)GO.Node;
            own.SetParent(gap.Parent, keepWorld: false);
            (own.AnchorMin, own.AnchorMax, own.SizeDelta, own.AnchoredPosition) = placement;
            own.SiblingIndex = gap.SiblingIndex;
            gap.Owner.DestroyNow();
        }
        if (!holder.Exists()) return;
        UIManager.Instance.removeElementFromLayer(holder.Owner);
        holder.Owner.DestroyNow();
    }
}
