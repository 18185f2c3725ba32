using Stonewake.Engine.Graphics;

namespace Stonewake.Game.Battle.Scenes.Stage;

/// <summary>Marks on the ground where one side stands: "anchor1" and so on, "anchorBoss" and "avatar".</summary>
public sealed class SceneAnchors : Component
{
    public const float CHARACTER_HEIGHT_THRESHOLD = 1.769f;

    private float mMedianHeight;

    /// <summary>The cameras look from higher up.</summary>
    public bool IsMedianCharacterHigh => mMedianHeight > CHARACTER_HEIGHT_THRESHOLD;

    /// <summary>Small allies stand in front; bosses have a place of their own.</summary>
    public void create(IEnumerable<Creature> units, bool areEnemies, Avatar? avatar)
    {
        var ordered = areEnemies ? units.ToList() : __adjustHeight(units);
        ordered = [.. ordered.OrderBy(static unit => unit.IsBoss || unit.IsMiniBoss)];
        for (var i = 0; i < ordered.Count; i++)
            Stand(ordered[i], ordered[i].IsBoss || ordered[i].IsMiniBoss ? "anchorBoss" : FormattableString.Invariant($"anchor{i + 1}"));
        if (avatar != null) Stand(avatar, "avatar");
    }

    private List<Creature> __adjustHeight(IEnumerable<Creature> units)
    {
        var byHeight = units.Select(static unit => (Unit: unit, Height: HeightOf(unit))).OrderBy(static one => one.Height).ToList();
        if (byHeight.Count > 0) mMedianHeight = byHeight[byHeight.Count > 2 ? 1 : 0].Height;
        return byHeight.ConvertAll(static one => one.Unit);
    }

    private static float HeightOf(Creature unit)
    {
        var model = unit.Model == null ? null : unit.Model.FindChild("Model");
        var shape = model == null ? null : model.Get<BoxShape>();
        if (shape == null) return 0;
        var controller = unit.Model!.Get<AEEventsController>();
        return shape.Node.LocalScale.Y * (shape.Centre.Y + shape.Size.Y / 2) + (controller == null ? 0 : controller.ActionsData.m_fModelDefaultHeight);
    }

    private void Stand(CharacterActions unit, string mark)
    {
        var place = Owner.FindBelow(mark);
        if (place != null && unit.Model != null) unit.Model.Node.SetParent(place.Node, keepWorld: false);
    }
}
