/*
 * Swaps the shaders of a model's materials for ghostly ones and puts the old ones back. The first
 * change records each fitting material with its shader, colour and opacity; that list is kept for
 * the component's life and serves both directions. Whatever is dressed or recoloured after the
 * first change is therefore not in it, so the model must be complete by then.
 */
namespace Stonewake.Game.Presentation.Characters;

/// <summary>Makes a model look like a ghost and like itself again.</summary>
public sealed class CharacterGhostController : Component
{
    private const string Opacity = "_FresnelGhostScale", Gradients = "Gradients";
    /// <summary>
    /// Beginnings of the names of child objects: "body_boy" counts as a piece, "Armature" does not.
    /// </summary>
    private static readonly string[] Pieces = ["body_", "head_", "overhead_", "weapon_"];

    private readonly record struct MaterialToRendererData(SurfaceMaterial material,
        ShaderProgram? shader, Vector4 defaultColor, float defaultFresnelGhostScale);

    private List<MaterialToRendererData>? mOriginalMaterialInfo;

    public bool mIsGhost { get; private set; }

    public void changeToGhost()
    {
        if (mIsGhost) return;
        mOriginalMaterialInfo ??= Record();
        foreach (var own in mOriginalMaterialInfo)
        {
            // A shader with "Gradients" in its name leads to "Shaders/ModelsGradients/Models Ghost
            // Summon", another to "Shaders/Models/Models Ghost Summon". If that cannot be loaded
            // the material keeps its shader, yet the model still counts as a ghost.
            var family = own.material.Shader.Exists(out var shader) && shader.Name.Contains(Gradients) ? Gradients : "";
            var ghost = World.Current.Assets.Load<ShaderProgram>($"Shaders/Models{family}/Models Ghost Summon");
            if (ghost != null) own.material.Shader = ghost;
        }
        mIsGhost = true;
    }

    public void changeToNormal()
    {
        if (!mIsGhost) return;
        foreach (var own in mOriginalMaterialInfo!)
        {
            own.material.Shader = own.shader;
            own.material.Set("_Color", own.defaultColor);
            own.material.Set(Opacity, own.defaultFresnelGhostScale);
        }
        mIsGhost = false;
        // The updater sits on the same object when there is one. It is told to update because
        // shader and colour were just changed behind its back.
        var shaders = Get<StonewakeShadersUpdater>();
        if (shaders != null) shaders.SetNeedToUpdateForced(true);
    }

    /// <summary>An avatar is made of pieces. One that glows keeps no other from being a ghost.</summary>
    private List<MaterialToRendererData> Record()
    {
        SceneObject[] pieces =
            [.. Owner.Node.Children.Select(static child => child.Owner).Where(static child => Array.Exists(Pieces, child.Name.StartsWith))];
        // A model without such children is treated as one piece. The list is filled at once; read
        // lazily, it would later find the ghost shaders instead of the model's own.
        return [.. pieces.DefaultIfEmpty(Owner).SelectMany(Record)];
    }

    private static IEnumerable<MaterialToRendererData> Record(SceneObject piece)
    {
        foreach (var view in piece.GetAllBelow<SurfaceView>(inactive: false))
            if (view is MeshView or SkinnedMeshView)
                foreach (var material in view.Materials)
                {
                    if (!material.Shader.Exists(out var shader)) continue;
                    // Ends this piece alone, as the caller goes on with the next. Materials found
                    // before this one stay in the list, so the order of views and materials
                    // matters.
                    if (IsMoving(shader.Name)) yield break;
                    if (shader.Name.StartsWith("Stonewake/Models", StringComparison.Ordinal))
                        yield return new MaterialToRendererData(material, shader, material.Vector("_Color"), material.Float(Opacity));
                }
    }

    /// <summary>What glows or flows has no ghost; neither has anything behind it.</summary>
    private static bool IsMoving(string shader) =>
        shader.EndsWith("Models Difuse Animated", StringComparison.Ordinal) || shader.EndsWith("Models Noise Animated", StringComparison.Ordinal)
            || shader.Contains("Particle", StringComparison.Ordinal);
}
