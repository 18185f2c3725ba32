using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Tooltips;

/// <summary>A spell whose effects cost or bring charges, or in which a friend joins: what that is comes in rows below the text.</summary>
public class TitleTextIconsBigTooltip : TitleTextTooltip
{
    private const string Row = "UI/Prefabs/Tooltips/TitleTextIconsBigTooltip Items/ItemChargeIngredientsTooltip";

    [Part("Rows")] private SceneObject rows = null!;

    public override void SetSpellInfo(CreatureSpell spell)
    {
        configure([spell.NameTID, TranslationsManager.Instance.SpellUpdatedTIDValue(spell), spell.Turns.ToString(CultureInfo.InvariantCulture)]);
        translate();
        setIcons(spell.getBuffIcons());
        var ally = spell.TryGetCastAllyInfo(out var friend, out var spellNameTID) && friend is not null
            ? [new ChargeRow(Translate(friend.NameTID) + "\n" + Translate(spellNameTID), friend.PortraitPath, false)]
            : Enumerable.Empty<ChargeRow>();
        ShowRows(ally.Concat(ChargeRow.CreateBuildWoundIconsForTooltip(spell)));
    }

    private protected void ShowAvatarSpell() => AvatarSpellTooltipItem.configureList(rows);

    private protected void ShowRows(IEnumerable<ChargeRow> shown)
    {
        rows.Node.DestroyChildren();
        foreach (var row in shown) rows.Node.Make<ItemChargeIngredientsTooltip>(Row).set(row.Text, row.Icon, row.Adds);
    }
}

/// <summary>A row with a picture; a plus on it says that something is added.</summary>
public sealed class ItemChargeIngredientsTooltip : Component
{
    [Part("EffectText")] private TextView text = null!;
    [Part("Icon")] private ImageView icon = null!;
    [Part("PlusIcon")] private SceneObject plusIcon = null!;

    public void set(string shown, string iconPath, bool showPlusIcon)
    {
        UIUtils.setText(text, shown);
        icon.Sprite = iconPath.Length > 0 ? World.Current.Assets.Load<Sprite>(iconPath) : null;
        plusIcon.SetActive(showPlusIcon);
    }
}
