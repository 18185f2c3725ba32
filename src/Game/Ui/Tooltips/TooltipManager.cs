using System.Globalization;
namespace Stonewake.Game.Ui.Tooltips;

/// <summary>Shows the tooltip of an object that is held or clicked.</summary>
public sealed partial class TooltipManager
{
    public enum eAnchorType { E_TOP, E_LEFT, E_RIGHT, E_TOP_RIGHT, E_TOP_LEFT, E_BOTTOM_RIGHT, E_BOTTOM_LEFT, E_CENTER }

    /// <summary>For elements of lists, or without an offset.</summary>
    public enum eOffsetType { E_LIST, E_NONE }

    public enum eTooltipType
    {
        E_TITLE_AND_TEXT, E_SHORT_DESC, E_TITLE_AND_TEXT_AND_ICONS, E_TITLE_AND_TEXT_AND_ICONS_BIG, RUNES, E_LONG_DESC, GLYPH_BONUS, GATCHA_DROP_RATE,
        GATCHA_DROP_RATE_CHESTS, E_AVATAR_SPELL_UI, REWARDS_DESC_LIST, RAID_DETAIL, E_TITLE_AND_TEXT_AND_ICONS_TALL, HEROIC_REQUIREMENTS,
        E_TITLE_TEXT_AMOUNT, E_AURA_TEXT_ICONS_BIG_TOOLTIP, E_BIG_DESC,
    }

    private readonly List<TTooltipInfo> mTooltips = [];

    public static TooltipManager Instance => SingletonManager.Get<TooltipManager>();

    public void add(SceneObject target, SceneObject? anchor, eAnchorType place, eTooltipType type,
        eOffsetType offset, IReadOnlyList<string>? icons, params string[] parameters) =>
        add(target, anchor, place, type, offset == eOffsetType.E_LIST ? new Vector3(0.2f, -0.1f, 0) : default, icons, parameters);

    public void add(SceneObject target, SceneObject? anchor, eAnchorType place, eTooltipType type,
        eOffsetType offset, IReadOnlyList<string>? icons, Aura? aura, params string[] parameters)
    {
        add(target, anchor, place, type, offset, icons, parameters);
        if (aura is not null && Find(target)?.Tooltip is var tooltip && tooltip != null) tooltip.setAura(aura);
    }

    /// <param name="offset">In widths and heights of the anchor.</param>
    public void add(SceneObject target, SceneObject? anchor, eAnchorType place, eTooltipType type,
        Vector3 offset, IReadOnlyList<string>? icons, params string[] parameters)
    {
        if (Register(target, anchor, place, type, offset, true, parameters).Exists(out var tooltip)) tooltip.setIcons(icons ?? []);
    }

    public void add(SceneObject target, SceneObject? anchor, eAnchorType place, eTooltipType type,
        Vector3 offset, bool forceLimitPosition, params string[] parameters) =>
        Register(target, anchor, place, type, offset, forceLimitPosition, parameters);

    public void add(SceneObject target, SceneObject? anchor, eAnchorType place, eTooltipType type, Vector3 offset, params string[] parameters) =>
        Register(target, anchor, place, type, offset, false, parameters);

    public void add(SceneObject target, SceneObject? anchor, eAnchorType place, eTooltipType type, TSingleReward? reward, params string[] parameters)
    {
        if (Register(target, anchor, place, type, default, false, parameters).Exists(out var tooltip) && reward is not null) tooltip.setReward(reward);
    }

    public void add(SceneObject target, SceneObject? anchor, eAnchorType place, eTooltipType type, CreatureSpell? spell)
    {
        if (Register(target, anchor, place, type, default, true, []).Exists(out var tooltip) && spell is not null) tooltip.SetSpellInfo(spell);
    }

    /// <summary>What a creature's spell does.</summary>
    public void AddCreatureSpell(CreatureSpell spell, SceneObject target, SceneObject? anchor)
    {
        if (spell.InvolvesBuildWound() || spell.InvolvesCastAlly())
            add(target, anchor, eAnchorType.E_CENTER, eTooltipType.E_TITLE_AND_TEXT_AND_ICONS_BIG, spell);
        else if (SpellManager.Instance.GetSpellText(spell) is { } told)
            add(target, anchor, eAnchorType.E_CENTER, eTooltipType.E_TITLE_AND_TEXT_AND_ICONS, eOffsetType.E_LIST,
                told.BuffIcons, told.TitleTID, told.Text, told.Turns.ToString(CultureInfo.InvariantCulture));
    }

    public void updateParameters(SceneObject target, params string[] parameters) => Find(target)?.configure(parameters);

    public void remove(SceneObject? target)
    {
        var info = mTooltips.Find(info => ReferenceEquals(info.Target, target) || info.Tooltip != null && ReferenceEquals(info.Tooltip.Owner, target));
        if (info is null) return;
        mTooltips.Remove(info);
        info.destroy();
    }

    public void translate() => mTooltips.ForEach(static info => info.translate());

    public void update()
    {
        if (mTooltips.Count == 0) return;
        if (UIUtils.hasPressed() && UIUtils.getTouchedUIGO().Exists(out var touched))
            foreach (var info in mTooltips)
                if (Belongs(touched, info.Target)) info.start();
                // One that still appears would lie below it.
                else if (info.Tooltip.Exists(out var other)) other.end();
        for (var i = mTooltips.Count - 1; i >= 0; i--)
            if (!mTooltips[i].Follow()) remove(mTooltips[i].Target);
    }

    /// <summary>A button to sell something has a meaning of its own.</summary>
    private static bool Belongs(SceneObject touched, SceneObject target)
    {
        for (var node = touched.Node; node != null && node.Owner.Name is not ("ButtonSell" or "SellButton"); node = node.Parent)
            if (node == target.Node) return true;
        return false;
    }

    private TTooltipInfo? Find(SceneObject target) => mTooltips.Find(info => ReferenceEquals(info.Target, target));

    private ITooltip? Register(SceneObject target, SceneObject? anchor, eAnchorType place,
        eTooltipType type, Vector3 offset, bool staysInside, string[] parameters)
    {
        var info = Find(target);
        if (info is not null && info.Type != type)
        {
            remove(target);
            info = null;
        }
        if (info is null)
        {
            info = new TTooltipInfo(target, anchor.Exists() ? anchor : target, place, type, offset, staysInside || anchor == null || anchor == target);
            mTooltips.Add(info);
            target.GetOrAdd<TooltipDestroyer>();
        }
        info.configure(parameters);
        return info.Tooltip;
    }
}

/// <summary>Takes a tooltip along when its object goes.</summary>
public sealed class TooltipDestroyer : Component
{
    protected override void OnDestroyed() => TooltipManager.Instance.remove(Owner);
}

/// <summary>A short tooltip that a template asks for.</summary>
public sealed class Tooltip : Component
{
    [TemplateField] public string TID { get; set; } = "";

    protected override void OnCreated() =>
        TooltipManager.Instance.add(Owner, null, TooltipManager.eAnchorType.E_CENTER,
            TooltipManager.eTooltipType.E_SHORT_DESC, TooltipManager.eOffsetType.E_LIST, null, TID);
}
