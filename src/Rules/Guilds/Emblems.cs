using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Guilds;

/// <summary>Something of which emblems are made.</summary>
public interface IEmblemPart
{
    string Sku { get; }
}

public interface IEmblemPicture : IEmblemPart
{
    /// <summary>Without its folder.</summary>
    string Image { get; }
}

public interface IEmblemColour : IEmblemPart
{
    /// <summary>Six digits.</summary>
    string Color { get; }
}

[Table("guildsEmblemShapesDefinitions")]
public sealed record TGuildEmblemShape(string Sku, [Names("UI/Assets/Guild Emblems/{0}")] string Image) : IEmblemPicture;

[Table("guildsEmblemPatternsDefinitions")]
public sealed record TGuildEmblemPattern(string Sku, [Names("UI/Assets/Guild Emblems/{0}")] string Image) : IEmblemPicture;

[Table("guildsEmblemLogosDefinitions")]
public sealed record TGuildEmblemLogo(string Sku, [Names("UI/Assets/Guild Emblems/{0}")] string Image) : IEmblemPicture;

[Table("guildsEmblemBackgroundColorDefinitions")]
public sealed record TGuildEmblemBackgroundColor(string Sku, string Color) : IEmblemColour;

[Table("guildsEmblemPatternColorDefinitions")]
public sealed record TGuildEmblemPatternColor(string Sku, string Color) : IEmblemColour;

[Table("guildsEmblemLogoColorDefinitions")]
public sealed record TGuildEmblemLogoColor(string Sku, string Color) : IEmblemColour;
