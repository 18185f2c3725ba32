using Stonewake.Engine.Assets;
using Stonewake.Engine.Audio;
using Stonewake.Engine.Audio.Music;
using Stonewake.Engine.Audio.Synthesis;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Tests.Audio;

public sealed class SoundTests
{
    private readonly AssetStore assets = new(AssetFolder.Find(), new EngineLog());

    /// <summary>Every sound of the game is clean: it begins soon, stands on the zero line, stays below full scale and fades out.</summary>
    [Fact]
    public async Task All_recipes_give_clean_sounds()
    {
        var faults = new List<string>();
        foreach (var file in Directory.GetFiles(Path.Combine(assets.Folder.Root, "Audio/Sounds"), "*.sounds"))
            foreach (var name in RecipeReader.Read(File.ReadAllText(file), file).Keys)
            {
                var path = $"Audio/Sounds/{Path.GetFileNameWithoutExtension(file)}/{name}";
                var clip = assets.Load<SoundClip>(path)!;
                await clip.Prepare();
                faults.AddRange(Faults(clip).Select(fault => $"{path}: {fault}"));
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static IEnumerable<string> Faults(SoundClip clip)
    {
        var samples = clip.Samples.ToArray();
        if (samples.Length == 0) return ["silent"];
        var faults = new List<string>();
        var peak = samples.Max(static x => Math.Abs((int)x));
        if (peak is < 600 or > 30000) faults.Add($"peak {peak}");
        if (Math.Abs(samples.Average(static x => x)) > 12) faults.Add($"offset {samples.Average(static x => x)}");
        if (Math.Abs((int)samples[^1]) > 60) faults.Add("ends with a click");
        if (clip.Seconds > 5) faults.Add($"{clip.Seconds} s long");
        return faults;
    }

    [Fact]
    public void Moods_and_mixes_are_found_by_path_and_nothing_else()
    {
        Assert.InRange(assets.Load<SoundClip>("Audio/Sounds/Voices/DewBlob1/hurt")!.Seconds, 0.05f, 1);
        Assert.Equal(69.565f, assets.Load<SoundClip>("Audio/Music/battle/wave1")!.Seconds, 0.001f);
        Assert.Null(assets.Load<SoundClip>("Audio/Sounds/Voices/DewBlob1/angry"));
        Assert.Null(assets.Load<SoundClip>("Audio/Music/battle"));
        Assert.Null(assets.Load<SoundClip>("Audio/Sounds/UIFXs/"));
    }

    [Fact]
    public async Task Music_is_rendered_once_and_then_read_from_the_disk()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        try
        {
            var first = await Render();
            var file = Assert.Single(Directory.GetFiles(folder));
            Assert.Equal(first.Length * sizeof(short), new FileInfo(file).Length);
            // Whatever stands there is played, so nothing was rendered again.
            File.WriteAllBytes(file, new byte[first.Length * sizeof(short)]);
            Assert.All(await Render(), static sample => Assert.Equal(0, sample));
            // A file that was cut off is not taken for music.
            File.WriteAllBytes(file, new byte[100]);
            Assert.Equal(first, await Render());
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }

        async Task<short[]> Render()
        {
            var log = new EngineLog();
            log.Written += static (_, message, _) => Assert.Fail(message);
            var store = new AssetStore(AssetFolder.Find(), log) { MusicFolder = folder };
            var clip = store.Load<SoundClip>("Audio/Music/air_hush/all")!;
            await clip.Prepare();
            return clip.Samples.ToArray();
        }
    }

    [Fact]
    public async Task A_piece_that_ends_keeps_its_last_echo()
    {
        var clip = assets.Load<SoundClip>("Audio/Music/victory/all")!;
        await clip.Prepare();
        var samples = clip.Samples.ToArray();
        Assert.Equal(9.09f + 2, clip.Seconds, 0.01f);
        Assert.InRange(samples.Max(), 8000, 29300);
        Assert.InRange((int)samples[^1], -3, 3);
    }

    /// <summary>One clash is meant: the boss stumbles over his own feet.</summary>
    [Fact]
    public void Scores_can_be_read_and_their_players_do_not_rub_against_each_other()
    {
        var folder = Path.Combine(assets.Folder.Root, "Audio/Music");
        var reader = new ScoreReader();
        reader.Read(File.ReadAllText(Path.Combine(folder, "motifs.txt")), "motifs");
        var clashes = Directory.GetFiles(folder, "*.score")
            .Select(file => reader.Read(File.ReadAllText(file), file))
            .SelectMany(score => ScoreCheck.Clashes(score).Select(clash => $"{score.Name} {clash}"))
            .Where(static clash => !clash.StartsWith("boss bar 18", StringComparison.Ordinal)).ToArray();
        Assert.True(clashes.Length == 0, string.Join('\n', clashes));
    }

    [Theory]
    [InlineData("  wood", "a layer without a sound")]
    [InlineData("knock\n  wod 300", "wod")]
    [InlineData("knock\n  wood 300 decay", "'decay' has no value")]
    [InlineData("knock lod 3", "unknown word 'lod'")]
    public void A_mistake_in_a_recipe_is_told_with_its_line(string text, string told)
    {
        var error = Assert.Throws<RecipeException>(() => RecipeReader.Read(text, "Some.sounds"));
        Assert.Contains(told, error.Message);
        Assert.StartsWith("Some.sounds, line", error.Message);
    }
}
