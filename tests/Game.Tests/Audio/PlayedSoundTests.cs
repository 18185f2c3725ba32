using Stonewake.Engine.Audio;

namespace Stonewake.Game.Tests.Audio;

/// <summary>What happens is heard.</summary>
public sealed class PlayedSoundTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    /// <summary>All sounds that begin within a second of it.</summary>
    private HashSet<string> After(Action happening)
    {
        var heard = new HashSet<string>();
        happening();
        for (var i = 0; i < 30; i++)
        {
            foreach (var channel in ObjectSearch.Find("GameLoop")!.GetAll<SoundSource>())
                if (channel.IsPlaying) heard.Add(channel.Clip!.Name);
            game.Run(1 / 30.0);
        }
        return heard;
    }

    private static void Open(string popup) => PopupManager.Instance.enqueue(popup, popup, "", UIManager.eUILayer.E_NORMAL_UI);

    [Fact]
    public void What_happens_is_heard()
    {
        game.LogIn();
        game.Run(2);
        Assert.Contains("mail", After(static () => Open("Inbox")));
        Assert.Contains("popup_close", After(static () => PopupManager.Instance.get<IPopup>("Inbox")!.close()));
        Assert.Contains("notice",
            After(static () => PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_GUILDS_NOT_INITIALIZED,
                UIManager.eUILayer.E_NORMAL_UI)));
        PopupManager.Instance.closeAll();
        Assert.Contains("coins", After(static () => PlayerProfile.Instance.incCurrency(Currency.eType.E_SOFT, 10)));
        Assert.Contains("marbles", After(static () => PlayerProfile.Instance.incCurrency(Currency.eType.E_HARD, 10)));
        Assert.DoesNotContain("coins", After(static () => PlayerProfile.Instance.decCurrency(Currency.eType.E_SOFT, 10)));
        Assert.Contains("screen_open", After(static () => ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_MAP)));
    }

    [Fact]
    public void Each_star_of_a_new_rank_is_heard()
    {
        game.LogIn();
        game.Run(2);
        var channels = new List<int>();
        GameAudioManager.SharedInstance.Asked += (_, channel) => channels.Add(channel);
        NewRank.LoadAndConfigure(NewRank.eMode.E_SHOW_HOLES, game.Places().First(), 4, 0, centred: true, 1).animate(heroic: false);
        Assert.Equal(4, channels.Count);
        Assert.DoesNotContain(-1, channels);
    }
}
