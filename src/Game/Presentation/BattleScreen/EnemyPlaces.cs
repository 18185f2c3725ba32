namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Where the enemies of a wave stand: as large as they fit, and whoever leads them larger than the others.</summary>
public static class EnemyPlaces
{
    private const float Gap = 14, Leader = 1.4f, Largest = 1.45f, Crown = 44;

    private static readonly Vector2 Card = new(196, 284);

    /// <param name="isLed">The first one leads.</param>
    /// <returns>The middle of each, seen from the middle of the room, and its size.</returns>
    public static (Vector2 Middle, float Size)[] Arrange(Vector2 room, int count, bool isLed)
    {
        var others = isLed ? count - 1 : count;
        var crown = isLed ? Crown : 0;
        room.Y -= crown;
        var lead = isLed ? Card * Leader : default;
        (float Size, int Columns, bool Beside, Vector2 Whole, Vector2 Others) best = default;
        for (var columns = 1; columns <= Math.Max(1, others); columns++)
            foreach (var beside in (bool[])[true, false])
            {
                var rest = SizeOf(Math.Min(columns, others), (others + columns - 1) / columns);
                var gap = isLed && others > 0 ? Gap : 0;
                var whole = Together(lead, rest, gap, beside);
                var size = MathF.Min(Largest, MathF.Min(room.X / whole.X, room.Y / whole.Y));
                if (size > best.Size) best = (size, columns, beside, whole, rest);
            }
        var leader = Leader;
        if (isLed && others > 0)
        {
            // All the room that the others leave belongs to whoever leads them.
            var free = room / best.Size - (best.Beside ? new Vector2(best.Others.X + Gap, 0) : new Vector2(0, best.Others.Y + Gap));
            leader = MathF.Max(Leader, MathF.Min(Largest / best.Size, MathF.Min(free.X / Card.X, free.Y / Card.Y)));
            lead = Card * leader;
            best.Whole = Together(lead, best.Others, Gap, best.Beside);
        }
        var places = new List<(Vector2, float)>();
        if (isLed) Add(best.Beside ? new Vector2(lead.X / 2, best.Whole.Y / 2) : new Vector2(best.Whole.X / 2, lead.Y / 2), leader);
        // The rest fills the right or the lower end.
        var corner = best.Beside
            ? new Vector2(best.Whole.X - best.Others.X, (best.Whole.Y - best.Others.Y) / 2)
            : new Vector2((best.Whole.X - best.Others.X) / 2, best.Whole.Y - best.Others.Y);
        for (var i = 0; i < others; i++)
        {
            var (row, column) = Math.DivRem(i, best.Columns);
            var line = SizeOf(Math.Min(best.Columns, others - row * best.Columns), 1);
            Add(corner + new Vector2((best.Others.X - line.X) / 2 + column * (Card.X + Gap), row * (Card.Y + Gap)) + Card / 2, 1);
        }
        return [.. places];

        void Add(Vector2 at, float size) => places.Add(((at - best.Whole / 2) * new Vector2(1, -1) * best.Size - new Vector2(0, crown / 2), size * best.Size));
    }

    private static Vector2 Together(Vector2 lead, Vector2 others, float gap, bool beside) => beside
        ? new(lead.X + gap + others.X, MathF.Max(lead.Y, others.Y))
        : new(MathF.Max(lead.X, others.X), lead.Y + gap + others.Y);

    private static Vector2 SizeOf(int columns, int rows) => new(Math.Max(0, columns * (Card.X + Gap) - Gap), Math.Max(0, rows * (Card.Y + Gap) - Gap));
}
