namespace Stonewake.Game.Altar;

/// <summary>What a reel shows.</summary>
public abstract class IJackpotFilter
{
    protected List<SceneObject> mObjects { get; } = [];

    public IReadOnlyList<SceneObject> Objects => mObjects;
    public abstract bool DoneLoading { get; }

    /// <summary>Makes the entries below a node, over several frames.</summary>
    public abstract IEnumerator<Wait?> loadResources(Node place);

    /// <summary>Hears which one the reel has stopped at.</summary>
    public virtual void selected(SceneObject entry) { }

    /// <summary>A short list comes round several times.</summary>
    public abstract SceneObject clone(SceneObject entry);
}

/// <summary>The spells of a creature that can still get better.</summary>
public sealed class JackpotFilterCreaturesSpellList : IJackpotFilter
{
    private readonly CreatureData? creature;
    private readonly List<int> mSpellIDs = [];
    private readonly Dictionary<SceneObject, int> shown = [];
    private Node place = null!;

    public JackpotFilterCreaturesSpellList(string creatureSku)
    {
        creature = CreatureManager.Instance.get(creatureSku);
        for (var i = 0; i < (creature?.CountSpells ?? 0); i++)
            if (creature!.getSpellAt(i)!.CanSkillUp) mSpellIDs.Add(i);
    }

    public override bool DoneLoading => mObjects.Count == mSpellIDs.Count;

    /// <summary>The number of the spell that an entry stands for.</summary>
    public int SpellOf(SceneObject entry) => shown[entry];

    public override IEnumerator<Wait?> loadResources(Node place)
    {
        this.place = place;
        foreach (var spell in mSpellIDs)
        {
            mObjects.Add(Make(spell));
            yield return null;
        }
    }

    public override SceneObject clone(SceneObject entry) => Make(shown[entry]);

    private SceneObject Make(int spell)
    {
        var row = place.Make<ListCreatureSpell>("UI/Prefabs/Screens & Popups/CreatureSpell");
        row.configure(creature!, spell);
        shown[row.Owner] = spell;
        return row.Owner;
    }
}

/// <summary>A reel of which three rows are seen. It speeds up, turns for a while and stops at one of its entries.</summary>
public sealed class Jackpot : Component
{
    public enum eState { E_NONE, E_LOADING, E_INIT, E_INITIALIZING, E_RUNNING, E_FINISHING, E_FINISHED }

    private const string Sound = GlobalConstants.MENUS_SFX_FOLDER + "jackpot";
    private const float Fastest = -75, StartTime = 0.5f, StopTime = 2;
    private const int SeenRows = 3;

    [Part("Content")] private SceneObject mGOContent = null!;

    private readonly List<SceneObject> mObjects = [];
    private IJackpotFilter mFilter = null!;
    private eState mState;
    private float mSpeed, mDistance, mLastSpeed, passed, row;
    private int mIterations;
    private bool isStopping;

    public bool Done => mState == eState.E_FINISHED;

    /// <summary>None if there was nothing to choose from.</summary>
    public SceneObject? Reward { get; private set; }

    public void configure(IJackpotFilter filter)
    {
        (mFilter, mState) = (filter, eState.E_LOADING);
        Run(filter.loadResources(mGOContent.Node));
    }

    protected override void OnFrame()
    {
        switch (mState)
        {
            case eState.E_LOADING when mFilter.DoneLoading:
                mState = mFilter.Objects.Count > 0 ? eState.E_INITIALIZING : eState.E_FINISHED;
                break;
            case eState.E_INITIALIZING:
                Build();
                mState = eState.E_INIT;
                break;
            case eState.E_INIT:
                mIterations = World.Current.Random.Range(mObjects.Count, 2 * mObjects.Count);
                GameAudioManager.SharedInstance.PlayUISound(Sound);
                mState = eState.E_RUNNING;
                break;
            case eState.E_RUNNING:
                Turn();
                break;
            case eState.E_FINISHING:
                // The lowest one is about to leave; the one above it stands where the player looks.
                Reward = mObjects.OrderBy(static entry => entry.Node.LocalPosition.Y).ElementAt(1);
                mFilter.selected(Reward);
                mState = eState.E_FINISHED;
                break;
        }
    }

    private void Build()
    {
        mObjects.AddRange(mFilter.Objects);
        while (mObjects.Count < SeenRows) mObjects.AddRange([.. mFilter.Objects.Select(mFilter.clone)]);
        row = ((RectNode)mObjects[0].Node).Rect.Height * mObjects[0].Node.LocalScale.Y;
        for (var i = 0; i < mObjects.Count; i++) mObjects[i].Node.LocalPosition = new Vector3(0, (i - 1) * row, 0);
    }

    private void Turn()
    {
        passed += World.Current.Clock.RealDelta;
        if (isStopping)
        {
            if (passed >= StopTime)
            {
                mState = eState.E_FINISHING;
                return;
            }
            // Backwards, so that it begins fast and swings out.
            var left = IEaseFunction.getValue(IEaseFunction.eType.E_ELASTIC_IN, StopTime - passed, StopTime);
            Move((left - mLastSpeed) * mDistance);
            mLastSpeed = left;
        }
        else
        {
            if (passed < StartTime) mSpeed = Fastest * IEaseFunction.getValue(IEaseFunction.eType.E_EXPO_IN, passed, StartTime);
            Move(mSpeed);
        }
        Wrap();
    }

    private void Move(float way)
    {
        foreach (var entry in mObjects) entry.Node.LocalPosition += new Vector3(0, way, 0);
    }

    /// <summary>A picture that has left the reel at its lower end comes again from above.</summary>
    private void Wrap()
    {
        var lowest = mObjects[0];
        if (lowest.Node.LocalPosition.Y >= -2 * row) return;
        lowest.Node.LocalPosition += new Vector3(0, row * mObjects.Count, 0);
        mObjects.RemoveAt(0);
        mObjects.Add(lowest);
        mDistance = MathF.Abs(mObjects[0].Node.LocalPosition.Y + 2 * row);
        if (--mIterations == 1) (isStopping, passed, mLastSpeed) = (true, 0, 1);
    }
}
