using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Lifts the models of a screen or popup in front of everything, which grows dark, and puts them back. It can also flash white.</summary>
public sealed class CreatureCanvas3DExtractFX : Component
{
    public enum eState { E_IDLE, E_FORWARD, E_BACKWARD }

    private const float OFFSET = 200, SCALE = 1.5f, ALPHA = 0.9f, TIME = 0.2f, TIME_FLASH = 0.05f;
    private const IEaseFunction.eType Evenly = IEaseFunction.eType.E_LINEAL;

    /// <summary>A picture or its touch surface, and where it belongs.</summary>
    private sealed record TTuple(SceneObject Src, Node Parent)
    {
        public bool Done { get; set; }
    }

    private List<TTuple> mList = [];
    private SceneObject? mGOBackground, mGOFlash;
    private VisualFXManager? mFXs, mFlashFX;

    public eState mState { get; private set; }

    private UIBase? Ui => Owner.GetAbove<UIBase>();
    private Node? Container => Ui.Exists(out var ui) ? ui.Node.Parent : null;

    /// <summary>Of the popup or screen around a canvas, if it has such an effect.</summary>
    public static void GatherAbove(SceneObject canvas)
    {
        if (canvas.GetAbove<UIBase>().Exists(out var ui) && ui.Get<CreatureCanvas3DExtractFX>().Exists(out var effect)) effect.configure();
    }

    /// <summary>Finds what can be lifted.</summary>
    public void configure()
    {
        if (mGOBackground != null) return;
        var pictures = Owner.GetAllBelow<ICanvas3D>(inactive: false)
            .Select(static canvas => canvas.RectTransformArea)
            .Where(static quad => quad != null)
            .Select(static quad => quad!.Owner);
        var surfaces = Owner.GetAllBelow<TactileController>(inactive: false).Select(static touch => touch.Owner);
        mList = [.. pictures.Concat(surfaces)
            .Distinct()
            .Where(static thing => thing.Node.Parent != null)
            .Select(static thing => new TTuple(thing, thing.Node.Parent!))];
    }

    public void __putOnFront()
    {
        if (mGOBackground != null || mFXs is not null || Container == null) return;
        mFXs = new VisualFXManager();
        mState = eState.E_FORWARD;
        var before = Container!.Children.Count;
        foreach (var lifted in mList) Lift(lifted, Container);
        mGOBackground = Sheet("Background", Colour.Black);
        mGOBackground.Node.SiblingIndex = before;
        mFXs.addAlpha(mGOBackground, TIME, 0, Evenly, false, false, 0, ALPHA);
    }

    public void __beginRestore()
    {
        if (mGOBackground == null || mFXs is not null) return;
        mFXs = new VisualFXManager();
        mState = eState.E_BACKWARD;
        foreach (var lifted in mList)
            if (lifted.Done && lifted.Src != null) Move(lifted.Src, 1, OFFSET);
        mFXs.addAlpha(mGOBackground, TIME, 0, Evenly, false, false, ALPHA, 0);
    }

    public void __flash()
    {
        if (mGOFlash != null || Container == null) return;
        mGOFlash = Sheet("Flash", Colour.White);
        mFlashFX = new VisualFXManager();
        mFlashFX.addAlpha(mGOFlash, TIME_FLASH, 0, Evenly, false, false, 0, 1);
        mFlashFX.addAlpha(mGOFlash, TIME_FLASH, TIME_FLASH, Evenly, false, false, 1, 0);
    }

    protected override void OnFrame()
    {
        mFXs?.update();
        if (mFXs is { Updating: false })
        {
            mFXs = null;
            if (mState == eState.E_BACKWARD) __endRestore();
            mState = eState.E_IDLE;
        }
        mFlashFX?.update();
        if (mFlashFX is not { Updating: false }) return;
        mFlashFX = null;
        if (mGOFlash != null) mGOFlash.DestroyNow();
    }

    /// <summary>What was lifted stands outside its screen and would outlive it.</summary>
    protected override void OnDestroyed()
    {
        __endRestore();
        if (mGOFlash != null) mGOFlash.DestroyNow();
    }

    private void __endRestore()
    {
        foreach (var lifted in mList)
        {
            if (lifted.Done && lifted.Src != null && lifted.Parent != null) lifted.Src.Node.SetParent(lifted.Parent, keepWorld: true);
            lifted.Done = false;
        }
        if (mGOBackground != null) mGOBackground.DestroyNow();
    }

    private void Lift(TTuple lifted, Node container)
    {
        if (lifted.Done || lifted.Src == null) return;
        lifted.Src.Node.SetParent(container, keepWorld: true);
        lifted.Done = true;
        Move(lifted.Src, SCALE, -OFFSET);
    }

    private void Move(SceneObject thing, float scale, float way)
    {
        mFXs!.addScale(thing, TIME, 0, Evenly, false, false, new Vector3(scale));
        mFXs.addMovementOffset(thing, TIME, 0, Evenly, false, false, new Vector3(0, way, 0));
    }

    /// <summary>Covers everything.</summary>
    private SceneObject Sheet(string name, Colour colour)
    {
        var sheet = new SceneObject(name, Container, rect: true) { Layer = Owner.Layer };
        var rect = (RectNode)sheet.Node;
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition) = (Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        sheet.Add<ImageView>().Colour = colour;
        sheet.Add<AlphaGroup>().Alpha = 0;
        return sheet;
    }
}
