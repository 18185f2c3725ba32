using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Tools;

/// <summary>One side of a battle: everybody who suits the filters, and the chosen ones below.</summary>
public sealed class TabCreatureSelection : ITab
{
    private const int MAX_FOR_ENEMIES = 5, MAX_FOR_ALLIES = 4;
    private const string Card = "UI/DebugTabs/TabCreatureSelection Items/TabCreatureSelectionCard";

    private ScrollBox mGOBox = null!, mGOBoxSelected = null!;
    private Routine? filling;
    private bool mAsEnemy = true;
    private int mMaxAmount = MAX_FOR_ENEMIES;

    /// <summary>Of the last team, those for whom this mode has no place. They come back with the other one.</summary>
    private List<(string Sku, int Level)> waiting = [];

    [Part("InputField")] private TextField inputField = null!;
    [Part("Avatar")] private CheckToggle avatar = null!;
    [Part("Allies")] private TextView title = null!;

    public override bool VerticalScroll => false;
    public override bool HorizontalScroll => false;

    public bool Done => mGOBoxSelected.Count > 0;

    /// <summary>Skus in the order of their choice.</summary>
    public List<string> Avatars => [.. Chosen.Select(static card => card.Sku)];

    private IEnumerable<TabCreatureSelectionCard> Chosen => mGOBoxSelected.Objects.Select(static card => card.Get<TabCreatureSelectionCard>()!);

    private SimulatedBattle.Side Side => mAsEnemy ? SimulatedBattle.Last.Enemies : SimulatedBattle.Last.Allies;

    private static IEnumerable<CreatureData> Everybody =>
        CreatureManager.Instance.Templates.Creatures.Values.Concat(CreatureManager.Instance.Bosses.Creatures.Values);

    public override void configure(string parameters)
    {
        mGOBox = ScrollBox.create(false, true, false, Owner, "Scroll", ScrollBox.eScrollType.E_HORIZONTAL, false)!;
        mGOBoxSelected = ScrollBox.create(false, true, false, Owner, "Selected", ScrollBox.eScrollType.E_HORIZONTAL, false)!;
        foreach (var name in (string[])["Air", "Earth", "Fire", "Water", "Light", "Dark", "Attacker", "Defender", "Support", "Saboteur"])
            UIUtils.setToggleCallback(Owner.FindBelow(name), shown =>
            {
                if (shown) Side.Hidden.Remove(name.ToLowerInvariant());
                else Side.Hidden.Add(name.ToLowerInvariant());
                Fill();
            });
        inputField.Changed += text =>
        {
            Side.Filter = text;
            Fill();
        };
    }

    public override void update() { }
    public override void translate() { }

    public void setMaxAmount(int amount) => mMaxAmount = amount;

    /// <summary>Who was chosen last for this side stands there again.</summary>
    public void setAsEnemy(bool enemy)
    {
        mAsEnemy = enemy;
        UIUtils.setText(title, enemy ? "Enemies" : "Allies");
        foreach (var toggle in Owner.GetAllBelow<CheckToggle>())
            toggle.SetSilently(toggle == avatar ? Side.UseAvatar : !Side.Hidden.Contains(toggle.Owner.Name.ToLowerInvariant()));
        foreach (var (sku, level) in Side.Team) addSku(sku, level);
        waiting = [.. Side.Team.Skip(mMaxAmount)];
        if (inputField.Text == Side.Filter) Fill();
        else inputField.Text = Side.Filter;
    }

    /// <summary>The next simulator begins with what is chosen now.</summary>
    public void Keep() => (Side.UseAvatar, Side.Team) = (avatar.IsOn, [.. Chosen.Select(static card => (card.Sku, card.Level)), .. waiting]);

    /// <param name="level">0 for the creature's own.</param>
    public void addSku(string sku, int level = 0)
    {
        if (mGOBoxSelected.Count < Math.Min(mMaxAmount, mAsEnemy ? MAX_FOR_ENEMIES : MAX_FOR_ALLIES) && Everybody.FirstOrDefault(creature => creature.Sku == sku) is { } creature)
            Add(mGOBoxSelected, creature, level, isCandidate: false);
    }

    public void remove(TabCreatureSelectionCard card) => mGOBoxSelected.remove(card.Owner, instant: false);

    private void Fill()
    {
        filling?.Stop();
        mGOBox.clear();
        filling = Run(Candidates().Paced());
    }

    private IEnumerable<Wait?> Candidates()
    {
        foreach (var creature in Everybody.Where(Suits))
        {
            Add(mGOBox, creature, 0, isCandidate: true);
            yield return null;
        }
    }

    private bool Suits(CreatureData creature) => !Side.Hidden.Contains(creature.Element) && !Side.Hidden.Contains(creature.Class)
        && Array.Exists([creature.Sku, TranslationsManager.Instance.get(creature.NameTID), creature.FileName, creature.Class, creature.Element],
            text => text.Contains(Side.Filter, StringComparison.OrdinalIgnoreCase));

    private void Add(ScrollBox box, CreatureData creature, int level, bool isCandidate)
    {
        var card = box.Content.Make<TabCreatureSelectionCard>(Card);
        card.configure(isCandidate, this, creature, levelUnlocked: !isCandidate && mAsEnemy);
        if (level > 0) card.Level = level;
        box.add(card.Owner);
    }
}

public sealed class TabCreatureSelectionCard : Component
{
    [Part("Portrait")] private TextureView portrait = null!;
    [Part("Name")] private TextView title = null!;
    [Part("File")] private TextView fileName = null!;
    [Part("Sku")] private TextView sku = null!;
    [Part("Class")] private TextView kind = null!;
    [Part("Level")] private TextField level = null!;
    [Part("Add")] private PushButton button = null!;

    private CreatureData? creature;

    public string Sku => creature?.Sku ?? "";

    /// <summary>1 unless a number was typed. Nobody grows beyond the highest one.</summary>
    public int Level
    {
        get => int.TryParse(level.Text, CultureInfo.InvariantCulture, out var number) ? Math.Clamp(number, 1, RankTable.INFINITE_RANK_LEVEL_MAX) : 1;
        set => level.Text = value.ToString(CultureInfo.InvariantCulture);
    }

    /// <param name="asAdd">The card adds its creature; otherwise it takes itself away.</param>
    public void configure(bool asAdd, TabCreatureSelection parent, CreatureData creature, bool levelUnlocked)
    {
        this.creature = creature;
        UIUtils.setText(title, TranslationsManager.Instance.get(creature.NameTID));
        UIUtils.setText(fileName, creature.FileName);
        UIUtils.setText(sku, creature.Sku);
        UIUtils.setText(kind, $"{creature.Element}, {creature.Class}");
        UIUtils.setText(button.Owner.FindBelow("Text"), asAdd ? "Add" : "Delete");
        if (button.Get<ImageView>().Exists(out var back)) back.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Tab@" + (asAdd ? "leaf" : "ember"));
        if (Get<ImageView>().Exists(out var frame)) frame.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Card@" + creature.Element);
        Level = creature.Level;
        level.Interactable = levelUnlocked;
        level.Ended += _ => Level = Level;
        button.Clicked += () =>
        {
            if (asAdd) parent.addSku(creature.Sku);
            else parent.remove(this);
        };
    }

    /// <summary>Only those that come into sight are drawn.</summary>
    protected override void OnEnabled()
    {
        if (creature is not null) portrait.Texture = creature.PortraitTexture;
    }
}

/// <summary>Where the battle takes place, and how hard it is.</summary>
public sealed class TabLevelConfiguration : ITab
{
    [Part("RegionDropdown")] private Dropdown mGORegionDropdown = null!;
    [Part("LevelDropdown")] private Dropdown mGOLevelDropdown = null!;
    [Part("DifficultyDropdown")] private Dropdown mGODifficultyDropdown = null!;
    [Part("Iterations")] private SceneObject mGOIterations = null!;

    public override bool VerticalScroll => false;
    public override bool HorizontalScroll => false;

    public bool Done => LevelSku.Length > 0;

    /// <summary>"level_0001, difficulty_level_0000".</summary>
    public string Place => $"{mGOLevelDropdown.Text}, {mGODifficultyDropdown.Text}";

    private static LevelManager Campaign => LevelManager.Instance;
    private static SimulatedBattle Battle => SimulatedBattle.Last;

    private static DungeonContent.TRegion[] Regions => [.. Campaign.Regions];
    private DungeonContent.TLevel[] Levels => [.. Regions.ElementAtOrDefault(mGORegionDropdown.Value)?.Levels ?? []];
    private string LevelSku => Levels.ElementAtOrDefault(mGOLevelDropdown.Value)?.Sku ?? "";
    private string[] Difficulties => Campaign.getLevel(LevelSku)?.DifficultyLevels ?? [];

    /// <summary>Begins with the place that was chosen last.</summary>
    public override void configure(string parameters)
    {
        if (parameters == nameof(PopupGameplaySim.eMode.E_SINGLE_BATTLE)) UIUtils.setGOVisible(mGOIterations, false);
        var (level, difficulty) = (Campaign.getLevel(Battle.LevelSku), Battle.DifficultyLevelSku);
        mGORegionDropdown.Options = [.. Regions.Select(static region => region.Sku)];
        if (level is not null) mGORegionDropdown.SetSilently(Array.FindIndex(Regions, region => region.Sku == level.Region));
        FillLevels();
        if (level is not null) mGOLevelDropdown.SetSilently(Array.IndexOf(Levels, level));
        FillDifficulties();
        if (level is not null) mGODifficultyDropdown.SetSilently(Array.IndexOf(Difficulties, difficulty));
        mGORegionDropdown.Changed += _ => FillLevels();
        mGOLevelDropdown.Changed += _ => FillDifficulties();
    }

    public override void update() { }
    public override void translate() { }

    /// <summary>The next simulator begins with what is chosen now.</summary>
    public void Keep() =>
        (Battle.LevelSku, Battle.DifficultyLevelSku) = (LevelSku, Difficulties.ElementAtOrDefault(mGODifficultyDropdown.Value) ?? "");

    private void FillLevels()
    {
        mGOLevelDropdown.Options = [.. Levels.Select(static level => level.Sku)];
        mGOLevelDropdown.SetSilently(0);
        FillDifficulties();
    }

    private void FillDifficulties()
    {
        mGODifficultyDropdown.Options = [.. Difficulties];
        mGODifficultyDropdown.SetSilently(0);
    }
}
