namespace Stonewake.Game.Battle.Units;

/// <summary>The effects that each caster has ready for the coming hits, in order.</summary>
public sealed class ReceiverQueue
{
    private readonly Dictionary<SceneObject, List<IReceiver>> lists = [];

    public IEnumerable<KeyValuePair<SceneObject, List<IReceiver>>> Lists => lists;

    public void Add(CharacterActions launcher, IReceiver receiver)
    {
        if (!lists.TryGetValue(launcher.Owner, out var list)) lists.Add(launcher.Owner, list = []);
        list.Add(receiver);
    }

    public IReadOnlyList<IReceiver> Of(CharacterActions launcher) => lists.TryGetValue(launcher.Owner, out var list) ? list : [];
}
