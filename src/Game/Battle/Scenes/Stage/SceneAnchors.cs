namespace Stonewake.Game.Battle.Scenes.Stage;

/// <summary>Marks on the ground where one side stands: "anchor1" and so on, "anchorBoss" and "avatar".</summary>
public sealed class SceneAnchors : Component
{
    public const float CHARACTER_HEIGHT_THRESHOLD = 1.769f;

    private float mMedianHeight;

    /// <summary>Where the template wants to stand, seen from the point of the stage.</summary>
    public Vector3 Offset { get; private set; }

    /// <summary>The cameras look from higher up.</summary>
    public bool IsMedianCharacterHigh => mMedianHeight > CHARACTER_HEIGHT_THRESHOLD;

    /// <summary>The small stand in front, so that everybody is seen; bosses have a place of their own.</summary>
    /// <param name="thing">What the winners open; it stands at "object".</param>
    public void create(IEnumerable<Creature> units, Avatar? avatar, SceneObject? thing = null)
    {
        var ordered = __adjustHeight(units).OrderBy(static unit => unit.IsBoss || unit.IsMiniBoss).ToList();
        for (var i = 0; i < ordered.Count; i++)
        {
            // Leaders who have changed sides stand among the others.
            var mark = (ordered[i].IsBoss || ordered[i].IsMiniBoss) && Owner.FindBelow("anchorBoss") != null
                ? "anchorBoss" : FormattableString.Invariant($"anchor{i + 1}");
            Stand(ordered[i].Model, mark);
            // Whoever is somebody else at the moment comes back at the same place.
            Stand(ordered[i].BackupAnim?.ModelRoot, mark);
        }
        if (avatar != null) Stand(avatar.Model, "avatar");
        Stand(thing, "object");
    }

    protected override void OnCreated() => Offset = Node.LocalPosition;

    /// <summary>The smaller ones first: a broad bird hides more than a thin fox.</summary>
    private List<Creature> __adjustHeight(IEnumerable<Creature> units)
    {
        var all = units.ToList();
        var heights = all.ConvertAll(HeightOf);
        heights.Sort();
        if (heights.Count > 0) mMedianHeight = heights[heights.Count > 2 ? 1 : 0];
        return [.. all.OrderBy(SizeOf)];
    }

    private static float SizeOf(Creature unit)
    {
        var shape = unit.Model == null ? null : unit.Model.GetBelow<BoxShape>();
        return shape == null ? 0 : shape.Size.Y * MathF.Max(shape.Size.X, shape.Size.Z) * shape.Node.LocalScale.Y * shape.Node.LocalScale.Y;
    }

    private static float HeightOf(Creature unit)
    {
        var model = unit.Model == null ? null : unit.Model.FindChild("Model");
        var shape = model == null ? null : model.Get<BoxShape>();
        if (shape == null) return 0;
        var controller = unit.Model!.Get<AEEventsController>();
        return shape.Node.LocalScale.Y * (shape.Centre.Y + shape.Size.Y / 2) + (controller == null ? 0 : controller.ActionsData.m_fModelDefaultHeight);
    }

    private void Stand(SceneObject? thing, string mark)
    {
        var place = thing == null ? null : Owner.FindBelow(mark);
        if (place != null) thing!.Node.SetParent(place.Node, keepWorld: false);
    }
}
