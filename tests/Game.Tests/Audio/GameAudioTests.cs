using Stonewake.Engine.Audio;

namespace Stonewake.Game.Tests.Audio;

public sealed class GameAudioTests
{
    private const string Hit = "Audio/Sounds/PROVISIONAL/HIT", Click = "Audio/Sounds/UIFXs/click_in";

    private readonly TestGame game = new();
    private readonly GameAudioManager audio = GameAudioManager.SharedInstance;
    private readonly SoundMixer mixer;

    public GameAudioTests()
    {
        mixer = game.World.Service<SoundMixer>();
        new SceneObject("GameLoop");
    }

    private int Play(string sound, float delay = 0) =>
        audio.PlaySound(sound, false, 0, delay, sound == Click ? GameAudioManager.eSFXOutputChannel.UI : GameAudioManager.eSFXOutputChannel.MAIN);

    private void Run(double seconds)
    {
        for (var end = game.World.Clock.RealTime + seconds; game.World.Clock.RealTime < end - 1e-6;)
        {
            game.Host.RunFrame(1 / 60.0);
            audio.Update();
        }
    }

    [Fact]
    public void The_same_sound_does_not_pile_up()
    {
        Assert.Equal((0, -1, 1), (Play(Click), Play(Click), Play(Click, delay: 0.05f)));
        Assert.Equal((2, -1), (Play(Hit), Play(Hit)));
        Run(0.08);
        Assert.Equal((-1, 0), (Play(Hit), Play(Click)));
        Run(1);
        Assert.Equal(0, Play(Hit));
    }

    [Fact]
    public void The_next_blow_is_another_take_but_comes_no_sooner()
    {
        var hit = game.World.Assets.Load<SoundClip>(Hit)!;
        SoundClip[] takes = [hit, .. hit.OtherTakes];
        foreach (var take in takes) take.Prepare();
        Assert.True(Patience.Await(() => Array.TrueForAll(takes, static take => take.IsReady)));
        var first = Heard();
        Run(0.2);
        Assert.Equal(-1, Play(Hit));
        Run(0.1);
        Assert.NotEqual(first, Heard());

        SoundClip? Heard() => ObjectSearch.Find("GameLoop")!.GetAll<SoundSource>().ElementAt(Play(Hit)).Clip;
    }

    [Fact]
    public void Blows_that_are_silent_in_fast_battles_take_no_channel()
    {
        PersistenceManager.Instance.SpeedSelected = 2;
        Assert.Equal(-1, Play(Hit));
        Assert.Equal(0, audio.PlayGameSound("Audio/Sounds/spells/cast_fire", false, 0, 0, false));
    }

    [Fact]
    public void Whoever_goes_ends_only_what_it_says_itself()
    {
        var creature = new SceneObject("Creature").Add<AESoundsController>();
        creature.PlaySound(Hit, common: true);
        // A click takes its place in the frame in which it is over.
        audio.StopSound(0);
        Assert.Equal(0, Play(Click));
        creature.PlaySound("Audio/Sounds/spells/heal", common: true);
        creature.Owner.DestroyNow();
        Assert.Equal((true, false), (audio.IsPlaying(0), audio.IsPlaying(1)));
    }

    [Theory]
    [InlineData("EndlessStair", 9, "EndlessStair")]
    [InlineData("EndlessStair", 10, "EndlessStairHigher")]
    [InlineData("EndlessStair", 20, "EndlessStair")]
    [InlineData("PuddingMoor", 10, "PuddingMoor")]
    public void Every_other_ten_floors_have_other_music(string place, int before, string music) => Assert.Equal(music, ScreenMusic.Of(place, before));

    [Fact]
    public void Eight_sounds_are_enough()
    {
        for (var i = 0; i < 8; i++)
            Assert.Equal(i, Play($"Audio/Sounds/spells/{new[] { "hit_light", "hit_heavy", "miss", "cast_air", "cast_fire", "heal", "stun", "poison" }[i]}"));
        Assert.Equal((-1, -1), (Play(Hit), Play("Audio/Sounds/nothing/at all")));
        audio.StopSound(5);
        Assert.Equal(5, Play(Hit));
    }

    [Fact]
    public void Volumes_follow_the_settings_and_ambience_steps_back_behind_music()
    {
        var told = new List<string>();
        var music = new SceneObject("music") { Tag = GameAudioComposer.Tag };
        music.Add<Listener>().Told = told;
        music.Add<GameAudioComposer>();
        PersistenceManager.Instance.FXVolume = 0.8f;
        Assert.Equal(0.4f, audio.globalDronesVolume, 0.0001f);
        PersistenceManager.Instance.MusicVolume = 0.3f;
        PersistenceManager.Instance.MusicVolume = 0;
        Assert.Equal((0.8f, -80f), (audio.globalDronesVolume, mixer.GetFader("MusicVolume")));
        PersistenceManager.Instance.FXVolume = 0;
        Assert.Equal(-1, Play(Hit));
        PersistenceManager.Instance.FXVolume = 0.5f;
        PersistenceManager.Instance.MusicVolume = 0.75f;
        Assert.Equal(["pauseMusic", "pauseDrones", "resumeDrones", "resumeMusic"], told);
        Assert.Equal((-12.73f, -5.55f), (MathF.Round(mixer.GetFader("SFXVolume"), 2), MathF.Round(mixer.GetFader("MusicVolume"), 2)));
        PersistenceManager.Instance.SpeedSelected = 2;
        Assert.Equal(-80, mixer.GetFader("SFXBattleMainVolume"));
    }

    private sealed class Listener : IAudioComposerBehaviour
    {
        public List<string> Told = [];
        public override void onEvent(string evt, IReadOnlyList<string> p) => Told.Add(evt);
    }

    [Fact]
    public void A_fade_ends_in_silence_and_a_new_sound_is_loud_again()
    {
        var channel = audio.PlaySound("Audio/Sounds/spells/explosion", true, 0, 0, GameAudioManager.eSFXOutputChannel.MAIN);
        audio.FadeOutSound(channel, 0.5f);
        Run(0.4);
        Assert.True(audio.IsPlaying(channel));
        Run(0.2);
        Assert.False(audio.IsPlaying(channel));
        Assert.Equal(channel, Play(Hit));
        Assert.Equal(1, ObjectSearch.Find("GameLoop")!.GetAll<SoundSource>().ElementAt(channel).Volume);
    }

    private sealed class Singer : GameAudioManager.GameAudioPlayer;

    [Fact]
    public void The_sounds_of_a_thing_end_with_it()
    {
        var singer = new SceneObject("singer").Add<Singer>();
        var channel = audio.PlaySound(Hit, true, 0, 0, GameAudioManager.eSFXOutputChannel.MAIN);
        audio.RegistryListener(singer);
        singer.RegistrySoundChannel(channel);
        Run(1);
        Assert.True(audio.IsPlaying(channel));
        audio.UnRegistryListener(singer);
        Run(0.2);
        Assert.False(audio.IsPlaying(channel));
    }

    [Theory]
    [InlineData("click_in", "Audio/Sounds/UIFXs/click_in")]
    [InlineData(" popup_open ", "Audio/Sounds/UIFXs/popup_open")]
    [InlineData("null", "")]
    [InlineData("no such thing", "")]
    [InlineData(null, "")]
    public void Interface_sounds_are_found_by_a_part_of_their_name(string? name, string path) => Assert.Equal(path, UISoundList.Instance.getSoundPath(name));

    [Fact]
    public void A_button_changes_its_sounds_by_name()
    {
        var sound = new SceneObject("button").Add<ButtonSound>();
        sound.setSFXByName("click_in", "click_out_pos");
        sound.setSFXByName("/click_disabled", null);
        Assert.Equal(("click_disabled", "click_out_pos"), (sound.SFXIdIn, sound.SFXIdOut));
        sound.setSFXByName("no such thing", "null");
        Assert.Equal(("click_disabled", "null"), (sound.SFXIdIn, sound.SFXIdOut));
    }
}
