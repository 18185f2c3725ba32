namespace Stonewake.Game.Tests.Guilds;

public sealed class RaidPlanTests
{
    /// <summary>A new look at the raid takes nothing away that is being changed.</summary>
    [Fact]
    public void Whom_to_strike_first_is_planned_where_the_waves_are_shown()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var raid = game.Open<PopupGuildRaidDetail>("GuildRaidDetail", "raid_region_0001");
        game.Tap("ButtonEdit");
        Assert.False(game.Find("ButtonTeam").Exists());
        var wave = raid.Owner.GetBelow<PopupBattleEnemiesWaveInfo>()!;
        game.Tap(wave.Owner.GetAllBelow<ListCreatureCircularCard>()[1].Owner);
        raid.refresh();
        Assert.True(wave.Exists() && wave.IsModified);
        game.Tap("ButtonSave");
        Assert.Equal("1", PersistenceManager.Instance.GetAutofocusID("autofocus_raid_wave_0001_1"));
        Assert.True(game.Find("ButtonTeam").Exists());
        Assert.False(wave.Exists());
    }

    [Fact]
    public void Who_chooses_a_team_sees_the_wave_that_it_will_meet()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        RaidsManager.Instance.setRaidInstanceData("raid_region_0001", "raid");
        var raid = RaidsManager.Instance.getRaidInstanceByRaidId("raid")!;
        raid.DamageDone = raid.DamagePerWaves[0] + raid.DamagePerWaves[1];
        game.Open<ScreenCharacterSelection>("CharacterSelection", "levelSku:raid_level_0001;difficultyLevelSku:raid_difficulty_0001;raidId:raid");
        Assert.Equal(RaidsManager.Instance.getWaves("raid_difficulty_0001").Last().EnemiesSkus.Order(),
            game.Find("WhoWaits")!.GetAllBelow<ListCreatureCircularCard>().Select(static card => card.Sku).Order());
    }
}
