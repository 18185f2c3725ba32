using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

/// <summary>The drawer: runes that no creature wears.</summary>
public static class RuneLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>All sets that there are.</summary>
        /// <param name="checkAvailable">Tells how many the drawer holds of each. Without that every set can be chosen.</param>
        public static UIScrollListFilterClass idRuneSets(bool checkAvailable = true) => new(new UIScrollListFilterTypeRuneSets(checkAvailable));

        /// <summary>The player's free runes of one set and shape, the best first.</summary>
        /// <param name="toSell">Runes that are marked; the worst come first then.</param>
        public static UIScrollListFilterClass idRuneType(string typeSku, string shapeSku, IReadOnlyCollection<string>? toSell = null) =>
            new(new UIScrollListFilterTypeRuneObtainedType(typeSku, shapeSku, toSell));
    }

    extension(RuneManager runes)
    {
        /// <summary>Those that no creature wears.</summary>
        /// <param name="shapeSku">Any if it is empty.</param>
        public List<TRune> getObtainedByTypeAndShape(string typeSku, string shapeSku = "") =>
            [.. runes.Obtained.Values.Where(rune => rune.TypeSku == typeSku
                && (shapeSku.Length == 0 || rune.ShapeSku == shapeSku) && !runes.isRuneEngraved(rune.ID))];

        public int countOfTypeNotEngraved(string typeSku) => runes.getObtainedByTypeAndShape(typeSku).Count;

        /// <summary>By rarity and level. Of runes that are alike the newest comes first.</summary>
        public IEnumerable<TRune> sortToShowOnList(IEnumerable<TRune> shown, bool worstFirst)
        {
            int Rarity(TRune rune) => runes.getRarity(rune.RaritySku)?.SortingOrder ?? 0;
            // Ids count on. After a restart the runes stand in another order.
            static long Number(TRune rune) => long.TryParse(rune.ID, CultureInfo.InvariantCulture, out var number) ? number : 0;
            var sorted = worstFirst
                ? shown.Reverse().OrderBy(Rarity).ThenBy(static rune => rune.Level)
                : shown.Reverse().OrderByDescending(Rarity).ThenByDescending(static rune => rune.Level);
            return sorted.ThenByDescending(Number);
        }

        public int countNewRunes(string typeSku, string shapeSku = "") => runes.getObtainedByTypeAndShape(typeSku, shapeSku).Count(static rune => rune.IsNew);
    }
}

public sealed class UIScrollListFilterTypeRuneSets(bool checkAvailable) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        for (var i = 0; RuneManager.Instance.getTypeAt(i) is { } type; i++)
        {
            var row = box.Content.Make<ScreenCharacterRunesListRuneFilterItem>("UI/Screens/ScreenCharacterRunes Items/ScreenCharacterRuneListRuneFilterItem");
            row.configure(type, checkAvailable);
            box.add(row.Owner);
            yield return null;
        }
    }
}

public sealed class UIScrollListFilterTypeRuneObtainedType(string typeSku, string shapeSku, IReadOnlyCollection<string>? toSell) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var runes = RuneManager.Instance;
        foreach (var rune in runes.sortToShowOnList(runes.getObtainedByTypeAndShape(typeSku, shapeSku), worstFirst: toSell is not null))
        {
            var item = box.Content.Make<ListRuneItem>("UI/Prefabs/Lists/ListRuneItem");
            item.configure(rune);
            item.SelectedSell = toSell?.Contains(rune.ID) == true;
            box.add(item.Owner);
            yield return null;
        }
    }
}

/// <summary>A set of runes, with how many of it lie in the drawer.</summary>
public sealed class ScreenCharacterRunesListRuneFilterItem : IScrollBoxItem
{
    [Part("Icon")] private ImageView icon = null!;
    [Part("RuneType")] private TextView mGORuneTypeText = null!;
    [Part("Bonus")] private TextView mGORuneBonus = null!;
    [Part("Text")] private TextView count = null!;
    [Part("notificationParent")] private NotificationGlobe mGONotification = null!;
    [Part("SelectedBG")] private SceneObject mGOSelectedBG = null!;

    public bool Selected { set => mGOSelectedBG.SetActive(value); }
    public TRuneType? RuneType { get; private set; }
    public override string Id => RuneType?.Sku ?? "";

    public void configure(TRuneType type, bool checkAvailable)
    {
        RuneType = type;
        var free = RuneManager.Instance.countOfTypeNotEngraved(type.Sku);
        icon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/icon-glyph-" + type.IconName);
        UIUtils.setText(count, checkAvailable ? free.ToString(CultureInfo.InvariantCulture) : "");
        // The list itself decides how clearly the whole row is seen.
        foreach (var part in Node.Children) UIUtils.setAlpha(part.Owner, free > 0 || !checkAvailable ? 1 : 0.4f);
        if (Get<ButtonSound>().Exists(out var sound)) sound.setSFXByName(free > 0 || !checkAvailable ? "/click_in" : "/click_disabled", null);
        mGONotification.Show(checkAvailable ? RuneManager.Instance.countNewRunes(type.Sku) : 0);
        translate();
    }

    public override void translate()
    {
        if (RuneType is not { } type) return;
        UIUtils.setText(mGORuneTypeText, TranslationsManager.Instance.get(type.Name));
        UIUtils.setText(mGORuneBonus, type.BonusAsText);
    }
}

/// <summary>A rune in a list.</summary>
public sealed class ListRuneItem : IScrollBoxItem
{
    [Part("RuneAnchor")] private SceneObject place = null!;
    [Part("SelectedBG")] private SceneObject selected = null!;
    [Part("SelectedSellCheck")] private SceneObject mGOSelectedCheck = null!;
    [Part("New")] private SceneObject isNew = null!;

    public string RuneId { get; private set; } = "";
    public override string Id => RuneId;
    public bool Selected { set => selected.SetActive(value); }
    public bool SelectedSell { set => mGOSelectedCheck.SetActive(value); }

    public void configure(TRune rune)
    {
        RuneId = rune.ID;
        rune.buildIcon(place);
        isNew.SetActive(rune.IsNew);
    }
}
