/*
 * Keeps a flat mesh on the ground below a creature. OnCreated prepares the mesh view and registers
 * the component; from then on OnFrame does the work: it takes tints from the place, calls
 * ForceMeshUpdate while m_bMeshUpdateNeeded is above zero, and last follows the root bone in X and
 * Z. SetMeshUpdateNeeded and SetDefaultOffsetAndScale only refill that count, so their effect
 * shows over the next frames. Nothing is laid or scaled before an AEEventsController is found two
 * levels up.
 */
using Stonewake.Engine.Animation;

namespace Stonewake.Game.Graphics.Shadows;

/// <summary>The dark spot under a creature. It follows the ground and the size of the model, and stands in for shadows that the sun throws.</summary>
public sealed class GroundShadowModifier : Component
{
    private const int FramesToSettle = 10;
    private const float ParkedHeight = 200, LeastScale = 0.1f, Softness = 0.4f;

    private AEEventsController? m_kEventsController;
    private MeshView? m_kMeshRenderer;
    private Node? m_kRootNode;
    private Quaternion m_kDefaultRotation = Quaternion.Identity;
    private Vector3 m_kDefaultScale = Vector3.One;
    /// <summary>
    /// A count of frames, not a flag; a new request sets it back to 10 instead of adding to it.
    /// </summary>
    private int m_bMeshUpdateNeeded = FramesToSettle;
    private bool m_bSceneWasFound;

    /// <summary>The model has moved or changed its size.</summary>
    public void SetMeshUpdateNeeded() => m_bMeshUpdateNeeded = FramesToSettle;

    public void SetActive(bool active)
    {
        if (m_kMeshRenderer != null) m_kMeshRenderer.ComponentEnabled = active;
    }

    /// <summary>From now on it stays below this bone.</summary>
    public void SetIsAttachedToRoot(Node root) => m_kRootNode = root;

    public void SetDefaultOffsetAndScale(Vector3 offset, Vector3 scale)
    {
        var animated = Node.Parent.Exists(out var model) ? model.Owner.GetBelow<ClipPlayer>() : null;
        if (animated != null) m_kDefaultRotation = animated.Node.Rotation;
        // Only X decides: at 0.1 or less the earlier scale stays whole. Y becomes 1 because Lay
        // puts the heights into the corners.
        if (scale.X > LeastScale) m_kDefaultScale = scale with { Y = 1 };
        SetMeshUpdateNeeded();
    }

    /// <summary>Lays every corner on the ground below it. Place, turn and size settle within a few calls.</summary>
    public void ForceMeshUpdate()
    {
        if (m_kEventsController == null && Node.Parent.Exists(out var model) && model.Parent.Exists(out var root))
            m_kEventsController = root.Owner.Get<AEEventsController>();
        if (m_kEventsController == null) return;
        // OnFrame takes one off the count after this call, so adding one here keeps it level: 10
        // becomes 11 and then 10 again, for as long as the node is at 200 or higher.
        if (Node.Position.Y >= ParkedHeight)
        {
            // It waits until the creature comes down.
            m_bMeshUpdateNeeded++;
            return;
        }
        float across = 1, along = 1, height = 0;
        if (m_kEventsController.ActionsData.Exists(out var data))
        {
            // With half the greatest height and an X scale of 0.8 the width is 0.5 + 0.8 = 1.3. A
            // negative height counts as 0.
            height = MathF.Max(data.m_fModelDefaultHeight / GlobalConstants.MAX_CREATURE_HEIGHT, 0);
            (across, along) = (height + data.m_fModelShadowXScale, height + data.m_fModelShadowZScale);
        }
        if (m_kMeshRenderer != null)
        {
            if (m_kMeshRenderer.Material.Exists(out var material)) material.Set("_HeightAlpha", height * Softness);
            GroundMesh.Lay(m_kMeshRenderer);
        }
        // Lay has already run with the size and turn of the call before, so these values reach the
        // corners only with the next call. A factor of 0.1 or less is replaced by 1.
        Node.LocalScale = new Vector3(m_kDefaultScale.X * (across > LeastScale ? across : 1), 1, m_kDefaultScale.Z * (along > LeastScale ? along : 1));
        Node.LocalRotation = m_kDefaultRotation;
    }

    protected override void OnCreated()
    {
        m_kMeshRenderer = Owner.GetBelow<MeshView>();
        // Lay writes into the corners, so without a copy it would bend every view that shares this
        // mesh.
        if (m_kMeshRenderer != null) GroundMesh.TakeOwn(m_kMeshRenderer);
        QualitySettingsManager.SharedInstance.RegistryGroundShadowModifier(this);
    }

    protected override void OnDestroyed() => QualitySettingsManager.SharedInstance.UnRegistryGroundShadowModifier(this);

    protected override void OnFrame()
    {
        if (!m_bSceneWasFound) TakeColoursOfPlace();
        if (m_bMeshUpdateNeeded > 0)
        {
            ForceMeshUpdate();
            m_bMeshUpdateNeeded--;
        }
        if (m_kRootNode.Exists(out var root)) Node.Position = Node.Position with { X = root.Position.X, Z = root.Position.Z };
    }

    /// <summary>Places may tint the shadows on their ground.</summary>
    private void TakeColoursOfPlace()
    {
        if (Scene.Current?.CurrentScenario?.File is not { Length: > 0 } file || m_kMeshRenderer == null || !m_kMeshRenderer.Material.Exists(out var material))
            return;
        // Set before the loading, so that a place without such a material is not asked again in
        // each frame.
        m_bSceneWasFound = true;
        var parts = file.Split('_');
        // A file named cave_night_2 leads to the folder cave and to ShadowsMat_night; one named
        // cave leads to ShadowsMat.
        var own = World.Current.Assets.Load<SurfaceMaterial>($"Scene/Backgrounds/{parts[0]}/Materials/ShadowsMat{(parts.Length > 1 ? "_" + parts[1] : "")}");
        if (own == null) return;
        foreach (var value in (ReadOnlySpan<string>)["_ShadowAmbientColor", "_ShadowStrength", "_AmbientScale"])
            if (own.Has(value) && material.Has(value)) material.Set(value, own.Vector(value));
    }
}
