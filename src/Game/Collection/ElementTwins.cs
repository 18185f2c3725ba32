using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>Buttons to the same creature in other elements. Nothing is seen of them where there is only one.</summary>
public sealed class ElementTwins : Component
{
    private PushButton[] buttons = [];
    private CreatureData? shown;

    /// <summary>The player wants to see this sku.</summary>
    public event Action<string>? Chosen;

    protected override void OnCreated()
    {
        buttons = [.. Owner.GetAllBelow<PushButton>()];
        foreach (var button in buttons) button.Clicked += () => Choose(ElementOf(button));
    }

    public void Show(CreatureData creature)
    {
        shown = creature;
        var twins = TwinsOf(creature);
        Owner.SetActive(twins.Exists(twin => twin.Element != creature.Element));
        foreach (var button in buttons)
        {
            button.Owner.SetActive(twins.Exists(twin => twin.Element == ElementOf(button)));
            UIUtils.setActive(button.Owner.FindBelow("Chosen"), ElementOf(button) == creature.Element);
        }
    }

    private void Choose(string element)
    {
        if (shown is null || element == shown.Element || TwinsOf(shown).FindLast(twin => twin.Element == element) is not { } wanted) return;
        Chosen?.Invoke(wanted.Sku);
    }

    private static string ElementOf(PushButton button) => button.Owner.Name["Button".Length..].ToLowerInvariant();

    private static List<CreatureData> TwinsOf(CreatureData creature) =>
        CreatureManager.Instance.getBrothersByAnimation(creature.AnimationPath, obtainable: true, notObtainable: false)
            .FindAll(static twin => !twin.Sku.Contains('b'));
}
