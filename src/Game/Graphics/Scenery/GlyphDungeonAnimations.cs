namespace Stonewake.Game.Graphics.Scenery;

/// <summary>Keeps an arena that sinks down a shaft in endless motion: walls and pillars rise, buckets go round, wheels turn.</summary>
public sealed class GlyphDungeonAnimations : Component
{
    private static readonly Vector3 BACK_BUCKET_START_POSITION = new(15, 1, -20);

    private float background;

    [TemplateField] private MeshView? backgroundRenderer = null;
    [TemplateField]
    private Node? wall1 = null, wall2 = null, pillar1 = null, pillar2 = null, frontBucket1 = null, frontBucket2 = null, backBucket1 = null, backBucket2 = null,
        wheel1 = null, wheel2 = null, wheel3 = null;
    [TemplateField] private float descentSpeed = 1, backgroundSpeed = 1, wheelSpeedModifier = 1, bucketsSpeed = 1;
    [TemplateField] private float wallTilingOffset = 1, wallTilingThreshold = 1, pillarTilingOffset = 1, pillarTilingThreshold = 1;
    [TemplateField] private float frontBucketTilingOffset = 1, frontBucketTilingThreshold = 1, backBucketTilingOffset = 1, backBucketTilingThreshold = 1;

    public void ResetTiles()
    {
        Start(wall1, wall2, Vector3.Zero, wallTilingOffset);
        Start(pillar1, pillar2, Vector3.Zero, pillarTilingOffset);
        Start(frontBucket1, frontBucket2, Vector3.Zero, frontBucketTilingOffset);
        Start(backBucket1, backBucket2, BACK_BUCKET_START_POSITION, backBucketTilingOffset);
    }

    /// <summary>A picture of the arena would stand still for too long at higher speeds.</summary>
    public void UpdateOptimiser(int animationSpeed) => SceneOptimiser.SharedInstance.m_IsEnabled = animationSpeed == 1;

    public void OnIntroFinished() => UpdateOptimiser(PersistenceManager.Instance.SpeedSelected);

    protected override void OnCreated()
    {
        if (Scene.Current is { } scene) scene.OnIntroFinished += OnIntroFinished;
        PersistenceManager.Instance.OnSpeedChanged += UpdateOptimiser;
        ResetTiles();
    }

    protected override void OnDestroyed()
    {
        if (Scene.Current is { } scene) scene.OnIntroFinished -= OnIntroFinished;
        PersistenceManager.Instance.OnSpeedChanged -= UpdateOptimiser;
    }

    protected override void OnFrame()
    {
        background = (background - World.Current.Clock.GameDelta * backgroundSpeed) % 1;
        if (backgroundRenderer != null && backgroundRenderer.Material.Exists(out var material))
            material.SetTexturePlace("_MainTex", Vector2.One, new Vector2(0, background));
    }

    protected override void OnFixedFrame()
    {
        var step = World.Current.Clock.FixedStep;
        AnimateVerticalTiles(wall1, wall2, descentSpeed * step, wallTilingOffset, wallTilingThreshold);
        AnimateVerticalTiles(pillar1, pillar2, descentSpeed * step, pillarTilingOffset, pillarTilingThreshold);
        AnimateVerticalTiles(frontBucket1, frontBucket2, bucketsSpeed * step, frontBucketTilingOffset, frontBucketTilingThreshold);
        AnimateVerticalTiles(backBucket1, backBucket2, -bucketsSpeed * step, backBucketTilingOffset, backBucketTilingThreshold);
        var turn = Angles.ToRotation(new Vector3(0, -descentSpeed * wheelSpeedModifier * step, 0));
        if (wheel1 != null) wheel1.LocalRotation *= turn;
        if (wheel2 != null) wheel2.LocalRotation *= turn;
        if (wheel3 != null) wheel3.LocalRotation *= Quaternion.Conjugate(turn);
    }

    private static void Start(Node? first, Node? second, Vector3 place, float spacing)
    {
        if (first == null || second == null) return;
        first.LocalPosition = place;
        second.LocalPosition = place - Vector3.UnitY * spacing;
    }

    /// <summary>The tile that leaves the room follows behind the other one.</summary>
    private static void AnimateVerticalTiles(Node? first, Node? second, float rise, float spacing, float threshold)
    {
        if (first == null || second == null) return;
        first.LocalPosition += Vector3.UnitY * rise;
        second.LocalPosition += Vector3.UnitY * rise;
        Wrap(first, second);
        Wrap(second, first);

        void Wrap(Node tile, Node other)
        {
            var way = rise > 0 ? 1 : -1;
            if (tile.LocalPosition.Y * way > threshold) tile.LocalPosition = other.LocalPosition - Vector3.UnitY * (way * spacing);
        }
    }
}
