namespace Stonewake.Game.Tutorial;

/// <summary>What newcomers don't find yet: a lesson keeps it back, wherever it would be seen, and gives it free when it is over.</summary>
public sealed partial class TutorialManager
{
    private readonly List<(TutorialGroupInfo Group, string Name)> keptBack = [];
    private readonly List<(string Name, SceneObject Thing)> absent = [];
    private SceneObject? lastPlace;

    /// <summary>Nobody speaks of it either.</summary>
    public bool KeepsBack(string name) => keptBack.Exists(entry => entry.Name == name);

    /// <summary>Before its first picture, which may stay for a while after a battle.</summary>
    internal void KeepBackInNewPlace()
    {
        foreach (var (_, name) in keptBack) TakeAway(name);
    }

    internal void KeepBack(string name)
    {
        if (updating is null || KeepsBack(name)) return;
        keptBack.Add((updating, name));
        TakeAway(name);
    }

    /// <summary>Also in places that have opened since.</summary>
    private void KeepBack()
    {
        if (keptBack.RemoveAll(static entry => !entry.Group.IsInProgress) > 0) GiveFree();
        if (keptBack.Count == 0 || !UIManager.Instance.getCanvasFromLayer(UIManager.eUILayer.E_NORMAL_UI).Exists(out var canvas)
            || canvas.Node.Children.Count == 0 || canvas.Node.Children[^1].Owner == lastPlace) return;
        lastPlace = canvas.Node.Children[^1].Owner;
        KeepBackInNewPlace();
    }

    private void TakeAway(string name)
    {
        absent.RemoveAll(static entry => !entry.Thing.Exists());
        if (!Actions.TutorialActionShowHighlightUIGameObject.Find(name).Exists(out var thing) || !thing.ActiveSelf) return;
        thing.SetActive(false);
        absent.Add((name, thing));
    }

    private void GiveFree()
    {
        foreach (var (_, thing) in absent.FindAll(entry => entry.Thing.Exists() && !KeepsBack(entry.Name))) thing.SetActive(true);
        absent.RemoveAll(entry => !KeepsBack(entry.Name));
    }
}
