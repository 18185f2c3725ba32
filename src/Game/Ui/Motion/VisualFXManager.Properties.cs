using Stonewake.Engine.Ui;
using static Stonewake.Game.Ui.Motion.IVisualFX.eVisualFXType;

namespace Stonewake.Game.Ui.Motion;

/// <summary>How each property is read and written.</summary>
public sealed partial class VisualFXManager
{
    /// <summary>Starts the offset movement at this place in the list anew, from where the target stands.</summary>
    public void changeMovementOffset(int index, SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop, bool setInitialValueWhenRestart, Vector3 offsets, ICrono.eType type = ICrono.eType.E_FIXED)
    {
        if ((uint)index >= (uint)mVisualFXs.Count || mVisualFXs[index].Type != E_MOVEMENT_OFFSET) return;
        addMovementOffset(parent, time, delay, function, loop, setInitialValueWhenRestart, offsets, type);
        mVisualFXs[index] = mVisualFXs[^1];
        mVisualFXs.RemoveAt(mVisualFXs.Count - 1);
    }

    /// <summary>For the materials of this name, or "ALL", on the target and below it.</summary>
    public void addMaterialProperty(SceneObject? parent, string name, float time, float delay, IEaseFunction.eType function, bool loop, bool setInitialValueWhenRestart, float from, float to, string property, ICrono.eType type = ICrono.eType.E_FIXED, SurfaceMaterial? onlyMaterial = null)
    {
        var chosen = MaterialsOf(parent, onlyMaterial).FindAll(material => name == "ALL" || material.Name == name);
        Paint(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_MATERIAL_PROPERTY, name, share =>
            chosen.ForEach(material => material.Set(property, Math.Clamp(share * to + (1 - share) * from, 0, 1))));
    }

    /// <summary>Each material from the value that it has.</summary>
    public void addMaterialProperty(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop, bool setInitialValueWhenRestart, float to, string property, ICrono.eType type = ICrono.eType.E_FIXED, SurfaceMaterial? onlyMaterial = null)
    {
        var starts = MaterialsOf(parent, onlyMaterial).FindAll(material => material.Has(property)).ConvertAll(material => (material, From: material.Float(property)));
        Paint(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_MATERIAL_PROPERTY, "", share =>
            starts.ForEach(start => start.material.Set(property, Math.Clamp(share * to + (1 - share) * start.From, 0, 1))));
    }

    public void addMaterialColorProperty(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop, bool setInitialValueWhenRestart, Colour from, Colour to, string property, ICrono.eType type = ICrono.eType.E_FIXED, SurfaceMaterial? onlyMaterial = null)
    {
        var materials = MaterialsOf(parent, onlyMaterial);
        Paint(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_MATERIAL_COLOR_PROPERTY, "", share =>
            materials.ForEach(material => material.Set(property, share * to.ToVector() + (1 - share) * from.ToVector())));
    }

    public void addMaterialColorProperty(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop, bool setInitialValueWhenRestart, Colour to, string property, ICrono.eType type = ICrono.eType.E_FIXED, SurfaceMaterial? onlyMaterial = null)
    {
        var starts = MaterialsOf(parent, onlyMaterial).FindAll(material => material.Has(property)).ConvertAll(material => (material, From: material.Vector(property)));
        Paint(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_MATERIAL_COLOR_PROPERTY, "", share =>
            starts.ForEach(start => start.material.Set(property, share * to.ToVector() + (1 - share) * start.From)));
    }

    /// <summary>The width of an interface element.</summary>
    public void addWith(SceneObject? parent, float time, float delay, IEaseFunction.eType function, float widthFrom, float widthTo, ICrono.eType type = ICrono.eType.E_FIXED)
    {
        if (Rect(parent).Exists(out var rect))
            Add(new(parent, time, delay, function, false, false, type), E_FILL_AMOUNT, () => Four(rect.SizeDelta.X), width => rect.SizeDelta = rect.SizeDelta with { X = width.X }, Four(widthFrom), Four(widthTo));
    }

    private void Move(FXTiming timing, Vector3? from, Vector3 to, bool local) =>
        Add(timing, E_MOVEMENT, () => Place(timing.Target!.Node, local), place => Put(timing.Target!.Node, local, place), Four(from), Four(to));

    private void MoveRT(FXTiming timing, Vector3? from, Vector3 to, bool local)
    {
        if (!local) Move(timing, from, to, local);
        else if (Rect(timing.Target).Exists(out var rect)) Add(timing, E_MOVEMENT, () => Four(rect.AnchoredPosition), place => rect.AnchoredPosition = Two(place), Four(from), Four(to));
    }

    private void OffsetRT(FXTiming timing, Vector3 offsets)
    {
        if (Rect(timing.Target).Exists(out var rect))
            Add(new IVisualFX(E_MOVEMENT_OFFSET, () => Four(rect.AnchoredPosition), place => rect.AnchoredPosition = Two(place), (start, share) => start + Four(offsets) * share), timing);
    }

    private void Wave(FXTiming timing, Vector3? from, Vector3 to, float amplitude, float height, bool local)
    {
        if (!timing.Target.Exists()) return;
        var start = from ?? Three(Place(timing.Target.Node, local));
        AddPath(timing, E_MOVEMENT, local, (_, share) =>
        {
            var place = Vector3.Lerp(start, to, Math.Clamp(share, 0, 1));
            var side = new Vector3(place.Y, -place.X, place.Z);
            return side.Length() < 0.00001f ? place : place + Vector3.Normalize(side) * MathF.Sin(share * amplitude) * height;
        });
    }

    private void Follow(FXTiming timing, BezierSpline spline)
    {
        if (!timing.Target.Exists()) return;
        var node = timing.Target.Node;
        Add(new IVisualFX(E_MOVEMENT_BEZIER_SPLINE, () => Place(node, true), place =>
        {
            node.LocalPosition = Three(place);
            node.LookAt(Vector3.Zero);
        }, (_, share) => Four(spline.GetPoint(share))), timing);
    }

    private void Scale(FXTiming timing, Vector3? from, Vector3 to) =>
        Add(timing, E_SCALE, () => Four(timing.Target!.Node.LocalScale), scale => timing.Target!.Node.LocalScale = Three(scale), Four(from), Four(to));

    private void Turn(FXTiming timing, Vector3? from, Vector3 to, bool shortest)
    {
        if (!timing.Target.Exists()) return;
        var node = timing.Target.Node;
        var start = from ?? node.LocalAngles;
        if (shortest) to = start + new Vector3(Short(to.X - start.X), Short(to.Y - start.Y), Short(to.Z - start.Z));
        Add(timing, E_ROTATION, () => Four(node.LocalAngles), angles => node.LocalAngles = Three(angles), Four(start), Four(to));
    }

    private static float Short(float way) => way - 360 * MathF.Round(way / 360);

    private void Resize(FXTiming timing, Vector2? from, Vector2 to)
    {
        if (Rect(timing.Target).Exists(out var rect))
            Add(timing, E_SIZE_DELTA, () => Four(rect.SizeDelta), size => rect.SizeDelta = Two(size), from is { } start ? Four(start) : null, Four(to));
    }

    private void Fill(FXTiming timing, float? from, float to)
    {
        if (Find<ImageView>(timing).Exists(out var image))
            Add(timing, E_FILL_AMOUNT, () => Four(image.FillAmount), fill => image.FillAmount = fill.X, Four(from), Four(to));
    }

    private void Window(FXTiming timing, Vector2 offsets)
    {
        if (Find<TextureView>(timing).Exists(out var raw))
            Add(timing, E_TEXTURE_ANIMATE_UVS, () => Four(raw.Window.Min), place => raw.Window = raw.Window with { X = place.X, Y = place.Y }, Vector4.Zero, Four(offsets));
    }

    private void Fade(FXTiming timing, float? from, float to) =>
        Add(timing, E_ALPHA, () => Four(UIUtils.getAlpha(timing.Target)), alpha => UIUtils.setAlpha(timing.Target, Math.Clamp(alpha.X, 0, 1)), Four(from), Four(to));

    private void Scroll(FXTiming timing)
    {
        if (Find<ScrollBox>(timing).Exists(out var box))
            Add(timing, E_SCROLL, () => Four(box.ScrollPosition), place => box.ScrollPosition = Math.Clamp(place.X, 0, 1), Vector4.Zero, Four(1));
    }

    private void Shine(FXTiming timing, Colour? from, Colour to)
    {
        if (Find<LightSource>(timing).Exists(out var light))
            Add(timing, E_LIGHT_COLOR, () => light.Colour.ToVector(), colour => light.Colour = Colour.FromVector(colour), from?.ToVector(), to.ToVector());
    }

    private void Brighten(FXTiming timing, float? from, float to)
    {
        if (Find<LightSource>(timing).Exists(out var light))
            Add(timing, E_LIGHT_INTENSITY, () => Four(light.Intensity), intensity => light.Intensity = intensity.X, Four(from), Four(to));
    }

    private void Dye(FXTiming timing, Colour? from, Colour to)
    {
        if (Find<MeshView>(timing).Exists(out var view) && view.Material.Exists(out var material))
            Add(timing, E_MESH_RENDERER_COLOR, () => material.Has("_Color") ? material.Vector("_Color") : Vector4.One, colour => material.Set("_Color", colour), from?.ToVector(), to.ToVector());
    }

    /// <summary>Materials keep what they have when such a change is reset.</summary>
    private void Paint(FXTiming timing, IVisualFX.eVisualFXType type, string name, Action<float> paint) =>
        Add(new IVisualFX(type, null, share => paint(share.X), static (_, share) => Four(share)) { MaterialName = name }, timing);

    private static List<SurfaceMaterial> MaterialsOf(SceneObject? parent, SurfaceMaterial? only) =>
        only.Exists() ? [only] : !parent.Exists() ? [] : [.. parent.GetAllBelow<SurfaceView>().Where(static view => view is MeshView or SkinnedMeshView).SelectMany(static view => view.Materials)];

    private static RectNode? Rect(SceneObject? target) => target.Exists() ? target.Node as RectNode : null;
    private static T? Find<T>(FXTiming timing) where T : Component => timing.Target.Exists() ? timing.Target.Get<T>() : null;
    private static Vector4? Four(Vector3? v) => v is { } value ? new Vector4(value, 0) : null;
    private static Vector4? Four(float? v) => v is { } value ? new Vector4(value, 0, 0, 0) : null;
}
