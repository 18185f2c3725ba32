using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Audio.Synthesis;

internal sealed class RecipeBook(Studio studio, EngineLog log, string path, string text) : ISoundBook
{
    private readonly Dictionary<string, Recipe> recipes = RecipeReader.Read(text, path);

    public SoundClip? Find(string name) => recipes.TryGetValue(name, out var recipe)
        ? new SoundClip(Wave.Samples(recipe.Milliseconds), () => studio.Render(synthesiser =>
        {
            var sound = synthesiser.Render(recipe, Dice.Seed(name));
            return Studio.Pack(sound.Left, sound.Right);
        }, $"{path}/{name}", log))
        : null;
}
