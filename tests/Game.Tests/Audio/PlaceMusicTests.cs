using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Audio;

/// <summary>What a player hears on his way.</summary>
public sealed class PlaceMusicTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static GameAudioComposer Music => ObjectSearch.FindAny<GameAudioComposer>()!;

    /// <summary>The music's name, the song that plays, and the air.</summary>
    private string Heard()
    {
        game.Run(3);
        var music = Music;
        var air = string.Concat(music.AudioDrones.Where(static drone => drone.audioSource is { IsPlaying: true, Volume: > 0.9f })
            .Select(static drone => "+" + drone.name));
        return $"{(music is BattleGameAudioComposer ? "Battle" : music.Owner.Name.Replace("(Clone)", ""))}{(music.getCurrentMusicGroup is { isPlaying: true, getCurrentPlayingTime: > 0 } ? "" : " is silent")}{air}";
    }

    private void Fight()
    {
        game.RunUntil(static () => ManagerGameFlow.getThis().CanChangeState && ScreenManager.Instance.exists("CharacterSelection"));
        game.Run(1);
        game.Tap(ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!.ScrollList!.getAt(0)!);
        game.Tap("Start");
        game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
    }

    private void Lose()
    {
        game.RunUntil(static () =>
        {
            if (Scene.Current is { IsAllysTurn: true } battle)
                foreach (var unit in battle.Units(false)) unit.die();
            return PopupManager.Instance.exists("DefeatNavNew");
        });
        game.Run(2);
        if (!game.Places().First().Name.StartsWith("PopupDefeatNavNew", StringComparison.Ordinal)) game.Press(Engine.Input.Key.Back);
    }

    [Fact]
    public void Every_place_has_its_music()
    {
        game.LogIn();
        Assert.Equal("Audio+Harbour", Heard());
        game.Go(E_INBOX);
        Assert.Equal("Audio", Heard());
        game.Press(Engine.Input.Key.Back);
        Assert.Equal("Audio+Harbour", Heard());
        foreach (var (place, music) in new[] { (E_GATCHA, "WakingRing"), (E_GUILDS_MAIN, "GuildHall"), (E_ARENA, "Arena") })
        {
            game.Go(place);
            Assert.Equal(music, Heard());
            game.Go(E_CITY_BUILDING);
            Assert.Equal("Audio+Harbour", Heard());
        }
        game.Tap("BattleButton");
        Assert.Equal("Map+Hills", Heard());
        game.Tap("RegionPuddingMoor");
        Assert.Equal("Map+PuddingMoor", Heard());
        game.Tap("ButtonPlay");
        Fight();
        Assert.Equal("Battle", Heard());
        Lose();
        Assert.Equal("Battle", Heard());
        game.Tap("ButtonHome");
        game.RunUntil(static () => ScreenManager.Instance.exists("CityBuilding") && ManagerGameFlow.getThis().CanChangeState);
        Assert.Equal("Audio+Harbour", Heard());
    }

    [Fact]
    public void Who_turns_back_at_once_hears_the_town()
    {
        game.LogIn();
        game.Run(3);
        ScreenManager.Instance.enqueue("Map", "", UIManager.eUILayer.E_NORMAL_UI);
        ScreenManager.Instance.close("Map");
        Assert.StartsWith("Audio", Heard());
    }

    /// <summary>Where he arrives has no music of its own, and he is asked something there.</summary>
    [Fact]
    public void Who_hurries_through_a_place_takes_its_music_along()
    {
        game.LogIn();
        game.Run(3);
        foreach (var name in new[] { "Map", "CharacterManagement" }) ScreenManager.Instance.enqueue(name, "", UIManager.eUILayer.E_NORMAL_UI);
        foreach (var name in new[] { "Map", "CityBuilding" }) ScreenManager.Instance.close(name);
        ManagerGameFlow.getThis().openConfirmPopup(null, null, "TID_CONFIRM_MISSING_CREATURES", "TID_CONFIRM_MISSING_CREATURES_TITLE");
        Assert.Equal("Map", Heard());
    }
}
