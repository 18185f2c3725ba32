namespace Stonewake.Game.Battle.Units;

/// <summary>The effects that each caster has ready for the coming hits, in order.</summary>
public sealed class ReceiverQueue
{
    private readonly List<(CharacterActions Launcher, List<IReceiver> Effects)> lists = [];

    /// <summary>By their casters.</summary>
    public IReadOnlyList<(CharacterActions Launcher, List<IReceiver> Effects)> Lists => lists;

    public void Add(CharacterActions launcher, IReceiver receiver)
    {
        foreach (var list in lists)
            if (ReferenceEquals(list.Launcher, launcher))
            {
                list.Effects.Add(receiver);
                return;
            }
        lists.Add((launcher, [receiver]));
    }

    public IReadOnlyList<IReceiver> Of(CharacterActions launcher)
    {
        foreach (var list in lists)
            if (ReferenceEquals(list.Launcher, launcher)) return list.Effects;
        return [];
    }
}
