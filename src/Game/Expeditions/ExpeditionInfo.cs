using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;

namespace Stonewake.Game.Expeditions;

internal static class ExpeditionInfo
{
    public static void Open(string popup) => PopupManager.Instance.enqueue(popup, popup, "", UIManager.eUILayer.E_NORMAL_UI);
}

/// <summary>Leads from what is said about the boats to the ferry levels.</summary>
public sealed class PopupLandExpeditionInfoExtra : Component
{
    [Tap("ButtonMoreInfo")] private void __more() => ExpeditionInfo.Open(PopupLandExpeditionsLevelInfo.NAME);
}

/// <summary>What the next ferry level changes.</summary>
public sealed class PopupLandExpeditionsLevelInfo : IPopup
{
    public const string NAME = "LandExpeditionsLevelInfo";

    private static readonly string[] mRaritiesTexts = [.. Enum.GetNames<LandExpeditionsManager.Rarity>()
        .Select(static rarity => "TID_LAND_EXPEDITIONS_" + rarity.ToUpperInvariant())];

    [Part("Current")] private SceneObject current = null!;
    [Part("Next")] private SceneObject next = null!;

    public override void configure(string parameters)
    {
        Show(current, "TID_LAND_EXPEDITIONS_CURRENT_LEVEL", LandExpeditionsManager.Instance.GetExpeditionsLevel());
        Show(next, "TID_LAND_EXPEDITIONS_NEXT_LEVEL", LandExpeditionsManager.Instance.GetExpeditionsNextLevel());
    }

    /// <param name="level">None after the last one.</param>
    private static void Show(SceneObject column, string title, ExpeditionsLevel? level)
    {
        var lines = column.GetAllBelow<TextView>();
        (string Text, int? Value)[] values = [(title, level?.Level), ("TID_LAND_EXPEDITIONS_SLOT_NUMBER", level?.SlotAmount),
            .. mRaritiesTexts.Zip((int?[])[level?.Common, level?.Uncommon, level?.Rare, level?.Epic, level?.Legendary, level?.Dark])];
        foreach (var (index, (line, (text, value))) in lines.Zip(values).Index())
            line.Text = value is { } number ? TranslationsManager.Instance.get(text, number.ToString(CultureInfo.InvariantCulture))
                : index < 2 ? TranslationsManager.Instance.get(text, "-") : "";
    }
}
