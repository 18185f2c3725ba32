using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Runes;

/// <summary>Where the player gives a creature its runes. Its parameter is the creature's id.</summary>
public sealed class ScreenCharacterRunes : ScreenWithCreatures
{
    private const string NAME = "CharacterRunes";
    private const string RESOURCE_AUDIO_ENGRAVE_RUNE_1 = GlobalConstants.MENUS_SFX_FOLDER + "engrave_rune_1",
        RESOURCE_AUDIO_ENGRAVE_RUNE_2 = GlobalConstants.MENUS_SFX_FOLDER + "engrave_rune_2";
    public const int PlacesOfShape = 2;

    [Part("ElementIcon")] private ImageView element = null!;
    [Part("Name")] private TextView creatureName = null!;
    [Part("Level")] private TextView level = null!;
    [Part("LeftPanel")] private ScreenCharacterRunesLeftPanel mGOLeftPanel = null!;
    [Part("RightPanel")] private ScreenCharacterRunesRightPanel mGORightPanel = null!;
    [Part("UngravedRune")] private ScreenCharacterRunesUngravedRune mGOUngravedRunePanel = null!;
    [Part("EngravedRune")] private ScreenCharacterRunesEngravedRune mGOEngravedRunePanel = null!;
    [Part("LimitationInfo")] private SceneObject mGOLimitationInfo = null!;

    public static ScreenCharacterRunes? Open => ScreenManager.Instance.get<ScreenCharacterRunes>(NAME);

    public override string GetName() => NAME;
    protected override UIScrollListFilterTypeCreature.eScreenFilter ListKind => UIScrollListFilterTypeCreature.eScreenFilter.RUNES;
    protected override bool ShowsRunes => false;
    protected override bool FilterLeads => false;

    private CreatureData? Shown => CreatureManager.Instance.Obtained.getById(mCreatureHolder.ID);

    /// <summary>The first rune in the open drawer that the creature has room for.</summary>
    public SceneObject? EngravableRune => Shown is { } creature ? mGOLeftPanel.getEngravableRune(creature) : null;

    /// <summary>The first set with such a rune.</summary>
    public SceneObject? EngravableRuneType => Shown is { } creature ? mGOLeftPanel.getEngravableRuneType(creature) : null;

    /// <summary>The first place where the creature wears one.</summary>
    public SceneObject? EngravedRune => mGORightPanel.EngravedRune;

    /// <summary>The runes of one set are seen, and no longer all sets.</summary>
    public bool RunePanelFiltered => mGOLeftPanel.Filtered;

    /// <summary>One from the drawer is shown with all about it.</summary>
    public bool RuneSelectedForEngrave => mGOUngravedRunePanel.Visible;

    /// <summary>The first set of which there is something, or the first rune of the open set.</summary>
    public SceneObject? getFirstListItem(bool filter) => mGOLeftPanel.getFirstListItem(filter);

    public override void configure(string parameters)
    {
        __setTitleTID("TID_GLYPH_MANAGEMENT_TITLE");
        mGOLeftPanel.configure(id => __callbackWhenRuneSelected(id, fromLeft: true), leftPanelBackPressed);
        mGORightPanel.configure(id => __callbackWhenRuneSelected(id, fromLeft: false));
        mGOUngravedRunePanel.configure(__callbackWhenRuneEngrave, mGOLeftPanel.unselectAll);
        mGOEngravedRunePanel.configure(mGORightPanel.unselectAll);
        UIUtils.setLimitationInfo(mGOLimitationInfo);
        base.configure(parameters);
    }

    public override void translate()
    {
        mGOLeftPanel.translate();
        UIUtils.setLimitationInfo(mGOLimitationInfo);
        if (Shown is { } creature) ShowCreature(creature);
    }

    public override void update()
    {
        if (LimitationsManager.Instance.RunesAreDirty) UIUtils.setLimitationInfo(mGOLimitationInfo);
        base.update();
    }

    protected override bool GetSoundsToLoad(List<string> sounds)
    {
        sounds.AddRange([RESOURCE_AUDIO_ENGRAVE_RUNE_1, RESOURCE_AUDIO_ENGRAVE_RUNE_2]);
        return true;
    }

    /// <summary>The runes of the player have changed.</summary>
    public void reload()
    {
        mGOLeftPanel.reload();
        mGORightPanel.reload();
        mGORightPanel.unselectAll();
        mGOUngravedRunePanel.Visible = mGOEngravedRunePanel.Visible = false;
        UIUtils.setLimitationInfo(mGOLimitationInfo);
    }

    public override void shopClosed()
    {
        base.shopClosed();
        reloadFromPowerup();
    }

    /// <summary>A rune has risen; the chosen ones stay chosen.</summary>
    public void reloadFromPowerup()
    {
        mGOLeftPanel.reload();
        mGORightPanel.reload();
        mGOUngravedRunePanel.refresh();
        mGOEngravedRunePanel.refresh();
    }

    /// <summary>The creature wears a new rune.</summary>
    public void engraved(string runeId)
    {
        reload();
        mGORightPanel.highlight(runeId);
    }

    public void changeToEngravableTab()
    {
        if (Shown is { } creature) mGOLeftPanel.changeToEngravableTab(creature);
    }

    /// <summary>Takes a rune off the creature.</summary>
    /// <param name="notifServer">Not for a rune that goes altogether.</param>
    public void ungraveDone(string runeId, bool notifServer)
    {
        if (Shown is not { } creature || !creature.hasRune(runeId)) return;
        if (notifServer) ManagerGameFlow.getThis().addActionCreatureRuneDecouple(runeId, creature.ID);
        creature.removeRuneSku(runeId);
        reload();
    }

    protected override void ShowCreature(CreatureData creature)
    {
        element.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/icon-" + creature.Element);
        UIUtils.setText(creatureName, TranslationsManager.Instance.get(creature.NameTID));
        UIUtils.setText(level, TranslationsManager.Instance.get("TID_LEVEL", creature.Level.ToString(CultureInfo.InvariantCulture)));
        mGORightPanel.setCreatureSku(creature.ID);
        mGOEngravedRunePanel.Visible = false;
    }

    protected override void __back()
    {
        var id = mCreatureHolder.ID;
        CreatureHandover.Leave(this, mCreatureHolder, () => ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT, close, id));
    }

    private void leftPanelBackPressed() => mGOUngravedRunePanel.Visible = false;

    private void __callbackWhenRuneSelected(string runeId, bool fromLeft)
    {
        if (fromLeft) mGOUngravedRunePanel.setRuneSku(runeId);
        else mGOEngravedRunePanel.setRuneSku(runeId);
        RuneManager.Instance.runesViewed([runeId]);
    }

    private void __callbackWhenRuneEngrave(string runeId)
    {
        if (Shown is not { } creature || RuneManager.Instance.Obtained.GetValueOrDefault(runeId) is not { } rune || RuneManager.Instance.isRuneEngraved(runeId))
            return;
        GameAudioManager.SharedInstance.PlayUISound(World.Current.Random.Range(0, 2) == 0 ? RESOURCE_AUDIO_ENGRAVE_RUNE_1 : RESOURCE_AUDIO_ENGRAVE_RUNE_2);
        if (creature.countRunesByShape(rune.ShapeSku) >= PlacesOfShape)
        {
            ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES_DESTROY, null, runeId,
                creature.getRuneByShapeAndPosition(rune.ShapeSku, 0), creature.getRuneByShapeAndPosition(rune.ShapeSku, 1), creature.ID);
            return;
        }
        TrackingStatesManager.Instance.TrackStwkAction(runeId, TrackingStatesManager.eRuneAction.Install);
        creature.addRuneSku(runeId);
        ManagerGameFlow.getThis().addActionCreatureRuneCouple(runeId, creature.ID);
        engraved(runeId);
    }

    [Tap("ButtonMassSell")] private void __massSellPressed() => ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL);
    [Tap("ButtonInventory")] private void __openInventory() => ManagerGameFlow.getThis().changeState(E_INVENTORY);
}

/// <summary>What the creature wears, two runes of each shape, and what whole sets add.</summary>
public sealed class ScreenCharacterRunesRightPanel : Component
{
    private static readonly Colour Chosen = Colour.FromBytes(0, 255, 2);

    [Part("RuneBonus")] private SceneObject mGORuneBonus = null!;
    [Part("TextNoBonus")] private SceneObject mGOTextNoBonus = null!;
    [Part("RuneBonusIcon1")] private SceneObject mGORuneBonusStat1 = null!;
    [Part("RuneBonusIcon2")] private SceneObject mGORuneBonusStat2 = null!;

    private readonly List<(string Shape, SceneObject Slot)> slots = [];
    private readonly Dictionary<SceneObject, string> mSkus = [];
    private readonly VisualFXManager moves = new();
    private string mCreatureSku = "";
    private bool mAddTooltip;
    private SceneObject? mGOHighlight;

    public SceneObject? EngravedRune => slots.Select(static place => place.Slot).FirstOrDefault(slot => mSkus.GetValueOrDefault(slot, "").Length > 0);

    /// <param name="callbackWhenRuneSelected">Without one the runes only tell what they are.</param>
    public void configure(Action<string>? callbackWhenRuneSelected)
    {
        mAddTooltip = callbackWhenRuneSelected is null;
        for (var i = 0; RuneManager.Instance.getShapeAt(i) is { } shape; i++)
            foreach (var slot in Node.Children.Select(static child => child.Owner)
                .Where(slot => slot.Name.StartsWith("Slot" + shape.Name, StringComparison.OrdinalIgnoreCase))
                .ToArray())
            {
                slots.Add((shape.Sku, slot));
                UIUtils.setButtonCallback(slot, () =>
                {
                    if (mSkus.GetValueOrDefault(slot, "") is not { Length: > 0 } rune || callbackWhenRuneSelected is null) return;
                    unselectAll();
                    Tint(slot, Chosen);
                    callbackWhenRuneSelected(rune);
                });
            }
    }

    public void setCreatureSku(string creatureId)
    {
        mCreatureSku = creatureId;
        hideHighlight();
        unselectAll();
        reload();
    }

    public void reload()
    {
        if (CreatureManager.Instance.get(mCreatureSku) is not { } creature) return;
        foreach (var places in slots.GroupBy(static place => place.Shape))
        {
            string[] worn = [.. creature.RuneHoles.Where(hole => hole.RuneShapeSku == places.Key && !hole.IsFree).Select(static hole => hole.RuneSku)];
            foreach (var (index, (_, slot)) in places.Index())
            {
                var place = slot.FindBelow("Rune")!;
                var rune = RuneManager.Instance.getRune(worn.ElementAtOrDefault(index) ?? "");
                mSkus[slot] = rune?.ID ?? "";
                slot.GetOrAdd<ButtonSound>().setSFXByName(rune is null ? "/click_disabled" : "/click_in", null);
                if (rune is null) TRune.destroy(place);
                else rune.buildIcon(place);
                TooltipManager.Instance.remove(slot);
                if (rune is not null && mAddTooltip)
                    TooltipManager.Instance.add(slot, null, TooltipManager.eAnchorType.E_CENTER, TooltipManager.eTooltipType.RUNES, Vector3.Zero, rune.ID);
            }
        }
        ShowBonus(creature);
    }

    public void unselectAll() => slots.ForEach(static place => Tint(place.Slot, Colour.White));

    /// <summary>Points at a rune that has just come.</summary>
    public void highlight(string runeId)
    {
        hideHighlight();
        var slot = mSkus.FirstOrDefault(entry => entry.Value == runeId).Key;
        if (slot == null) return;
        mGOHighlight = slot.Node.Make("UI/Prefabs/Art and FX/FXRaysOrange");
        mGOHighlight.Node.SiblingIndex = 0;
        moves.addAlpha(mGOHighlight, 1, 2, IEaseFunction.eType.E_LINEAL, false, false, 1, 0);
        moves.addScale(slot.FindBelow("Rune"), 0.4f, 0, IEaseFunction.eType.E_BACK_OUT, false, false, new Vector3(2), Vector3.One);
    }

    private void hideHighlight()
    {
        moves.clear();
        if (mGOHighlight.Exists(out var rays)) rays.Destroy();
        mGOHighlight = null;
        foreach (var (_, slot) in slots) slot.FindBelow("Rune")!.Node.LocalScale = Vector3.One;
    }

    protected override void OnFrame() => moves.update();

    private void ShowBonus(CreatureData creature)
    {
        var (bonus, extras) = (creature.getBonus(), creature.getExtraBonus());
        mGORuneBonus.SetActive(bonus.Count > 0);
        mGOTextNoBonus.SetActive(bonus.Count == 0);
        foreach (var (index, row) in new[] { mGORuneBonusStat1, mGORuneBonusStat2 }.Index())
        {
            row.SetActive(index < bonus.Count);
            if (index >= bonus.Count) continue;
            var found = extras.FindIndex(extra => extra.Stat == bonus[index].Stat);
            RuneStat.Fill(row, bonus[index].Stat, bonus[index].Value, found < 0 ? 0 : extras[found].Value);
            // Both rows may have the same stat, and each extra is shown once.
            if (found >= 0) extras.RemoveAt(found);
        }
    }

    private static void Tint(SceneObject slot, Colour colour)
    {
        if (slot.FindBelow("Frame").Exists(out var frame)) frame.Get<ImageView>()!.Colour = colour;
    }
}
