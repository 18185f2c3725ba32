using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Summoning;

/// <summary>A creature that the player has just met, and nothing else. Parameters: its sku, "," and where it comes from.</summary>
public sealed class ScreenNewCreature : IScreen
{
    private const float FirstStar = 0.35f, BetweenStars = 0.22f, BeforeFlash = 1, FlashTime = 0.3f;

    private const IStatBarType.eStatBarType Single = IStatBarType.eStatBarType.E_SINGLE;

    private static readonly IReadOnlyDictionary<string, ManagerGameFlow.eGameState> Origins = new Dictionary<string, ManagerGameFlow.eGameState>
    {
        ["E_VICTORY_POPUP"] = E_VICTORY, ["E_GATCHA_PACK"] = E_GATCHA, ["E_SHOP"] = E_SHOP, ["E_BATTLE_PASS"] = E_BATTLE_PASS,
    };

    [Part("Place")] private SceneObject place = null!;
    [Part("ElementLight")] private GradientHolder light = null!;
    [Part("CreatureName")] private TextView creatureName = null!;
    [Part("RankAnchor")] private SceneObject stars = null!;
    [Part("AnchorCreature")] private SceneObject stage = null!;
    [Part("OnStand")] private SceneObject stand = null!;
    [Part("ElementIcon")] private ImageView element = null!;
    [Part("ClassIcon")] private ImageView classIcon = null!;
    [Part("HouseIcon")] private ImageView houseIcon = null!;
    [Part("ElementClassText")] private TextView kind = null!;
    [Part("CreatureText")] private TextView text = null!;
    [Part("CreatureSpellsPanel")] private CreatureSpellsPanel spells = null!;
    [Part("Aura")] private AuraPanel aura = null!;
    [Part("TooltipAnchor")] private SceneObject tooltipAnchor = null!;
    [Part("New")] private SceneObject firstOfItsKind = null!;
    [Part("StatsPanelAnchor")] private SceneObject stats = null!;
    [Part("CreatureWikiPanel")] private CreatureWikiPanel wiki = null!;
    [Part("HelloText")] private TextView hello = null!;
    [Part("ParticleAnchor")] private SceneObject mGOParticleAnchor = null!;
    [Part("Flash")] private SceneObject mGOFlash = null!;

    private CreatureData? creature;
    private Canvas3DCreature canvas = null!;
    private ManagerGameFlow.eGameState origin = E_VICTORY;
    private string handedBack = "";

    public override bool IsFullyLoaded => creature is null || canvas.Loaded;
    public override Action? BackCallback => __continue;

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        creature = CreatureManager.Instance.get(parts[0]);
        origin = Origins.GetValueOrDefault(parts[^1], E_VICTORY);
        if (parts.Length > 2) handedBack = string.Join(',', parts[1..^1]);
        var isAtRing = TakeFromRing();
        if (!isAtRing) canvas = stand.Add<Canvas3DCreature>();
        if (creature is null) return;
        ManagerChat.getThis().SendChatBroadcast_4StarsObtained(creature.Sku);
        if (!isAtRing) canvas.configureScene(creature, "NewCreature", 0, CreatureHolder.eMode.E_CHARACTER_VIEWER_SCREEN, withPlatform: false);
        light.SetGradientIdx(CreatureData.getElementIdxFromName(creature.Element));
        element.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/icon-element-" + creature.Element);
        CreatureBasicInfo.ShowKind(creature, classIcon, houseIcon);
        IStatBarType[] bars =
        [
            new StatBarTypeLife(Single), new StatBarTypeAttack(Single), new StatBarTypeDefense(Single), new StatBarTypeSpeed(Single),
            new StatBarTypeCriticalProbability(Single), new StatBarTypeCriticalDamage(Single),
            new StatBarTypeAccuracy(Single), new StatBarTypeResistance(Single),
        ];
        foreach (var type in bars) StatBar.create(type, stats.Node).setValue(true, creature, IStatBarType.eIncrementType.E_NONE);
        wiki.configure(CreatureWikiPanel.eUsage.NEW_CREATURE);
        wiki.setCreatureSku(creature.Sku);
        spells.setUp(creature.Sku, tooltipAnchor);
        aura.setUp(creature, tooltipAnchor);
        firstOfItsKind.SetActive(CreatureManager.Instance.Obtained.items().Count(owned => owned.Sku == creature.Sku) < 2);
        Run(Reveal(creature.Rank));
    }

    public override void translate()
    {
        if (creature is null) return;
        var texts = TranslationsManager.Instance;
        var name = texts.get(creature.NameTID);
        UIUtils.setText(creatureName, name);
        UIUtils.setText(kind, CreatureBasicInfo.KindOf(creature));
        UIUtils.setText(text, texts.get(creature.LoreTID));
        UIUtils.setText(hello, texts.get("TID_NEW_CREATURE_HELLO", name));
    }

    public override void update()
    {
        if (canvas.Initialized) canvas.configure();
    }

    [Tap("ButtonContinue")]
    private void __continue() => ManagerGameFlow.getThis().changeState(origin, () =>
    {
        // The shop may lie over a ring that has opened nothing, or still shows what it has.
        if (origin == E_GATCHA && ScreenManager.Instance.get<ScreenGatcha>(ScreenGatcha.NAME).Exists(out var ring)) ring.reset();
        close();
    }, handedBack);

    /// <summary>The creature stays where it came out of its stone, and only its name is new.</summary>
    private bool TakeFromRing()
    {
        if (origin != E_GATCHA || !ScreenManager.Instance.get(ScreenGatcha.NAME).Exists(out var ring)
            || !ring.Get<ScreenGatcha>()!.TakeNewcomer().Exists(out var newcomer)) return false;
        newcomer.Node.SetParent(stage.Node, keepWorld: false);
        canvas = newcomer;
        place.SetActive(false);
        return true;
    }

    /// <summary>Who was bought comes out of a flash; the others stand there. The stars land one by one.</summary>
    private IEnumerator<Wait?> Reveal(int rank)
    {
        for (var i = 0; i < stars.Node.Children.Count; i++) stars.Node.Children[i].Owner.SetActive(false);
        if (origin == E_SHOP)
        {
            UIUtils.setAlpha(stage, 0);
            UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIConfetti", mGOParticleAnchor, "");
            yield return Wait.Seconds(BeforeFlash);
            mGOFlash.SetActive(true);
            for (var time = 0f; time < 2 * FlashTime; time += World.Current.Clock.GameDelta)
            {
                UIUtils.setAlpha(mGOFlash, 1 - MathF.Abs(1 - time / FlashTime));
                yield return null;
            }
            mGOFlash.SetActive(false);
            UIUtils.setAlpha(stage, 1);
        }
        yield return Wait.Seconds(FirstStar);
        for (var i = 0; i < Math.Min(rank, stars.Node.Children.Count); i++)
        {
            stars.Node.Children[i].Owner.SetActive(true);
            GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "star_pop");
            yield return Wait.Seconds(BetweenStars);
        }
    }
}
