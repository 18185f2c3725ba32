using Stonewake.Engine.Audio;

namespace Stonewake.Game.Tests.Audio;

[Trait("Checks", "Content")]
public sealed class ComposerTests
{
    private readonly TestGame game = new();
    private bool isBattle;

    /// <summary>Songs of 16 bars of 4 beats in 32 s, so a bar lasts 2 s.</summary>
    private GameAudioComposer Compose(string transitions, params (string Song, int Layers)[] songs)
    {
        var music = SceneObject.Inert("music");
        music.Add<GameAudioComposer>().mBarsToTransitions = transitions;
        if (isBattle) music.Add<BattleAudioBehaviour>();
        foreach (var (song, layers) in songs)
        {
            var group = SceneObject.Inert(song, parent: music).Add<MusicGroup>();
            group.barsPerSong = 16;
            for (var i = 0; i < layers; i++)
            {
                var source = SceneObject.Inert("layer" + i, parent: group.Owner).Add<SoundSource>();
                (source.Clip, source.IsLooping) = (new SoundClip(new short[2 * 32 * SoundMixer.Rate]), true);
            }
        }
        return music.Copy().Get<GameAudioComposer>()!;
    }

    private static double[] Volumes(MusicGroup song) =>
        [.. song.verticalParts.Select(static part => part.audioSource.IsPlaying ? Math.Round(part.audioSource.Volume, 1) : 0)];

    [Fact]
    public void Layers_change_at_the_bar_and_in_step()
    {
        var composer = Compose("""{"Loop": {"8": {"t": "VERTICAL", "f": "ONE_BAR"}, "0": {"t": "VERTICAL", "f": "TWO_BEATS"}}}""", ("Loop", 3));
        composer.StartVerticalTransition(1);
        var song = composer.MusicGroups[0];
        game.Host.RunSeconds(13.9);
        Assert.Equal([1, 0, 0], Volumes(song));
        game.Host.RunSeconds(1.15);
        Assert.Equal([0.5, 0.5, 0], Volumes(song));
        Assert.Equal(song.verticalParts[0].audioSource.Position, song.verticalParts[1].audioSource.Position);
        // Who waits keeps the layer that was wanted first.
        composer.StartVerticalTransition(2);
        game.Host.RunSeconds(1.1);
        Assert.Equal([0.5, 0.5, 0], Volumes(song));
        game.Host.RunSeconds(17);
        Assert.Equal([0, 1, 0], Volumes(song));
        composer.StartVerticalTransition("no such layer");
        game.Host.RunSeconds(17);
        Assert.False(song.isPlaying);
    }

    /// <summary>A battle that was lost in its second wave begins anew before the music has followed.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(15)]
    public void A_layer_that_was_to_be_left_goes_on_when_it_is_wanted_again(double after)
    {
        var composer = Compose("""{"Loop": {"8": {"t": "VERTICAL", "f": "ONE_BAR"}}}""", ("Loop", 2));
        composer.StartVerticalTransition(1);
        game.Host.RunSeconds(after);
        composer.StartVerticalTransition(0);
        game.Host.RunSeconds(8);
        Assert.Equal([1, 0], Volumes(composer.MusicGroups[0]));
    }

    [Fact]
    public void The_next_song_takes_over_on_the_beat()
    {
        var composer = Compose("""{"Loop": {"8": {"t": "HORIZONTAL", "f": "ONE_BAR"}, "h": "Outro"}}""", ("Loop", 2), ("Outro", 2));
        composer.StartHorizontalTransition(1);
        game.Host.RunSeconds(15.9);
        Assert.Equal("Loop", composer.getCurrentMusicGroup!.ID);
        game.Host.RunSeconds(0.5);
        Assert.Equal("Outro", composer.getCurrentMusicGroup!.ID);
        Assert.Equal([0, 0, 0, 1], composer.MusicGroups.SelectMany(Volumes));
        Assert.Equal(0.4, composer.MusicGroups[1].getCurrentPlayingTime, 0.001);
    }

    [Fact]
    public void Battles_have_music_for_every_wave_and_for_their_end()
    {
        var template = game.World.Assets.Load<Engine.Assets.ObjectTemplate>("Audio/Scenes/PuddingMoor/Audio")!;
        var composer = template.Create().Get<GameAudioComposer>()!;
        Assert.Equal(("Battle", 0), (composer.getCurrentMusicGroup!.ID, composer.getCurrentMusicGroup.getCurrentVerticalPart));
        composer.onEvent("changeWave", "1");
        game.Host.RunSeconds(8);
        Assert.Equal(1, composer.getCurrentMusicGroup.getCurrentVerticalPart);
        composer.onEvent("victory");
        game.Host.RunSeconds(1);
        Assert.Equal("Victory", composer.getCurrentMusicGroup.ID);
        game.Host.RunSeconds(14);
        Assert.Equal("VictoryIdle", composer.getCurrentMusicGroup.ID);
        Assert.True(composer.isAnyMusicPlaying);
        // The next battle in the same place.
        composer.onEvent("changeWave", "0");
        game.Host.RunSeconds(1);
        Assert.Equal("Battle", composer.getCurrentMusicGroup.ID);
        composer.stopAndDestroy(0.5f);
        game.Host.RunSeconds(0.6);
        Assert.True(composer == null);
        Assert.Null(ObjectSearch.FindAny<SoundSource>());
    }

    [Fact]
    public void The_introduction_of_a_battle_is_heard_once()
    {
        isBattle = true;
        var composer = Compose("""{"Intro": {"8": {"t": "HORIZONTAL", "f": "ONE_BAR"}, "h": "Loop"}}""", ("Intro", 2), ("Loop", 2));
        game.Host.RunSeconds(16.4);
        Assert.Equal("Loop", composer.getCurrentMusicGroup!.ID);
        composer.onEvent("changeWave", "1");
        game.Host.RunSeconds(0.5);
        Assert.Equal("Loop", composer.getCurrentMusicGroup!.ID);
    }

    [Fact]
    public void Music_that_is_switched_off_waits_where_it_is()
    {
        var composer = Compose("", ("Loop", 1));
        composer.Owner.Tag = GameAudioComposer.Tag;
        _ = GameAudioManager.SharedInstance;
        composer.StartGroup(0, 0);
        game.Host.RunSeconds(3);
        PersistenceManager.Instance.MusicVolume = 0;
        game.Host.RunSeconds(3);
        PersistenceManager.Instance.MusicVolume = 1;
        game.Host.RunSeconds(1);
        Assert.Equal(4, composer.getCurrentMusicGroup!.getCurrentPlayingTime, 0.1);
        composer.onEvent("changeMusicVolume", "0.1", "1.0");
        game.Host.RunSeconds(1.1);
        Assert.Equal([0.1], Volumes(composer.getCurrentMusicGroup));
    }

    private sealed class Place : IScreen;

    private static Place Open(string music)
    {
        var screen = new SceneObject(music, null, rect: true).Add<Place>();
        screen.mAudioObjectName = music;
        screen.loadMusic();
        return screen;
    }

    [Theory]
    [InlineData(0.2, true)]
    [InlineData(0.6, true)]
    [InlineData(0.2, false)]
    public void Whoever_turns_back_while_the_music_changes_hears_it_again(double after, bool opensAnew)
    {
        var home = Open("Audio");
        game.Host.RunSeconds(1);
        var away = Open("Map");
        game.Host.RunSeconds(after);
        if (opensAnew) home = Open("Audio");
        game.Host.RunSeconds(0.1);
        away.Owner.DestroyNow();
        game.Host.RunSeconds(1.5);
        Assert.True(home.GetAudioObject.Exists());
        Assert.Single(ObjectSearch.FindTagged(GameAudioComposer.Tag));
    }

    /// <summary>No code tells them to.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Drones_of_an_older_template_come_in_by_themselves(int layers)
    {
        var music = SceneObject.Inert("music");
        var older = music.Add<GameAudioComposerOld>();
        for (var i = 0; i <= layers; i++)
        {
            var source = SceneObject.Inert("source", parent: music).Add<SoundSource>();
            (source.Clip, source.IsLooping, source.Group) = (new SoundClip(new short[2 * SoundMixer.Rate]), true, i < layers ? "Master/Music" : "Master/Drones");
            (i < layers ? older.mMusicParts : older.mAudioDrones).Add(source);
        }
        var copy = music.Copy();
        game.Host.RunSeconds(1.1);
        Assert.All(copy.GetAllBelow<SoundSource>(), static source => Assert.Equal((true, 1), (source.IsPlaying, source.Volume)));
    }

    /// <summary>Also while a popup holds the game's own time.</summary>
    [Fact]
    public void Menus_play_their_songs_in_turn_with_a_pause_between_them()
    {
        PhotoModeManager.SetPhotoPausedMode(true);
        var music = SceneObject.Inert("music");
        music.Add<GameAudioComposer>();
        music.Add<MenuAudioBehaviour>();
        for (var i = 0; i < 3; i++)
            SceneObject.Inert("layer", parent: SceneObject.Inert("song" + i, parent: music).Add<MusicGroup>().Owner)
                .Add<SoundSource>().Clip = new SoundClip(new short[2 * SoundMixer.Rate]);
        var composer = music.Copy().Get<GameAudioComposer>()!;
        var (heard, quiet, played) = (new List<string>(), 0, false);
        for (var frame = 0; frame < 30 * 40; frame++)
        {
            game.Host.RunFrame();
            if (!composer.isAnyMusicPlaying) quiet++;
            else if (!played) heard.Add(composer.getCurrentMusicGroup!.ID);
            played = composer.isAnyMusicPlaying;
        }
        Assert.Equal(3, heard.Distinct().Count());
        Assert.InRange(heard.Count, 18, 21);
        Assert.All(heard.Zip(heard.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.InRange(quiet / 30.0, 18, 21);
    }
}
