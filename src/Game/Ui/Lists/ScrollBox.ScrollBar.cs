using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Lists;

/// <summary>A bar that is seen while the content moves.</summary>
public sealed partial class ScrollBox
{
    private const float BarFadeTime = 0.2f;

    private readonly VisualFXManager mBarFXs = new();
    private ScrollBar? mScrollBar;
    private float mBarPlace;

    public bool IsScrollbarActive() => mScrollBar.Exists() && mScrollBar.Owner.ActiveSelf;

    public void AddScrollBarListener(Action<float> listener)
    {
        if (mScrollBar.Exists()) mScrollBar.Changed += listener;
    }

    public void RemoveScrollBarListener(Action<float> listener)
    {
        if (mScrollBar.Exists()) mScrollBar.Changed -= listener;
    }

    public void tintScrollBars(Colour colour)
    {
        if (mScrollBar.Exists()) mScrollBar.Owner.GetAllBelow<ImageView>().ForEach(image => image.Colour = colour);
    }

    /// <summary>How thick the bar is.</summary>
    public void resizeScrollBars(float size)
    {
        if (!mScrollBar.Exists()) return;
        var rect = mScrollBar.RectNode;
        rect.SizeDelta = IsVertical ? rect.SizeDelta with { X = size } : rect.SizeDelta with { Y = size };
    }

    private void CreateScrollBar()
    {
        mScrollBar = Node.Make<ScrollBar>(IsVertical ? "UI/Prefabs/Form/ScrollbarVertical" : "UI/Prefabs/Form/ScrollbarHorizontal");
        mScrollBar.View = view;
        UIUtils.setAlpha(mScrollBar.Owner, 0);
    }

    private void StepScrollBar()
    {
        if (mScrollBar == null) return;
        var place = Along(Content.AnchoredPosition);
        // A list that has become so short that it fits jumps to its start, and needs no bar for that.
        if (Free > 0 && MathF.Abs(place - mBarPlace) > 0.1f)
        {
            mBarPlace = place;
            mBarFXs.clear();
            UIUtils.setAlpha(mScrollBar.Owner, 1);
        }
        else if (!mBarFXs.hasFXs() && UIUtils.getAlpha(mScrollBar.Owner) > 0)
            mBarFXs.addAlpha(mScrollBar.Owner, BarFadeTime, 0, IEaseFunction.eType.E_LINEAL, false, false, 0);
        mBarFXs.update();
        // While it isn't seen, a press is meant for what lies below.
        mScrollBar.Owner.GetOrAdd<AlphaGroup>().BlocksTouches = UIUtils.getAlpha(mScrollBar.Owner) > 0;
    }
}
