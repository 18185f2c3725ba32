using Stonewake.Engine.Ui;
using static Stonewake.Game.Ui.Tooltips.TooltipManager;

namespace Stonewake.Game.Collection;

/// <summary>Who a creature is: its name, kind, stars and level, and whether the player likes it best.</summary>
public sealed class CreatureBasicInfo : Component
{
    [Part("CreatureName")] private TextView creatureName = null!;
    [Part("ElementClassText")] private TextView mGOElementAndRole = null!;
    [Part("ElementIcon")] private ImageView mGOElementIcon = null!;
    [Part("ClassIcon")] private ImageView mGOClassIcon = null!;
    [Part("HouseIcon")] private ImageView mGOHouseIcon = null!;
    [Part("Rank")] private NewRank mGORank = null!;
    [Part("LevelTextFull")] private TextView? mGOLevel = null;
    [Part("XPForeground")] private ImageView? experience = null;
    [Part("XPValue")] private TextView? experienceText = null;
    [Part("ButtonAddFavs")] private PushButton? mGOFavsButton = null;
    [Part("Favourite")] private SceneObject? favourite = null;
    [Part("Tags")] private CreatureTags? mGOTagsPanel = null;

    private CreatureData? mData;
    private Action<bool>? mCallbackToAddFavs;

    /// <param name="callback">Hears whether the creature is a favourite now.</param>
    public void configureCallback(Action<bool>? callback) => mCallbackToAddFavs = callback;

    /// <param name="_xpVisible">Only the player's own creatures can be favourites.</param>
    public void setUp(CreatureData? creature, bool _xpVisible)
    {
        mData = creature;
        if (creature is null) return;
        mGOElementIcon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/icon-" + creature.Element);
        ShowKind(creature, mGOClassIcon, mGOHouseIcon);
        creatureName.Owner.GetOrAdd<NameShine>().ComponentEnabled = !creature.IsNormalRanked;
        if (mGOTagsPanel.Exists()) mGOTagsPanel.configure(creature.Sku);
        mGORank.configure(NewRank.eMode.E_SHOW_HOLES, creature);
        if (experience.Exists()) experience.FillAmount = creature.MaxXPRelative == 0 ? 1 : creature.XPRelative / creature.MaxXPRelative;
        if (mGOFavsButton.Exists()) UIUtils.setGOVisible(mGOFavsButton.Owner, _xpVisible);
        __configureFavsButton();
        translate();
    }

    public void translate()
    {
        if (mData is not { } creature) return;
        var texts = TranslationsManager.Instance;
        var name = texts.get(creature.NameTID);
        UIUtils.setText(creatureName, creature.IsNormalRanked ? name : $"<color=gold>{name}</color>");
        UIUtils.setText(mGOElementAndRole, KindOf(creature));
        Explain(mGOElementIcon, eAnchorType.E_CENTER, CreatureData.getElementName(creature.Element));
        Explain(mGOClassIcon, eAnchorType.E_BOTTOM_RIGHT, CreatureData.getClassName(creature.Class));
        if (creature.House is { } magicHouse) Explain(mGOHouseIcon, eAnchorType.E_CENTER, texts.get(magicHouse.TID));
        UIUtils.setText(mGOLevel, texts.get(creature.Level > creature.MaxLevel ? "TID_LEVEL" : "TID_LEVEL_OF", Whole(creature.Level), Whole(creature.MaxLevel)));
        UIUtils.setText(experienceText, creature.MaxXP == 0 ? Whole(creature.XP) : $"{Whole(creature.XP)} / {Whole(creature.MaxXP)}");
    }

    /// <summary>Element, class and house.</summary>
    internal static string KindOf(CreatureData creature)
    {
        var kind = $"{CreatureData.getElementName(creature.Element)} / {CreatureData.getClassName(creature.Class)}";
        return creature.House is { } house ? $"{kind} / {TranslationsManager.Instance.get(house.TID)}" : kind;
    }

    internal static void ShowKind(CreatureData creature, ImageView role, ImageView house)
    {
        role.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/icon-class-" + creature.Class);
        house.Owner.SetActive(creature.House is not null);
        if (creature.House is { } own) house.Sprite = World.Current.Assets.Load<Sprite>(own.Icon);
    }

    protected override void OnCreated()
    {
        if (mGOFavsButton.Exists()) mGOFavsButton.Clicked += __addToFavs;
    }

    /// <summary>Another window may have changed it.</summary>
    protected override void OnFrame() => __configureFavsButton();

    private void __addToFavs()
    {
        if (mData is not { } creature) return;
        ManagerGameFlow.getThis().addActionCreatureFavorite(creature.ID, () =>
        {
            // The answer may come when another creature is shown, or none.
            if (!this.Exists()) return;
            __configureFavsButton();
            mCallbackToAddFavs?.Invoke(creature.IsFavorite);
        });
    }

    private static void Explain(ImageView icon, eAnchorType side, string name) =>
        TooltipManager.Instance.add(icon.Owner, null, side, eTooltipType.E_SHORT_DESC, eOffsetType.E_NONE, null, name);

    private void __configureFavsButton() => UIUtils.setActive(favourite, mData is { IsFavorite: true });
    private static string Whole(float number) => UIUtils.formatWhole(number);
}

/// <summary>The spells of a creature, each telling what it does while it is held.</summary>
public sealed class CreatureSpellsPanel : Component
{
    /// <summary>Names take the room that there is, but spells stay together.</summary>
    private const float LargestWidth = 172;

    /// <summary>So much narrower a name can be and is read as well.</summary>
    private const float Condensed = 0.9f;

    [Part("RootSpells")] private SceneObject mGORootSpells = null!;

    private readonly List<SceneObject> mListGOSpells = [];

    public IReadOnlyList<SceneObject> listGOSpells => mListGOSpells;

    public void setUp(string creatureSku, SceneObject? anchor)
    {
        clear();
        if (CreatureManager.Instance.get(creatureSku) is not { } creature) return;
        var (width, gap) = (((RectNode)Node).Rect.Size.X, mGORootSpells.Get<GridLayout>()!.Gap.X);
        var rows = Fill(creature, anchor, "UI/Prefabs/Lists/ListCreatureSpell");
        if (rows.Count == 0 || Share(rows, width - gap * (rows.Count - 1))) return;
        clear();
        foreach (var row in Fill(creature, anchor, "UI/Prefabs/Lists/ListCreatureSpellBeside")) SetWidth(row, (width - gap) / 2);
    }

    private List<ListCreatureSpell> Fill(CreatureData creature, SceneObject? anchor, string template)
    {
        var rows = new List<ListCreatureSpell>();
        for (var i = 0; i < creature.CountSpells; i++)
        {
            if (SpellManager.Instance.getCreatureSpellClonedConfigured(creature, i) is not { } spell) continue;
            var row = mGORootSpells.Node.Make<ListCreatureSpell>(template);
            row.configure(creature, i);
            TooltipManager.Instance.AddCreatureSpell(spell, row.Owner, anchor);
            mListGOSpells.Add(row.Owner);
            rows.Add(row);
        }
        return rows;
    }

    /// <summary>All are equally wide, unless one of them has a longer name than the others. False if the names don't fit side by side.</summary>
    private static bool Share(List<ListCreatureSpell> rows, float room)
    {
        var share = room / rows.Count;
        var least = rows.ConvertAll(static row => MathF.Max(row.RectNode.SizeDelta.X, row.NameWidth * Condensed));
        if (least.Sum() > room) return false;
        var more = rows.Zip(least, static (row, own) => MathF.Max(0, row.NameWidth - own)).ToArray();
        var part = MathF.Min(1, (room - least.Sum()) / MathF.Max(1, more.Sum()));
        var isEven = rows.TrueForAll(row => row.NameWidth <= share);
        for (var i = 0; i < rows.Count; i++) SetWidth(rows[i], isEven ? MathF.Min(share, LargestWidth) : least[i] + more[i] * part);
        return true;
    }

    private static void SetWidth(ListCreatureSpell row, float width) => row.RectNode.SizeDelta = row.RectNode.SizeDelta with { X = width };

    public void clear()
    {
        mGORootSpells.Node.DestroyChildren();
        mListGOSpells.Clear();
    }
}

/// <summary>A creature's aura, what it is called and what it does. Most creatures have none.</summary>
public sealed class AuraPanel : Component
{
    [Part("AuraAnchor")] private SceneObject icon = null!;
    [Part("AuraName")] private TextView title = null!;
    [Part("AuraText")] private TextView text = null!;

    public void setUp(CreatureData creature, SceneObject tooltipAnchor)
    {
        var aura = SpellManager.Instance.getCreatureAuraClonedConfigured(creature);
        Owner.SetActive(aura is not null);
        if (aura is null) return;
        UIUtils.createAuraIcon(icon, creature, tooltipAnchor, avoidDisabled: false, null);
        UIUtils.setText(title, TranslationsManager.Instance.get(aura.DescriptionTID.Replace("_DESC", "")));
        UIUtils.setText(text, TranslationsManager.Instance.AuraUdatedTIDValue(aura));
    }
}

/// <summary>A spell with its name. Passive ones wear a ring.</summary>
public sealed class ListCreatureSpell : Component
{
    [Part("Back")] private ImageView back = null!;
    [Part("Icon")] private ImageView icon = null!;
    [Part("Passive")] private SceneObject passive = null!;
    [Part("Title")] private TextView title = null!;

    /// <summary>What its name takes in two lines.</summary>
    public float NameWidth
    {
        get
        {
            var words = title.Text.Split(' ');
            return words.Select((_, i) => MathF.Max(Width(words[..(i + 1)]), Width(words[(i + 1)..]))).Min();

            float Width(string[] line) => title.WidthOf(string.Join(' ', line)) - title.RectNode.SizeDelta.X;
        }
    }

    public void configure(CreatureData creature, int index)
    {
        if (creature.getSpellAt(index) is not { } spell) return;
        back.Sprite = Load("UI/Art/Frames/Round@" + (spell.Passive ? "night" : creature.Element));
        icon.Sprite = spell.OverrideSpellImage.Length > 0 ? CreaturePictures.OwnSpell(creature.FileName, spell.OverrideSpellImage)
            : Load("UI/Assets/InGame/In Game Spell/Icons/" + SpellManager.Instance.getCreatureSpell(spell.Sku)?.ImagePath);
        passive.SetActive(spell.Passive);
        if (CreatureConfigurationsManager.Instance.getElement(creature.Element) is { } kind)
            foreach (var image in passive.GetAllBelow<ImageView>()) image.Colour = kind.PassiveSpellColor;
        UIUtils.setText(title, TranslationsManager.Instance.get(spell.NameTID));
    }

    private static Sprite? Load(string path) => World.Current.Assets.Load<Sprite>(path);
}
