using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Altar;

public sealed class HomecomingTests
{
    /// <summary>The player waits for it at the stone.</summary>
    [Fact]
    public void Who_comes_home_can_get_his_star_at_once()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var creature = CreatureManager.Instance.Obtained.items().First(static creature => creature.Rank == 1);
        creature.Level = creature.MaxLevel;
        ManagerQuests.getThis().loadPersistence(new JsonObject
        {
            ["mission"] = ManagerQuests.Missions[0].Sku, ["team"] = new JsonArray(creature.ID), ["remaining"] = 60_000
        });
        game.Go(E_CHARACTER_MANAGEMENT);
        game.Go(E_GOD_ALTAR, creature.ID);
        game.Tap("TabRankUp");
        Assert.NotEqual("", game.Text("InfoTextMessage"));
        game.Pass(TimeSpan.FromMinutes(1));
        Assert.Equal("", game.Text("InfoTextMessage"));
        game.Tap("ButtonRankUp");
        Assert.True(PopupManager.Instance.exists("GodAltarUpgrade"));
    }

    [Fact]
    public void Who_comes_home_while_he_is_looked_at_stays_marked()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var id = CreatureManager.Instance.SorteredObtainedSkus[0];
        ManagerQuests.getThis().loadPersistence(new JsonObject { ["mission"] = ManagerQuests.Missions[0].Sku, ["team"] = new JsonArray(id), ["remaining"] = 60_000 });
        game.Go(E_CHARACTER_MANAGEMENT, id);
        game.Run(1);
        Assert.True(IsMarked());
        game.Pass(TimeSpan.FromMinutes(1));
        Assert.True(IsMarked());

        bool IsMarked() => game.Find("Circular_" + id)!.FindBelow("SelectedFX")!.ActiveSelf;
    }
}
