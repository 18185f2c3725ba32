using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Avatars;

/// <param name="Name">The key that models and pictures carry.</param>
[Table("magicHousesDefinitions")]
public sealed record MagicHouse(string Sku, string Name, [Names("UI/Assets/Icons/icon-{0}")] string Icon, string RaysColor, string ChargeColor,
    string IconColor, string Image = "");
