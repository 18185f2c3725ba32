namespace Stonewake.Game.Core;

/// <summary>A routine that can be held up and ended from outside.</summary>
public sealed class CoroutineEx(IEnumerator<Wait?> routine)
{
    public bool Finished { get; private set; }
    public bool Paused { get; set; }

    /// <summary>From its next step on.</summary>
    public void Stop() => Finished = true;

    internal IEnumerator<Wait?> Run()
    {
        using (routine)
        {
            while (!Finished && routine.MoveNext())
            {
                yield return routine.Current;
                while (Paused && !Finished) yield return null;
            }
        }
        Finished = true;
    }
}

public static class CoroutineExtension
{
    public static CoroutineEx StartCoroutineEx(this Component component, IEnumerator<Wait?> routine)
    {
        var made = new CoroutineEx(routine);
        component.Run(made.Run());
        return made;
    }
}
