using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>What nearly every screen does with its objects.</summary>
public static partial class UIUtils
{
    public enum eScreenAspectRationType { E_2_1, E_4_3, E_16_9 }

    private static readonly PerWorld<bool> touches3D = new(static () => true);

    /// <summary>The pointer went down in this frame.</summary>
    public static bool hasPressed() => InputState.Current.WentDown;
    public static bool hasReleased() => InputState.Current.WentUp;

    /// <summary>The front interface object under the pointer.</summary>
    public static SceneObject? getUnderMouseUIGO() => PointerRouter.Current.Under;
    public static SceneObject? getTouchedUIGO() => hasPressed() ? PointerRouter.Current.Under : null;
    public static SceneObject? getUntouchedUIGO() => hasReleased() ? PointerRouter.Current.Under : null;

    /// <summary>The second one is the first one itself or stands above it.</summary>
    public static bool is1stChildOf2nd(SceneObject? first, SceneObject? second)
    {
        if (second.Exists())
            for (var node = first.Exists() ? first.Node : null; node != null; node = node.Parent)
                if (node.Owner == second) return true;
        return false;
    }

    /// <summary>Whether the town's buildings take touches.</summary>
    public static void setTouchesEnabledForCanvas3D(bool enabled) => touches3D.Value = enabled;
    public static bool getTouchesEnabledForCanvas3D() => touches3D.Value;

    /// <summary>Hides an interface object without switching it off.</summary>
    public static void setGOVisible(SceneObject? target, bool visible, bool interactable)
    {
        if (target == null || target.Node is not RectNode) return;
        var group = target.GetOrAdd<AlphaGroup>();
        group.Alpha = visible ? 1 : 0;
        group.Interactable = group.BlocksTouches = interactable;
    }

    public static void setGOVisible(SceneObject? target, bool visible) => setGOVisible(target, visible, visible);

    /// <summary>Switches a part on or off that its template may lack.</summary>
    public static void setActive(SceneObject? target, bool active)
    {
        if (target.Exists()) target.SetActive(active);
    }

    public static void setUsable(Selectable? control, bool usable)
    {
        if (control.Exists()) control.Interactable = usable;
    }

    /// <summary>Of an interface object, or of what shows an object in the scene.</summary>
    public static float getAlpha(SceneObject? target)
    {
        if (target == null) return 0;
        if (target.Get<AlphaGroup>().Exists(out var group)) return group.Alpha;
        if (target.Get<SpriteView>().Exists(out var sprite)) return sprite.Colour.A;
        if (target.Get<SurfaceView>().Exists(out var view)) return view.Material.Exists(out var material) ? material.Colour("_Color").A : 0;
        return target.Node is RectNode ? 1 : 0;
    }

    public static void setAlpha(SceneObject? target, float alpha)
    {
        if (target == null) return;
        if (target.Node is RectNode) target.GetOrAdd<AlphaGroup>().Alpha = alpha;
        else if (target.Get<SpriteView>().Exists(out var sprite)) sprite.Colour = sprite.Colour.WithAlpha(alpha);
        else if (target.Get<SurfaceView>().Exists(out var view) && view.Material.Exists(out var material))
            material.Set("_Color", material.Colour("_Color").WithAlpha(alpha));
    }

    public static void setLayer(SceneObject? target, string layerName) => ZephraUtils.SetLayer(target, Layers.Number(layerName));

    public static eScreenAspectRationType screenAspectRationType() => (World.Current.Window.Size.X / World.Current.Window.Size.Y) switch
    {
        >= 1.9f => eScreenAspectRationType.E_2_1,
        >= 1.5f => eScreenAspectRationType.E_16_9,
        _ => eScreenAspectRationType.E_4_3,
    };

    /// <summary>Shows a picture in its own shape and as high as the element is now. One that does not exist changes nothing.</summary>
    public static void loadRawImageKeepingHeightAR(SceneObject? container, string path) => Load(container, path, AsHigh);
    public static void loadRawImageKeepingHeightAR(SceneObject? container, Texture texture) => Put(container, texture, AsHigh);
    public static void loadRawImageKeepingHeightAR(SceneObject? container, Sprite sprite) => Put(container, sprite, AsHigh);

    /// <summary>The same, but never wider than the element is now.</summary>
    public static void loadRawImageKeepingWidthAR(SceneObject? container, string path) =>
        Load(container, path, static (own, room) => own * MathF.Min(room.X / own.X, room.Y / own.Y));

    public static void uiTrigger(string name)
    {
        ScreenManager.Instance.uiTrigger(name);
        PopupManager.Instance.uiTrigger(name);
    }

    public static void stopUITrigger(string name)
    {
        ScreenManager.Instance.stopUITrigger(name);
        PopupManager.Instance.stopUITrigger(name);
    }

    /// <summary>Starts the effects of this name on an object and on everything active below it.</summary>
    public static void uiTrigger(string name, SceneObject target) => target.GetAllBelow<IUIFXTrigger>(inactive: false).ForEach(fx => fx.execute(name));

    public static void uiTrigger(string name, SceneObject target, float timeOverride) =>
        target.GetAllBelow<IUIFXTrigger>(inactive: false).ForEach(fx => fx.execute(timeOverride, name));

    private static Vector2 AsHigh(Vector2 own, Vector2 room) => own * (room.Y / own.Y);

    private static void Load(SceneObject? container, string path, Func<Vector2, Vector2, Vector2> fit)
    {
        if (container == null) return;
        if (container.Get<TextureView>() != null) Put(container, World.Current.Assets.Load<Texture>(path), fit);
        else Put(container, World.Current.Assets.Load<Sprite>(path), fit);
    }

    private static void Put(SceneObject? container, Texture? texture, Func<Vector2, Vector2, Vector2> fit)
    {
        if (container == null || texture == null || !container.Get<TextureView>().Exists(out var view)) return;
        view.Texture = texture;
        view.RectNode.SetSize(fit(new Vector2(texture.Width, texture.Height), view.RectNode.Rect.Size));
    }

    private static void Put(SceneObject? container, Sprite? sprite, Func<Vector2, Vector2, Vector2> fit)
    {
        if (container == null || sprite == null || !container.Get<ImageView>().Exists(out var view)) return;
        view.Sprite = sprite;
        view.RectNode.SetSize(fit(sprite.Area.Size, view.RectNode.Rect.Size));
    }
}
