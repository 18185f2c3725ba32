using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>Elements that hang over things of the scene: life bars, damage, effects.</summary>
public sealed partial class UIManager
{
    public enum eUICanvas { E_NORMAL_CANVAS, E_OVER_TEXTURE_CANVAS, E_ORTHO_OVER_TEXTURE_CANVAS, E_COUNT }

    private const string TextLayer = "Text Rendering";
    private const float TextDistance = 50;

    private readonly SceneCanvas?[] mCanvases = new SceneCanvas?[(int)eUICanvas.E_COUNT];

    /// <summary>What is left of their size and height over the scene. Small battles on a table have small ones.</summary>
    public float ARCanvasMultiplier { get; set; } = 1;

    /// <summary>On which a single text can be shown to a camera of its own. The camera rests until somebody lets it draw.</summary>
    public static UiCanvas GetTextRenderCanvas()
    {
        if (ObjectSearch.FindAny<CameraStrokeRenderer>().Exists(out var known)) return known.Owner.GetAbove<UiCanvas>()!;
        var holder = new SceneObject("TextRendererCanvas", rect: true) { Layer = Layers.Number(TextLayer) };
        var canvas = holder.Add<UiCanvas>();
        canvas.IsInWorld = true;
        var camera = new SceneObject("TextRenderCamera", holder.Node) { Layer = holder.Layer }.Add<ViewCamera>();
        camera.ComponentEnabled = false;
        camera.Node.LocalPosition = new Vector3(0, 0, -TextDistance);
        (camera.IsOrthographic, camera.LayerMask, camera.Clear, camera.Background) = (true, Layers.Mask(TextLayer), ClearMode.Colour, Colour.Clear);
        camera.Owner.Add<CameraStrokeRenderer>();
        return canvas;
    }

    public void add2DElementToLayer(SceneObject element, SceneObject? followed,
        float yOffset, float absOffsetY, eUICanvas canvas = eUICanvas.E_NORMAL_CANVAS) =>
        (mCanvases[(int)canvas] ??= new SceneCanvas(canvas)).Add(element, followed, yOffset, absOffsetY);

    public void remove2DElementFromLayer(SceneObject element, eUICanvas canvas = eUICanvas.E_NORMAL_CANVAS)
    {
        if (mCanvases[(int)canvas] is not { } known || !known.Remove(element) || !known.IsEmpty || canvas == eUICanvas.E_NORMAL_CANVAS) return;
        known.Destroy();
        mCanvases[(int)canvas] = null;
    }

    /// <summary>All that hangs over things of the scene, for pictures without it.</summary>
    public void set2DElementsVisible(bool visible)
    {
        foreach (var canvas in mCanvases) canvas?.SetVisible(visible);
    }

    /// <summary>Puts the element where its object is seen now.</summary>
    public void update2DElement(SceneObject element)
    {
        foreach (var canvas in mCanvases) canvas?.Update(element);
    }

    public void setCameraFOVOfLayer(float angle, eUICanvas canvas)
    {
        if (canvas != eUICanvas.E_NORMAL_CANVAS && mCanvases[(int)canvas] is { } known) known.FieldOfView = angle;
    }

    /// <summary>Above 1 everything gets smaller.</summary>
    public void setCameraOrthoSizeMultiplierOfLayer(float multiplier, eUICanvas canvas)
    {
        if (canvas != eUICanvas.E_NORMAL_CANVAS && mCanvases[(int)canvas] is { } known) known.Zoom = multiplier;
    }
}
