using Stonewake.Engine.Ui;
using static Stonewake.Game.Ui.Motion.IVisualFX.eVisualFXType;

namespace Stonewake.Game.Ui.Motion;

/// <summary>How each property is read and written.</summary>
public sealed partial class VisualFXManager
{
    /// <summary>Starts the offset movement at this place in the list anew, from where the target stands.</summary>
    public void changeMovementOffset(int index, SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Vector3 offsets, ICrono.eType type = ICrono.eType.E_FIXED)
    {
        if ((uint)index >= (uint)mVisualFXs.Count || mVisualFXs[index].Type != E_MOVEMENT_OFFSET) return;
        addMovementOffset(parent, time, delay, function, loop, setInitialValueWhenRestart, offsets, type);
        mVisualFXs[index] = mVisualFXs[^1];
        mVisualFXs.RemoveAt(mVisualFXs.Count - 1);
    }

    /// <summary>For the materials of this name, or "ALL", on the target and below it.</summary>
    public void addMaterialProperty(SceneObject? parent, string name, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, float from, float to, string property, ICrono.eType type = ICrono.eType.E_FIXED, SurfaceMaterial? onlyMaterial = null)
    {
        var chosen = MaterialsOf(parent, onlyMaterial).FindAll(material => name == "ALL" || material.Name == name);
        Paint(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_MATERIAL_PROPERTY, name, share =>
            chosen.ForEach(material => material.Set(property, Math.Clamp(share * to + (1 - share) * from, 0, 1))));
    }

    /// <summary>Each material from the value that it has.</summary>
    public void addMaterialProperty(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, float to, string property, ICrono.eType type = ICrono.eType.E_FIXED, SurfaceMaterial? onlyMaterial = null)
    {
        var starts = MaterialsOf(parent, onlyMaterial)
            .FindAll(material => material.Has(property))
            .ConvertAll(material => (material, From: material.Float(property)));
        Paint(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_MATERIAL_PROPERTY, "", share =>
            starts.ForEach(start => start.material.Set(property, Math.Clamp(share * to + (1 - share) * start.From, 0, 1))));
    }

    public void addMaterialColorProperty(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop, bool setInitialValueWhenRestart,
        Colour from, Colour to, string property, ICrono.eType type = ICrono.eType.E_FIXED, SurfaceMaterial? onlyMaterial = null)
    {
        var materials = MaterialsOf(parent, onlyMaterial);
        Paint(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_MATERIAL_COLOR_PROPERTY, "", share =>
            materials.ForEach(material => material.Set(property, share * to.ToVector() + (1 - share) * from.ToVector())));
    }

    /// <summary>Each surface from the colour that the last of its materials has.</summary>
    public void addMaterialColorProperty(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Colour to, string property, ICrono.eType type = ICrono.eType.E_FIXED, SurfaceMaterial? onlyMaterial = null)
    {
        var surfaces = (onlyMaterial.Exists() ? [[onlyMaterial]] : SurfacesOf(parent).Select(static view => view.Materials))
            .Select(materials => materials.FindAll(material => material.Has(property))).Where(static materials => materials.Count > 0)
            .Select(materials => (Materials: materials, From: materials[^1].Vector(property))).ToList();
        Paint(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_MATERIAL_COLOR_PROPERTY, "", share =>
            surfaces.ForEach(surface => surface.Materials.ForEach(material => material.Set(property, share * to.ToVector() + (1 - share) * surface.From))));
    }

    /// <summary>The width of an interface element.</summary>
    public void addWith(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        float widthFrom, float widthTo, ICrono.eType type = ICrono.eType.E_FIXED)
    {
        if (Rect(parent).Exists(out var rect))
            Add(new(parent, time, delay, function, false, false, type), E_FILL_AMOUNT, () => Four(rect.SizeDelta.X),
                width => rect.SizeDelta = rect.SizeDelta with { X = width.X }, Four(widthFrom), Four(widthTo));
    }

    private void Move(FXTiming timing, Vector3? from, Vector3 to, bool local) =>
        Add(timing, E_MOVEMENT, () => Place(timing.Target!.Node, local), place => Put(timing.Target!.Node, local, place), Four(from), Four(to));

    private void MoveRT(FXTiming timing, Vector3? from, Vector3 to, bool local)
    {
        if (!local) Move(timing, from, to, local);
        else if (Rect(timing.Target).Exists(out var rect))
            Add(timing, E_MOVEMENT, () => Four(rect.AnchoredPosition), place => rect.AnchoredPosition = Two(place), Four(from), Four(to));
    }

    private void OffsetRT(FXTiming timing, Vector3 offsets)
    {
        if (Rect(timing.Target).Exists(out var rect))
            Add(new IVisualFX(E_MOVEMENT_OFFSET, () => Four(rect.AnchoredPosition),
                place => rect.AnchoredPosition = Two(place), (start, share) => start + Four(offsets) * share),
                timing);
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
        if (shortest) to = new Vector3(Near(start.X, to.X), Near(start.Y, to.Y), Near(start.Z, to.Z));
        Add(timing, E_ROTATION, () => Four(node.LocalAngles), angles => node.LocalAngles = Three(angles), Four(start), Four(to));
    }

    /// <summary>The same end, reached from the start by half a turn at most.</summary>
    private static float Near(float from, float to)
    {
        if (to < 0) to -= 360 * MathF.Floor(to / 360);
        return to - from > 180 ? to - 360 : from - to > 180 ? to + 360 : to;
    }

    private void Resize(FXTiming timing, Vector2? from, Vector2 to)
    {
        if (Rect(timing.Target).Exists(out var rect))
            Add(timing, E_SIZE_DELTA, () => Four(rect.SizeDelta), size => rect.SizeDelta = Two(size), from is { } start ? Four(start) : null, Four(to));
        else Idle(timing, E_SIZE_DELTA);
    }

    private void Fill(FXTiming timing, float? from, float to)
    {
        if (timing.Target.Exists() && timing.Target.Get<ImageView>().Exists(out var image))
            Add(timing, E_FILL_AMOUNT, () => Four(image.FillAmount), fill => image.FillAmount = fill.X, Four(from), Four(to));
    }

    private void Window(FXTiming timing, Vector2 offsets)
    {
        if (timing.Target.Exists() && timing.Target.Get<TextureView>().Exists(out var raw))
            Add(new IVisualFX(E_TEXTURE_ANIMATE_UVS, () => Four(raw.Window), window => raw.Window = new Rect(window.X, window.Y, window.Z, window.W),
                (_, share) => Four(raw.Window with { X = offsets.X * share, Y = offsets.Y * share })), timing);
    }

    private void Fade(FXTiming timing, float? from, float to) =>
        Add(timing, E_ALPHA, () => Four(UIUtils.getAlpha(timing.Target)),
            alpha => UIUtils.setAlpha(timing.Target, Math.Clamp(alpha.X, 0, 1)), Four(from), Four(to));

    private void Scroll(FXTiming timing) =>
        Add<ScrollBox>(timing, E_SCROLL, static box => Four(box.ScrollPosition),
            static (box, place) => box.ScrollPosition = Math.Clamp(place.X, 0, 1), Vector4.Zero, Four(1));

    private void Shine(FXTiming timing, Colour? from, Colour to) =>
        Add<LightSource>(timing, E_LIGHT_COLOR, static light => light.Colour.ToVector(),
            static (light, colour) => light.Colour = Colour.FromVector(colour), from?.ToVector(), to.ToVector());

    private void Glow(FXTiming timing, Colour? from, Colour to) =>
        Add<GlowEffect>(timing, E_GLOW_EFFECT, static glow => glow.Tint.ToVector(),
            static (glow, colour) => glow.Tint = Colour.FromVector(colour), from?.ToVector(), to.ToVector());

    private void Dye(FXTiming timing, Colour? from, Colour to) =>
        Add<MeshView>(timing, E_MESH_RENDERER_COLOR,
            static view => view.Material.Exists(out var material) && material.Has("_Color") ? material.Vector("_Color") : Vector4.One,
            static (view, colour) =>
            {
                if (view.Material.Exists(out var material)) material.Set("_Color", colour);
            }, from?.ToVector(), to.ToVector());

    /// <summary>Changes a part of the target. Without that part a change that knows its start still takes its time.</summary>
    private void Add<T>(FXTiming timing, IVisualFX.eVisualFXType type, Func<T, Vector4> read, Action<T, Vector4> write, Vector4? from, Vector4 to)
        where T : Component
    {
        if (!timing.Target.Exists()) return;
        if (timing.Target.Get<T>().Exists(out var part)) Add(timing, type, () => read(part), value => write(part, value), from, to);
        else if (from is not null) Idle(timing, type);
    }

    private void Idle(FXTiming timing, IVisualFX.eVisualFXType type) => Add(new IVisualFX(type, null, static _ => { }, static (start, _) => start), timing);

    /// <summary>Materials keep what they have when such a change is reset.</summary>
    private void Paint(FXTiming timing, IVisualFX.eVisualFXType type, string name, Action<float> paint) =>
        Add(new IVisualFX(type, null, share => paint(share.X), static (_, share) => Four(share)) { MaterialName = name }, timing);

    private static List<SurfaceMaterial> MaterialsOf(SceneObject? parent, SurfaceMaterial? only) =>
        only.Exists() ? [only] : [.. SurfacesOf(parent).SelectMany(static view => view.Materials)];

    private static IEnumerable<SurfaceView> SurfacesOf(SceneObject? parent) =>
        parent.Exists() ? parent.GetAllBelow<SurfaceView>().Where(static view => view is MeshView or SkinnedMeshView) : [];

    private static RectNode? Rect(SceneObject? target) => target.Exists() ? target.Node as RectNode : null;
    private static Vector4 Four(Rect rect) => new(rect.X, rect.Y, rect.Width, rect.Height);
    private static Vector4? Four(Vector3? v) => v is { } value ? new Vector4(value, 0) : null;
    private static Vector4? Four(float? v) => v is { } value ? new Vector4(value, 0, 0, 0) : null;
}
