using Stonewake.Engine.Ui;

namespace Stonewake.Game.Altar;

/// <summary>The things and books that another shape takes.</summary>
public sealed class ScreenGodAltarLeftEvolve : ScreenGodAltarTab
{
    [Part("Slots")] private SceneObject slots = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;

    public override void setCreatureSku(string creatureSku)
    {
        AltarNeed[] needed = EvolveItemsManager.Instance.getPattern(CreatureManager.Instance.get(creatureSku)?.EvolutionPattern ?? "") is { } price
            ? [.. AltarNeed.Of(price)]
            : [];
        foreach (var (index, slot) in slots.Node.Children.Select(static child => child.Owner).Index())
        {
            slot.SetActive(index < needed.Length);
            if (index >= needed.Length) continue;
            ScreenGodAltar.configSlot(slot, needed[index].Held, needed[index].Needed, needed[index].Icon);
            AddTooltip(slot, mGOTooltipAnchor, needed[index]);
        }
    }
}

/// <summary>What the creature can become.</summary>
public sealed class ScreenGodAltarRightEvolve : ScreenGodAltarTab
{
    [Part("CreatureEvolutionInfo")] private CreatureEvolutionInfo mGOEvolutions = null!;
    [Part("TextInfo")] private TextView mGOText = null!;
    [Part("SpellsEvo")] private SceneObject mGOSpellsEvo = null!;
    [Part("StatEvo")] private SceneObject mGOStatEvo = null!;
    [Part("StatIcon")] private ImageView statIcon = null!;
    [Part("StatUpgrade")] private TextView mGOStatUpgrade = null!;
    [Part("SpellsTooltipAnchor")] private SceneObject mGOSpellTooltipAnchor = null!;

    private string mSku = "";

    public override void setCreatureSku(string creatureSku)
    {
        if (CreatureManager.Instance.get(creatureSku) is not { } creature) return;
        mSku = creatureSku;
        mGOEvolutions.setup(__callbackToSeeCreature, creatureSku);
        ShowSpells(creature);
        mGOStatEvo.SetActive(creature.FirstEvolutionSku.Length > 0 && creature.EvolveTID.Length > 0);
        if (StatsManager.Instance.getCreatureStatByName(creature.EvolveStat) is { } stat)
            statIcon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + stat.Icon);
        translate();
    }

    public override void translate()
    {
        if (CreatureManager.Instance.get(mSku) is not { } creature) return;
        UIUtils.setText(mGOText,
            Translate(CreatureManager.Instance.findEvolutionSkus(mSku).Count == 1 ? "TID_GOD_ALTAR_NO_EVOLUTION"
                : creature.FirstEvolutionSku.Length > 0 ? "TID_GOD_ALTAR_EVOLUTION_INFO"
                : ""));
        UIUtils.setText(mGOStatUpgrade, Translate(creature.EvolveTID));
    }

    /// <summary>Where chance decides, each possible shape shows the spell that makes the difference.</summary>
    private void ShowSpells(CreatureData creature)
    {
        mGOSpellsEvo.Node.DestroyChildren();
        var targets = creature.EvolutionSkus;
        mGOSpellsEvo.SetActive(targets.Count > 1);
        if (targets.Count < 2) return;
        foreach (var target in targets.Select(CreatureManager.Instance.get).OfType<CreatureData>())
        {
            var row = mGOSpellsEvo.Node.Make<ListCreatureSpell>("UI/Prefabs/Lists/ListCreatureSpell");
            row.configure(target, 0);
            if (SpellManager.Instance.getCreatureSpellClonedConfigured(target, 0) is { } spell)
                TooltipManager.Instance.AddCreatureSpell(spell, row.Owner, mGOSpellTooltipAnchor);
        }
    }

    private static void __callbackToSeeCreature(string sku)
    {
        if (sku.Length > 0) ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_CREATURE_VIEWER, null, sku);
    }
}

/// <summary>The place in which a creature's shapes stand side by side.</summary>
public sealed class CreatureEvolutionInfo : Component
{
    private Evolutions? mGOEvolutions;

    public int Count => mGOEvolutions.Exists() ? mGOEvolutions.Count : 0;

    /// <param name="callbackToSeeCreature">Hears which shape was tapped.</param>
    public void setup(Action<string>? callbackToSeeCreature, string sku)
    {
        if (!mGOEvolutions.Exists()) mGOEvolutions = Node.Make<Evolutions>("UI/Prefabs/Screens & Popups/Evolutions");
        mGOEvolutions.setup(sku, CreatureManager.Instance.findEvolutionSkus(sku), callbackToSeeCreature);
    }
}

/// <summary>Up to three shapes of a creature: those behind it are pale, its own is marked.</summary>
public sealed class Evolutions : Component
{
    [Part("Single")] private SceneObject one = null!;
    [Part("Double")] private SceneObject two = null!;
    [Part("Triple")] private SceneObject three = null!;

    private readonly List<(SceneObject Card, string Sku)> mParents = [];
    private Action<string>? mCallbackToSeeCreature;

    public int Count { get; private set; }

    /// <param name="skus">The first shape first; the creature's own id stands in its place.</param>
    public void setup(string currentSku, IReadOnlyList<string> skus, Action<string>? callbackToSeeCreature)
    {
        (mCallbackToSeeCreature, Count) = (callbackToSeeCreature, skus.Count);
        mParents.Clear();
        SceneObject[] containers = [one, two, three];
        foreach (var container in containers) UIUtils.setGOVisible(container, container == containers.ElementAtOrDefault(skus.Count - 1));
        if (!containers.ElementAtOrDefault(skus.Count - 1).Exists(out var chosen)) return;
        var own = skus.ToList().IndexOf(currentSku);
        foreach (var (index, sku) in skus.Index())
        {
            if (!chosen.FindBelow($"PortraitAnchor{index + 1}").Exists(out var place)) continue;
            place.Node.DestroyChildren();
            if (!AltarCards.Make(place, sku, CreatureStats.eMode.E_NONE).Exists(out var card)) continue;
            card.setRankVisibility(false);
            card.State = index == own ? EScrollListElementState.E_ACTIVE
                : own < 0 || index < own ? EScrollListElementState.E_DISABLED
                : EScrollListElementState.E_NORMAL;
            mParents.Add((card.Owner, sku));
        }
    }

    protected override void OnFrame()
    {
        if (mCallbackToSeeCreature is null || !UIUtils.getTouchedUIGO().Exists(out var touched)) return;
        if (mParents.Find(shown => UIUtils.is1stChildOf2nd(touched, shown.Card)).Sku is { } sku) mCallbackToSeeCreature(sku);
    }
}
