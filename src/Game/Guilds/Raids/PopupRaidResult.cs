using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>The end of a battle of a raid: who did how much, and what it pays.</summary>
public sealed class PopupRaidResult : IPopup
{
    [Part("Team")] private SceneObject team = null!;
    [Part("Damage")] private TextView damage = null!;
    [Part("LootLayout")] private SceneObject loot = null!;
    [Part("NoLoot")] private TextView noLoot = null!;

    public override Action? BackCallback => __next;

    public override void configure(string parameters)
    {
        if (Scene.Current is not { Mode: RaidMode mode } battle) return;
        var raids = RaidsManager.Instance;
        foreach (var id in battle.SelectedAllies)
        {
            if (CreatureManager.Instance.get(id) is not { } creature) continue;
            var card = team.Node.Make<ListCreatureCircularCardLifeBar>(ListCreatureCircularCardLifeBar.Template);
            card.setUp(id, CreatureStats.eMode.E_CLASS_ELEMENT_LEVEL, creature);
            card.SetLife(-1);
            card.SetDamage(raids.BattleDamage.GetValueOrDefault(id), null);
        }
        Show(raids.TotalDamageDealt);
        mode.End(BattleReport.OfLost(battle, battle.SelectedAllies), () =>
        {
            if (!this.Exists() || mode.IsRehearsal) return;
            Show(mode.Paid.Damage);
            mode.Paid.Rewards?.addLoot(loot, RewardsParser.eUIType.E_INLINE);
            UIUtils.setText(noLoot, mode.Paid.Rewards switch
            {
                null => TranslationsManager.Instance.get("TID_GUILDS_RAID_FINISHED"),
                { Count: 0 } => TranslationsManager.Instance.get("TID_GUILDS_RAID_NO_PRIZE", RaidTexts.Number(raids.getMinDamageAtPositionForDifficultyLevel(mode.DifficultyLevelSku, 0))),
                _ => "",
            });
        });
    }

    public override void forceClose() { }

    private void Show(long done) => UIUtils.setText(damage, TranslationsManager.Instance.get("TID_GUILDS_RAID_DAMAGE", RaidTexts.Number(done)));

    [Tap("ButtonTake")] private void __next() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, close, "E_RAIDS");
}
