using System.Globalization;
using Stonewake.Engine.Time;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>One side of a battle: everybody who suits the filters, and the chosen ones below.</summary>
public sealed class TabCreatureSelection : ITab
{
    private const int MAX_FOR_ENEMIES = 5, MAX_FOR_ALLIES = 4;
    private const string Card = "UI/DebugTabs/TabCreatureSelection Items/TabCreatureSelectionCard";

    private readonly HashSet<string> hidden = [];
    private ScrollBox mGOBox = null!, mGOBoxSelected = null!;
    private Routine? filling;
    private string mFilter = "";
    private bool mAsEnemy = true;
    private int mMaxAmount = -1;

    [Part("InputField")] private TextField inputField = null!;
    [Part("Avatar")] private CheckToggle avatar = null!;
    [Part("Allies")] private TextView title = null!;

    public override bool VerticalScroll => false;
    public override bool HorizontalScroll => false;

    public bool Done => mGOBoxSelected.Count > 0;
    public bool UseAvatar => avatar.IsOn;

    /// <summary>Skus in the order of their choice.</summary>
    public List<string> Avatars => [.. Chosen.Select(static card => card.Sku)];

    /// <summary>As levels describe who stands there.</summary>
    public string Enemies => string.Join(';', Chosen.Select(static card => $"sku:{card.Sku},level:{card.Level}"));

    private IEnumerable<TabCreatureSelectionCard> Chosen => mGOBoxSelected.Objects.Select(static card => card.Get<TabCreatureSelectionCard>()!);

    private static IEnumerable<CreatureData> Everybody => CreatureManager.Instance.Templates.Creatures.Values.Concat(CreatureManager.Instance.Bosses.Creatures.Values);

    public override void configure(string parameters)
    {
        mGOBox = ScrollBox.create(false, true, false, Owner, "Scroll", ScrollBox.eScrollType.E_HORIZONTAL, false)!;
        mGOBoxSelected = ScrollBox.create(false, true, false, Owner, "Selected", ScrollBox.eScrollType.E_HORIZONTAL, false)!;
        foreach (var name in (string[])["Air", "Earth", "Fire", "Water", "Light", "Dark", "Attacker", "Defender", "Support", "Saboteur"])
            UIUtils.setToggleCallback(Owner.FindBelow(name), shown =>
            {
                if (shown) hidden.Remove(name.ToLowerInvariant());
                else hidden.Add(name.ToLowerInvariant());
                Fill();
            });
        inputField.Changed += text =>
        {
            mFilter = text;
            Fill();
        };
        Fill();
    }

    public override void update() { }
    public override void translate() { }

    public void setAsEnemy(bool enemy)
    {
        mAsEnemy = enemy;
        UIUtils.setText(title, enemy ? "Enemies" : "Allies");
    }

    /// <param name="amount">-1 for no other limit than that of the side.</param>
    public void setMaxAmount(int amount) => mMaxAmount = amount;

    public void addSku(string sku)
    {
        var most = mAsEnemy ? MAX_FOR_ENEMIES : MAX_FOR_ALLIES;
        if (mMaxAmount != -1) most = Math.Min(most, mMaxAmount);
        if (mGOBoxSelected.Count < most && Everybody.FirstOrDefault(creature => creature.Sku == sku) is { } creature) Add(mGOBoxSelected, creature, isCandidate: false);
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
            Add(mGOBox, creature, isCandidate: true);
            yield return null;
        }
    }

    private bool Suits(CreatureData creature) => !hidden.Contains(creature.Element) && !hidden.Contains(creature.Class)
        && (creature.Sku.Contains(mFilter, StringComparison.Ordinal) || Array.Exists([creature.FileName, creature.Class, creature.Element], text => text.Contains(mFilter, StringComparison.OrdinalIgnoreCase)));

    private void Add(ScrollBox box, CreatureData creature, bool isCandidate)
    {
        var card = box.Content.Make<TabCreatureSelectionCard>(Card);
        card.configure(isCandidate, this, creature, levelUnlocked: !isCandidate && mAsEnemy);
        box.add(card.Owner);
    }
}

public sealed class TabCreatureSelectionCard : Component
{
    [Part("Portrait")] private TextureView portrait = null!;
    [Part("Name")] private TextView fileName = null!;
    [Part("Sku")] private TextView sku = null!;
    [Part("Element")] private TextView element = null!;
    [Part("Class")] private TextView kind = null!;
    [Part("Level")] private TextField level = null!;
    [Part("Add")] private PushButton button = null!;

    private CreatureData? creature;

    public string Sku => creature?.Sku ?? "";

    /// <summary>1 unless a number was typed.</summary>
    public int Level => int.TryParse(level.Text, CultureInfo.InvariantCulture, out var number) && number > 0 ? number : 1;

    /// <param name="asAdd">The card adds its creature; otherwise it takes itself away.</param>
    public void configure(bool asAdd, TabCreatureSelection parent, CreatureData creature, bool levelUnlocked)
    {
        this.creature = creature;
        UIUtils.setText(fileName, "Name: " + creature.FileName);
        UIUtils.setText(sku, "Sku: " + creature.Sku);
        UIUtils.setText(element, "Element: " + creature.Element);
        UIUtils.setText(kind, "Class: " + creature.Class);
        UIUtils.setText(button.Owner.FindBelow("Text"), asAdd ? "Add" : "Delete");
        if (button.Get<ImageView>().Exists(out var back)) back.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Tab@" + (asAdd ? "leaf" : "ember"));
        if (Get<ImageView>().Exists(out var frame)) frame.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Card@" + creature.Element);
        level.Text = creature.Level.ToString(CultureInfo.InvariantCulture);
        level.Interactable = levelUnlocked;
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

/// <summary>Where the battle takes place, how hard it is, and how often it is fought.</summary>
public sealed class TabLevelConfiguration : ITab
{
    private const int MostIterations = 1000;

    [Part("RegionDropdown")] private Dropdown mGORegionDropdown = null!;
    [Part("LevelDropdown")] private Dropdown mGOLevelDropdown = null!;
    [Part("DifficultyDropdown")] private Dropdown mGODifficultyDropdown = null!;
    [Part("Iterations")] private SceneObject mGOIterations = null!;

    public override bool VerticalScroll => false;
    public override bool HorizontalScroll => false;

    public bool Done => LevelSku.Length > 0;
    public string LevelSku => mGOLevelDropdown.Text;
    public string DifficultyLevelSku => mGODifficultyDropdown.Text;

    public int Iterations => mGOIterations.GetBelow<TextField>().Exists(out var count) && int.TryParse(count.Text, CultureInfo.InvariantCulture, out var number) ? Math.Clamp(number, 1, MostIterations) : 1;

    public override void configure(string parameters)
    {
        if (parameters == nameof(PopupGameplaySim.eMode.E_SINGLE_BATTLE)) UIUtils.setGOVisible(mGOIterations, false);
        mGORegionDropdown.Options = [.. LevelManager.Instance.Regions.Select(static region => region.Sku)];
        mGORegionDropdown.Changed += _ => FillLevels();
        mGOLevelDropdown.Changed += _ => FillDifficulties();
        FillLevels();
    }

    public override void update() { }
    public override void translate() { }

    private void FillLevels()
    {
        mGOLevelDropdown.Options = [.. LevelManager.Instance.getRegion(mGORegionDropdown.Text)?.Levels.Select(static level => level.Sku) ?? []];
        mGOLevelDropdown.SetSilently(0);
        FillDifficulties();
    }

    private void FillDifficulties()
    {
        mGODifficultyDropdown.Options = [.. LevelManager.Instance.getLevel(LevelSku)?.DifficultyLevels ?? []];
        mGODifficultyDropdown.SetSilently(0);
    }
}
