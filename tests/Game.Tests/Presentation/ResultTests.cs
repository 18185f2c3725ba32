using Stonewake.Engine.Objects;
using Stonewake.Game.Avatars;
using Stonewake.Game.Battle.Scenes;
using Stonewake.Game.Core;
using Stonewake.Game.Creatures;
using Stonewake.Game.Economy;
using Stonewake.Game.Flow;
using Stonewake.Game.Modes;
using Stonewake.Game.Presentation.BattleResults;
using Stonewake.Game.Ui;

namespace Stonewake.Game.Tests.Presentation;

/// <summary>What a player gets and sees after a battle.</summary>
public sealed class ResultTests
{
    private readonly TestGame game = new();

    private PopupVictoryDefeatNavNew Open(string popup, string outcome, params string[] team) =>
        PopupManager.Instance.enqueue(popup, popup, string.Join(',', team) + outcome, UIManager.eUILayer.E_NORMAL_UI)!.Get<PopupVictoryDefeatNavNew>()!;

    [Fact]
    public void A_victory_pays_once_teaches_everybody_and_opens_the_next_level()
    {
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_PLAYING);
        string[] team = [CreatureManager.Instance.addCreature("creature_0002"), CreatureManager.Instance.addCreature("creature_0106")];
        using var battle = new HeadlessBattle(game.Host);
        battle.Scene.loadLevel("level_0001", "difficulty_level_0000", team);
        Assert.True(battle.Run() && battle.End!.Value.Victory);
        var coins = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        var popup = Open("VictoryNavNew", ":victory", team);

        // Of 50 for two creatures the avatar gets 30 % of one share, and 8 of its own.
        Assert.Equal((60, 15), (PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT) - coins, AvatarManager.Instance.XP));
        Assert.Contains("difficulty_level_0000", LevelManager.Instance.DifficultyLevelsCompleted);
        Assert.True(popup.Owner.FindBelow("ButtonNext")!.ActiveSelf);

        // Closed before the count is over.
        game.Host.RunSeconds(0.4);
        Assert.InRange(Learned(team[0]), 1, 24);
        PopupManager.Instance.closeAll();
        game.Host.RunSeconds(0.1);
        Assert.Equal([25, 25], team.Select(Learned));

        static float Learned(string id) => CreatureManager.Instance.get(id)!.XP;
    }

    [Fact]
    public void Advice_comes_at_the_third_defeat_and_never_more_than_twice_a_day()
    {
        var heard = Enumerable.Range(0, 6).Select(_ => DefeatAdvices.Next("a", hasPotions: false) ?? "-");
        Assert.Equal("113---", string.Concat(heard));
        Assert.Equal("2", DefeatAdvices.Next("a", hasPotions: true));
        game.Host.RunFrame(86400);
        Assert.Equal("1", DefeatAdvices.Next("a", hasPotions: false));
    }
}
