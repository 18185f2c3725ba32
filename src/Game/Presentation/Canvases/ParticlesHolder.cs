namespace Stonewake.Game.Presentation.Canvases;

/// <summary>
/// The picture of all particles in the interface. It lies in the front screen or popup that has a place for it, an element whose name contains
/// "ParticlesHolder", and returns to the one before when that closes. Only the particles of its owner are seen.
/// </summary>
public sealed class ParticlesHolder : Component
{
    private const string Template = "UI/Prefabs/Screens & Popups/ParticlesHolder", Rig = "ParticlesHolderPrefab";

    private static readonly PerWorld<ParticlesHolder?> instance = new();

    private sealed record Turn(UIBase UI, List<Node> PossibleParents)
    {
        public int Parent { get; set; }
        public List<SceneObject> Particles { get; } = [];
    }

    /// <summary>The last one has the holder.</summary>
    private readonly List<Turn> history = [];
    private Canvas3DParticles? mCanvas3D;

    /// <summary>None while nothing open has a place for it.</summary>
    public static ParticlesHolder? SharedInstance => instance.Value.Exists(out var made) ? made : null;

    /// <summary>Lets a new screen or popup have the holder if it has a place for it. Weak devices go without.</summary>
    public static void Attach(UIBase ui)
    {
        var places = ui.Node.Descendants.Where(static node => node.Owner.Name.Contains(nameof(ParticlesHolder)) && node.Owner.Get<ParticlesHolder>() == null)
            .ToList();
        var least = GlobalConfiguration.MINIMUM_PERFORMANCE_CONFIGURATION_FOR_PARTICLES_UI;
        if (places.Count == 0 || QualitySettingsManager.SharedInstance.GetSavedPerformanceConfiguration() < least) return;
        var holder = SharedInstance;
        if (holder == null) holder = places[0].Make<ParticlesHolder>(Template);
        holder.AssignUIToThis(ui, places, 0);
    }

    /// <summary>Before the screen or popup goes.</summary>
    public static void Release(UIBase ui)
    {
        if (SharedInstance.Exists(out var holder)) holder.UnAssignUIFromThis(ui);
    }

    public bool IsAssignedUIThis(UIBase ui) => history.Count > 0 && history[^1].UI == ui;

    public bool AssignUIToThis(UIBase? kUIBase, List<Node> kPossibleParents, int iParentIndex)
    {
        if (kUIBase == null) return false;
        if (history.Count > 0) Show(history[^1], false);
        history.RemoveAll(turn => turn.UI == kUIBase);
        history.Add(new Turn(kUIBase, kPossibleParents));
        MoveToParticlesHolderIndex(iParentIndex);
        return true;
    }

    public void UnAssignUIFromThis(UIBase kUIBase)
    {
        var hadIt = IsAssignedUIThis(kUIBase);
        history.RemoveAll(turn => turn.UI == kUIBase || turn.UI == null);
        if (!hadIt) return;
        if (history.Count == 0)
        {
            Owner.DestroyNow();
            return;
        }
        MoveToParticlesHolderIndex(history[^1].Parent);
        Show(history[^1], true);
    }

    /// <summary>To another place of its owner.</summary>
    public void MoveToParticlesHolderIndex(int iIndex)
    {
        var turn = history[^1];
        turn.Parent = (uint)iIndex < (uint)turn.PossibleParents.Count ? iIndex : 0;
        Node.SetParent(turn.PossibleParents[turn.Parent], keepWorld: false);
        Cover();
    }

    /// <summary>It belongs to where it lies, if that has a turn: something else may have opened before it began.</summary>
    public void RegistryUIParticleToCurrentUIBase(SceneObject kGO)
    {
        if (history.Count == 0) return;
        var ui = kGO.GetAbove<UIBase>();
        var turn = history.Find(turn => turn.UI == ui) ?? history[^1];
        turn.Particles.Add(kGO);
        if (turn != history[^1]) kGO.SetActive(false);
        // Before what came to the same place since.
        if (Node.Parent.Exists(out var place)) Node.SiblingIndex = place.Children.Count - 1;
    }

    public void UnRegistryUIParticleToCurrentUIBase(SceneObject kGO) => history.FindLast(turn => turn.Particles.Contains(kGO))?.Particles.Remove(kGO);

    protected override void OnCreated() => instance.Value = this;

    protected override void OnLateFrame()
    {
        Cover();
        // Most of what is open shows no particles: then there is nothing to draw.
        var isNeeded = history.Count > 0 && history[^1].Particles.Count > 0;
        if (isNeeded && mCanvas3D == null)
        {
            mCanvas3D = Owner.Add<Canvas3DParticles>();
            mCanvas3D.configureScene(Rig);
        }
        if (mCanvas3D == null) return;
        if (mCanvas3D.Camera != null) mCanvas3D.Camera.ComponentEnabled = isNeeded;
        if (mCanvas3D.RectTransformArea != null) mCanvas3D.RectTransformArea.Owner.SetActive(isNeeded);
    }

    protected override void OnDestroyed()
    {
        if (mCanvas3D != null && mCanvas3D.Camera != null) mCanvas3D.Camera.ComponentEnabled = false;
    }

    /// <summary>Lies over the whole window, wherever its place is and however that moves.</summary>
    private void Cover()
    {
        var (rect, window) = ((RectNode)Node, World.Current.Window.Size);
        rect.Position = new Vector3(window / 2, 0);
        if (rect.WorldScale.X > 0) rect.SizeDelta = window / rect.WorldScale.X;
    }

    private static void Show(Turn turn, bool shown)
    {
        foreach (var particle in turn.Particles)
            if (particle != null) particle.SetActive(shown);
    }
}
