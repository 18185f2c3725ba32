using System.Xml.Linq;
using Stonewake.Engine;

namespace Stonewake.Game.Tests;

[Trait("Checks", "Content")]
public sealed class PictureTests
{
    /// <summary>Where the game looks for the pictures that a column of the content names. A star stands for any ending of a table's name.</summary>
    private static readonly (string Tables, string Column, string Path)[] Columns =
    [
        ("spellIconsDefinitions", "icon", "UI/Prefabs/InGame/Icons Items/{0}"),
        ("spellIconsDefinitions", "iconBattle", "UI/Prefabs/InGame/Icons Items/{0}"),
        ("creatureSpellsDefinitions*", "image", "UI/Assets/InGame/In Game Spell/Icons/{0}"),
        ("creaturePassiveSpellsDefinitions*", "image", "UI/Assets/InGame/In Game Spell/Icons/{0}"),
        ("avatarBasicSpellDefinitions", "image", "Scene/Avatar/UI/Spells/{0}"),
        ("avatarMainNodesDefinitions", "imageNode", "UI/Assets/Avatar and Magic Houses/Spell Upgrade/{0}"),
        ("avatarMainNodesDefinitions", "imageSpell", "UI/Assets/Avatar and Magic Houses/Spell Upgrade/Upgrade Icons/Anima/{0}"),
        ("runeTypesDefinitions", "iconName", "UI/Assets/Icons/icon-glyph-{0}"),
        ("wikiFieldsDefinitions", "icon", "UI/Assets/Icons/{0}"),
        ("creatureTagsDefinitions", "icon", "UI/Assets/Icons/{0}"),
        ("creatureStatsUIDataDefinitions", "icon", "UI/Assets/Icons/{0}"),
        ("counterIconsDefinitions", "icon", "UI/Prefabs/InGame/CounterArrows Items/{0}"),
        ("avatarHairsDefinitions", "image", "Scene/Avatar/Complements/Overhead/UI/{0}-up"),
        ("avatarHeadsDefinitions", "image", "Scene/Avatar/Complements/Head/UI/{0}-up"),
        ("magicHousesDefinitions", "icon", "UI/Assets/Icons/icon-{0}"),
        ("pvpLeagueDefinitions", "icon", "UI/Assets/PVP Leagues/{0}"),
        ("guildsEmblem*", "image", "UI/Assets/Guild Emblems/{0}"),
        ("guildsQuestIconDefinitions", "icon", "UI/Assets/Guild Quests/{0}"),
        ("guildsQuestTypeIconDefinitions", "iconShop", "UI/Assets/Guild Quests/{0}"),
        ("guildsQuestTypeIconDefinitions", "iconScreen", "UI/Assets/Guild Quests/{0}"),
        ("guildsXpPotionsDefinitions", "icon", "UI/Assets/Currencies/{0}"),
        ("gatcha*", "icon", "UI/Assets/Currencies/{0}"),
        ("jokerGatchaDefinitions", "icon", "UI/Assets/Currencies/{0}"),
        ("jokerGatchaDefinitions", "iconPart", "UI/Assets/Currencies/{0}"),
        ("questMissionsDefinitions", "iconPath", "UI/Assets/Provisional/{0}"),
        ("creaturesDefinitions*", "class", "UI/Assets/Icons/icon-class-{0}"),
        ("creaturesDefinitions*", "element", "UI/Assets/Icons/icon-{0}"),
    ];

    private readonly AssetStore assets = new HeadlessHost().World.Assets;

    [Fact]
    public void Every_picture_that_the_content_names_is_there()
    {
        var missing = new SortedSet<string>();
        foreach (var (tables, column, path) in Columns)
            foreach (var value in Values(tables, column))
                if (assets.Load<Texture>(string.Format(path, value)) == null) missing.Add($"{tables}.{column}: {string.Format(path, value)}");
        foreach (var animation in Values("creaturesDefinitions*", "animation"))
            if (assets.Load<Texture>($"Scene/Creatures/{animation.Split('/')[^1]}/UI/transparent_fire_") == null) missing.Add($"portrait of {animation}");
        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    [Fact]
    public void Every_line_of_the_list_of_pictures_leads_to_one()
    {
        var broken = assets.LoadText("UI/Pictures")!.Split('\n').Where(line => line.Contains('=') && !line.StartsWith('#') && !line.EndsWith("/*"))
            .Where(line => assets.Load<Texture>(line.Split('=')[0].Trim().Replace("*", "any")) == null);
        Assert.True(!broken.Any(), string.Join('\n', broken));
    }

    private IEnumerable<string> Values(string tables, string column) =>
        Directory.EnumerateFiles(Path.Combine(assets.Folder.Root, "Content"), tables + ".xml")
            .SelectMany(file => XDocument.Load(file).Root!.Elements())
            .Select(row => row.Attribute(column)?.Value)
            .OfType<string>()
            .Where(value => value.Length > 0)
            .Distinct();
}
