using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Lets the battle play the player's turns itself. Held down in a dungeon or a raid, it shows the enemies and the plan for them.</summary>
public sealed class ScreenUIAuto : Component
{
    private PushButton? button;
    private bool mEnabled;
    private float mTimeDown;

    public void toggle()
    {
        if (Scene.Current is not { } battle) return;
        battle.AutoMode = PersistenceManager.Instance.AutoButtonEnabled = !battle.AutoMode;
    }

    protected override void OnCreated()
    {
        button = Get<PushButton>();
        if (button != null) button.Clicked += toggle;
    }

    protected override void OnFrame()
    {
        if (Scene.Current is not { } battle) return;
        // The battle may switch it too.
        if (battle.AutoMode != mEnabled) UIUtils.enableButton(Owner, mEnabled = battle.AutoMode);
        var wasHeld = mTimeDown > GlobalConstants.UI_TAP_AND_HOLD_TIMER;
        mTimeDown = button != null && button.IsHeld ? mTimeDown + World.Current.Clock.RealDelta : 0;
        if (!wasHeld && mTimeDown > GlobalConstants.UI_TAP_AND_HOLD_TIMER) ShowEnemies(battle);
    }

    private static void ShowEnemies(Scene battle)
    {
        var difficulty = battle.DifficultyLevelSku;
        if (!AvatarManager.Instance.IsFeatureObtained("autofocus") || DungeonContent.Of(difficulty) is not { } content || content is LevelManager) return;
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_BATTLE_ENEMIES_WAVE_INFO, null,
            string.Join(',', nameof(ManagerGameFlow.eGameState.E_PLAYING), content.getRegionWithDifficultyLevel(difficulty)?.Sku, battle.LevelSku, difficulty));
    }
}
