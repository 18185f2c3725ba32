using Stonewake.Engine.Assets;
using Stonewake.Engine.Audio.Synthesis;

namespace Stonewake.Engine.Audio.Music;

/// <summary>The mixes of one piece. They are rendered together, and only while somebody plays one of them do they stay in memory.</summary>
internal sealed class ScoreBook : ISoundBook
{
    private const string Motifs = "motifs.txt", Instruments = "instruments.txt";

    private readonly Studio studio;
    private readonly AssetStore store;
    private readonly string path, instruments, source;
    private readonly Score score;
    private readonly WeakReference<Lazy<Task<ReadOnlyMemory<short>>>> last = new(null!);

    public ScoreBook(Studio studio, AssetStore store, string path, string text)
    {
        (this.studio, this.store, this.path) = (studio, store, path);
        var folder = path[..path.LastIndexOf('/')];
        string Beside(string name) => store.Folder.FileOf($"{folder}/{name}", "") is { } file ? File.ReadAllText(file) : "";
        var (motifs, reader) = (Beside(Motifs), new ScoreReader());
        instruments = Beside(Instruments);
        reader.Read(motifs, $"{folder}/{Motifs}");
        score = reader.Read(text, path);
        source = text + motifs + instruments;
    }

    public SoundClip? Find(string name)
    {
        var place = score.Mixes.FindIndex(mix => mix.Name == name);
        if (place < 0) return null;
        var start = score.Mixes[..place].Sum(Length);
        var length = Length(score.Mixes[place]);
        var mixes = Mixes();
        return new SoundClip(length / 2, async () => await mixes.Value is { IsEmpty: false } all ? all.Slice(start, length) : default);
    }

    private int Length(Mix mix) => 2 * ScorePlayer.Length(score, mix.Ends);

    private Lazy<Task<ReadOnlyMemory<short>>> Mixes()
    {
        lock (last)
        {
            if (!last.TryGetTarget(out var mixes)) last.SetTarget(mixes = new(Begin));
            return mixes;
        }
    }

    private MusicShelf Shelf => new(store.MusicFolder, score.Name, source);

    /// <summary>What was rendered before does not queue behind what is being rendered now.</summary>
    private async Task<ReadOnlyMemory<short>> Begin() =>
        await Task.Run(Kept) ?? await studio.Render(Render, path, store.Log);

    private ReadOnlyMemory<short>? Kept() => Shelf.Find(score.Mixes.Sum(Length));

    private ReadOnlyMemory<short> Render(Synthesiser synthesiser)
    {
        // It may have been rendered while this waited.
        if (Kept() is { } kept) return kept;
        // Those who do not play need not be balanced.
        var band = RecipeReader.Read(instruments, Instruments).Where(player => score.Tracks.Exists(track => track.Instrument == player.Key)).ToDictionary();
        var samples = new ScorePlayer(synthesiser, band, score.Mixes.Max(Length) / 2).RenderMixes(score);
        var music = Shelf.Keep(samples) ?? samples;
        // A piece leaves a hundred megabytes behind that the game would hold until it needs them.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        return music;
    }
}
