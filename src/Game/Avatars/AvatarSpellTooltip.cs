using Stonewake.Engine.Ui;

namespace Stonewake.Game.Avatars;

/// <summary>The player's spell with all that the tree has added to it.</summary>
public sealed class AvatarSpellTooltip : ITooltip
{
    [Part("Title")] private TextView title = null!;
    [Part("UpgradeList")] private SceneObject list = null!;

    public override void configure(string[] parameters) => AvatarSpellTooltipItem.configureList(list);
    public override void translate() => UIUtils.setText(title, Translate(AvatarManager.Instance.getSpell()?.NameTID ?? ""));
}

/// <summary>One thing that the avatar's spell does.</summary>
public sealed class AvatarSpellTooltipItem : Component
{
    private const string Template = "UI/Prefabs/Tooltips/AvatarSpellTooltip Items/UpgradeItem";

    [Part("UpgradeText")] private TextView text = null!;
    [Part("UpgradeIcon")] private ImageView icon = null!;
    [Part("Helps")] private SceneObject helps = null!;
    [Part("Harms")] private SceneObject harms = null!;

    /// <summary>Makes a row for each.</summary>
    public static void configureList(SceneObject list)
    {
        list.Node.DestroyChildren();
        foreach (var (text, effect, picture) in AvatarManager.Instance.getBattleTexts())
            list.Node.Make<AvatarSpellTooltipItem>(Template).Show(text, effect, picture);
    }

    private void Show(string shown, ISpellIngredient? effect, string picture)
    {
        UIUtils.setText(text, shown);
        icon.Sprite = World.Current.Assets.Load<Sprite>(effect is not null && InGameIconsManager.Instance.getBySpell(effect.Name) is { } known
            ? InGameIconsManager.Folder + known.Icon
            : picture);
        helps.SetActive(effect is { IsPositive: true });
        harms.SetActive(effect is { IsNegative: true });
    }
}
