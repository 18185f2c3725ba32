using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Models;

/// <summary>A piece with its own soft body, colours and skin: the whole of a simple creature, or the hair of a person.</summary>
public sealed class RecipePart(string name, RecipePart? body = null)
{
    private static readonly RecipeLine Smooth = new("skin smooth", new RecipeWords("", ""));

    private readonly Palette palette = body?.palette.Copy() ?? new Palette();

    /// <summary>Colours that differ for other elements or magic houses, by name: slots and their colours.</summary>
    private readonly Dictionary<string, List<string>> variants = new(StringComparer.Ordinal);

    public string Name => name;
    public RecipeLine Skin { get; private set; } = body?.Skin ?? Smooth;
    public RecipeLine? Pattern { get; private set; }
    public List<RecipeLine> Lines { get; } = [];
    public bool IsHeld => Skin.Has("loose");      // a tool or another thing in a hand
    public bool HasVariants => variants.Count > 0;

    public Palette PaletteFor(string variant)
    {
        if (!variants.TryGetValue(variant, out var changes)) return palette;
        var changed = palette.Copy();
        changed.Read(changes);
        return changed;
    }

    public void Add(RecipeLine line)
    {
        try
        {
            switch (line.Kind)
            {
                case "palette": palette.Read(line.Names); break;
                case "skin": Skin = line; break;
                case "pattern": Pattern = line; break;
                case "variant":
                    new Palette().Read(line.Names[1..]);
                    if (!variants.TryGetValue(line.Name, out var changes)) variants[line.Name] = changes = [];
                    changes.AddRange(line.Names[1..]);
                    break;
                default: Lines.Add(line); break;
            }
        }
        catch (FormatException error) { throw line.Error(error.Message); }
    }
}
