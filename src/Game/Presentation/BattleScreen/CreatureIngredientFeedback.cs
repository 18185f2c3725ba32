namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Words for the effects that a unit receives. They rise one after the other, each below those that it would cover.</summary>
public sealed class CreatureIngredientFeedback : Component
{
    private const float NEW_FEEDBACK_INTERVAL = 0.5f, Faded = 0.3f, LineHeight = 44;

    /// <summary>Over all units.</summary>
    private static readonly PerWorld<List<CreatureDamagePoints>> shown = new(static () => []);

    private readonly Queue<(string Text, bool Positive)> pending = [];
    private double mLastTextFeedBackTS = -1;

    public void Add(string text, bool positive) => pending.Enqueue((text, positive));

    protected override void OnFrame()
    {
        RemoveGone();
        var now = World.Current.Clock.GameTime;
        if (pending.Count == 0 || now - mLastTextFeedBackTS <= NEW_FEEDBACK_INTERVAL) return;
        mLastTextFeedBackTS = now;
        var (text, positive) = pending.Dequeue();
        var word = Node.Make<CreatureDamagePoints>("UI/Prefabs/InGame/" + (positive ? "NumbersPositiveEffect" : "NumbersNegativeEffect"));
        word.setWord("", text);
        MakeRoom(word);
        shown.Value.Add(word);
    }

    /// <summary>Below every word that it would cover, now or as both rise: above them is the unit's bar.</summary>
    private void MakeRoom(CreatureDamagePoints word)
    {
        var scale = Node.WorldScale.Y;
        foreach (var other in shown.Value.Where(static other => other.Alpha >= Faded).OrderByDescending(static other => other.Node.Position.Y))
        {
            var now = (word.Node.Position - other.Node.Position) / scale;
            var later = now.Y + word.StillRises - other.StillRises;
            var (lowest, highest) = (MathF.Min(now.Y, later), MathF.Max(now.Y, later));
            if (MathF.Abs(now.X) < (word.WordWidth + other.WordWidth) / 2 && lowest < LineHeight && highest > -LineHeight) word.Lift(-LineHeight - highest);
        }
    }

    private static void RemoveGone()
    {
        foreach (var word in shown.Value)
            if (word != null && word.Alpha <= 0) word.Owner.DestroyNow();
        shown.Value.RemoveAll(static word => word == null);
    }
}
