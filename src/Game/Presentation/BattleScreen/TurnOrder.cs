using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Who acts now and who comes next, as far as the turn bars can tell.</summary>
public sealed class TurnOrder : Component
{
    private readonly List<Creature> order = [];
    private Creature? acting;

    protected override void OnCreated()
    {
        foreach (var slot in Node.Children) slot.Owner.SetActive(false);
    }

    protected override void OnFrame()
    {
        if (Scene.Current is not { } battle || battle.GetThisTurnAttackerCreature() is var next && (next == null || next == acting)) return;
        acting = next;
        order.Clear();
        order.AddRange(battle.Turns.Where(static cell => cell.Character is Creature && !cell.Character.IsDead).OrderBy(cell => cell.Character == next ? -1 : cell.TurnsLeft()).Select(static cell => (Creature)cell.Character));
        for (var i = 0; i < Node.Children.Count; i++) Show(Node.Children[i].Owner, i < order.Count ? order[i] : null);
    }

    private static void Show(SceneObject slot, Creature? unit)
    {
        slot.SetActive(unit != null);
        if (unit == null) return;
        if (slot.Get<ImageView>().Exists(out var frame)) frame.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Tab@" + (unit.IsEnemy ? "ember" : "leaf"));
        if (slot.GetBelow<TextureView>().Exists(out var portrait)) portrait.Texture = unit.Data?.PortraitTexture;
    }
}
