using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Avatars;

/// <summary>
/// The ways between which the player chooses at a new step of his tree. Parameters: their skus with ";" between them, "," and the one that he touched.
/// </summary>
public sealed class PopupSpellUpgradeSelection : IPopup
{
    private readonly List<SceneObject> mElements = [];
    private string[] mSkus = [];
    private int mSelectedItem;

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_AVATAR_PROGRESSION, close);

    public override void configure(string parameters)
    {
        if (parameters.Split(',') is not [var skus, var chosen] || skus.Split(';') is not [_, _, ..] ways) return;
        mSkus = ways;
        foreach (var count in new[] { 2, 3 })
        {
            if (!Owner.FindBelow("Selection" + count).Exists(out var layout)) continue;
            UIUtils.setGOVisible(layout, mSkus.Length == count);
            if (mSkus.Length != count) continue;
            foreach (var name in new[] { "UpgradeA", "UpgradeB", "UpgradeC" })
            {
                if (!layout.FindBelow(name).Exists(out var element)) continue;
                var option = mElements.Count;
                mElements.Add(element);
                element.Get<PushButton>()!.Clicked += () => __select(option);
            }
        }
        if (Owner.FindBelow("Price").Exists(out var price))
            UIUtils.setText(price, AvatarManager.Instance.SpellPointPerNode.ToString(CultureInfo.InvariantCulture));
        __select(Math.Max(0, Array.IndexOf(mSkus, chosen)));
    }

    public override void translate()
    {
        base.translate();
        for (var i = 0; i < mElements.Count; i++)
        {
            if (AvatarManager.Instance.getMainNode(mSkus[i]) is not { } node) continue;
            Write(mElements[i], "UpgradeName", node.TID);
            Write(mElements[i], "UpgradeDescription", node.TIDDesc);
            if (mElements[i].GetBelow<SpellStep>().Exists(out var step)) step.setupSpell(mSkus[i], showsCharges: false, pulses: false);
        }
    }

    private static void Write(SceneObject element, string name, string tid)
    {
        if (element.FindBelow(name).Exists(out var text)) UIUtils.setText(text, TranslationsManager.Instance.get(tid));
    }

    private void __select(int option)
    {
        if ((uint)option >= (uint)mElements.Count) return;
        mSelectedItem = option;
        for (var i = 0; i < mElements.Count; i++)
            foreach (var mark in new[] { "Check", "SelectedBG" })
                if (mElements[i].FindBelow(mark).Exists(out var shown)) UIUtils.setAlpha(shown, i == option ? 1 : 0);
    }

    [Tap("ButtonCancel")] private void __no() => forceClose();

    [Tap("ButtonOk")]
    private void __yes()
    {
        var avatar = AvatarManager.Instance;
        if (mSelectedItem >= mSkus.Length || avatar.getMainNode(mSkus[mSelectedItem]) is not { } way || avatar.getFirst(way.Position) is not { } first) return;
        // A second tap in the same frame would learn another one.
        if (avatar.countObtained(way.Column) > 0) return;
        ManagerGameFlow.getThis().spend(first.Sku, () => ManagerGameFlow.getThis().addActionAvatarBuySpell(first.Sku, () =>
        {
            forceClose();
            if (ScreenManager.Instance.get<ScreenAvatarSkillEdit>("AvatarSkillEdit").Exists(out var tree)) tree.reload();
        }), null, [new(Currency.eType.E_SPELL_POINTS, avatar.SpellPointPerNode)]);
    }
}
