using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Who acts now and who comes next, as far as the turn bars can tell.</summary>
public sealed class TurnOrder : Component
{
    /// <summary>Who is asked again has perhaps let the avatar push the bars.</summary>
    private (Creature? Acting, int Turns, int Alive, bool IsAsked) seen;

    protected override void OnCreated()
    {
        foreach (var slot in Node.Children) slot.Owner.SetActive(false);
    }

    protected override void OnFrame()
    {
        if (Scene.Current is not { } battle || battle.Units(enemies: false).Count == 0) return;
        var now = (battle.GetThisTurnAttackerCreature(), battle.PlayerTurnsTaken + battle.EnemyTurnsTaken,
            Alive(battle.Units(enemies: false)) + Alive(battle.Units(enemies: true)), battle.IsAllysTurn);
        if (now == seen && Node.Children[0].Owner.ActiveSelf) return;
        seen = now;
        // Before the first turn the bars stand where the creatures begin, so everybody's picture is there in time.
        var bars = battle.Turns.Count > 0
            ? battle.Turns
            : [.. battle.Units(false).Concat(battle.Units(true)).Select(static unit => new TSpeedCell(unit, unit.InitialSpeed))];
        var order = bars.Where(static bar => bar.Character is Creature { IsDead: false })
            .OrderBy(bar => bar.Character == now.Item1 ? -2 : bar.Character.attacksFirst() ? -1 : bar.TurnsLeft())
            .Select(static bar => (Creature)bar.Character)
            .ToArray();
        for (var i = 0; i < Node.Children.Count; i++) Show(Node.Children[i].Owner, i < order.Length ? order[i] : null);
    }

    private static int Alive(IReadOnlyList<Creature> units)
    {
        var count = 0;
        foreach (var unit in units)
            if (!unit.IsDead) count++;
        return count;
    }

    private static void Show(SceneObject slot, Creature? unit)
    {
        slot.SetActive(unit != null);
        if (unit == null) return;
        if (slot.Get<ImageView>().Exists(out var frame))
            frame.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Tab@" + (unit.IsEnemy ? "ember" : "leaf"));
        if (slot.GetBelow<TextureView>().Exists(out var portrait)) portrait.Texture = unit.Data?.PortraitTexture;
    }
}
