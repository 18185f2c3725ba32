namespace Stonewake.Game.Ui;

/// <summary>Elements that hang over things of the scene: life bars, damage, effects.</summary>
public sealed partial class UIManager
{
    public enum eUICanvas { E_NORMAL_CANVAS, E_OVER_TEXTURE_CANVAS, E_ORTHO_OVER_TEXTURE_CANVAS, E_COUNT }

    private readonly SceneCanvas?[] mCanvases = new SceneCanvas?[(int)eUICanvas.E_COUNT];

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
