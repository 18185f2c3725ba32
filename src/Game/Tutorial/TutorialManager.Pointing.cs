namespace Stonewake.Game.Tutorial;

/// <summary>The veil, what is lifted above it, and the signs that show where to tap.</summary>
public sealed partial class TutorialManager
{
    /// <summary>What lies behind a talk can still be seen, but no golden button of it shines beside the text.</summary>
    private const float FadeTime = 0.2f, TalkDarkness = 0.85f;

    private readonly List<TutorialPointer> pointers = [];
    private readonly List<VeilData> lifted = [];
    private readonly VisualFXManager veilFades = new();
    private SceneObject? veil;
    private float veilAlpha;

    /// <summary>Something is said or pointed at.</summary>
    public bool IsShowing => pointers.Exists(static pointer => pointer.Sign.Exists()) || lifted.Count > 0 || TutorialFactory.IsMessageObjectCreated;

    /// <summary>The sign that came last, if it can be seen.</summary>
    public SceneObject? GetCurrentHighlight() => pointers.LastOrDefault()?.Sign;

    /// <summary>Shows a sign as soon as its target is there, and keeps it over it.</summary>
    internal void SetCurrentHighlight(TutorialPointer pointer)
    {
        // A lesson has one ring: the next one takes the place of the one before, whose target stays above the veil.
        if (pointer.IsRing)
        {
            pointers.FindAll(other => other.IsRing && other.Group == updating).ForEach(pointer.Replace);
            Remove(other => other.IsRing && other.Group == updating);
        }
        if (pointer.ReplacesArrow && pointers.FindLast(static other => !other.IsRing) is { } last) Remove(other => other == last);
        pointer.Group = updating;
        pointers.Add(pointer);
    }

    /// <summary>A lesson takes away its own signs, and not those of another one that goes on.</summary>
    public void RemoveHighlights() => Remove(pointer => updating is null || pointer.Group == updating);

    internal void RemoveHighlight(TutorialPointer pointer) => Remove(other => other == pointer);

    private void RemoveHighlights(TutorialGroupInfo group)
    {
        if (!pointers.Exists(pointer => pointer.Group == group)) return;
        Remove(pointer => pointer.Group == group);
        HideVeil();
    }

    private void Remove(Predicate<TutorialPointer> which)
    {
        foreach (var pointer in pointers.FindAll(which)) pointer.Hide();
        pointers.RemoveAll(which);
    }

    /// <summary>Darkens everything but this element, which stays usable.</summary>
    public void VeilObject(SceneObject? thing)
    {
        if (!thing.Exists()) return;
        if (!veil.Exists())
        {
            veil = TutorialFactory.Show("TutorialVeil");
            veil.Node.SiblingIndex = 0;
            UIUtils.setAlpha(veil, 0);
        }
        if (!lifted.Exists(data => data.GO == thing)) lifted.Add(new VeilData(thing));
        Fade(lifted.TrueForAll(static data => data.GO.Get<TutorialDialog>().Exists()) ? TalkDarkness : 1);
        foreach (var pointer in pointers) pointer.ToFront();
    }

    /// <summary>A lesson wants it gone, and its signs leave it so.</summary>
    public void DropVeil()
    {
        foreach (var pointer in pointers) pointer.Lifts = false;
        HideVeil();
    }

    public void HideVeil()
    {
        lifted.ForEach(static data => data.PutBack());
        lifted.Clear();
        Fade(0);
    }

    /// <summary>Puts one element back; the veil goes with the last one.</summary>
    internal void Release(SceneObject? thing)
    {
        if (lifted.Find(data => data.GO == thing) is not { } found) return;
        if (lifted.Count == 1) HideVeil();
        else
        {
            found.PutBack();
            lifted.Remove(found);
        }
    }

    /// <summary>Where an element stands when it is not lifted.</summary>
    internal SceneObject HomeOf(SceneObject thing) => lifted.Find(data => data.GO == thing) is { } data && data.Home.Exists(out var home) ? home : thing;

    public void DeleteCurrentVisualsFromLayer()
    {
        pointers.Clear();
        lifted.Clear();
        veilAlpha = 0;
        if (!UIManager.Instance.getCanvasFromLayer(UIManager.eUILayer.E_TUTORIAL_UI).Exists(out var canvas)) return;
        foreach (var child in canvas.Node.Children.ToArray())
        {
            UIManager.Instance.removeElementFromLayer(child.Owner);
            child.Owner.DestroyNow();
        }
    }

    private void _updateVeils()
    {
        TutorialFactory.SetDiagramSeen(!PopupManager.Instance.PopupsOpen);
        foreach (var pointer in pointers.ToArray())
        {
            if (!pointers.Contains(pointer) || pointer.Follow() < Patience || pointer.Group is not { } group) continue;
            BeginAgain(group);
        }
        lifted.ForEach(static data => data.Follow());
        if (lifted.RemoveAll(static data => !data.GO.Exists()) > 0 && lifted.Count == 0) HideVeil();
        // Signs fade in and out with what is lifted.
        var alpha = lifted.Where(static data => !data.GO.Get<TutorialDialog>().Exists())
            .Select(static data => UIUtils.getAlpha(data.GO)).DefaultIfEmpty(1).Max();
        foreach (var pointer in pointers) UIUtils.setAlpha(pointer.Sign, alpha);
        veilFades.update();
        if (veilAlpha > 0 || veilFades.Updating || !veil.Exists()) return;
        UIManager.Instance.removeElementFromLayer(veil);
        veil.DestroyNow();
    }

    private void Fade(float alpha)
    {
        if (alpha == veilAlpha || !veil.Exists()) return;
        veilAlpha = alpha;
        veilFades.clear();
        veilFades.addAlpha(veil, FadeTime, 0, IEaseFunction.eType.E_LINEAL, false, false, alpha);
    }
}
