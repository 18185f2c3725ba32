namespace Stonewake.Game.Presentation.Characters;

/// <summary>How a model fades, which parts of the avatar are seen and in which colours.</summary>
public sealed partial class AnimatorManager
{
    [Flags]
    public enum ePartToShow { E_NONE, E_OVERHEAD = 1, E_HEAD = 2, E_BODY = 4, E_WEAPON = 8, E_ALL = 15 }

    private static readonly (ePartToShow Part, string Prefix)[] Parts =
        [(ePartToShow.E_BODY, "body_"), (ePartToShow.E_HEAD, "head_"), (ePartToShow.E_OVERHEAD, "overhead_"), (ePartToShow.E_WEAPON, "weapon_")];

    /// <summary>What <see cref="showPart"/> has switched off.</summary>
    private readonly HashSet<SurfaceView> hidden = [];

    private const string Colour1 = "_MaskColor1", Colour2 = "_MaskColor2";

    /// <summary>What is half clear by itself never becomes solid.</summary>
    private readonly Dictionary<SurfaceMaterial, float> mStartingAlphaValue = [];

    /// <summary>As soon as a fighter is dressed: whoever fades for the first time may be invisible just then.</summary>
    internal void RememberAlpha()
    {
        foreach (var view in ModelRoot!.GetAllBelow<SurfaceView>())
            if (view is MeshView or SkinnedMeshView)
                foreach (var material in view.Materials) mStartingAlphaValue[material] = material.Colour("_Color").A;
    }

    /// <param name="fromAlpha">-1 begins with the present look.</param>
    public void showModel(float time, float fromAlpha, float toAlpha, float delay)
    {
        if (ModelRoot == null || !World.Current.Assets.HasPictures) return;
        mFXs ??= new VisualFXManager();
        foreach (var view in ModelRoot.GetAllBelow<SurfaceView>(inactive: false))
        {
            if (view is not (MeshView or SkinnedMeshView)) continue;
            // The shadow fades half as fast as the body.
            var length = view.Owner.GetAbove<GroundShadowModifier>() == null ? time : 2 * time;
            foreach (var material in view.Materials)
            {
                var colour = material.Colour("_Color");
                if (!mStartingAlphaValue.TryGetValue(material, out var top)) mStartingAlphaValue[material] = top = colour.A;
                if (fromAlpha is >= 0 and <= 1)
                {
                    colour = colour with { A = fromAlpha };
                    material.Set("_Color", colour);
                    material.Set("_FresnelGhostScale", fromAlpha);
                }
                var end = colour with { A = Math.Min(toAlpha, top) };
                mFXs.addMaterialColorProperty(view.Owner, length, delay, IEaseFunction.eType.E_ACCEL_BREAK,
                    false, false, colour, end, "_Color", onlyMaterial: material);
                mFXs.addMaterialProperty(view.Owner, length, delay, IEaseFunction.eType.E_ACCEL_BREAK,
                    false, false, toAlpha <= 0 ? 0 : 1, "_FresnelGhostScale", onlyMaterial: material);
            }
        }
    }

    /// <summary>Shows these parts of the avatar and hides the others.</summary>
    public void showPart(ePartToShow part)
    {
        foreach (var (which, prefix) in Parts)
            foreach (var view in ViewsOf(prefix))
            {
                // Other faces of the same head stay hidden, too.
                if (part.HasFlag(which) ? !hidden.Remove(view) : !view.ComponentEnabled) continue;
                view.ComponentEnabled = part.HasFlag(which);
                if (!view.ComponentEnabled) hidden.Add(view);
            }
        if (Body == null) return;
        foreach (var effect in Body!.GetAllBelow<ParticleEffectComposer>())
            if (IsOnWeapon(effect.Node)) effect.Owner.SetActive(part.HasFlag(ePartToShow.E_WEAPON));
    }

    public void setHairColor(Colour colour) => Paint("overhead_", colour, Colour1, static _ => true);
    public void setEyesColor(Colour colour) => Paint("head_", colour, Colour1, IsOpenEye);

    public void setSkinColor(Colour colour) => PaintSkin(colour, Colour1);
    public void setSecondaryColor(Colour colour) => PaintSkin(colour, Colour2);

    private static bool IsOnWeapon(Node? place) =>
        place != null && (place.Owner.Name.Contains("weapon", StringComparison.OrdinalIgnoreCase) || IsOnWeapon(place.Parent));

    private static bool IsOpenEye(SurfaceView view) => view.Owner.Name.Contains("_eyeopen_");

    private void PaintSkin(Colour colour, string property)
    {
        Paint("body_", colour, property, static _ => true);
        Paint("head_", colour, property, static view => !IsOpenEye(view));
    }

    private void Paint(string prefix, Colour colour, string property, Predicate<SurfaceView> which)
    {
        foreach (var view in ViewsOf(prefix))
            if (which(view))
                foreach (var material in view.Materials) material.Set(property, colour);
    }

    private IEnumerable<SkinnedMeshView> ViewsOf(string prefix)
    {
        var body = Body;
        if (body == null) yield break;
        foreach (var part in body.Node.Children)
            if (part.Owner.Name.StartsWith(prefix, StringComparison.Ordinal))
                foreach (var view in part.Owner.GetAllBelow<SkinnedMeshView>()) yield return view;
    }
}
