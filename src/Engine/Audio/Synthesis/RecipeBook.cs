using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Audio.Synthesis;

internal sealed class RecipeBook(Studio studio, EngineLog log, string path, string text) : ISoundBook
{
    private readonly Dictionary<string, Recipe> recipes = RecipeReader.Read(text, path);

    public SoundClip? Find(string name) => recipes.TryGetValue(name, out var recipe)
        ? Take(recipe, 0, [.. Enumerable.Range(1, recipe.Takes - 1).Select(take => Take(recipe, take, []))])
        : null;

    private SoundClip Take(Recipe recipe, int take, SoundClip[] others) => new(Wave.Samples(recipe.Milliseconds), () => studio.Render(synthesiser =>
    {
        var sound = synthesiser.Render(recipe, take);
        return Studio.Pack(sound.Left, sound.Right);
    }, $"{path}/{recipe.Name}", log))
    { OtherTakes = others };
}
