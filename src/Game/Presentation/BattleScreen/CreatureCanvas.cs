using static Stonewake.Game.Presentation.BattleScreen.CreatureCounterArrowsManager;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>What floats over a unit: its life bar, its effects, and the numbers and words of what happens to it, one after the other.</summary>
public sealed class CreatureCanvas : Component
{
    public const string Template = "UI/Prefabs/InGame/CreatureCanvas";

    public enum EDamageType { NORMAL, CRITICAL, HEAL, INVINCIBLE, REFLECTED, SHIELD, RESISTED, TAUNT, CHARM, IMMUNE, MISS, DEFAULT }

    public readonly record struct DamageFeedback(EDamageType damageType, float damage = 0, string? tid = null, bool immediate = false);

    private const string Folder = "UI/Prefabs/InGame/";
    private static readonly Vector2 BarRoom = new(150, 50);
    private const float AboveAllies = 30, AboveEnemies = 25, HalfFaded = 0.5f, SignHeight = 46, WordsBelow = 120;

    /// <summary>In the order of their making, which is that of their steps.</summary>
    private static readonly PerWorld<List<CreatureCanvas>> shown = new(static () => []);

    [Part("Life bar")] private SceneObject lifeBarAnchor = null!;
    [Part("Damage")] private SceneObject mGODamagePointsAnchor = null!;
    [Part("Feedback")] private CreatureIngredientFeedback words = null!;
    [Part("Cast")] private CastPlate plate = null!;
    [Part("AboveSigns")] private RectNode aboveSigns = null!;
    [Part("Marker")] private SceneObject marker = null!;
    [Part("CounterArrows")] private CreatureCounterArrows mGOCounterArrows = null!;

    private readonly List<DamageFeedback> mDamagePointsList = [];
    private readonly List<CreatureDamagePoints> mGOScreenDamagePointsList = [];
    private CreatureLifeBar? mGOLifeBar;
    private InGameIcons? mIconsManager;
    private bool isMarked;
    /// <summary>Where the unit would have its bar if it were alone.</summary>
    private Vector3 wanted;

    public IReadOnlyList<DamageFeedback> Waiting => mDamagePointsList;

    /// <summary>None while a boss waits for the battle screen, which carries its bar.</summary>
    public CreatureLifeBar? Lifebar => mGOLifeBar;

    /// <summary>Narrow screens have less room beside each other.</summary>
    public static Vector3 GetDefaultGOScale => new(World.Current.Window.Size.X / World.Current.Window.Size.Y * 9 / 16);

    /// <summary>It is the unit's turn to be told what to do.</summary>
    public bool IsMarked
    {
        set
        {
            isMarked = value;
            ShowMarker();
        }
    }

    public bool LifeBarVisible { set => UIUtils.setAlpha(mGOLifeBar == null ? null : mGOLifeBar.Owner, value ? 1 : 0); }
    public bool DamagePointsVisible { set => UIUtils.setAlpha(mGODamagePointsAnchor, value ? 1 : 0); }
    public bool LifeBarNeedsUpdates => mGOLifeBar != null && mGOLifeBar.Updating;

    /// <summary>Called when the unit is made, and again when it becomes another creature.</summary>
    public void config(Creature unit)
    {
        var isBoss = unit.IsEnemy && unit.IsBoss;
        if (mGOLifeBar == null) mGOLifeBar = isBoss ? MakeBossBar() : lifeBarAnchor.Node.Make<CreatureLifeBar>(Folder + "CreatureLifeBar");
        if (mGOLifeBar != null)
        {
            mGOLifeBar.setUp(unit);
            mIconsManager ??= new InGameIcons(mGOLifeBar.IconsAnchor, mGOLifeBar.WoundBuildIconsAnchor, isBoss);
        }
        unit.Effects.Dirty = true;
        Follow(unit, isBoss);
    }

    /// <summary>Called once a frame by the unit.</summary>
    public void update(Creature unit)
    {
        if (mGOLifeBar == null) return;
        mGOLifeBar.setLife(unit.Life, unit.TotalLife);
        mGOLifeBar.Speed = unit.Speed;
        if (!unit.Effects.Dirty) return;
        unit.Effects.Dirty = false;
        mIconsManager?.configure(unit.Effects, unit.getWoundPoints(), unit.getBuildPoints());
        aboveSigns.AnchoredPosition = new Vector2(0, (mIconsManager?.Rows ?? 0) * SignHeight);
        var (left, given) = (unit.Effects.Amounts(ISpellIngredient.eType.E_SHIELD),
            unit.Effects.Sum(ISpellIngredient.eType.E_SHIELD, ISpellIngredient.eType.E_ERROR, static shield => shield.InitialAmount));
        mGOLifeBar.setShield(given > 0 ? left / given : 0);
        mGOLifeBar.setCurse(unit.Effects.Amounts(ISpellIngredient.eType.E_CURSE));
        mGOLifeBar.setHulkMode(unit.hasPlayedEpicSpell());
    }

    public SceneObject? CounterArrow => mGOCounterArrows.Owner;

    public void showCounterArrow(eCounterType type)
    {
        mGOCounterArrows.Type = type;
        ShowMarker();
    }

    public void disableCounterArrow() => showCounterArrow(eCounterType.E_NONE);

    /// <summary>An immediate number goes before all others.</summary>
    public void generateDamagePoints(float points, bool critical, bool immediate)
    {
        var type = points > 0 ? EDamageType.HEAL : critical ? EDamageType.CRITICAL : EDamageType.NORMAL;
        Queue(new DamageFeedback(type, points, immediate: immediate), first: immediate);
    }

    /// <summary>Names what the unit casts.</summary>
    public void showCast(Creature unit, Spell spell)
    {
        plate.show(unit, spell);
        CoverOthers();
    }

    public void generateShieldPoints(float points) => Queue(new DamageFeedback(EDamageType.SHIELD, points, immediate: true));
    public void generateReflectPoints(float points, bool immediate) => Queue(new DamageFeedback(EDamageType.REFLECTED, points, immediate: immediate));
    public void generateInvinciblePoints() => QueueOnce(EDamageType.INVINCIBLE);
    public void generateResistedPoints(string tid = "TID_RESIST") => QueueOnce(EDamageType.RESISTED, tid);
    public void generateImmunePoints(string tid) => QueueOnce(EDamageType.IMMUNE, tid);
    public void generateMissPoints() => QueueOnce(EDamageType.MISS, "TID_MISS");
    public void generateTauntPoints() => QueueOnce(EDamageType.TAUNT, "TID_BATTLE_TEXT_TAUNT_BLOCKED");
    public void generateCharmPoints() => QueueOnce(EDamageType.CHARM, "TID_BATTLE_TEXT_CHARM_BLOCKED");

    public void generateIngredientFeedbackText(string text, bool positive)
    {
        if (GlobalConfiguration.GENERATE_IN_BATTLE_TEXTS && !GlobalConfiguration.MKT_REMOVE_IN_BATTLE_FEEDBACK_TEXTS) words.Add(text, positive);
    }

    protected override void OnLateFrame()
    {
        // The window may have got another shape.
        var scale = GetDefaultGOScale * UIManager.Instance.ARCanvasMultiplier;
        if (Node.LocalScale != scale) Node.LocalScale = scale;
        UIManager.Instance.update2DElement(Owner);
        KeepApart();
        (words.Node.LocalScale, words.Node.Position) = (Node.LocalScale, Node.Position - new Vector3(0, WordsBelow * Node.WorldScale.Y, 0));
        ShowNext();
    }

    protected override void OnCreated() => shown.Value.Add(this);

    protected override void OnDestroyed()
    {
        shown.Value.Remove(this);
        if (mGOLifeBar != null) mGOLifeBar.Owner.Destroy();
        if (words != null) words.Owner.Destroy();
        UIManager.Instance.remove2DElementFromLayer(Owner);
    }

    /// <summary>What the chosen spell does to the unit itself stands in the same place.</summary>
    private void ShowMarker() => marker.SetActive(isMarked && mGOCounterArrows.Type == eCounterType.E_NONE);

    /// <summary>Of the bar with the signs above it.</summary>
    private float Height => BarRoom.Y + (mIconsManager?.Rows ?? 0) * SignHeight;

    private bool HasVisibleBar => mGOLifeBar != null && UIUtils.getAlpha(mGOLifeBar.Owner) > 0;

    /// <summary>Bars that would cover each other stand one above the other, in the order in which their units' heads do: no bar leaves its unit for long.</summary>
    private void KeepApart()
    {
        wanted = Node.Position;
        if (!HasVisibleBar) return;
        var scale = Node.WorldScale.Y;
        List<(CreatureCanvas Canvas, Vector3 Place)> placed = [];
        foreach (var canvas in shown.Value.Where(static canvas => canvas.HasVisibleBar).OrderBy(static canvas => canvas.wanted.Y))
        {
            var place = canvas.wanted;
            foreach (var (other, at) in placed.OrderBy(static bar => bar.Place.Y))
            {
                var lower = place.Y < at.Y ? canvas : other;
                if (MathF.Abs(place.X - at.X) < BarRoom.X * scale && MathF.Abs(place.Y - at.Y) < lower.Height * scale) place.Y = at.Y + other.Height * scale;
            }
            if (canvas == this)
            {
                if (place != Node.Position) Node.Position = place;
                return;
            }
            placed.Add((canvas, place));
        }
    }

    private void Queue(DamageFeedback feedback, bool first = false)
    {
        if (!GlobalConfiguration.GAME_UI_ENABLED) return;
        mDamagePointsList.Insert(first ? 0 : mDamagePointsList.Count, feedback);
        // A hit is seen and counted in the same frame.
        ShowNext();
    }

    /// <summary>The next number waits until those before it have half faded, unless it is an immediate one.</summary>
    private void ShowNext()
    {
        mGOScreenDamagePointsList.RemoveAll(static shown => shown == null);
        var gone = mGOScreenDamagePointsList.Find(shown => shown.Alpha == 0 || mDamagePointsList is [{ immediate: true }, ..]);
        if (gone != null)
        {
            mGOScreenDamagePointsList.Remove(gone);
            gone.Owner.Destroy();
        }
        if (mDamagePointsList.Count == 0 || mGOScreenDamagePointsList.Exists(static shown => shown.Alpha >= HalfFaded)) return;
        var next = mDamagePointsList[0];
        mDamagePointsList.RemoveAt(0);
        if (GlobalConfiguration.GENERATE_IN_BATTLE_TEXTS) __generateDamage(next);
    }

    private void QueueOnce(EDamageType type, string? tid = null)
    {
        if (GlobalConfiguration.GAME_UI_ENABLED && !mDamagePointsList.Exists(waiting => waiting.damageType == type && waiting.tid == tid))
            mDamagePointsList.Add(new DamageFeedback(type, tid: tid));
    }

    private void __generateDamage(DamageFeedback feedback)
    {
        var (template, icon) = feedback.damageType switch
        {
            EDamageType.HEAL => ("NumbersHeal", ""),
            EDamageType.CRITICAL => ("NumbersCritical", ""),
            EDamageType.SHIELD => ("NumbersShield", ""),
            EDamageType.REFLECTED => ("NumbersReflected", ""),
            EDamageType.INVINCIBLE => ("NumbersInvincible", ""),
            EDamageType.RESISTED => ("NumbersFailed", "battle-miniresisted"),
            EDamageType.TAUNT or EDamageType.CHARM => ("NumbersFailed", "battle-minitaunt"),
            EDamageType.IMMUNE => ("NumbersFailed", "battle-miniinmune"),
            EDamageType.MISS => ("NumbersFailed", "battle-miniblind"),
            _ => ("NumbersDamage", ""),
        };
        var numbers = mGODamagePointsAnchor.Node.Make<CreatureDamagePoints>(Folder + template);
        numbers.setUp((int)feedback.damage);
        if (icon.Length > 0) numbers.setWord("UI/Assets/InGame/" + icon, TranslationsManager.Instance.get(feedback.tid ?? ""));
        mGOScreenDamagePointsList.Add(numbers);
        plate.land();
        CoverOthers();
    }

    /// <summary>What a unit has to say lies over the bars of others, and the words about effects over all of it.</summary>
    private void CoverOthers()
    {
        var first = shown.Value.Where(static canvas => canvas.words != null && canvas.words.Node.Parent == canvas.Node.Parent).Min(static canvas => canvas.words.Node.SiblingIndex);
        Node.SiblingIndex = Node.SiblingIndex < first ? first - 1 : first;
    }

    /// <summary>A boss has its bar at the top of the screen.</summary>
    private static CreatureLifeBar? MakeBossBar()
    {
        if (!ScreenUI.Open.Exists(out var screen)) return null;
        var bar = screen.Node.Make<CreatureLifeBar>(Folder + (Scene.Current is { IsRaids: true } ? "BossRaidLifeBar" : "BossLifeBar"));
        bar.Node.SiblingIndex = 0;
        screen.configureBossSpellsAnchors(bar.Owner);
        return bar;
    }

    private void Follow(Creature unit, bool isBoss)
    {
        var box = unit.Anim is { } model && model.Body.Exists(out var body) ? body.Get<BoxShape>() : null;
        var top = box == null ? 0 : isBoss ? box.WorldBounds.Size.Y / 2 : unit.Scale * unit.Anim!.Height;
        UIManager.Instance.add2DElementToLayer(Owner, unit.Model, top, isBoss ? 0 : unit.IsEnemy ? AboveEnemies : AboveAllies);
        words.Node.SetParent(Node.Parent, keepWorld: false);
        words.Node.SiblingIndex = int.MaxValue;
        CoverOthers();
    }
}
