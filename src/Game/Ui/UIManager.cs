using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>The layers of the interface, from the background to the debug tools, and what stands on them.</summary>
public sealed partial class UIManager
{
    public enum eUILayer
    {
        E_BACKGROUND,
        /// <summary>Screens and popups.</summary>
        E_NORMAL_UI,
        /// <summary>What lies over them without being one of them.</summary>
        E_FRONT_UI,
        E_BLOCKER_UI,
        E_TOOLTIP_UI,
        E_TUTORIAL_UI,
        E_TRANSITION_UI,
        E_SYSTEM_MESSAGES_UI,
        E_DEBUG_UI,
        E_COUNT,
    }

    /// <summary>A canvas as large as the window and its elements in the order in which they came.</summary>
    private sealed class Layer(SceneObject canvas)
    {
        public readonly SceneObject Canvas = canvas;
        public readonly List<SceneObject> Elements = [];
    }

    public static Vector2 REFERENCE_RESOLUTION { get => UiCanvas.ReferenceSize; set => UiCanvas.ReferenceSize = value; }

    private static readonly eUILayer[] BackLayers = [eUILayer.E_SYSTEM_MESSAGES_UI, eUILayer.E_FRONT_UI, eUILayer.E_NORMAL_UI];

    private readonly Layer?[] mLayers = new Layer?[(int)eUILayer.E_COUNT];

    public UIManager() => TranslationsManager.Instance.Changed += translate;

    public static UIManager Instance => SingletonManager.Get<UIManager>();

    public SceneObject? getCanvasFromLayer(eUILayer layer) => mLayers[(int)layer]?.Canvas;
    public void ensureTutorialAndBackgroundLayersExist() => Open(eUILayer.E_TUTORIAL_UI);

    /// <summary>Size of the normal layer in pixels.</summary>
    public Vector3 UICanvasResolution =>
        getCanvasFromLayer(eUILayer.E_NORMAL_UI).Exists(out var canvas) ? new Vector3(((RectNode)canvas.Node).WorldRect.Size, 0) : default;

    internal Node openLayer(eUILayer layer) => Open(layer).Canvas.Node;

    /// <summary>Puts an element on top of a layer, where it stands in the world or where its template places it.</summary>
    public void addElementToLayer(SceneObject element, eUILayer layer, bool keepTransform)
    {
        var open = Open(layer);
        open.Elements.Add(element);
        element.Node.SetParent(open.Canvas.Node, keepTransform);
        RefreshViews();
    }

    /// <summary>The element itself is left to whoever asks.</summary>
    public void removeElementFromLayer(SceneObject element)
    {
        if (Find(element) is { } layer)
        {
            mLayers[(int)layer]!.Elements.Remove(element);
            if (mLayers[(int)layer]!.Elements.Count == 0 && layer is not (eUILayer.E_BACKGROUND or eUILayer.E_TUTORIAL_UI))
                mLayers[(int)layer]!.Canvas.SetActive(false);
        }
        RefreshViews();
    }

    public bool getLayer(SceneObject? element, out eUILayer layer)
    {
        var found = Find(element);
        layer = found ?? eUILayer.E_BACKGROUND;
        return found is not null;
    }

    public void moveElementUpInLayer(SceneObject element, eUILayer layer, int times = 1) => MoveTo(element, layer, element.Node.SiblingIndex + times);

    public void moveElementDownInLayer(SceneObject element, eUILayer layer, bool toBottom) =>
        MoveTo(element, layer, toBottom ? 0 : element.Node.SiblingIndex - 1);

    public void exchangeElements(SceneObject element, eUILayer source, eUILayer destination)
    {
        if (Find(element) != source) return;
        removeElementFromLayer(element);
        addElementToLayer(element, destination, keepTransform: false);
    }

    /// <summary>Brings everything to the language that is spoken now.</summary>
    public void translate()
    {
        foreach (var element in Elements())
        {
            if (element.Get<UIBase>().Exists(out var open)) open.translate();
            element.GetAllBelow<Translator>(inactive: false).ForEach(static label => label.translate());
        }
        TooltipManager.Instance.translate();
        if (GameSessionManager.SharedInstance.IsLogged()) ManagerEvents.getThis().reAsk();
    }

    /// <summary>Pictures that cameras have drawn are gone when the game comes back to the foreground.</summary>
    public void recreateRenderTextures()
    {
        foreach (var element in Elements()) element.GetAllBelow<ICanvas3D>().ForEach(static view => view.recreateRenderTexture());
    }

    private IEnumerable<SceneObject> Elements() =>
        mLayers.Where(static layer => layer is not null).SelectMany(static layer => layer!.Elements.ToArray()).Where(static element => element.Exists());

    private eUILayer? Find(SceneObject? element)
    {
        var index = Array.FindIndex(mLayers, layer => layer is not null && layer.Elements.Exists(other => ReferenceEquals(other, element)));
        return index < 0 ? null : (eUILayer)index;
    }

    private Layer Open(eUILayer layer)
    {
        if (mLayers[(int)layer] is { } known)
        {
            known.Canvas.SetActive(true);
            return known;
        }
        var canvas = new SceneObject("Canvas" + layer, rect: true);
        World.Current.Scenes.Keep(canvas);
        canvas.Add<UiCanvas>().SortOrder = (int)layer;
        return mLayers[(int)layer] = new Layer(canvas);
    }

    private void MoveTo(SceneObject element, eUILayer layer, int index)
    {
        if (Find(element) == layer) element.Node.SiblingIndex = index;
        RefreshViews();
    }

    /// <summary>Only the front screen or popup of the normal layer shows its models.</summary>
    private void RefreshViews()
    {
        var top = Top(eUILayer.E_NORMAL_UI);
        foreach (var element in OpenIn(eUILayer.E_NORMAL_UI).ToArray())
        {
            element.canvasEnabled(element == top);
            element.Owner.GetAllBelow<Canvas3D>().ForEach(view => view.Enabled = element == top);
        }
    }
}
