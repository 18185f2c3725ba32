using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;
using Stonewake.Game.Battle.Scenes;
using Stonewake.Game.Presentation;
using Stonewake.Game.Ui;

/// <summary>One battle after the other, until there is a way from the splash screen into the game.</summary>
internal sealed class PracticeBattle : Component
{
    private static readonly string[] Levels = ["level_0001", "level_0101", "level_0201", "level_0301", "level_0401"];
    private static readonly string[] Team = ["creature_0002", "creature_0106", "creature_0200", "creature_0332"];

    private Scene? battle;
    private int next;

    protected override void OnFrame()
    {
        if (battle is null && World.Current.Clock.GameTime > 4 && ScreenManager.Instance.exists("Splash")) Begin();
        if (battle is null) return;
        battle.AutoMode = true;
        battle.update();
    }

    private void Begin()
    {
        ScreenManager.Instance.closeAll();
        battle = new Scene(new PlainBattleView());
        battle.Ended += _ =>
        {
            battle.destroy();
            battle = null;
        };
        battle.loadLevel(Levels[next++ % Levels.Length], "difficulty_level_0000", Team, enemies: "sku:creature_0002,level:1;sku:creature_0106,level:1;sku:creature_0200,level:1");
    }
}
