namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Words for the effects that a unit receives. They rise one after the other, above those of its neighbours,
/// and what several receive at once is said once, in their middle.</summary>
public sealed class CreatureIngredientFeedback : Component
{
    private const float NEW_FEEDBACK_INTERVAL = 0.5f, Together = 0.4f, Faded = 0.3f;
    private static readonly Vector2 Room = new(300, 44);

    private static readonly PerWorld<List<Word>> shown = new(static () => []);

    private readonly Queue<(string Text, bool Positive)> pending = [];
    private double mLastTextFeedBackTS = -1;

    /// <summary>One that rises, with the places of all whom it concerns.</summary>
    private sealed record Word(CreatureDamagePoints Points, Node Home, string Text, double Begin, List<Vector3> Places);

    public void Add(string text, bool positive) => pending.Enqueue((text, positive));

    protected override void OnFrame()
    {
        RemoveGone();
        var now = World.Current.Clock.GameTime;
        if (pending.Count == 0 || now - mLastTextFeedBackTS <= NEW_FEEDBACK_INTERVAL) return;
        mLastTextFeedBackTS = now;
        var (text, positive) = pending.Dequeue();
        if (shown.Value.Find(word => word.Text == text && word.Home != Node && now - word.Begin < Together) is { } same) Share(same);
        else Show(text, positive, now);
    }

    private void Show(string text, bool positive, double now)
    {
        var points = Node.Make<CreatureDamagePoints>("UI/Prefabs/InGame/" + (positive ? "NumbersPositiveEffect" : "NumbersNegativeEffect"));
        points.setWord("", text);
        var word = new Word(points, Node, text, now, [Node.Position]);
        MakeRoom(word);
        shown.Value.Add(word);
    }

    private void Share(Word word)
    {
        var before = Middle(word);
        word.Places.Add(Node.Position);
        Move(word, Middle(word) - before);
        MakeRoom(word);
    }

    /// <summary>Above every word that would be covered.</summary>
    private static void MakeRoom(Word word)
    {
        var room = Room * word.Home.WorldScale.Y;
        foreach (var other in shown.Value)
        {
            if (other == word || other.Points.Alpha < Faded) continue;
            var away = word.Points.Node.Position - other.Points.Node.Position;
            if (MathF.Abs(away.X) < room.X && MathF.Abs(away.Y) < room.Y) Move(word, new Vector3(0, room.Y - away.Y, 0));
        }
    }

    private static Vector3 Middle(Word word) => word.Places.Aggregate(Vector3.Zero, static (sum, place) => sum + place) / word.Places.Count;

    private static void Move(Word word, Vector3 way)
    {
        word.Points.Move(new Vector2(way.X, way.Y) / word.Home.WorldScale.Y);
        word.Points.Node.Position += way;
    }

    private static void RemoveGone()
    {
        foreach (var word in shown.Value)
            if (word.Points != null && word.Points.Alpha <= 0) word.Points.Owner.DestroyNow();
        shown.Value.RemoveAll(static word => word.Points == null);
    }
}
