namespace Stonewake.Game.Presentation.Timelines;

/// <summary>The effects that actions can use, by the names of their classes. Action data can make nothing else.</summary>
public sealed class EffectKinds
{
    private readonly Dictionary<string, Func<IAEEffect>> kinds = [];

    public EffectKinds()
    {
        foreach (var type in typeof(IAEEffect).Assembly.GetTypes())
            if (type.IsSubclassOf(typeof(IAEEffect)) && !type.IsAbstract) kinds.Add(type.Name, () => (IAEEffect)Activator.CreateInstance(type)!);
    }

    public static EffectKinds Instance => SingletonManager.Get<EffectKinds>();

    public void Add<T>() where T : IAEEffect, new() => kinds[typeof(T).Name] = static () => new T();

    /// <summary>None for an unknown name: the event is left out.</summary>
    public IAEEffect? Make(string name) => kinds.TryGetValue(name, out var make) ? make() : null;
}
