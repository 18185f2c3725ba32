using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Avatars;

/// <summary>One step of a house's tree with all its purchases. Its parameter is the step's sku.</summary>
public sealed class PopupSpellUpgradeDetail : IPopup
{
    private const string Row = "UI/Screens/ScreenGodAltar Items/ScreenGodAltarLevelDescriptionText";

    [Part("UpgradeAnchor")] private SceneObject anchor = null!;
    [Part("StepName")] private TextView title = null!;
    [Part("Text")] private TextView description = null!;
    [Part("Rows")] private SceneObject rows = null!;

    private string mPosition = "";

    public override void configure(string parameters)
    {
        mPosition = parameters;
        if (anchor.GetBelow<SpellStep>().Exists(out var step)) step.setupSpell(parameters, showsCharges: true, pulses: false);
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_AVATAR_PROGRESSION, close);

    public override void translate()
    {
        base.translate();
        var avatar = AvatarManager.Instance;
        if (avatar.getMainNode(mPosition) is not { } main) return;
        UIUtils.setText(title, TranslationsManager.Instance.get(main.TID + "_MAYUS"));
        UIUtils.setText(description, TranslationsManager.Instance.get(main.TIDDesc));
        rows.Node.DestroyChildren();
        var (bought, next, later) = avatar.getNodeSkusWithSku(mPosition);
        bought.ForEach(sku => Add("Done", sku));
        if (next != "") Add("Upgrade", next);
        later.ForEach(sku => Add("Next", sku));
    }

    private void Add(string state, string sku)
    {
        if (AvatarManager.Instance.getNode(sku) is not { } node || Describe(node) is not var (text, value)) return;
        var row = rows.Node.Make(Row);
        foreach (var look in new[] { "Done", "Upgrade", "Next" })
        {
            if (!row.FindBelow(look).Exists(out var shown)) continue;
            UIUtils.setAlpha(shown, look == state ? 1 : 0);
            if (shown.FindBelow("Text").Exists(out var label)) UIUtils.setText(label, text);
            if (shown.FindBelow("Value").Exists(out var amount)) UIUtils.setText(amount, value);
        }
    }

    /// <summary>What a purchase brings; none for one that content describes wrongly.</summary>
    private static (string Text, string Value)? Describe(Stonewake.Rules.Avatars.ISpellNode node)
    {
        var texts = TranslationsManager.Instance;
        if (node.Speed != 0) return (texts.get(node.TID), "+" + UIUtils.formatPercentage(node.Speed * 1000, 1));
        if (AvatarSpell.StepOf(node) is { } step)
            return (texts.get(step.TID),
                (step.Amount > 0 ? "+" : "") + UIUtils.withSuffix(Number(MathF.Abs(step.Amount) < 1 ? step.Amount * 100 : step.Amount), step.Suffix));
        if (AvatarSpell.EffectOf(node) is null) return null;
        var chance = node.Ingredient0Parameters.Split(',').Select(static entry => entry.Split(':')).FirstOrDefault(static entry => entry is ["prob", _])?[1];
        return (texts.get(node.TID), float.TryParse(chance, CultureInfo.InvariantCulture, out var share) ? UIUtils.formatPercentage(MathF.Round(share * 100)) : "");
    }

    private static string Number(float value) => UIUtils.formatWhole(value);
}
