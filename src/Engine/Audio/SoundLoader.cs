using System.Collections.Concurrent;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Audio.Music;
using Stonewake.Engine.Audio.Synthesis;
using Stonewake.Engine.Audio.Voices;

namespace Stonewake.Engine.Audio;

/// <summary>
/// Finds sounds in the texts that hold many of them: "Sounds/Hits/hit-tin" is the recipe "hit-tin" in Sounds/Hits.sounds,
/// "Sounds/Voices/DewBlob1/hurt" a mood of a creature in Sounds/Voices.voices, "Music/battle/wave1" a mix of the piece Music/battle.score.
/// </summary>
public sealed class SoundLoader : IAssetLoader
{
    private readonly ConcurrentDictionary<string, Lazy<ISoundBook>> books = new();

    // A piece takes a second: clicks do not queue behind it.
    private readonly Studio sounds = new(), music = new();

    public Type AssetType => typeof(SoundClip);

    public Asset? Load(AssetStore store, string path)
    {
        for (var end = path.LastIndexOf('/'); end > 0; end = path.LastIndexOf('/', end - 1))
            if (store.Folder.FileOf(path[..end], ".sounds", ".voices", ".score") is { } file)
                return books.GetOrAdd(file, _ => new(() => Open(store, path[..end], file))).Value.Find(path[(end + 1)..]);
        return null;
    }

    private ISoundBook Open(AssetStore store, string path, string file) => Path.GetExtension(file) switch
    {
        ".sounds" => new RecipeBook(sounds, store.Log, path, File.ReadAllText(file)),
        ".voices" => new VoiceBook(sounds, store.Log, path, File.ReadAllText(file)),
        _ => new ScoreBook(music, store, path, File.ReadAllText(file)),
    };
}

/// <summary>A text with sounds.</summary>
internal interface ISoundBook
{
    SoundClip? Find(string name);
}
