namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Words for the effects that a unit receives. They rise one after the other, above those of its neighbours.</summary>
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

    /// <summary>Above every word that would be covered, now or as it rises: older words slow down before it does.</summary>
    private void MakeRoom(CreatureDamagePoints word)
    {
        var scale = Node.WorldScale.Y;
        foreach (var other in shown.Value.Where(static other => other.Alpha >= Faded).OrderBy(static other => other.Node.Position.Y))
        {
            var away = (word.Node.Position - other.Node.Position) / scale;
            var staysBelow = away.Y + word.StillRises - other.StillRises <= -LineHeight;
            if (MathF.Abs(away.X) < (word.WordWidth + other.WordWidth) / 2 && away.Y < LineHeight && !staysBelow) word.Lift(LineHeight - away.Y);
        }
    }

    private static void RemoveGone()
    {
        foreach (var word in shown.Value)
            if (word != null && word.Alpha <= 0) word.Owner.DestroyNow();
        shown.Value.RemoveAll(static word => word == null);
    }
}
