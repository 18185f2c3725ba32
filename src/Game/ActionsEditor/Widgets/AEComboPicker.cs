using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.ActionsEditor.Widgets;

/// <summary>
/// The list of the editor's panels: one row is selected with a click, several are marked with the right mouse button, and groups have headings.
/// </summary>
public sealed class AEComboPicker : Component
{
    public enum EItemType { E_COMMON_ITEM, E_LABEL_ITEM }

    /// <summary>One entry, found by its name or by its data.</summary>
    public sealed class ComboPickerItem(EItemType type, string name, string data, string separator, AEComboPickerItemLogic? row)
    {
        public EItemType m_eItemType => type;
        public string m_strItemName { get => name; set => name = value; }
        public string m_strItemData => data;
        public string m_strItemSeparator => separator;
        internal AEComboPickerItemLogic? Row => row;

        internal bool Is(string wanted, string group) =>
            type == EItemType.E_COMMON_ITEM && separator == group && (name == wanted || data != "" && data == wanted);
    }

    private const string Templates = "ActionsEditorRes/Prefab/UI/";

    [Part("Content")] private SceneObject content = null!;

    private readonly List<ComboPickerItem> m_kItems = [], m_kPreselectedItems = [];
    private string m_strLastItemSeparator = "";
    private ComboPickerItem? selected;
    private int revealIn;

    /// <summary>A row was clicked.</summary>
    public event Action<int>? OnItemSelected;
    public event Action? OnPreselectedItemsChanged;

    /// <summary>An arrow of a row was clicked; true for the one that points up. The owner moves what the row stands for.</summary>
    public event Action<int, bool>? OnItemOrderChanged;

    [TemplateField] public bool IsMultiSelectable { get; set; }
    [TemplateField] public bool IsSortable { get; set; }

    public int GetItemCount => m_kItems.Count;
    public IReadOnlyList<ComboPickerItem> GetPreselectedItems => m_kPreselectedItems;

    /// <param name="isFixed">A quiet row that can't be moved.</param>
    public void AddItem(string strItemName, string strItemData = "", bool isFixed = false)
    {
        var row = content.Node.Make<AEComboPickerItemLogic>(Templates + "ComboBoxItem");
        var item = new ComboPickerItem(EItemType.E_COMMON_ITEM, strItemName, strItemData, m_strLastItemSeparator, row);
        row.Initialize(strItemName, isFixed, IsSortable && !isFixed);
        row.Pressed += () => Press(item);
        row.Moved += up => OnItemOrderChanged?.Invoke(m_kItems.IndexOf(item), up);
        m_kItems.Add(item);
    }

    public void AddItemSeparator(string strLabel)
    {
        UIUtils.setText(content.Node.Make(Templates + "ComboBoxSeparator").FindBelow("Text"), strLabel.ToUpperInvariant());
        m_kItems.Add(new ComboPickerItem(EItemType.E_LABEL_ITEM, strLabel, "", strLabel, null));
        m_strLastItemSeparator = strLabel;
    }

    public void Fill(IEnumerable<AELists.Item> items)
    {
        Clear();
        foreach (var (group, name, data) in items)
        {
            if (group != m_strLastItemSeparator) AddItemSeparator(group);
            AddItem(name, data);
        }
    }

    public void Clear()
    {
        m_kItems.Clear();
        m_kPreselectedItems.Clear();
        (m_strLastItemSeparator, selected) = ("", null);
        content.Node.DestroyChildren();
        OnPreselectedItemsChanged?.Invoke();
    }

    /// <summary>Shows the rows with this in their name, and the headings above them.</summary>
    public void Filter(string text)
    {
        var rows = content.Node.Children.ToArray();
        var shownBelow = false;
        for (var i = m_kItems.Count - 1; i >= 0; i--)
        {
            var isHeading = m_kItems[i].m_eItemType == EItemType.E_LABEL_ITEM;
            var isShown = isHeading ? shownBelow : m_kItems[i].m_strItemName.Contains(text, StringComparison.OrdinalIgnoreCase);
            rows[i].Owner.SetActive(isShown);
            shownBelow = !isHeading && (shownBelow || isShown);
        }
        if (Get<ScrollView>().Exists(out var view)) view.NormalisedPosition = Vector2.UnitY;
    }

    public ComboPickerItem? GetItemAtIdx(int iItemIdx) => m_kItems.ElementAtOrDefault(iItemIdx);
    public int GetIndexOfItem(string strItemName, string strItemSeparator = "") => m_kItems.FindIndex(item => item.Is(strItemName, strItemSeparator));

    /// <summary>The first entry with this name or data, in whatever group.</summary>
    public int Find(string wanted) => m_kItems.FindIndex(item => item.Is(wanted, item.m_strItemSeparator));

    /// <summary>Marks a row as the selected one and brings it into view; nobody is told.</summary>
    public void SetSelected(int index)
    {
        Mark(GetItemAtIdx(index));
        // The rows have no places before the next frame.
        revealIn = 2;
    }

    public void SetSelected(string strItemName, string strItemSeparator = "") => SetSelected(GetIndexOfItem(strItemName, strItemSeparator));

    public void ClearPreselectedItems() => Preselect([]);
    public void SetAllPreSelected() => Preselect(m_kItems.FindAll(static item => item.m_eItemType == EItemType.E_COMMON_ITEM));
    public void SetPreselected(IEnumerable<string> names) =>
        Preselect([.. names.Select(name => GetItemAtIdx(GetIndexOfItem(name))).OfType<ComboPickerItem>()]);

    protected override void OnFrame()
    {
        if (revealIn > 0 && --revealIn == 0) Reveal();
        var under = PointerRouter.Current.Under;
        if (!IsMultiSelectable || under == null || !InputState.Current.WasKeyPressed(Key.MouseRight)
            || !under.GetAbove<AEComboPickerItemLogic>().Exists(out var row)) return;
        if (m_kItems.Find(item => item.Row == row) is not { } item) return;
        Preselect(m_kPreselectedItems.Contains(item) ? [.. m_kPreselectedItems.Where(other => other != item)] : [.. m_kPreselectedItems, item]);
    }

    private void Press(ComboPickerItem item)
    {
        Mark(item);
        OnItemSelected?.Invoke(m_kItems.IndexOf(item));
    }

    private void Mark(ComboPickerItem? item)
    {
        if (selected is not null) selected.Row!.SetSelected(false);
        selected = item is { m_eItemType: EItemType.E_COMMON_ITEM } ? item : null;
        if (selected is not null) selected.Row!.SetSelected(true);
    }

    private void Preselect(List<ComboPickerItem> items)
    {
        foreach (var item in m_kItems)
            if (item.Row != null) item.Row.SetPreselected(items.Contains(item));
        m_kPreselectedItems.Clear();
        m_kPreselectedItems.AddRange(items);
        OnPreselectedItemsChanged?.Invoke();
    }

    private void Reveal()
    {
        if (selected is null || !Get<ScrollView>().Exists(out var view)) return;
        Rect own = selected.Row!.RectNode.WorldRect, seen = RectNode.WorldRect;
        if (own.Y >= seen.Y && own.Max.Y <= seen.Max.Y) return;
        var all = ((RectNode)content.Node).WorldRect;
        if (all.Height > seen.Height)
            view.NormalisedPosition = new Vector2(0, Math.Clamp((own.Center.Y - all.Y - seen.Height / 2) / (all.Height - seen.Height), 0, 1));
    }
}

/// <summary>One row of such a list.</summary>
public sealed class AEComboPickerItemLogic : Component
{
    [Part("Text")] private TextView label = null!;
    [Part("UpButton")] private PushButton up = null!;
    [Part("DownButton")] private PushButton down = null!;

    private bool isFixed, isSelected, isPreselected;

    public event Action? Pressed;
    public event Action<bool>? Moved;

    public void Initialize(string name, bool quiet, bool canMove)
    {
        isFixed = quiet;
        UIUtils.setText(label, name);
        up.Owner.SetActive(canMove);
        down.Owner.SetActive(canMove);
        Show();
    }

    public void SetSelected(bool value)
    {
        isSelected = value;
        Show();
    }

    public void SetPreselected(bool value)
    {
        isPreselected = value;
        Show();
    }

    protected override void OnCreated()
    {
        Get<PushButton>()!.Clicked += () => Pressed?.Invoke();
        up.Clicked += () => Moved?.Invoke(true);
        down.Clicked += () => Moved?.Invoke(false);
    }

    private void Show()
    {
        var theme = Theme.Current;
        Get<ImageView>()!.Colour = theme.ColourOf(isSelected ? "gold" : isPreselected ? "plum/0.8" : "night.light/0.45");
        label.Colour = theme.ColourOf(isSelected ? "night.deep" : isFixed && !isPreselected ? "plum.light" : "cream");
    }
}
